/*
 * Translates maps between the saved form, which lists cells under keys, and a drawing in rows of
 * letters. Expand reads a drawing: rails and letters become lists, and the other members are added
 * to them. Draw goes the other way on a Picture and hands back as plain members whatever the
 * drawing can't show, so that Expand finds it again. Both use a legend from LegendOf and count y
 * from the near side, while the rows are stored far side first; ToText writes the result as a
 * file.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Varrowmede.Battle.Map;

/// <summary>
/// Maps as people write them: the member "rows" shows the room, far side first, one letter a cell. Each letter stands
/// for the key that lists such cells in a saved map; "legend" adds letters of the map's own. Rails are drawn with
/// '=' or '|' and the 'o' of their saw.
/// </summary>
public static class MapDrawing
{
    private const char Floor = '.';
    private const char RailH = '=';
    private const char RailV = '|';
    private const char Saw = 'o';
    /// <summary>
    /// A legend key with this prefix holds a chest's id, as in c_3. Saved chests are pairs under
    /// the key c, so both directions treat them apart from other cells.
    /// </summary>
    private const string Chest = "c_";

    private static readonly Dictionary<char, string> CommonLegend = new()
    {
        ['#'] = "t_2",
        ['~'] = "t_4",
        ['^'] = "t_1100000",
        ['1'] = "m_100001_0",
        ['2'] = "m_100001_1",
        ['3'] = "m_100001_2",
        ['c'] = "c_3",
    };

    /// <summary>
    /// The default encoder would write letters outside ASCII as escape codes; this one keeps them
    /// readable in the file.
    /// </summary>
    private static readonly JsonSerializerOptions Plain = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>Turns a drawn map into the saved form; any other comes back as it is.</summary>
    public static JsonObject Expand(JsonObject json)
    {
        if (json["rows"] is not JsonArray rows)
            return json;

        // the file shows the far side first, cells are counted from the near one
        string[] cells = [.. rows.Select(MapJson.Text).Reverse()];
        // The size is taken from the first row below, so there must be one.
        if (cells.Length == 0)
            throw new FormatException("the drawing has no rows");

        var size = new Cell(cells[0].Length, cells.Length);
        if (Array.Find(cells, row => row.Length != size.X) is { } odd)
            throw new FormatException($"the row {odd} has {odd.Length} cells, not {size.X}");

        // Size and version come from the drawing and the constant; what the file says under h and
        // _v is skipped below.
        var expanded = new JsonObject { ["_v"] = BattleMap.VERSION, ["h"] = MapExtension.CoordinateKey(size) };
        ExpandRails(expanded, cells);
        ExpandCells(expanded, cells, LegendOf(json["legend"] as JsonObject));
        foreach (var (key, value) in json)
        {
            if (key is "rows" or "legend" or "h" or "_v")
                continue;

            // A list joins the cells already drawn under the same key; anything else is set as it
            // stands and replaces what was there.
            if (expanded[key] == null || value is not JsonArray listed)
            {
                // A JsonNode can have only one parent, so it must be cloned before it goes into
                // another object.
                expanded[key] = value?.DeepClone();
                continue;
            }

            foreach (var item in listed)
                MapJson.Append(expanded, key, item?.DeepClone());
        }

        return expanded;
    }

    /// <summary>Turns a saved map into a drawn one. What finds no room in the drawing stays listed.</summary>
    /// <param name="letters">A legend whose letters it goes on using.</param>
    public static JsonObject Draw(JsonObject json, JsonObject? letters = null)
    {
        var size = MapExtension.IdToCoordinate(MapJson.Text(json["h"]));
        var picture = new Picture(size);
        var legend = LegendOf(letters);
        var rest = new JsonObject();
        foreach (var (key, value) in json)
        {
            if (key is "h" or "_v")
                continue;

            // Only lists whose key begins with one of these letters can be drawn. A title also
            // begins with t, but it is a text and goes to the rest.
            if (value is not JsonArray items || key[0] is not ('m' or 't' or 's' or 'c'))
            {
                rest[key] = value?.DeepClone();
                continue;
            }

            foreach (var item in items)
            {
                // An item that doesn't fit, for example a second monster on a cell, stays in a
                // list under its old key.
                if (!DrawItem(picture, legend, key, item))
                    MapJson.Append(rest, key, item?.DeepClone());
            }
        }

        var rows = picture.Rows().ToList();
        var drawn = new JsonObject { ["rows"] = new JsonArray([.. rows.Select(row => JsonValue.Create(row))]) };
        // The comparison is by letter and key together, so a common letter with a new meaning is
        // listed too. Letters that no row uses are left out.
        var own = legend.Where(entry => !CommonLegend.Contains(entry) && rows.Exists(row => row.Contains(entry.Key))).ToList();
        if (own.Count > 0)
        {
            drawn["legend"] = new JsonObject(
                own.Select(entry => KeyValuePair.Create($"{entry.Key}", (JsonNode?)entry.Value)));
        }

        foreach (var (key, value) in rest)
            drawn[key] = value?.DeepClone();
        return drawn;
    }

    /// <summary>The text of a map's file: one member a line, and one line for each row of the room.</summary>
    public static string ToText(JsonObject json)
    {
        var text = new StringBuilder("{\n");
        foreach (var (key, value) in json)
        {
            // The opening brace and its line break are 2 characters, so only the first member goes
            // without a comma before it.
            text.Append(text.Length > 2 ? ",\n" : "").Append($"  \"{key}\": ");
            if (key == "rows")
                text.Append("[\n    ").AppendJoin(",\n    ", ((JsonArray)value!).Select(ToText)).Append("\n  ]");
            else
                text.Append(ToText(value));
        }

        return text.Append("\n}\n").ToString();
    }

    private static string ToText(JsonNode? value) => value?.ToJsonString(Plain) ?? "null";

    private static Dictionary<char, string> LegendOf(JsonObject? letters)
    {
        // It works on a copy, since LetterOf adds letters while a map is drawn and the common
        // legend is shared by all maps.
        var legend = new Dictionary<char, string>(CommonLegend);
        foreach (var (letter, key) in letters ?? [])
        {
            if (letter.Length != 1)
                throw new FormatException($"'{letter}' in the legend is not one letter");
            legend[letter[0]] = MapJson.Text(key);
        }

        return legend;
    }

    private static void ExpandCells(JsonObject expanded, string[] cells, Dictionary<char, string> legend)
    {
        for (var y = 0; y < cells.Length; y++)
        {
            for (var x = 0; x < cells[y].Length; x++)
            {
                var letter = cells[y][x];
                // Floor and rail letters are passed over before the legend is asked, so a legend
                // can't give them another meaning.
                if (letter is Floor or RailH or RailV or Saw)
                    continue;
                if (!legend.TryGetValue(letter, out var key))
                    throw new FormatException($"'{letter}' in the row {cells[y]} means nothing");

                var cell = new Cell(x, y).ToString();
                // A chest 3 on the cell 4,5 becomes the pair of 4,5 and 3 under c; any other cell
                // is only added to the list of its key.
                if (key.StartsWith(Chest, StringComparison.Ordinal))
                    MapJson.Append(expanded, "c", new JsonArray(cell, MapJson.Whole(key[Chest.Length..])));
                else
                    MapJson.Append(expanded, key, cell);
            }
        }
    }

    private static void ExpandRails(JsonObject expanded, string[] cells)
    {
        var length = 0;
        for (var y = 0; y < cells.Length; y++)
        {
            for (var x = 0; x < cells[y].Length; x++)
            {
                if (cells[y][x] != Saw)
                    continue;

                var saw = new Cell(x, y);
                var (begin, end) = (Follow(saw, new Cell(-1, 0), RailH), Follow(saw, new Cell(1, 0), RailH));
                // Equal ends mean that no rail lies to the left or right of the saw, so it is
                // looked for along y.
                if (begin == end)
                    (begin, end) = (Follow(saw, new Cell(0, -1), RailV), Follow(saw, new Cell(0, 1), RailV));
                length += begin.StepsTo(end);
                MapJson.Append(expanded, "s", new SawChain(begin, end, saw).Save());
            }
        }

        // A rail has as many steps as marks, because the saw takes one cell: ==o= has 3 of both. A
        // rail without a saw leaves marks over, and a second saw counts steps twice: =o=o= gives 4
        // steps for 3 marks.
        if (length != cells.Sum(row => row.Count(letter => letter is RailH or RailV)))
            throw new FormatException($"every rail needs one saw '{Saw}'");

        Cell Follow(Cell cell, Cell step, char rail)
        {
            for (var next = cell + step; ; next += step)
            {
                // The range is tested before the letter is read. The answer is the last cell of
                // the rail, or the saw's own cell if the first step already fails.
                if (next.Y < 0 || next.Y >= cells.Length || next.X < 0 || next.X >= cells[next.Y].Length
                    || cells[next.Y][next.X] != rail)
                    return next - step;
            }
        }
    }

    private static bool DrawItem(Picture picture, Dictionary<char, string> legend, string key, JsonNode? item)
    {
        if (key == "s")
            return DrawRail(picture, SawChain.Load(item, BattleMap.VERSION));

        var cell = MapExtension.IdToCoordinate(MapJson.Text(key == "c" ? MapJson.Item(item, 0) : item));
        // A cell outside the picture reads as a letter that isn't floor, so it is refused here as
        // well and stays listed.
        if (picture[cell] != Floor)
            return false;

        if (key == "c")
            key = Chest + MapJson.Text(MapJson.Item(item, 1));
        picture[cell] = LetterOf(legend, key);
        return true;
    }

    private static bool DrawRail(Picture picture, SawChain chain)
    {
        if (!chain.IsH && !chain.IsV)
            return false;

        Cell[] rail = [.. chain.Cells()];
        // All cells are tested before any is written, so a refused rail leaves no traces. Rails
        // that touch are refused too, as Follow could run from one into the other when the drawing
        // is read.
        if (rail.Any(cell => picture[cell] != Floor || cell.Neighbours().Any(IsRail)))
            return false;

        foreach (var cell in rail)
            picture[cell] = chain.IsH ? RailH : RailV;
        // The saw is set last, because its cell lies on the rail and has just got a rail's letter.
        picture[chain.Point] = Saw;
        return true;

        bool IsRail(Cell cell) => picture[cell] is RailH or RailV or Saw;
    }

    /// <summary>
    /// Answers the letter that already stands for the key, or else takes the first free one from A
    /// on: with A and B in use it is C. The new letter is kept in the legend, so the next cell with
    /// this key gets the same one.
    /// </summary>
    private static char LetterOf(Dictionary<char, string> legend, string key)
    {
        foreach (var (letter, known) in legend)
        {
            if (known == key)
                return letter;
        }

        var free = 'A';
        while (legend.ContainsKey(free))
            free++;
        legend[free] = key;
        return free;
    }

    /// <summary>The letters of a room while it is drawn. Outside nothing can be written.</summary>
    private sealed class Picture(Cell size)
    {
        /// <summary>
        /// The row 0 is the near one, as in cells; only Rows turns them round for the file.
        /// </summary>
        private readonly char[][] rows =
            [.. Enumerable.Range(0, size.Y).Select(_ => new string(Floor, size.X).ToCharArray())];

        public char this[Cell cell]
        {
            // Reading outside gives the default character, which is neither floor nor rail, so
            // callers need no range test of their own. Writing has none, so a cell must be read
            // first.
            get => cell.Y >= 0 && cell.Y < size.Y && cell.X >= 0 && cell.X < size.X ? rows[cell.Y][cell.X] : default;
            set => rows[cell.Y][cell.X] = value;
        }

        public IEnumerable<string> Rows() => rows.Reverse().Select(row => new string(row));
    }
}
