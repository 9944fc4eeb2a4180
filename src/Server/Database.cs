using Microsoft.Data.Sqlite;

namespace Varrowmede.Server;

/// <summary>The server's memory: one SQLite file, used by one request at a time.</summary>
internal sealed class Database : IDisposable
{
    private const int Corrupt = 11;
    private const int NoDatabase = 26;

    private readonly SqliteConnection connection;
    private readonly Lock access = new();

    private Database(string source)
    {
        connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = source, Pooling = false }.ToString());
        try
        {
            connection.Open();

            // an answered save must outlive a power cut
            Execute($"PRAGMA journal_mode = WAL");
            Execute($"PRAGMA synchronous = FULL");
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    /// <summary>Opens the database of a folder, or one in memory. A damaged one is set aside.</summary>
    public static Database Open(string? folder, Action<string> report)
    {
        if (folder == null)
            return new Database(":memory:");

        Directory.CreateDirectory(folder);
        var file = Path.Combine(folder, "server.db");
        using (File.Open(file, FileMode.OpenOrCreate))
        {
            // its records and devices are nobody else's business
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        }

        try
        {
            return new Database(file);
        }
        catch (SqliteException error) when (error.SqliteErrorCode is Corrupt or NoDatabase)
        {
            report($"{file} is damaged and was set aside: {error.Message}");
            SetAside(file);
            return Open(folder, report);
        }
    }

    /// <summary>Runs work as one transaction: all of it happens, or nothing.</summary>
    public T Run<T>(Func<T> work)
    {
        lock (access)
        {
            using var transaction = connection.BeginTransaction();
            var result = work();
            transaction.Commit();
            return result;
        }
    }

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

    /// <summary>Its journal must go along, or a new database would take that for its own.</summary>
    private static void SetAside(string file)
    {
        foreach (var part in new[] { "", "-wal", "-shm" }.Where(part => File.Exists(file + part)))
            File.Move(file + part, $"{file}.damaged{part}", overwrite: true);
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
