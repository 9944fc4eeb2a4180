using System.Text.Json.Nodes;
using Varrowmede.Engine;

namespace Varrowmede.Battle.Map;

/// <summary>A room's file. It knows on which line of its drawing a cell stands, so that mistakes can point at it.</summary>
public sealed class MapFile
{
    public const string Folder = "maps/";

    private readonly AssetFile file;
    private readonly JsonObject json;
    private string[]? lines;

    /// <summary>Reads a file. Throws <see cref="ContentException"/> when it is no map.</summary>
    public MapFile(AssetFile file)
    {
        this.file = file;
        json = file.Json<JsonObject>();
        Map = Read();
    }

    public string Id => file.Address[Folder.Length..];

    /// <summary>Name and idea of the room, for those who make rooms.</summary>
    public string Title => MapJson.Text(json["title"]);

    /// <summary>Letters of its own.</summary>
    public JsonObject? Legend => json["legend"] as JsonObject;

    public BattleMap Map { get; }

    /// <summary>The file of a map, or null when there is none.</summary>
    public static MapFile? Load(string id)
    {
        var assets = Host.Current.Assets;
        return assets.Exists(Folder + id) ? new MapFile(assets.Open(Folder + id)) : null;
    }

    /// <summary>The map once more, for a battle that changes it.</summary>
    /// <param name="empty">The room is cleared already: it comes without monsters.</param>
    public BattleMap Read(bool empty = false)
    {
        var map = new BattleMap(empty);
        try
        {
            map.Load(json);
            return map;
        }
        catch (FormatException mistake)
        {
            throw file.Mistake($"{mistake.Message}.");
        }
    }

    public ContentError Mistake(string sentence, Cell? cell = null)
    {
        var (line, column) = cell is { } place ? Find(place) : (0, 0);
        return new ContentError(file.Name, line, column, sentence);
    }

    /// <summary>The cell that a mistake points at, if it does.</summary>
    public Cell? CellOf(ContentError mistake)
    {
        foreach (var node in Map.TileNodes())
        {
            if (mistake.Line > 0 && Find(node.Cell) == (mistake.Line, mistake.Column))
                return node.Cell;
        }

        return null;
    }

    private (int Line, int Column) Find(Cell cell)
    {
        lines ??= file.Text.Split('\n');
        var line = Array.FindIndex(lines, text => text.Contains("\"rows\"")) + Map.Size.Y - cell.Y;
        return json["rows"] == null || line >= lines.Length || !lines[line].Contains('"')
            ? (0, 0)
            : (line + 1, lines[line].IndexOf('"') + 2 + cell.X);
    }
}
