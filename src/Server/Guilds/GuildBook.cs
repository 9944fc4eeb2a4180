/*
 * Answers who is in which guild and builds the guild and member messages that clients see, all
 * from SQLite. Other classes call Demand or DemandLeader before they act for a player; these throw
 * DeniedException when he has no right. Find, Search and Recommend return guilds without members,
 * which WithMembers or Show then adds. Introduce is the one method that writes, and it writes
 * names only. Some queries also read the tables summaries and guild_lines, which Tables here
 * doesn't create, so those must exist too.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Microsoft.Data.Sqlite;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>One player's place in a guild.</summary>
internal sealed record Membership(string GuildId, string Role, long Joined)
{
    public bool IsLeader => Role == GuildInfoSimple.GUILD_ROLE_LEADER;
}

/// <summary>Which guilds there are, and who is in them.</summary>
internal sealed class GuildBook(Database database)
{
    /// <summary>The key of a guild is its name as searches see it.</summary>
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS guilds (
            id TEXT PRIMARY KEY, key TEXT NOT NULL UNIQUE, name TEXT NOT NULL, badge INTEGER NOT NULL, joining INTEGER NOT NULL,
            description TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS guild_people (account TEXT PRIMARY KEY, nick TEXT NOT NULL, avatar TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS guild_members (
            account TEXT PRIMARY KEY, guild TEXT NOT NULL, role TEXT NOT NULL, joined INTEGER NOT NULL);
        CREATE INDEX IF NOT EXISTS guild_members_of_guild ON guild_members (guild);
        CREATE TABLE IF NOT EXISTS guild_applications (
            guild TEXT NOT NULL, account TEXT NOT NULL, PRIMARY KEY (guild, account));
        CREATE TABLE IF NOT EXISTS guild_removals (
            guild TEXT NOT NULL, account TEXT NOT NULL, until INTEGER NOT NULL, PRIMARY KEY (guild, account));
        """;

    /// <summary>
    /// Search lowers its query in the same way and instr minds case, so stored keys have to come
    /// from here: "ReD" then finds the key "reddish". As the key is unique, "Owls" and "OWLS" can't
    /// both exist.
    /// </summary>
    public static string KeyOf(string name) => name.ToLowerInvariant();

    /// <summary>
    /// The account is the primary key of guild_members, so there is one row or none, and nobody is
    /// in two guilds.
    /// </summary>
    public Membership? MembershipOf(string accountId) => database
        .Select(
            $"SELECT guild, role, joined FROM guild_members WHERE account = {accountId}",
            row => new Membership(row.GetString(0), row.GetString(1), row.GetInt64(2)))
        .SingleOrDefault();

    /// <summary>The player's place in this very guild. Without one he has nothing to ask for there.</summary>
    public Membership Demand(string accountId, string guildId)
    {
        // Two different refusals: one for a player without a guild, one for a player who names a
        // guild other than his own.
        var membership = MembershipOf(accountId) ?? throw new DeniedException(ErrorCode.NotHaveGuildYet);
        DeniedException.Unless(membership.GuildId == guildId, ErrorCode.NotInThisGuild);
        return membership;
    }

    /// <summary>
    /// Membership is tested first, so an outsider gets the codes of Demand, and only a member who
    /// doesn't lead gets this one.
    /// </summary>
    public void DemandLeader(string accountId, string guildId) =>
        DeniedException.Unless(Demand(accountId, guildId).IsLeader, ErrorCode.PermissionsInsufficient);

    /// <summary>
    /// A count gives one row even for an unknown guild, so Single holds and the result is 0.
    /// </summary>
    public int CountMembers(string guildId) => database
        .Select($"SELECT count(*) FROM guild_members WHERE guild = {guildId}", row => row.GetInt32(0)).Single();

    public GuildInfo? Find(string guildId) => database
        .Select($"SELECT id, name, badge, joining, description FROM guilds WHERE id = {guildId}", ReadGuild).SingleOrDefault();

    /// <summary>Guilds with part of a name, those first that have most members.</summary>
    public List<GuildInfo> Search(string query, int count) => database.Select(
        $"""
        SELECT id, name, badge, joining, description FROM guilds WHERE instr(key, {KeyOf(query)}) > 0
        ORDER BY (SELECT count(*) FROM guild_members WHERE guild = id) DESC, key LIMIT {count}
        """,
        ReadGuild);

    /// <summary>Guilds that take somebody in, those first in which most is said.</summary>
    public List<GuildInfo> Recommend(int count) => database.Select(
        $"""
        SELECT id, name, badge, joining, description FROM guilds
        WHERE joining <> {GuildJoinType.FORBIDDEN}
            AND (SELECT count(*) FROM guild_members WHERE guild = id) < {GuildLimits.Members}
        ORDER BY (SELECT max(number) FROM guild_lines WHERE guild = id) DESC LIMIT {count}
        """,
        ReadGuild);

    /// <summary>Completes a guild with its members, in the order in which they came.</summary>
    public GuildInfo WithMembers(GuildInfo guild)
    {
        // Fills the message that was passed in and returns the same one. Call it once for each
        // message: a second call would append all members again and double the count.
        guild.MaxMemberCount = GuildLimits.Members;
        guild.MemberInfo.Add(database.Select(
            $"""
            SELECT m.account, nick, avatar, role, joined, saved, power, main_level, chapter, floor FROM guild_members m
            LEFT JOIN guild_people p ON p.account = m.account LEFT JOIN summaries s ON s.account = m.account
            WHERE guild = {guild.GuildId} ORDER BY joined, m.rowid
            """,
            ReadMember));
        // Taken from the rows just added, so the count and the list agree. The left joins keep
        // members who have no name or no summary yet.
        guild.CurrentMemberCount = guild.MemberInfo.Count;
        return guild;
    }

    /// <summary>The same guild as lists show it.</summary>
    public GuildInfoSimple Show(GuildInfo guild, string viewerId)
    {
        // Turns one message type into the other through its bytes. This works only as long as both
        // give the same field numbers to what they share; a number changed in one of them would
        // lose or misplace a value without an error. The guild passed in is filled with members on
        // the way.
        var shown = GuildInfoSimple.Parser.ParseFrom(WithMembers(guild).ToByteArray());
        // Guild and account together are the key, so the count is 0 or 1.
        shown.HasSentApply = database
            .Select($"SELECT 1 FROM guild_applications WHERE guild = {guild.GuildId} AND account = {viewerId}", _ => true).Count;
        return shown;
    }

    /// <summary>
    /// The two constants after avatar fill columns 3 and 4, role and joining time, which an
    /// applicant hasn't got. ReadMember reads by position, so this list and the one in WithMembers
    /// must keep the same order. The oldest application comes first.
    /// </summary>
    public List<GuildMemberInfo> ApplicationsTo(string guildId) => database.Select(
        $"""
        SELECT a.account, nick, avatar, '', 0, saved, power, main_level, chapter, floor FROM guild_applications a
        LEFT JOIN guild_people p ON p.account = a.account LEFT JOIN summaries s ON s.account = a.account
        WHERE guild = {guildId} ORDER BY a.rowid
        """,
        ReadMember);

    /// <summary>Those who are in a guild, and those of whom its chat still has lines.</summary>
    public List<GuildMemberInfoSimple> PeopleAround(string guildId) => database.Select(
        $"""
        SELECT account, nick, avatar FROM guild_people WHERE account IN (
            SELECT account FROM guild_members WHERE guild = {guildId} UNION SELECT author FROM guild_lines WHERE guild = {guildId})
        """,
        row => new GuildMemberInfoSimple { UserId = row.GetString(0), NickName = row.GetString(1), Avatar = row.GetString(2) });

    /// <summary>Whether others may read what somebody is called.</summary>
    public static ErrorCode Judge(string nick, string avatar) =>
        !Wording.IsLine(nick, GuildLimits.LongestNick) || avatar.Length > 9 || !avatar.All(char.IsAsciiDigit) ? ErrorCode.ParamsError
        : !Wording.IsClean(nick) ? ErrorCode.SensitiveName
        : ErrorCode.Ok;

    /// <summary>Notes what somebody is called. Who has a name that nobody may read keeps the one that he had.</summary>
    public void Introduce(string accountId, string nick, string avatar)
    {
        // A refused name is dropped without an error, so a login still succeeds. Judge looks at
        // both values, so a bad avatar keeps a good nick from being stored too.
        if (Judge(nick, avatar) == ErrorCode.Ok)
            database.Execute($"INSERT OR REPLACE INTO guild_people VALUES ({accountId}, {nick}, {avatar})");
    }

    /// <summary>
    /// Reads by position: a query that uses it must select id, name, badge, joining and description
    /// in this order.
    /// </summary>
    private static GuildInfo ReadGuild(SqliteDataReader row) => new()
    {
        GuildId = row.GetString(0),
        Name = row.GetString(1),
        BadgeId = row.GetInt32(2),
        AllowJoin = row.GetInt32(3),
        Desp = row.GetString(4),
    };

    /// <summary>
    /// Columns 1 and 2 are null for somebody who was never introduced, column 5 for somebody
    /// without a summary. Column 5 answers for the whole summary, so ReadSummary doesn't test the
    /// rest.
    /// </summary>
    private static GuildMemberInfo ReadMember(SqliteDataReader row) => new()
    {
        UserId = row.GetString(0),
        NickName = row.IsDBNull(1) ? "" : row.GetString(1),
        Avatar = row.IsDBNull(2) ? "" : row.GetString(2),
        Role = row.GetString(3),
        JoinTime = row.GetInt64(4),
        Info = row.IsDBNull(5) ? null : ReadSummary(row),
    };

    private static Struct ReadSummary(SqliteDataReader row)
    {
        // Raises a stored number to the least that may be shown: a chapter of 0 becomes 1, a
        // chapter of 7 stays 7.
        Value Number(int column, long least = 0) => Value.ForNumber(Math.Max(least, row.GetInt64(column)));

        // These three values are nested under syncData, whereas the battleRecord names below are
        // flat keys that contain a dot.
        var synced = new Struct { Fields = { ["ss"] = Number(5), ["ce"] = Number(6), ["mbl"] = Number(7, least: 1) } };
        return new Struct
        {
            Fields =
            {
                ["syncData"] = Value.ForStruct(synced),
                ["battleRecord.chapterReached"] = Number(8, least: 1),
                ["battleRecord.chapterLevelReached"] = Number(9, least: 1),
            },
        };
    }
}
