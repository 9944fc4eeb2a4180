using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>The latest lines of every guild's chat. A line goes out to its listeners once it is stored.</summary>
internal sealed class GuildTalk(Database database, ServerClock clock, ChatRooms rooms)
{
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS guild_lines (
            number INTEGER PRIMARY KEY AUTOINCREMENT, guild TEXT NOT NULL, author TEXT NOT NULL, line BLOB NOT NULL);
        CREATE INDEX IF NOT EXISTS guild_lines_of_guild ON guild_lines (guild, number);
        """;

    public void Say(string guildId, string accountId, string text) =>
        Add(guildId, accountId, GuildChatMsgType.ChatMsgChat, new GuildChatInfo { Content = text });

    /// <summary>Tells what happened to a member, by the name that he had then: the others may not know him yet.</summary>
    public void Note(string guildId, string accountId, GuildSystemChatType what, params (string Key, Value Value)[] more)
    {
        var nick = database.Select($"SELECT nick FROM guild_people WHERE account = {accountId}", row => row.GetString(0));
        var notice = new GuildChatInfo
        {
            Extra = new Struct
            {
                Fields =
                {
                    ["sysType"] = Value.ForNumber((int)what), ["nick_name"] = Value.ForString(nick.SingleOrDefault(accountId)),
                },
            },
        };
        foreach (var (key, value) in more)
            notice.Extra.Fields[key] = value;
        Add(guildId, accountId, GuildChatMsgType.ChatMsgSystem, notice);
    }

    /// <summary>Stores a line and answers its number, which no other line of any guild has.</summary>
    /// <param name="finish">Completes the line with what needs the number.</param>
    public long Add(
        string guildId, string accountId, GuildChatMsgType type, GuildChatInfo line, Action<GuildChatInfo>? finish = null)
    {
        (line.UserId, line.MsgType, line.CreateTime) = (accountId, (int)type, clock.Now);
        line.GlobalSeqId = database.Select(
            $"INSERT INTO guild_lines (guild, author, line) VALUES ({guildId}, {accountId}, x'') RETURNING number",
            row => row.GetInt64(0)).Single();
        finish?.Invoke(line);
        database.Execute($"UPDATE guild_lines SET line = {line.ToByteArray()} WHERE number = {line.GlobalSeqId}");
        var alike = LinesOf(guildId).Where(old => old.IsNotice == line.IsNotice);
        foreach (var old in alike.SkipLast(line.IsNotice ? GuildChatInfo.MostNotices : GuildLimits.KeptLines))
            database.Execute($"DELETE FROM guild_lines WHERE number = {old.GlobalSeqId}");
        database.AfterCommit(() => rooms.Tell(guildId, new GrpcChatStreamResponse
        {
            Timestamp = new Timestamp { Seconds = line.CreateTime }, ClientMessage = line,
        }));
        return line.GlobalSeqId;
    }

    /// <summary>The oldest first.</summary>
    public List<GuildChatInfo> LinesOf(string guildId) => database.Select(
        $"SELECT line FROM guild_lines WHERE guild = {guildId} ORDER BY number",
        row => GuildChatInfo.Parser.ParseFrom((byte[])row[0]));

    public void Forget(string guildId) => database.Execute($"DELETE FROM guild_lines WHERE guild = {guildId}");

    /// <summary>From now on somebody hears nothing more, and can say nothing.</summary>
    public void Silence(string accountId) => database.AfterCommit(
        () => rooms.Leave(accountId, new Status(StatusCode.PermissionDenied, "is no member any more")));
}
