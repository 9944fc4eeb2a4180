/*
 * Runs a weekly guild activity: it tells which week is on, adds up members' scores, and keeps the
 * cards that work for a whole guild. AddTo registers the four handlers; those that touch a guild
 * first check membership through GuildBook. A week is known by the Unix time of its Monday, which
 * is stored with scores and shown to clients as a date. Both uploads pass through IsNew, so a
 * battle reported twice counts once, while the repeat still gets a normal answer.
 */
using System.Globalization;
using Google.Protobuf.WellKnownTypes;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>The cellars below the guilds: they are open all week, and each member's points of the week count for his guild.</summary>
internal sealed class GuildCellars(Database database, ServerClock clock, GuildBook book, GuildTalk talk)
{
    /// <summary>
    /// The keys carry the rules: one score for each member, guild and week, one card for each type
    /// in a guild, and one row for each kind of news from a battle, so that its score and its card
    /// are told apart.
    /// </summary>
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS guild_scores (
            guild TEXT NOT NULL, week INTEGER NOT NULL, account TEXT NOT NULL, score INTEGER NOT NULL, made INTEGER NOT NULL,
            PRIMARY KEY (guild, week, account));
        CREATE TABLE IF NOT EXISTS guild_buffs (
            guild TEXT NOT NULL, type INTEGER NOT NULL, card INTEGER NOT NULL, expires INTEGER NOT NULL,
            PRIMARY KEY (guild, type));
        CREATE TABLE IF NOT EXISTS guild_battles (
            account TEXT NOT NULL, battle TEXT NOT NULL, news TEXT NOT NULL, PRIMARY KEY (account, battle, news));
        """;

    /// <summary>The row of <c>event</c> that stands for the cellars, and its game mode.</summary>
    private const int ActivityId = 1;
    private const string ActivityType = "Dungeon";

    /// <summary>A card of which the whole guild shall hear.</summary>
    private const int RareCard = 4;

    /// <summary>
    /// In seconds, like the Unix time that the clock gives.
    /// </summary>
    private const int Day = 86_400;
    private const int Week = 7 * Day;

    /// <summary>1970 began on a Thursday.</summary>
    private const int FirstMonday = 4 * Day;

    private const int KeptWeeks = 5;

    /// <summary>
    /// The Monday, 00:00 UTC, on or before now. For now = 1,000,000 the distance from the first
    /// Monday is 654,400, which leaves 49,600 after one whole week; 1,000,000 - 49,600 = 950,400,
    /// which is 12 January 1970.
    /// </summary>
    private long ThisWeek
    {
        get
        {
            var now = clock.Now;
            return now - ((now - FirstMonday) % Week);
        }
    }

    public void AddTo(GuildRoutes routes)
    {
        routes.Add<GetGuildActivityInfoRequest, GetGuildActivityInfoReply>(Tell);
        routes.Add<GetGuildFileRequest, GetGuildFileReply>(GetFile);
        routes.Add<GuildActivityUploadScoreRequest, GuildActivityUploadScoreReply>(AddScore);
        routes.Add<GuildActivityGainGuildBuffRequest, GuildActivityGainGuildBuffReply>(AddBuff);
    }

    /// <summary>
    /// The Monday as a date, for example 950,400 as 19700112. Clients get it as the period, and it
    /// is also part of the file id in GetFile.
    /// </summary>
    private static string PeriodOf(long week) =>
        DateTimeOffset.FromUnixTimeSeconds(week).ToString("yyyyMMdd", CultureInfo.InvariantCulture);

    /// <summary>
    /// The same answer for everybody: it depends on the clock alone, so no membership is asked for.
    /// </summary>
    private GetGuildActivityInfoReply Tell(string accountId, GetGuildActivityInfoRequest request) => new()
    {
        ErrCode = ErrorCode.Ok,
        Info =
        {
            new GuildActivityInfo
            {
                Id = ActivityId,
                Type = ActivityType,
                PeriodType = "weekly",
                Period = PeriodOf(ThisWeek),
                StartTime = ThisWeek,
                StopTime = ThisWeek + Week,
                Open = true,
            },
        },
    };

    private GetGuildFileReply GetFile(string accountId, GetGuildFileRequest request)
    {
        book.Demand(accountId, request.GuildId);
        var file = new GuildFile { PublicInfo = KProto.FormatEnumAsInt(BuffsOf(request.GuildId)) };
        var standings = database.Select(
            $"SELECT week, account, score, made FROM guild_scores WHERE guild = {request.GuildId}",
            row => (Week: row.GetInt64(0), Account: row.GetString(1), Score: row.GetInt64(2), Made: row.GetInt64(3)));
        // A file id is the activity and the period, each followed by an underscore, as in
        // 1_19700112_. It is rebuilt from each stored week and compared instead of being parsed,
        // so a malformed or too old id gives a file without scores and no error.
        foreach (var (_, account, score, made) in standings.Where(row => $"{ActivityId}_{PeriodOf(row.Week)}_" == request.GuildFileId))
        {
            file.PrivateInfo[account] = KProto.Format(new Struct
            {
                Fields =
                {
                    ["userId"] = Value.ForString(account), ["score"] = Value.ForNumber(score), ["ts"] = Value.ForNumber(made),
                },
            });
        }

        return new GetGuildFileReply { ErrCode = ErrorCode.Ok, GuildFile = file };
    }

    private GuildActivityUploadScoreReply AddScore(string accountId, GuildActivityUploadScoreRequest request)
    {
        Demand(accountId, request.GuildId, request.ActivityId);
        // Too high a score is refused, not cut down, and before IsNew, so the battle isn't noted
        // as told.
        DeniedException.Unless(request.Score is >= 0 and <= GuildLimits.ScoreOfBattle, ErrorCode.ParamsError);
        // Read once, so that clean-up, sum and reply mean the same week even if a new one begins
        // meanwhile.
        var week = ThisWeek;
        // A repeated report adds 0 but goes on, so the client learns his sum all the same.
        var score = IsNew(accountId, request.BattleId, "score") ? request.Score : 0;
        // Keeps this week and the five before it, for all guilds.
        database.Execute($"DELETE FROM guild_scores WHERE week < {week - (KeptWeeks * Week)}");
        // Writes a row even for a score of 0; the Single below relies on finding one.
        database.Execute($"""
            INSERT INTO guild_scores VALUES ({request.GuildId}, {week}, {accountId}, {score}, {clock.Now})
            ON CONFLICT DO UPDATE SET score = score + {score}, made = {clock.Now}
            """);
        var sum = database.Select(
            $"SELECT score FROM guild_scores WHERE guild = {request.GuildId} AND week = {week} AND account = {accountId}",
            row => row.GetInt64(0)).Single();
        return new GuildActivityUploadScoreReply { ErrCode = ErrorCode.Ok, Period = PeriodOf(week), Score = sum };
    }

    /// <summary>A battle's card may be good for the whole guild, for a while.</summary>
    private GuildActivityGainGuildBuffReply AddBuff(string accountId, GuildActivityGainGuildBuffRequest request)
    {
        Demand(accountId, request.GuildId, request.ActivityId);
        DeniedException.Unless(
            request is { Duration: <= GuildLimits.LongestCard, BuffId: >= 0 and <= GuildLimits.Cards, BuffType: >= 0 and <= GuildLimits.Cards },
            ErrorCode.ParamsError);
        // A negative duration counts as 0. Such a card ends at once, and Play doesn't store it.
        var expires = clock.Now + Math.Max(0, request.Duration);
        if (IsNew(accountId, request.BattleId, "card"))
            Play(accountId, request, expires);
        return new GuildActivityGainGuildBuffReply
        {
            ErrCode = ErrorCode.Ok, Period = PeriodOf(ThisWeek), BuffId = request.BuffId, ExpiredTime = expires,
        };
    }

    private void Play(string accountId, GuildActivityGainGuildBuffRequest card, long expires)
    {
        // Only playing a card clears out old ones, which is why BuffsOf tests the expiry again.
        database.Execute($"DELETE FROM guild_buffs WHERE expires <= {clock.Now}");
        // A new card replaces the guild's card of the same type, even one that would have lasted
        // longer.
        if (card.Duration > 0)
            database.Execute($"INSERT OR REPLACE INTO guild_buffs VALUES ({card.GuildId}, {card.BuffType}, {card.BuffId}, {expires})");
        // Independent of the duration: a rare card is announced even if it wasn't stored.
        if (card.BuffRare >= RareCard)
        {
            talk.Note(
                card.GuildId, accountId, GuildSystemChatType.MsgSystemGetRareBuff, ("buff_id", Value.ForNumber(card.BuffId)));
        }
    }

    /// <summary>Whether a battle tells this for the first time: a game that got no answer tells it again.</summary>
    /// <param name="battleId">Empty from games that don't name their battles.</param>
    private bool IsNew(string accountId, string battleId, string news)
    {
        DeniedException.Unless(battleId.Length <= GuildLimits.LongestNick, ErrorCode.ParamsError);
        // Without a name a repeat can't be recognised, so each report counts.
        if (battleId == "")
            return true;

        // The insert is itself the test: it changes one row for new news and none when the key is
        // already there.
        var isNew = database.Execute($"INSERT OR IGNORE INTO guild_battles VALUES ({accountId}, {battleId}, {news})") == 1;
        // Keeps the newest KnownBattles rows of this account and kind. The offset skips those and
        // finds the next older one, which goes with all before it. With a limit of 3 and five
        // rows, the two oldest go. With no more rows than the limit the inner query is null, and
        // nothing is deleted.
        database.Execute($"""
            DELETE FROM guild_battles WHERE account = {accountId} AND news = {news} AND rowid <= (
                SELECT rowid FROM guild_battles WHERE account = {accountId} AND news = {news}
                ORDER BY rowid DESC LIMIT 1 OFFSET {GuildLimits.KnownBattles})
            """);
        return isNew;
    }

    private void Demand(string accountId, string guildId, int activityId)
    {
        // Membership first, so an outsider gets that refusal whatever activity he names.
        book.Demand(accountId, guildId);
        DeniedException.Unless(activityId == ActivityId, ErrorCode.ActivityNotOpen);
    }

    private GuildFilePublic BuffsOf(string guildId)
    {
        var file = new GuildFilePublic();
        var buffs = database.Select(
            $"SELECT type, card, expires FROM guild_buffs WHERE guild = {guildId} AND expires > {clock.Now}",
            row => (Type: row.GetInt32(0), Buff: new BuffInfo { BuffId = row.GetInt32(1), ExpireTime = row.GetInt64(2) }));
        foreach (var (type, buff) in buffs)
            file.BuffInfo[type] = buff;
        return file;
    }
}
