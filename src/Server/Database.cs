using Microsoft.Data.Sqlite;

namespace Varrowmede.Server;

/// <summary>
/// The server's memory: one SQLite file, used by one request at a time. When it turns out to be damaged, it is set aside,
/// and what its second copy has, or can still be read of it, goes on in a new one.
/// </summary>
internal sealed class Database : IDisposable
{
    private const int Corrupt = 11;
    private const int NoDatabase = 26;
    private const int ReadOnly = 8, IoError = 10, Full = 13, CannotOpen = 14;

    /// <summary>What becomes of a bad sector, on Windows and elsewhere.</summary>
    private const int NotRead = 266, FileSystemCorrupt = 8458;

    private readonly string? file;

    /// <summary>Where a damaged one lies until its rescue is done: only then is it read again.</summary>
    private readonly string remains;
    private readonly string tables;
    private readonly Action<string> report;
    private readonly SecondCopy? copy;
    private readonly Lock access = new();
    private readonly List<Action> afterCommit = [];
    private SqliteConnection connection = new();
    private string? setAside;

    /// <param name="folder">None: all stays in memory.</param>
    /// <param name="tables">Statements that make the tables where they are missing.</param>
    /// <param name="onceOnly">Those that are too long, or change too often, to be kept twice.</param>
    public Database(string? folder, string tables, string[] onceOnly, Action<string> report)
    {
        file = folder == null ? null : Path.Combine(folder, "server.db");
        remains = $"{file}.remains";
        this.tables = tables;
        this.report = report;
        if (folder != null)
        {
            Directory.CreateDirectory(folder);
            copy = new SecondCopy(Path.Combine(folder, "server-copy.db"), onceOnly, report);
        }

        try
        {
            if (IsGone() && (File.Exists(copy!.File) || File.Exists(remains)))
                throw new SqliteException("it is gone.", Corrupt);

            Open(file);
            if (FindDamage(connection) is { } damage)
                throw damage;
            if (copy != null)
                Settle();
        }
        catch (SqliteException error) when (IsDamage(error))
        {
            StartAnew(error);
        }
    }

    /// <summary>Tells once where a damaged database was set aside.</summary>
    public string? TakeSetAside() => Interlocked.Exchange(ref setAside, null);

    /// <summary>Runs work as one transaction: all of it happens, or nothing. Talk is not worth the wait for the disk.</summary>
    public T Run<T>(Func<T> work, bool isTalk = false)
    {
        lock (access)
        {
            try
            {
                return RunOnce(work, isTalk);
            }
            catch (SqliteException error) when (IsDamage(error))
            {
                StartAnew(error);
                return RunOnce(work, isTalk);
            }
        }
    }

    /// <summary>Lets others know of the work that runs, once it can't be undone. In the order of the work.</summary>
    public void AfterCommit(Action action) => afterCommit.Add(action);

    /// <summary>Runs a statement; the values in the text become parameters. Returns the number of changed rows.</summary>
    public int Execute(FormattableString statement)
    {
        using var command = Prepare(statement);
        return command.ExecuteNonQuery();
    }

    public List<T> Select<T>(FormattableString query, Func<SqliteDataReader, T> read)
    {
        using var command = Prepare(query);
        using var reader = command.ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    public void Dispose() => connection.Dispose();

    /// <summary>Nothing can be written: only the player can help.</summary>
    internal static bool IsDiskTrouble(SqliteException error) =>
        error.SqliteErrorCode is ReadOnly or IoError or Full or CannotOpen;

    /// <summary>What is wrong with the files of a database; null: they are sound.</summary>
    internal static SqliteException? FindDamage(SqliteConnection connection)
    {
        try
        {
            using var check = connection.CreateCommand();
            check.CommandText = "PRAGMA main.integrity_check(1)";
            return check.ExecuteScalar() is not "ok" and var damage ? new SqliteException($"{damage}", Corrupt) : null;
        }
        catch (SqliteException error)
        {
            return error;
        }
    }

    internal static void Delete(string database) => PartsOf(database).ForEach(File.Delete);

    /// <summary>Its journal must go along, or the next one there would take that for its own.</summary>
    private static void Move(string database, string place) =>
        PartsOf(database).ForEach(part => File.Move(part, place + part[database.Length..], overwrite: true));

    private static List<string> PartsOf(string database) =>
        [.. new[] { database, $"{database}-journal", $"{database}-wal", $"{database}-shm" }.Where(File.Exists)];

    private static SqliteConnection Connect(string? file)
    {
        var made = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false }.ToString());
        made.Open();
        return made;
    }

    /// <summary>A copy of the folder that broke off leaves an empty file, and a log that is lost one without tables.</summary>
    private bool IsGone()
    {
        if (!File.Exists(file))
            return file != null;

        using var found = Connect(file);
        using var query = found.CreateCommand();
        query.CommandText = "SELECT name FROM sqlite_master";
        return query.ExecuteScalar() == null;
    }

    private bool IsDamage(SqliteException error) => file != null
        && (error.SqliteErrorCode is Corrupt or NoDatabase || error.SqliteExtendedErrorCode is NotRead or FileSystemCorrupt);

    private void Open(string? place)
    {
        if (place != null)
            KeepPrivate(place);
        connection = Connect(place);

        // an answered save must outlive a power cut
        Execute($"PRAGMA journal_mode = WAL");
        Execute($"PRAGMA synchronous = FULL");
        using var command = connection.CreateCommand();
        command.CommandText = tables;
        command.ExecuteNonQuery();
    }

    /// <summary>Its records are nobody else's business.</summary>
    internal static void KeepPrivate(string file)
    {
        using (File.Open(file, FileMode.OpenOrCreate))
        {
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        }
    }

    private T RunOnce<T>(Func<T> work, bool isTalk = false)
    {
        afterCommit.Clear();
        using var transaction = connection.BeginTransaction();
        var result = work();
        transaction.Commit();

        // a damaged log loses its end without a word, so only talk may wait there
        if (!isTalk)
            Execute($"PRAGMA main.wal_checkpoint(TRUNCATE)");

        copy?.Update();
        foreach (var action in afterCommit)
            action();
        return result;
    }

    /// <summary>The new one takes its place only with all that was saved: who is killed meanwhile begins the rescue again.</summary>
    private void StartAnew(SqliteException error)
    {
        connection.Dispose();
        copy!.Leave();
        var rescue = $"{file}.rescue";
        Move(file!, remains);
        Delete(rescue);
        Open(rescue);
        var rescued = RunOnce(() => TakeOver(copy.File, mustBeSound: true) + TakeOver(remains));
        connection.Dispose();
        Move(rescue, file!);
        Open(file);
        Settle();
        report($"{file} is damaged and was set aside, but for {rescued} rows: {error.Message}");
    }

    /// <summary>The database is sound: whatever else there is of it follows, or has served.</summary>
    private void Settle()
    {
        copy!.Follow(connection);
        if (!File.Exists(remains))
        {
            // the journal of a file that was gone
            Delete(remains);
            return;
        }

        setAside = $"{file}.damaged";
        Delete(setAside);
        Move(remains, setAside);
    }

    private int TakeOver(string source, bool mustBeSound = false)
    {
        if (!File.Exists(source))
            return 0;

        var names = Select($"SELECT name FROM sqlite_master WHERE type = 'table'", row => row.GetString(0));
        try
        {
            using var old = Connect(source);
            if (mustBeSound && FindDamage(old) != null)
                return 0;

            // from both ends up to the damage
            return names.Sum(name => Copy(old, name, "") + Copy(old, name, "ORDER BY rowid DESC"));
        }
        catch (SqliteException)
        {
            return 0;
        }
    }

    /// <summary>Copies rows as long as they can be read. Those that are there already stay as they are.</summary>
    private int Copy(SqliteConnection old, string table, string order)
    {
        var count = 0;
        try
        {
            using var query = old.CreateCommand();
            query.CommandText = $"SELECT * FROM {table} {order}";
            using var reader = query.ExecuteReader();
            using var insert = connection.CreateCommand();
            var columns = Enumerable.Range(0, reader.FieldCount).Select(reader.GetName);
            var names = Enumerable.Range(0, reader.FieldCount).Select(column => $"@p{column}").ToList();
            insert.CommandText =
                $"INSERT OR IGNORE INTO {table} ({string.Join(", ", columns)}) VALUES ({string.Join(", ", names)})";
            while (reader.Read())
            {
                insert.Parameters.Clear();
                for (var column = 0; column < reader.FieldCount; column++)
                    insert.Parameters.AddWithValue(names[column], reader.GetValue(column));
                count += insert.ExecuteNonQuery();
            }
        }
        catch (SqliteException)
        {
            // the rest of it is lost
        }

        return count;
    }

    private SqliteCommand Prepare(FormattableString text)
    {
        var command = connection.CreateCommand();
        var names = Enumerable.Range(0, text.ArgumentCount).Select(index => $"@p{index}").ToArray<object>();
        command.CommandText = string.Format(null, text.Format, names);
        for (var i = 0; i < names.Length; i++)
            command.Parameters.AddWithValue((string)names[i], text.GetArgument(i) ?? DBNull.Value);
        return command;
    }
}
