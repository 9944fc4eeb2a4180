/*
 * Lets guild members ask for help, help each other and collect awards for it. A request is
 * announced as a chat line through GuildTalk and takes that line's number as its id; repeats and
 * given help are further lines that describe the same request. Help stores the helper and an award
 * for the asker. TakeAwards only counts awards, and Settle deletes them later, once the player's
 * record is saved. Find works out progress from the helpers' rows each time, so no stored counter
 * can drift from them.
 */
using Google.Protobuf.WellKnownTypes;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>Requests for help within a guild: each member may help once, and leaves an award for who has asked.</summary>
internal sealed class GuildHelp(Database database, ServerClock clock, GuildBook book, GuildTalk talk)
{
    /// <summary>
    /// The key of guild_helpers allows one help for each member and request. Awards don't refer to
    /// their request, so they outlive it. AUTOINCREMENT never gives an id out again, so a late
    /// Settle with an old id can't delete a newer award.
    /// </summary>
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS guild_requests (
            id INTEGER PRIMARY KEY, guild TEXT NOT NULL, account TEXT NOT NULL, made INTEGER NOT NULL, repeated INTEGER NOT NULL);
        CREATE INDEX IF NOT EXISTS guild_requests_of_guild ON guild_requests (guild);
        CREATE TABLE IF NOT EXISTS guild_helpers (
            request INTEGER NOT NULL, account TEXT NOT NULL, PRIMARY KEY (request, account));
        CREATE TABLE IF NOT EXISTS guild_awards (
            id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL, helper TEXT NOT NULL, made INTEGER NOT NULL);
        CREATE INDEX IF NOT EXISTS guild_awards_of_account ON guild_awards (account);
        """;

    /// <summary>What a chat line says of help that was given.</summary>
    private const int HelpGiven = 2;

    private const int Day = 86_400;

    /// <summary>Requests of a day. A day of the game is not one of the clock, so two may lie close together.</summary>
    private const int RequestsInDay = 2;

    public void AddTo(GuildRoutes routes)
    {
        routes.Add<CreateSupportRequest, CreateSupportReply>(Ask);
        routes.Add<GetSupportInfoRequest, GetSupportInfoReply>(List);
        routes.Add<HelpSupportInfoRequest, HelpSupportInfoReply>(Help);
        routes.Add<GetSupportAwardRequest, GetSupportAwardReply>(ListAwards);
        routes.Add<ReceiveSupportAwardRequest, ReceiveSupportAwardReply>(TakeAwards);
    }

    /// <summary>The energy of these awards is in a saved record. Until then its player may still lose what he took.</summary>
    public void Settle(string accountId, IEnumerable<string> awardIds)
    {
        // Ids come as text and are compared as text, so one that is no number simply matches
        // nothing. The account in the condition keeps a player from deleting awards of others, and
        // settling twice does no harm.
        foreach (var id in awardIds)
            database.Execute($"DELETE FROM guild_awards WHERE account = {accountId} AND CAST(id AS TEXT) = {id}");
    }

    /// <summary>Who has left needs no help any more.</summary>
    public void Forget(string guildId, string accountId)
    {
        // Helpers go first, because they are found through the requests deleted next. Awards
        // already earned stay, as they belong to the account and not to the guild.
        database.Execute($"""
            DELETE FROM guild_helpers
            WHERE request IN (SELECT id FROM guild_requests WHERE guild = {guildId} AND account = {accountId})
            """);
        database.Execute($"DELETE FROM guild_requests WHERE guild = {guildId} AND account = {accountId}");
    }

    private CreateSupportReply Ask(string accountId, CreateSupportRequest request)
    {
        book.Demand(accountId, request.GuildId);
        // Both ways return the request's id, so the reply shows its state after the change.
        var id = request.IsForceCreate ? AskAnew(accountId, request.GuildId) : Repeat(accountId, request);
        return new CreateSupportReply { ErrCode = ErrorCode.Ok, SupportStatus = Find(id, accountId) };
    }

    private long AskAnew(string accountId, string guildId)
    {
        // Clears all guilds of requests older than two days, helpers before requests for the same
        // reason as in Forget. List and Help already pass over a request after one day.
        database.Execute($"DELETE FROM guild_helpers WHERE request IN (SELECT id FROM guild_requests WHERE made < {clock.Now - (2 * Day)})");
        database.Execute($"DELETE FROM guild_requests WHERE made < {clock.Now - (2 * Day)}");
        var latest = database.Select(
            $"SELECT made FROM guild_requests WHERE account = {accountId} AND made > {clock.Now - Day}", row => row.GetInt64(0));
        // Counts the last 24 hours across guilds, not a calendar day: after requests at 10:00 and
        // 15:00, a third is refused until 10:00 the next day. Repeats don't count, because they
        // leave the time of making alone.
        DeniedException.Unless(latest.Count < RequestsInDay, ErrorCode.SupportCoolingTime);
        return talk.Add(
            guildId, accountId, GuildChatMsgType.ChatMsgSupport, new GuildChatInfo(), line =>
            {
                // The id is known only once the line has its number, hence the callback. The
                // insert must come before Describe, which looks the row up and relies on finding
                // it.
                database.Execute($"""
                    INSERT INTO guild_requests VALUES ({line.GlobalSeqId}, {guildId}, {accountId}, {clock.Now}, {clock.Now})
                    """);
                line.Extra = Describe(line.GlobalSeqId);
            });
    }

    /// <summary>Shows the request of today once more.</summary>
    private long Repeat(string accountId, CreateSupportRequest request)
    {
        var status = Find(request.SupportId, accountId);
        // An unknown id gives a null status, which fails the first comparison, so status isn't
        // null below.
        DeniedException.Unless(status?.UserId == accountId && status.GuildId == request.GuildId, ErrorCode.SupportExpired);
        DeniedException.Unless(status!.CurProgress < status.MaxProgress, ErrorCode.SupportFinished);
        // Test and change in one statement: no row changes while the pause still runs. A new
        // request starts with its own time as the last repeat, so the first repeat has to wait as
        // well.
        var isRested = database.Execute($"""
            UPDATE guild_requests SET repeated = {clock.Now}
            WHERE id = {request.SupportId} AND repeated <= {clock.Now - GuildLimits.HelpPause}
            """) == 1;
        DeniedException.Unless(isRested, ErrorCode.SupportCoolingTime);
        talk.Add(
            request.GuildId, accountId, GuildChatMsgType.ChatMsgSupport,
            new GuildChatInfo { Extra = Describe(request.SupportId) });
        return request.SupportId;
    }

    private GetSupportInfoReply List(string accountId, GetSupportInfoRequest request)
    {
        book.Demand(accountId, request.GuildId);
        // The ids come from the table that Find reads, so Find gives a status for each. Requests
        // with enough helpers are left out afterwards.
        var ids = database.Select(
            $"SELECT id FROM guild_requests WHERE guild = {request.GuildId} AND made > {clock.Now - Day}", row => row.GetInt64(0));
        return new GetSupportInfoReply
        {
            ErrCode = ErrorCode.Ok,
            SupportStatuses =
            {
                ids.Select(id => Find(id, accountId)!).Where(status => status.CurProgress < status.MaxProgress),
            },
        };
    }

    private HelpSupportInfoReply Help(string accountId, HelpSupportInfoRequest request)
    {
        book.Demand(accountId, request.GuildId);
        var status = Find(request.SupportId, accountId);
        // A missing request, one from another guild and one older than a day all count as expired.
        // Past this check status isn't null.
        DeniedException.Unless(
            status?.GuildId == request.GuildId && status.CreateTime > clock.Now - Day, ErrorCode.SupportExpired);
        DeniedException.Unless(status!.UserId != accountId, ErrorCode.CannotSupportYourself);
        // Has to precede the insert, which would otherwise fail on the key with a database error
        // and not a refusal the client understands.
        DeniedException.Unless(!status.IsSupported, ErrorCode.CannotSupportRepeated);
        DeniedException.Unless(status.CurProgress < status.MaxProgress, ErrorCode.SupportFinished);
        database.Execute($"INSERT INTO guild_helpers VALUES ({request.SupportId}, {accountId})");
        // The award goes to the asker and names the helper, one for each help given.
        database.Execute($"INSERT INTO guild_awards (account, helper, made) VALUES ({status.UserId}, {accountId}, {clock.Now})");

        // the line belongs to who has asked
        var progress = new GuildChatInfo { MsgSubType = HelpGiven, Extra = Describe(request.SupportId) };
        // Added to what Describe gives. Describe ran after the insert, so the progress in the line
        // includes this helper: the third one reads 3.
        progress.Extra.Fields["helper_user_id"] = Value.ForString(accountId);
        talk.Add(request.GuildId, status.UserId, GuildChatMsgType.ChatMsgSupport, progress);
        return new HelpSupportInfoReply { ErrCode = ErrorCode.Ok, SupportStatus = Find(request.SupportId, accountId) };
    }

    /// <summary>
    /// Asks for no membership, since awards stay with a player who has left. The oldest come first,
    /// up to the limit; later ones show up once earlier ones are settled. The left join keeps
    /// awards whose helper has no stored name.
    /// </summary>
    private GetSupportAwardReply ListAwards(string accountId, GetSupportAwardRequest request) => new()
    {
        ErrCode = ErrorCode.Ok,
        AwardInfo =
        {
            database.Select(
                $"""
                SELECT id, helper, nick, avatar, made FROM guild_awards a LEFT JOIN guild_people p ON p.account = helper
                WHERE a.account = {accountId} ORDER BY id LIMIT {GuildLimits.AwardsAtOnce}
                """,
                row => new SupportAwardInfo
                {
                    AwardId = $"{row.GetInt64(0)}",
                    SupporterInfo = new GuildMemberInfoSimple
                    {
                        UserId = row.GetString(1),
                        NickName = row.IsDBNull(2) ? "" : row.GetString(2),
                        Avatar = row.IsDBNull(3) ? "" : row.GetString(3),
                    },
                    CreateTime = row.GetInt64(4),
                }),
        },
    };

    private ReceiveSupportAwardReply TakeAwards(string accountId, ReceiveSupportAwardRequest request)
    {
        DeniedException.Unless(request.AwardIds.Count <= GuildLimits.AwardsAtOnce, ErrorCode.ParamsError);
        // Deletes nothing, so asking again gives the same count until Settle. Distinct counts a
        // repeated id once, and ids that aren't the player's count 0: for 5, 5 and 9, with only 5
        // his own, the result is 1.
        var count = request.AwardIds.Distinct().Sum(id => database.Select(
            $"SELECT 1 FROM guild_awards WHERE account = {accountId} AND CAST(id AS TEXT) = {id}", row => row.GetInt32(0)).Count);
        return new ReceiveSupportAwardReply { ErrCode = ErrorCode.Ok, Count = count };
    }

    /// <summary>A request as somebody sees it; null when there is none of that number.</summary>
    private GuildSupportStatus? Find(long id, string viewerId)
    {
        var status = database.Select($"SELECT guild, account, made FROM guild_requests WHERE id = {id}", row => new GuildSupportStatus
        {
            GuildId = row.GetString(0),
            UserId = row.GetString(1),
            SupportId = id,
            MaxProgress = GuildLimits.HelpersOfRequest,
            CreateTime = row.GetInt64(2),
        }).SingleOrDefault();
        if (status == null)
            return null;

        // In the order in which they helped; their number is the progress.
        status.HelperList.Add(database.Select(
            $"SELECT account FROM guild_helpers WHERE request = {id} ORDER BY rowid", row => row.GetString(0)));
        status.CurProgress = status.HelperList.Count;
        status.IsSupported = status.HelperList.Contains(viewerId);
        return status;
    }

    private Struct Describe(long id)
    {
        // The viewer matters only for IsSupported, which isn't used here. The request must exist,
        // as it does for the callers: they have just inserted it or found it.
        var status = Find(id, viewerId: "")!;
        return new Struct
        {
            Fields =
            {
                ["support_id"] = Value.ForNumber(id),
                ["cur_progress"] = Value.ForNumber(status.CurProgress),
                ["max_progress"] = Value.ForNumber(status.MaxProgress),
            },
        };
    }
}
