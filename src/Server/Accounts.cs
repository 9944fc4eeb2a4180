using System.Security.Cryptography;
using System.Text;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Server;

/// <summary>One login of a player. A later one of the same account has a higher number.</summary>
/// <param name="Place">The same for all logins that continue each other, as those of one computer do.</param>
/// <param name="IsOvertaken">Its player plays on somewhere else: all that is left to it is to log in again.</param>
internal sealed record Session(long Number, string AccountId, byte[] Place, bool IsOvertaken);

/// <summary>Who the players are, what opens their accounts, and who is logged in.</summary>
internal sealed class Accounts
{
    /// <summary>
    /// A credential that is no longer open remembers that it once led to the account. Names and tokens are hashed: who reads
    /// the database must not be able to log in with it.
    /// </summary>
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, session INTEGER NOT NULL DEFAULT 0);
        CREATE TABLE IF NOT EXISTS credentials (
            type INTEGER NOT NULL, name TEXT NOT NULL, account TEXT NOT NULL, open INTEGER NOT NULL,
            PRIMARY KEY (type, name, account));
        CREATE TABLE IF NOT EXISTS sessions (
            number INTEGER PRIMARY KEY AUTOINCREMENT, token BLOB NOT NULL UNIQUE, account TEXT NOT NULL,
            place BLOB NOT NULL DEFAULT x'');
        """;

    /// <summary>What a player is called until he chooses a name: one of these with a number.</summary>
    private static readonly string[] Wanderers =
    [
        "Badger", "Bramble", "Buckle", "Clover", "Cricket", "Dusty", "Finch", "Juniper", "Lantern", "Marigold", "Nettle",
        "Pepper", "Rusty", "Sparrow", "Thistle", "Tumbleweed",
    ];

    private readonly Database database;

    public Accounts(Database database)
    {
        this.database = database;
        TellPlacesApart();
        HashPlainNames();
    }

    public string? Find(CredentialType type, string name) => database
        .Select($"SELECT account FROM credentials WHERE type = {type} AND name = {Hash(name)} AND open", row => row.GetString(0))
        .SingleOrDefault();

    public string Create(CredentialType type, string name)
    {
        var id = NewId();
        database.Execute($"INSERT INTO accounts (id) VALUES ({id})");
        Open(type, name, id);
        return id;
    }

    /// <summary>Lets a credential open an account.</summary>
    public void Open(CredentialType type, string name, string accountId) =>
        database.Execute($"INSERT OR REPLACE INTO credentials VALUES ({type}, {Hash(name)}, {accountId}, 1)");

    /// <summary>From now on a guest on any device of this account starts a new one.</summary>
    public void CloseDevices(string accountId) =>
        database.Execute($"UPDATE credentials SET open = 0 WHERE type = {CredentialType.Device} AND account = {accountId}");

    /// <summary>As if the device had never opened anybody.</summary>
    public void Forget(string deviceId) =>
        database.Execute($"DELETE FROM credentials WHERE type = {CredentialType.Device} AND name = {Hash(deviceId)}");

    /// <summary>How many accounts a device has ever opened.</summary>
    public int CountOf(string deviceId) => database
        .Select($"SELECT 1 FROM credentials WHERE type = {CredentialType.Device} AND name = {Hash(deviceId)}", _ => true)
        .Count;

    /// <summary>Those that a device opens, and nothing else may: the last played first.</summary>
    public List<string> FindGuests() => database.Select(
        $"""
        SELECT account FROM credentials JOIN summaries USING (account) WHERE type = {CredentialType.Device} AND open
        GROUP BY account ORDER BY saved DESC
        """,
        row => row.GetString(0));

    /// <summary>Makes a token with which its holder can log in to the account.</summary>
    /// <param name="before">The login that this one continues.</param>
    public string NewToken(string accountId, Session? before = null)
    {
        var token = NewSecret(32);
        database.Execute(
            $"INSERT INTO sessions (token, account, place) VALUES ({Hash(token)}, {accountId}, {before?.Place ?? Hash(token)})");
        return token;
    }

    /// <summary>Logs in: only the newest session of an account may do anything.</summary>
    public string Login(string accountId, Session? before)
    {
        var token = NewToken(accountId, before);
        database.Execute($"INSERT OR REPLACE INTO accounts VALUES ({accountId}, {FindSession(token)!.Number})");
        return token;
    }

    /// <summary>
    /// Finds whose request this is. From the first one of a new login on, the tokens that it continues open nothing: until
    /// then the game may not have heard that it is logged in.
    /// </summary>
    public Session? Enter(string token)
    {
        var session = FindSession(token);
        if (session is { IsOvertaken: false })
            database.Execute($"DELETE FROM sessions WHERE place = {session.Place} AND number < {session.Number}");
        return session;
    }

    public void Logout(Session session) => database.Execute($"DELETE FROM sessions WHERE number = {session.Number}");

    public Session? FindSession(string token) => database
        .Select(
            $"""
            SELECT number, account, place, number IS NOT accounts.session FROM sessions LEFT JOIN accounts ON accounts.id = account
            WHERE token = {Hash(token)}
            """,
            row => new Session(row.GetInt64(0), row.GetString(1), (byte[])row[2], row.GetBoolean(3)))
        .SingleOrDefault();

    /// <summary>Players see it, so it reads like a name. It opens nothing and may be guessed.</summary>
    private string NewId()
    {
        var id = $"{RandomNumberGenerator.GetItems(Wanderers, 1)[0]}-{RandomNumberGenerator.GetInt32(1000, 1_000_000)}";
        return database.Select($"SELECT 1 FROM accounts WHERE id = {id}", _ => true).Count == 0 ? id : NewId();
    }

    /// <summary>They once had one place in common.</summary>
    private void TellPlacesApart()
    {
        if (database.Select($"SELECT 1 FROM pragma_table_info('sessions') WHERE name = 'place'", _ => true).Count > 0)
            return;

        database.Execute($"ALTER TABLE sessions ADD COLUMN place BLOB NOT NULL DEFAULT x''");
        database.Execute($"UPDATE sessions SET place = CAST(account AS BLOB)");
    }

    /// <summary>They once stood there as they are.</summary>
    private void HashPlainNames()
    {
        var plain = database.Select(
            $"SELECT rowid, name FROM credentials WHERE typeof(name) = 'text'", row => (row.GetInt64(0), row.GetString(1)));
        foreach (var (row, name) in plain)
            database.Execute($"UPDATE credentials SET name = {Hash(name)} WHERE rowid = {row}");
    }

    private static string NewSecret(int bytes) => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(bytes));

    private static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));
}
