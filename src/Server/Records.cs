using Google.Protobuf;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server;

/// <summary>The players' records, each whole, and beside them a log of the latest changes.</summary>
internal sealed class Records(Database database, Mailbox mailbox, ServerClock clock, Action<string> report)
{
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS records (account TEXT PRIMARY KEY, file BLOB NOT NULL);
        CREATE TABLE IF NOT EXISTS commands (
            account TEXT NOT NULL, number INTEGER NOT NULL, command TEXT NOT NULL,
            PRIMARY KEY (account, number)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS summaries (
            account TEXT PRIMARY KEY, saved INTEGER NOT NULL, power INTEGER NOT NULL, main_level INTEGER NOT NULL,
            chapter INTEGER NOT NULL, floor INTEGER NOT NULL);
        """;

    public const string LogTable = "commands";

    private const int LoggedCommands = 10_000;

    /// <summary>In the same transaction: what the player has taken is safe now, and need not be kept for him.</summary>
    public event Action<string, PBUserData>? Stored;

    public void AddTo(Routes routes) => routes.Add<SaveFileRequestV2, SaveFileReplyV2>(Save);

    /// <summary>The stored file with the number of its latest command, or null for a new player.</summary>
    public FileV2? Find(string accountId)
    {
        var stored = database
            .Select($"SELECT file FROM records WHERE account = {accountId}", row => (byte[])row[0]).SingleOrDefault();
        try
        {
            return stored == null ? null : FileV2.Parser.ParseFrom(stored);
        }
        catch (InvalidProtocolBufferException error)
        {
            // whoever can't log in for ever is worse off than who begins anew
            report($"the record of {accountId} is damaged and was set aside: {error.Message}");
            database.Execute($"UPDATE OR REPLACE records SET account = {accountId + " (damaged)"} WHERE account = {accountId}");
            return null;
        }
    }

    /// <summary>
    /// Whether a stored file is whole. SQLite sees damage of its pages, but not of what they hold. Some of it can still be read,
    /// but would not be written so.
    /// </summary>
    public static bool CanRead(byte[] file)
    {
        try
        {
            return FileV2.Parser.ParseFrom(file).ToByteArray().AsSpan().SequenceEqual(file);
        }
        catch (InvalidProtocolBufferException)
        {
            return false;
        }
    }

    private SaveFileReplyV2 Save(Session session, SaveFileRequestV2 request)
    {
        var file = request.Files.FirstOrDefault();
        if (file?.Data == null || file.UserId != session.AccountId)
            return new SaveFileReplyV2 { ErrCode = ErrorCode.ParamsError };

        // A request that was overtaken by a later one of the same game has nothing new to say.
        var stored = Find(session.AccountId);
        if (stored == null || stored.VerMap.All(device => file.VerMap.GetValueOrDefault(device.Key) >= device.Value))
            Store(file, stored?.SeqId ?? 0);
        return new SaveFileReplyV2 { ErrCode = ErrorCode.Ok };
    }

    private void Store(FileV2 file, ulong latest)
    {
        // A repeated save brings its commands again; each number counts once.
        foreach (var command in file.Cmds?.Commands ?? [])
        {
            if (command.SeqId <= latest)
                continue;

            latest = command.SeqId;
            database.Execute($"INSERT INTO commands VALUES ({file.UserId}, {latest}, {KProto.Format(command)})");
        }

        file.Cmds = null;
        file.SeqId = latest;
        database.Execute($"INSERT OR REPLACE INTO records VALUES ({file.UserId}, {file.ToByteArray()})");
        Summarise(file.UserId, file.Data.Summary);
        mailbox.Remove(file.UserId, file.Data.ClaimedMails);
        Stored?.Invoke(file.UserId, file.Data);
        database.Execute($"DELETE FROM commands WHERE account = {file.UserId} AND number + {LoggedCommands} <= {latest}");
    }

    /// <summary>What others may see of a player. Chapters are numbered from 2001 on, their floors from 200101 on.</summary>
    private void Summarise(string accountId, UserSummary? summary)
    {
        if (summary == null)
            return;

        database.Execute($"""
            INSERT OR REPLACE INTO summaries VALUES (
                {accountId}, {clock.Now}, {summary.Power}, {summary.MainLv}, {summary.Chapter % 1000}, {summary.ChapterLv % 100})
            """);
    }
}
