namespace Varrowmede.Server;

/// <summary>
/// The time that players are told. It follows the machine's, but never backwards, because energy, mails and offers count
/// on it: after a date was set back it goes on from where it was.
/// </summary>
internal sealed class ServerClock
{
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS clock (id INTEGER PRIMARY KEY, now INTEGER NOT NULL, seen INTEGER NOT NULL);
        """;

    private readonly Database database;
    private readonly TimeProvider machine;
    private long lastSeen;

    public ServerClock(Database database, TimeProvider machine)
    {
        this.database = database;
        this.machine = machine;
        foreach (var (now, seen) in database.Select($"SELECT now, seen FROM clock", row => (row.GetInt64(0), row.GetInt64(1))))
            (Now, lastSeen) = (now, seen);
    }

    /// <summary>Unix seconds at the last tick.</summary>
    public long Now { get; private set; }

    /// <summary>Moves on. Each request does so, since any of them may bring times of this moment.</summary>
    public void Tick()
    {
        var seen = machine.GetUtcNow().ToUnixTimeSeconds();
        if (seen == lastSeen)
            return;

        Now = seen;
        lastSeen = seen;
        database.Execute($"INSERT OR REPLACE INTO clock VALUES (0, {Now}, {lastSeen})");
    }
}
