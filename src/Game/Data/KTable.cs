using System.Collections;
using System.Globalization;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Data;

/// <summary>
/// A design table: tab-separated text, a header line, then a line for each row, whose first cell is its key. A mistake
/// is reported and costs its cell or its row, never the table.
/// </summary>
public abstract class KTable<TKey, TEntry> : KTableInterface
    where TKey : notnull
    where TEntry : KTableEntry, new()
{
    private static readonly RowSchema Declared = new(new TEntry());

    private RowSchema schema = Declared;
    private Content content = new();

    protected KTable()
    {
        Key = RowSchema.InSmallLetters(GetType().Name["KTable".Length..]);
        File = Key;
    }

    public string Key { get; }

    public string File { get; set; }

    /// <summary>All rows in the order of the file, also those whose key repeats.</summary>
    public IReadOnlyList<TEntry> Entries => content.Entries;

    public IReadOnlyList<ContentError> Errors => content.Errors;

    IReadOnlyList<KTableEntry> KTableInterface.Rows => content.Entries;

    IReadOnlyList<TableColumn> KTableInterface.Columns => schema.Columns;

    /// <summary>Changes what a look-up answers.</summary>
    protected Func<TEntry, TEntry>? OnGetEntry { get; set; }

    /// <summary>The row of a key, the last one where the key repeats, or null.</summary>
    public TEntry? GetEntryByID(TKey? key)
    {
        if (key is null || !content.ByKey.TryGetValue(key, out var row))
            return null;

        return OnGetEntry == null ? row : OnGetEntry(row);
    }

    public bool Has(object key) => key is TKey known && content.ByKey.ContainsKey(known);

    public void LoadTable(string text)
    {
        for (var load = LoadTableAsync(text, int.MaxValue); load.MoveNext();)
        {
        }
    }

    public IEnumerator LoadTableAsync(string text, int batch)
    {
        var fresh = new Content();
        string[] header = [];
        var cells = new Dictionary<string, string>();
        var lines = StringTokenizer.Split(text, '\n');
        for (var i = 0; i < lines.Length; i++)
        {
            if (i == 0)
                header = ReadHeader(lines[i], fresh);
            else
                ReadRow(i + 1, lines[i], header, cells, fresh);

            if (i % batch == 0)
                yield return null;
        }

        content = fresh;
    }

    /// <summary>Fills the row of a key, which is made if there is none, from cells by column name.</summary>
    public void LoadOneEntry(TKey key, IReadOnlyDictionary<string, string> cells)
    {
        if (!content.ByKey.TryGetValue(key, out var row))
            content.Add(key, row = new TEntry());
        schema.Fill(row, cells);
    }

    public virtual void AfterTablesLoaded()
    {
    }

    public void Report(KTableEntry? row, string mistake) =>
        content.Errors.Add(new ContentError(File, row?.Line ?? 0, 0, mistake));

    /// <summary>The whole numbers of a cell that holds several, separated by commas. Others are reported and left out.</summary>
    protected List<int> ReadNumbers(TEntry row, string cell)
    {
        var numbers = new List<int>();
        if (cell.Length == 0)
            return numbers;

        foreach (var piece in cell.Split(','))
        {
            if (int.TryParse(piece, CultureInfo.InvariantCulture, out var number))
                numbers.Add(number);
            else
                Report(row, $"'{piece}' in '{cell}' is no whole number");
        }

        return numbers;
    }

    protected void SortEntries(Func<TEntry, int> order) => content.Entries = [.. content.Entries.OrderBy(order)];

    private string[] ReadHeader(string line, Content fresh)
    {
        var header = StringTokenizer.Split(line, '\t');
        schema = new RowSchema(new TEntry(), header);
        for (var i = 0; i < header.Length; i++)
        {
            if (!schema.Has(header[i]) && i > 0)
                fresh.Errors.Add(new ContentError(File, 1, i + 1, $"the table has no column '{header[i]}'"));
        }

        return header;
    }

    private void ReadRow(int number, string line, string[] header, Dictionary<string, string> cells, Content fresh)
    {
        var parts = StringTokenizer.Split(line, '\t');
        if (parts.Length == 0 || header.Length == 0)
        {
            fresh.Errors.Add(new ContentError(File, number, 0, "an empty line"));
            return;
        }

        if (parts.Length > header.Length)
            fresh.Errors.Add(new ContentError(File, number, header.Length + 1, "a cell under no column"));

        cells.Clear();
        for (var i = 0; i < parts.Length && i < header.Length; i++)
            cells[header[i]] = parts[i];

        var key = CellText.Parse(typeof(TKey), cells[header[0]], out var mistake, exactCase: true);
        if (mistake != null)
            fresh.Errors.Add(new ContentError(File, number, 1, $"{header[0]}: {mistake}"));
        if (key == null)
            return;

        var row = new TEntry { Line = number };
        schema.Fill(row, cells, (column, wrong) =>
            fresh.Errors.Add(new ContentError(File, number, Array.IndexOf(header, column) + 1, $"{column}: {wrong}")));
        fresh.Add((TKey)key, row);
    }

    /// <summary>Everything that one text gave. A load replaces it as a whole, so nobody meets half a table.</summary>
    private sealed class Content
    {
        public List<TEntry> Entries { get; set; } = [];

        public Dictionary<TKey, TEntry> ByKey { get; } = [];

        public List<ContentError> Errors { get; } = [];

        public void Add(TKey key, TEntry row)
        {
            Entries.Add(row);
            ByKey[key] = row;
        }
    }
}
