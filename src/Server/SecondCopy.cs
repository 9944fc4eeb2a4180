using System.Text;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Varrowmede.Server;

/// <summary>
/// All tables that are worth it once more, in a file of their own: what players have outlives a damaged database. It follows
/// each commit.
/// </summary>
internal sealed class SecondCopy(string file, string[] onceOnly, Action<string> report)
{
    /// <summary>Tables that have changed since they were copied.</summary>
    private readonly HashSet<string> changed = [];

    private SqliteConnection? original;

    public string File => file;

    /// <summary>Begins anew with a database that is sound, once it has got back the records that can't be read there.</summary>
    public void Follow(SqliteConnection database)
    {
        Leave();
        original = database;
        GiveBack();
        Delete();
        Try(() =>
        {
            Database.KeepPrivate(file);
            Attach();

            // the database itself is what a power cut must not harm
            Execute("PRAGMA copy.journal_mode = WAL; PRAGMA copy.synchronous = NORMAL");
            MakeTables();

            raw.sqlite3_update_hook(
                database.Handle,
                (_, _, place, table, _) =>
                {
                    if (place == "main")
                        changed.Add(table);
                },
                null);
        });
        Update();
    }

    /// <summary>Copies what has changed.</summary>
    public void Update()
    {
        changed.ExceptWith(onceOnly);
        if (original == null || changed.Count == 0)
            return;

        Try(() =>
        {
            using var transaction = original.BeginTransaction();
            foreach (var table in changed)
                Execute($"DELETE FROM copy.{table}; INSERT INTO copy.{table} SELECT * FROM main.{table}");
            transaction.Commit();
            changed.Clear();
        });
    }

    /// <summary>The database has ended. What it had stays.</summary>
    public void Leave()
    {
        original = null;
        changed.Clear();
    }

    private void Attach() => Execute($"ATTACH '{file.Replace("'", "''", StringComparison.Ordinal)}' AS copy");

    private void GiveBack()
    {
        try
        {
            Attach();
            original!.CreateFunction<byte[], bool>("can_read", Records.CanRead);
            Execute("""
                UPDATE main.records AS stored SET file = kept.file FROM copy.records AS kept
                WHERE kept.account = stored.account AND NOT can_read(stored.file) AND can_read(kept.file)
                """);
        }
        catch (SqliteException)
        {
            // there is no copy, or it is worse
        }
    }

    /// <summary>With the same keys, so that the copy can also take the place of the database.</summary>
    private void MakeTables()
    {
        var statements = new StringBuilder();
        using (var query = original!.CreateCommand())
        {
            query.CommandText = "SELECT name, sql FROM main.sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'";
            using var tables = query.ExecuteReader();
            while (tables.Read())
            {
                changed.Add(tables.GetString(0));
                statements.Append(tables.GetString(1)).Append(';');
            }
        }

        Execute(statements.Replace("CREATE TABLE ", "CREATE TABLE copy.").ToString());
    }

    private void Execute(string statements)
    {
        using var command = original!.CreateCommand();
        command.CommandText = statements;
        command.ExecuteNonQuery();
    }

    private void Try(Action work)
    {
        try
        {
            work();
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            report($"{file} can't be kept: {error.Message}");

            // one that stays behind is worse than none, unless the database itself is what fails
            if (Database.FindDamage(original!) == null)
                Delete();
            Leave();
        }
    }

    private void Delete()
    {
        try
        {
            if (original != null)
                Execute("DETACH copy");
        }
        catch (SqliteException)
        {
            // it has never been there
        }

        Database.Delete(file);
    }
}
