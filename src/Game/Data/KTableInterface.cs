using System.Collections;
using Varrowmede.Engine;

namespace Varrowmede.Data;

/// <summary>A design table as those see it who treat all tables alike.</summary>
public interface KTableInterface
{
    /// <summary>The name of the table's text.</summary>
    string Key { get; }

    /// <summary>The file that the rows come from, for messages.</summary>
    string File { get; set; }

    IReadOnlyList<KTableEntry> Rows { get; }

    IReadOnlyList<TableColumn> Columns { get; }

    /// <summary>What was wrong with the text and with the rows that the table made of it.</summary>
    IReadOnlyList<ContentError> Errors { get; }

    bool Has(object key);

    /// <summary>Puts the rows of a text in the place of the present ones.</summary>
    void LoadTable(string content);

    /// <summary>The same in steps: waits a tick after the header and after every batch of rows.</summary>
    IEnumerator LoadTableAsync(string content, int batch);

    /// <summary>Adds a mistake that shows only when the table is complete.</summary>
    void Report(KTableEntry? row, string mistake);

    /// <summary>Builds what the table derives from its rows and from other tables.</summary>
    void AfterTablesLoaded();
}
