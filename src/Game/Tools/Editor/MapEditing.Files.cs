using System.Text.Json.Nodes;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;

namespace Varrowmede.Tools.Editor;

/// <content>The file of the room. Whatever is read is whole before it takes the place of what was there.</content>
public sealed partial class MapEditing
{
    private const string Autosave = "autosave.json";

    private static readonly Cell DefaultSize = new(13, 17);

    /// <summary>The room after each stroke, the present one last.</summary>
    private readonly List<(string Name, string Text)> past = [];

    private JsonObject? letters;
    private int savedVersion;
    private int keptVersion;

    /// <summary>Goes on with what no file holds yet, or begins an empty room.</summary>
    public MapEditing()
    {
        New();
        Restore();
    }

    /// <summary>The room's name, which is that of its file; empty for one without.</summary>
    public string Name { get; private set; } = "";

    /// <summary>Its idea in a sentence.</summary>
    public string Title
    {
        get;
        set => (field, Version) = (value, Version + 1);
    } = "";

    /// <summary>There is something that no file holds.</summary>
    public bool Dirty => Version != savedVersion;

    /// <summary>The names of all rooms.</summary>
    public static IEnumerable<string> Names => Assets.AddressesBelow(MapFile.Folder)
        .Select(address => address[MapFile.Folder.Length..]).Order(StringComparer.Ordinal);

    private static AssetStore Assets => Host.Current.Assets;

    /// <summary>The room as it stands in a file.</summary>
    public string Text
    {
        get
        {
            var json = Map.Save();

            // the hero stands where he comes in, unless somebody has said otherwise
            if (Map.PlayerBornPoint is { X: 0, Z: 0.5f })
            {
                json.Remove("player_x");
                json.Remove("player_y");
            }

            var drawn = MapDrawing.Draw(json, letters);
            drawn.Insert(0, "title", Title);
            drawn.Insert(1, "_v", BattleMap.VERSION);
            if (!Map.HasMonster())
                drawn.Remove("l");
            return MapDrawing.ToText(drawn);
        }
    }

    /// <summary>Begins an empty room.</summary>
    public void New()
    {
        var map = new BattleMap();
        map.InitWithSize(DefaultSize);
        Take("", "", map, null);
        savedVersion = Version;
    }

    /// <summary>Reads a room. Throws <see cref="ContentException"/>, and keeps the one before, when its file is broken.</summary>
    public void Open(string name)
    {
        Take(name, new MapFile(Assets.Open(MapFile.Folder + name)));
        savedVersion = Version;
    }

    /// <summary>The room behind this one, in the order of their names.</summary>
    public void OpenNext()
    {
        var names = Names.ToList();
        Open(names[(names.IndexOf(Name) + 1) % names.Count]);
    }

    /// <summary>Writes the room into the file of a name. False: that is no name, or its file can't be written.</summary>
    public bool SaveAs(string name)
    {
        if (name == "" || !name.All(letter => char.IsAsciiLetterLower(letter) || char.IsAsciiDigit(letter) || letter == '_'))
            return false;

        var file = Path.Combine(Assets.Folder, MapFile.Folder, $"{name}.json");
        try
        {
            File.WriteAllText($"{file}.new", Text);
            File.Move($"{file}.new", file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Host.Current.Log.Error("editor", error);
            return false;
        }

        Assets.Refresh();
        (Name, savedVersion) = (name, Version);
        Host.Current.Files.Delete(Autosave);
        return true;
    }

    /// <summary>What is wrong with the room, by the rules for all rooms, and where.</summary>
    public List<(string Mistake, Cell? Cell)> Check()
    {
        var file = ReadAgain();
        return [.. MapCheck.Check(file).Select(mistake => (mistake.Mistake, file.CellOf(mistake)))];
    }

    /// <summary>The room as the game would read it from its file.</summary>
    public MapFile ReadAgain() => new(new AssetFile($"{MapFile.Folder}{(Name == "" ? "new" : Name)}", Text));

    /// <summary>Ends a stroke, so that it can be undone.</summary>
    public void Remember()
    {
        var now = (Name, Text);
        if (past.LastOrDefault() != now)
            past.Add(now);
    }

    /// <summary>Takes the last stroke back, whatever it was.</summary>
    public void Undo()
    {
        if (past.Count < 2)
            return;

        past.RemoveAt(past.Count - 1);
        var (name, text) = past[^1];
        var layer = CurrentMonsterLayer;
        Take(name, new MapFile(new AssetFile(MapFile.Folder + name, text)));
        SetCurrentMonsterLayer(Math.Min(layer, Map.MonsterLayerCount - 1));
    }

    /// <summary>Keeps what no file holds for the next start. Call it now and then.</summary>
    public void Keep()
    {
        if (!Dirty || keptVersion == Version)
            return;

        keptVersion = Version;
        Host.Current.Files.Write(Autosave, new JsonObject { ["name"] = Name, ["text"] = Text }.ToJsonString());
    }

    private void Restore()
    {
        var kept = Host.Current.Files.Read(Autosave, content =>
        {
            var json = JsonNode.Parse(content)!;
            return new MapFile(new AssetFile($"{MapFile.Folder}{json["name"]}", $"{json["text"]}"));
        });
        if (kept != null)
            Take(kept.Id, kept);
    }

    private void Take(string name, MapFile file) => Take(name, file.Title, file.Map, file.Legend);

    private void Take(string name, string title, BattleMap map, JsonObject? legend)
    {
        map.EnsureWave();
        (Name, Title, Map, letters) = (name, title, map, legend);
        SetCurrentMonsterLayer(0);
    }
}
