/*
 * Applies two rules to all tables that KTableManager holds. One passes on the errors a table has
 * gathered itself and looks for repeated keys; the other asks the ReferenceAttribute of a column
 * which names don't exist. A new table or a newly marked column is covered without a change here.
 */
using System.Reflection;

namespace Varrowmede.Data.Check;

internal static class ReferenceRules
{
    public static void TablesAreSound(ContentCheck check)
    {
        foreach (var table in KTableManager.Instance.Tables.Values)
        {
            foreach (var error in table.Errors)
                check.Mistake(error);

            var key = table.Columns[0];
            // Rows without a line above 0 don't take part. Three rows with one key make one
            // mistake, told at the last of them.
            foreach (var repeated in table.Rows.Where(row => row.Line > 0).GroupBy(key.Get).Where(rows => rows.Count() > 1))
                check.Mistake(table, repeated.Last(), $"{key.Name} {repeated.Key} has an earlier row");
        }
    }

    /// <summary>Follows every column that a row class marks as naming something.</summary>
    public static void EverythingNamedExists(ContentCheck check)
    {
        foreach (var table in KTableManager.Instance.Tables.Values)
        {
            foreach (var column in table.Columns)
            {
                if (column.Property.GetCustomAttribute<ReferenceAttribute>() is not { } reference)
                    continue;

                foreach (var row in table.Rows)
                {
                    // A cell can name several things, and each absent one is told by itself.
                    foreach (var name in reference.Missing(column.Get(row)!))
                        check.Missing(table.File, row.Line, name, column.Name);
                }
            }
        }
    }
}
