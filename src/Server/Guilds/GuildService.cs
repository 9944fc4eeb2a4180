/*
 * Turns what players ask about guilds into checks and then into writes to the tables of guilds,
 * members, applications and removals. AddTo hands the handlers to GuildRoutes. A handler refuses
 * by throwing a DeniedException with its error code, and otherwise answers Ok. Whoever enters a
 * guild, by founding, joining or being accepted, passes through TakeIn, and whoever goes passes
 * through Dismiss, so the rules that tie memberships, applications and removals together are kept
 * there. GuildBook looks up guilds and members, GuildTalk tells the others in the chat, and
 * GuildHelp is told who has gone.
 */
using System.Security.Cryptography;
using Google.Protobuf.WellKnownTypes;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>Lets players find, found, join, lead and leave guilds. Every request is held against what its sender may do.</summary>
internal sealed class GuildService(Database database, ServerClock clock, GuildBook book, GuildTalk talk, GuildHelp help)
{
    /// <summary>
    /// GuildRoutes wraps each handler, so it runs only after Pace has allowed the call, and its
    /// accountId comes from the session and not from the request.
    /// </summary>
    public void AddTo(GuildRoutes routes)
    {
        routes.Add<CheckGuildRequest, CheckGuildReply>(Check);
        routes.Add<CheckGuildNameRepeatRequest, CheckGuildNameRepeatReply>(CheckName);
        routes.Add<CreateGuildRequest, CreateGuildReply>(Create);
        routes.Add<UpdateGuildRequest, UpdateGuildReply>(Update);
        routes.Add<GetGuildInfoRequest, GetGuildInfoReply>(GetInfo);
        routes.Add<UpdateMemberInfoRequest, UpdateMemberInfoReply>(UpdateMember);
        routes.Add<RecommendGuildListRequest, RecommendGuildListReply>(Recommend);
        routes.Add<SearchGuildRequest, SearchGuildReply>(Search);
        routes.Add<JoinGuildRequest, JoinGuildReply>(Join);
        routes.Add<LeaveGuildRequest, LeaveGuildReply>(Leave);
        routes.Add<GrantGuildLeaderRequest, GrantGuildLeaderReply>(Promote);
        routes.Add<GetGuildUserApplyListRequest, GetGuildUserApplyListReply>(ListApplications);
        routes.Add<AcceptUserJoinApplyRequest, AcceptUserJoinApplyReply>(Accept);
        routes.Add<RefuseUserJoinApplyRequest, RefuseUserJoinApplyReply>(Refuse);
    }

    /// <summary>
    /// Being in no guild is no error: the reply is Ok and has no GuildId. The name can be read
    /// without a null check because a guild's row is deleted only after its last member has been
    /// dismissed.
    /// </summary>
    private CheckGuildReply Check(string accountId, CheckGuildRequest request)
    {
        if (book.MembershipOf(accountId) is not { } membership)
            return new CheckGuildReply { ErrCode = ErrorCode.Ok };

        return new CheckGuildReply
        {
            ErrCode = ErrorCode.Ok,
            GuildId = membership.GuildId,
            Data = new Struct
            {
                Fields =
                {
                    ["joinTime"] = Value.ForNumber(membership.Joined),
                    ["role"] = Value.ForString(membership.Role),
                    ["guildName"] = Value.ForString(book.Find(membership.GuildId)!.Name),
                },
            },
        };
    }

    /// <summary>
    /// Looks only at whether the name is taken, not at its length or wording. It reserves nothing,
    /// so Create asks again.
    /// </summary>
    private CheckGuildNameRepeatReply CheckName(string accountId, CheckGuildNameRepeatRequest request) =>
        new() { ErrCode = IsTaken(request.Name) ? ErrorCode.GuildNameExist : ErrorCode.Ok };

    private CreateGuildReply Create(string accountId, CreateGuildRequest request)
    {
        DeniedException.Unless(book.MembershipOf(accountId) == null, ErrorCode.HasJoinGuild);
        // Length counts UTF-16 units, so 3 to 16 of them pass and a sign outside the basic plane
        // takes two.
        DeniedException.Unless(
            request.Name.Length is >= GuildLimits.ShortestName and <= GuildLimits.LongestName && Wording.IsName(request.Name)
            && request.BadgeId >= 0,
            ErrorCode.ParamsError);
        DemandTerms(request.AllowJoin, request.Desp);
        DeniedException.Unless(Wording.IsClean(request.Name), ErrorCode.SensitiveName);
        DeniedException.Unless(!IsTaken(request.Name), ErrorCode.GuildNameExist);
        Introduce(accountId, request.UserInfo);

        // Eight random bytes become an id of 16 lowercase hex digits.
        var id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
        // The values go in by position and must keep the order of the table's columns. The second
        // is the key by which IsTaken finds the name again.
        database.Execute($"""
            INSERT INTO guilds VALUES (
                {id}, {GuildBook.KeyOf(request.Name)}, {request.Name}, {request.BadgeId}, {request.AllowJoin}, {request.Desp})
            """);
        // Comes before the reply is built, so that the founder's membership is stored when the
        // book gathers the members. TakeIn is called directly and not through Welcome, so founding
        // puts no join notice in the chat.
        TakeIn(accountId, id, GuildInfoSimple.GUILD_ROLE_LEADER);
        return new CreateGuildReply { ErrCode = ErrorCode.Ok, GuildInfo = book.WithMembers(book.Find(id)!) };
    }

    /// <summary>A guild keeps its name.</summary>
    private UpdateGuildReply Update(string accountId, UpdateGuildRequest request)
    {
        book.DemandLeader(accountId, request.GuildId);
        DeniedException.Unless(request.BadgeId >= 0, ErrorCode.ParamsError);
        DemandTerms(request.AllowJoin, request.Desp);
        database.Execute($"""
            UPDATE guilds SET badge = {request.BadgeId}, joining = {request.AllowJoin}, description = {request.Desp}
            WHERE id = {request.GuildId}
            """);
        return new UpdateGuildReply { ErrCode = ErrorCode.Ok };
    }

    /// <summary>
    /// No membership is demanded, so a player can look at a guild before he joins it.
    /// </summary>
    private GetGuildInfoReply GetInfo(string accountId, GetGuildInfoRequest request) => new()
    {
        ErrCode = ErrorCode.Ok,
        GuildInfo = book.WithMembers(book.Find(request.GuildId) ?? throw new DeniedException(ErrorCode.NoSuchGuild)),
    };

    private UpdateMemberInfoReply UpdateMember(string accountId, UpdateMemberInfoRequest request)
    {
        // Judge answers Ok or the very code to refuse with, which is why the verdict is both the
        // condition and the error.
        var verdict = GuildBook.Judge(request.NickName, request.Avatar);
        DeniedException.Unless(verdict == ErrorCode.Ok, verdict);
        book.Introduce(accountId, request.NickName, request.Avatar);
        return new UpdateMemberInfoReply { ErrCode = ErrorCode.Ok };
    }

    private RecommendGuildListReply Recommend(string accountId, RecommendGuildListRequest request)
    {
        // A count out of range is bent and not refused: -5 becomes 0 and 500 becomes 20.
        var guilds = book.Recommend(Math.Clamp(request.MaxGuildCount, 0, GuildLimits.GuildsInList));
        return new RecommendGuildListReply { ErrCode = ErrorCode.Ok, GuildInfo = { guilds.Select(guild => book.Show(guild, accountId)) } };
    }

    private SearchGuildReply Search(string accountId, SearchGuildRequest request)
    {
        DeniedException.Unless(request.Query.Length is > 0 and <= GuildLimits.LongestDescription, ErrorCode.ParamsError);
        var guilds = book.Search(request.Query, Math.Clamp(request.MaxGuildCount, 0, GuildLimits.GuildsInList));
        return new SearchGuildReply { ErrCode = ErrorCode.Ok, GuildInfo = { guilds.Select(guild => book.Show(guild, accountId)) } };
    }

    private JoinGuildReply Join(string accountId, JoinGuildRequest request)
    {
        DeniedException.Unless(book.MembershipOf(accountId) == null, ErrorCode.HasJoinGuild);
        var guild = book.Find(request.JoinGuildId) ?? throw new DeniedException(ErrorCode.NoSuchGuild);
        DeniedException.Unless(guild.AllowJoin != (int)GuildJoinType.FORBIDDEN, ErrorCode.CannotJoinGuild);
        DeniedException.Unless(!WasRemoved(accountId, guild.GuildId), ErrorCode.HasBeenKickoutRecent);
        DeniedException.Unless(book.CountMembers(guild.GuildId) < GuildLimits.Members, ErrorCode.GuildMemberMax);
        Introduce(accountId, request.Info);
        // FORBIDDEN was turned away above, so whatever is not AUTO waits for the leader. The reply
        // is the same in both cases and does not tell whether the player is a member already.
        if (guild.AllowJoin == (int)GuildJoinType.AUTO)
            Welcome(accountId, guild.GuildId);
        else
            Apply(accountId, guild.GuildId);
        return new JoinGuildReply { ErrCode = ErrorCode.Ok, GuildId = guild.GuildId };
    }

    /// <summary>
    /// Forced means that the leader sends somebody else away; otherwise the sender leaves by
    /// himself. The first blocks a return to this guild for 86400 seconds, the second for 600.
    /// </summary>
    private LeaveGuildReply Leave(string accountId, LeaveGuildRequest request)
    {
        if (request.Forced)
        {
            book.DemandLeader(accountId, request.GuildId);
            DeniedException.Unless(request.MemberId != accountId, ErrorCode.PermissionsInsufficient);
            // Somebody without a guild gives null here, which equals no guild id, so he is refused
            // like a member of another guild.
            DeniedException.Unless(
                book.MembershipOf(request.MemberId)?.GuildId == request.GuildId, ErrorCode.CannotKickoutMember);
            Dismiss(request.MemberId, request.GuildId, GuildLimits.RemovalPause);
            talk.Note(request.GuildId, request.MemberId, GuildSystemChatType.MsgSystemGuildKickOut);
            return new LeaveGuildReply { ErrCode = ErrorCode.Ok };
        }

        var membership = book.Demand(accountId, request.GuildId);
        // Must be counted before Dismiss, which takes the row away. As Demand has shown the sender
        // to be a member, a count of 1 means him.
        var isLast = book.CountMembers(request.GuildId) == 1;
        // A leader with others around him has to promote one of them first, so that no guild goes
        // on without a leader. Alone he may go, and the guild closes.
        DeniedException.Unless(request.MemberId == accountId && (isLast || !membership.IsLeader), ErrorCode.PermissionsInsufficient);
        Dismiss(accountId, request.GuildId, GuildLimits.LeavePause);
        if (isLast)
            Close(request.GuildId);
        else
            talk.Note(request.GuildId, accountId, GuildSystemChatType.MsgSystemGuildLeave);
        return new LeaveGuildReply { ErrCode = ErrorCode.Ok };
    }

    private GrantGuildLeaderReply Promote(string accountId, GrantGuildLeaderRequest request)
    {
        book.DemandLeader(accountId, request.GuildId);
        DeniedException.Unless(book.MembershipOf(request.MemberId)?.GuildId == request.GuildId, ErrorCode.MemberNotInGuild);
        // Demoting comes first: a leader who names himself is lowered and raised again and stays
        // leader. The other way round he would end as a plain member and the guild would have no
        // leader.
        SetRole(accountId, GuildInfoSimple.GUILD_ROLE_MEMBER);
        SetRole(request.MemberId, GuildInfoSimple.GUILD_ROLE_LEADER);
        talk.Note(request.GuildId, request.MemberId, GuildSystemChatType.MsgSystemGuildNewLeader);
        return new GrantGuildLeaderReply { ErrCode = ErrorCode.Ok };
    }

    private GetGuildUserApplyListReply ListApplications(string accountId, GetGuildUserApplyListRequest request)
    {
        book.DemandLeader(accountId, request.GuildId);
        return new GetGuildUserApplyListReply { ErrCode = ErrorCode.Ok, MemberInfo = { book.ApplicationsTo(request.GuildId) } };
    }

    private AcceptUserJoinApplyReply Accept(string accountId, AcceptUserJoinApplyRequest request)
    {
        book.DemandLeader(accountId, request.GuildId);
        // With 28 members there is room for two: a batch takes the first two applicants and leaves
        // the rest waiting.
        var room = GuildLimits.Members - book.CountMembers(request.GuildId);
        DeniedException.Unless(room > 0, ErrorCode.GuildMemberMax);
        foreach (var applicant in Applicants(request.GuildId, request.ApplierId, request.IsBatch).Take(room))
            Welcome(applicant, request.GuildId);
        return new AcceptUserJoinApplyReply { ErrCode = ErrorCode.Ok };
    }

    /// <summary>
    /// Only the application goes. No removal is written, so the refused player may apply again.
    /// </summary>
    private RefuseUserJoinApplyReply Refuse(string accountId, RefuseUserJoinApplyRequest request)
    {
        book.DemandLeader(accountId, request.GuildId);
        foreach (var applicant in Applicants(request.GuildId, request.ApplierId, request.IsBatch))
            database.Execute($"DELETE FROM guild_applications WHERE guild = {request.GuildId} AND account = {applicant}");
        return new RefuseUserJoinApplyReply { ErrCode = ErrorCode.Ok };
    }

    /// <summary>
    /// Create and Update share these rules. An empty description passes, and a line feed is the one
    /// control character allowed, so a tab or a carriage return is refused.
    /// </summary>
    private static void DemandTerms(int joining, string description)
    {
        DeniedException.Unless(
            System.Enum.IsDefined((GuildJoinType)joining) && description.Length <= GuildLimits.LongestDescription
            && !description.Any(c => char.IsControl(c) && c != '\n'),
            ErrorCode.ParamsError);
        DeniedException.Unless(Wording.IsClean(description), ErrorCode.SensitiveWord);
    }

    /// <summary>Who comes or founds says who he is. Whose account it is, his token has said.</summary>
    private void Introduce(string accountId, GuildMemberInfo? info)
    {
        if (info != null)
            book.Introduce(accountId, info.NickName, info.Avatar);
    }

    /// <summary>
    /// Compares keys and not spellings, so two names that KeyOf maps to the same key count as one.
    /// </summary>
    private bool IsTaken(string name) =>
        database.Select($"SELECT 1 FROM guilds WHERE key = {GuildBook.KeyOf(name)}", _ => true).Count > 0;

    /// <summary>
    /// The end is exclusive: a removal until 1000 still blocks at 999 and no longer at 1000.
    /// Dismiss clears old rows by the same bound.
    /// </summary>
    private bool WasRemoved(string accountId, string guildId) => database
        .Select(
            $"SELECT 1 FROM guild_removals WHERE guild = {guildId} AND account = {accountId} AND until > {clock.Now}", _ => true)
        .Count > 0;

    /// <summary>
    /// For a batch the named applicant is ignored, and an empty list is fine. The result is a
    /// finished list, so callers can delete applications while they go through it.
    /// </summary>
    private List<string> Applicants(string guildId, string applicant, bool isAll)
    {
        var waiting = book.ApplicationsTo(guildId).Select(member => member.UserId).ToList();
        if (isAll)
            return waiting;

        DeniedException.Unless(waiting.Contains(applicant), ErrorCode.UserNotInGuildApplyList);
        return [applicant];
    }

    private void Apply(string accountId, string guildId)
    {
        DeniedException.Unless(book.ApplicationsTo(guildId).Count < GuildLimits.Applications, ErrorCode.GuildApplyListFull);
        // A row that collides with an existing one is passed over without an error.
        database.Execute($"INSERT OR IGNORE INTO guild_applications VALUES ({guildId}, {accountId})");
    }

    private void Welcome(string accountId, string guildId)
    {
        TakeIn(accountId, guildId, GuildInfoSimple.GUILD_ROLE_MEMBER);
        talk.Note(guildId, accountId, GuildSystemChatType.MsgSystemGuildJoin);
    }

    /// <summary>Whoever is in a guild waits at no other door.</summary>
    private void TakeIn(string accountId, string guildId, string role)
    {
        database.Execute($"INSERT INTO guild_members VALUES ({accountId}, {guildId}, {role}, {clock.Now})");
        // Goes for applications to all guilds, not just this one. Otherwise another leader could
        // still accept a player who has a guild by now.
        database.Execute($"DELETE FROM guild_applications WHERE account = {accountId}");
    }

    /// <summary>
    /// Names no guild, as an account is in one at most; the caller has to check first that it is
    /// the right one.
    /// </summary>
    private void SetRole(string accountId, string role) =>
        database.Execute($"UPDATE guild_members SET role = {role} WHERE account = {accountId}");

    /// <param name="pause">Seconds for which the guild does not take him back.</param>
    private void Dismiss(string accountId, string guildId, int pause)
    {
        // Expired removals of all guilds are swept out on the way, which changes no answer of
        // WasRemoved. The new one is counted from now: leaving at 1000 blocks until 1600. Silence
        // cuts the chat only after the commit.
        database.Execute($"DELETE FROM guild_members WHERE account = {accountId}");
        database.Execute($"DELETE FROM guild_removals WHERE until <= {clock.Now}");
        database.Execute($"INSERT OR REPLACE INTO guild_removals VALUES ({guildId}, {accountId}, {clock.Now + pause})");
        help.Forget(guildId, accountId);
        talk.Silence(accountId);
    }

    /// <summary>
    /// Leaves guild_members alone, so it may run only when the last member is gone. It also has to
    /// follow Dismiss, whose fresh removal row would otherwise outlive the guild.
    /// </summary>
    private void Close(string guildId)
    {
        database.Execute($"DELETE FROM guilds WHERE id = {guildId}");
        database.Execute($"DELETE FROM guild_applications WHERE guild = {guildId}");
        database.Execute($"DELETE FROM guild_removals WHERE guild = {guildId}");
        database.Execute($"DELETE FROM guild_scores WHERE guild = {guildId}");
        database.Execute($"DELETE FROM guild_buffs WHERE guild = {guildId}");
        talk.Forget(guildId);
    }
}
