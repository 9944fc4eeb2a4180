/*
 * Runs the map tools from the words of a command line and writes everything they have to say to
 * the given writer. Run sets up a host for the asset folder, then picks the action by the first
 * word. Checking and overview share ForEach, which opens the files one after another and joins
 * their answers; Draft makes a new map by chance, turns it into a drawing and writes it to the map
 * folder. Each action answers with a bool, which is false as soon as anything failed.
 */
using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Map;

/// <summary>The command <c>maps</c>: drafts, checks and lists rooms for those who make them.</summary>
public sealed class MapCommand
{
    private const string Usage = """
        varrowmede maps check [NAME ...]            tell what is wrong with rooms
        varrowmede maps overview [NAME ...]         draw rooms as text, a column a cell
        varrowmede maps draft NAME 13x17 [KEY=N ..] make a room by chance, to go on with by hand
          stones=0.45 smooth=1 water=0 nails=0 monsters=10 seed=1 is a cave; stones=0.05 smooth=0 an open room
        """;

    private readonly TextWriter output;
    private readonly AssetStore assets;

    private MapCommand(AssetStore assets, TextWriter output)
    {
        this.assets = assets;
        this.output = output;
    }

    /// <summary>Answers whether all went well.</summary>
    public static bool Run(string[] words, string assetFolder, TextWriter output)
    {
        // Host and scope stay until Run returns and are then left in reverse order, so all actions
        // work inside the entered host.
        using var host = new Host(new HostOptions { AssetFolder = assetFolder });
        using var scope = host.Enter();
        // The sink is added before any action runs, so that what they log reaches the same output
        // as their answers.
        host.Log.AddSink(entry => output.WriteLine(entry.Message));
        var command = new MapCommand(host.Assets, output);
        switch (words)
        {
            case ["check", .. var names]:
                // MapCheck looks up rooms, levels and monsters in the tables. The overview only
                // needs the map itself and does without them.
                KTableUtil.ReloadTable();
                return command.ForEach(names, command.Check);
            case ["overview", .. var names]:
                return command.ForEach(names, file => command.CheckMap(file));
            case ["draft", var name, var size, .. var wishes]:
                // IdToCoordinate reads a comma between the numbers, so 13x17 is passed on as
                // 13,17.
                return command.Draft(name, MapExtension.IdToCoordinate(size.Replace('x', ',')), wishes);
            default:
                output.WriteLine(Usage);
                return false;
        }
    }

    private bool ForEach(string[] names, Func<MapFile, bool> look)
    {
        // Without names all maps are taken, in ordinal order, so that the listing doesn't depend
        // on the machine's culture.
        var addresses = names.Length > 0
            ? names.Select(name => MapFile.Folder + name)
            : assets.AddressesBelow(MapFile.Folder).Order(StringComparer.Ordinal);
        var isFine = true;
        foreach (var address in addresses.ToList())
        {
            try
            {
                // The operator &= calls look even when isFine is already false, so one bad map
                // doesn't hide the mistakes of the next; && would.
                isFine &= look(new MapFile(assets.Open(address)));
            }
            catch (ContentException exception)
            {
                // A file with faulty content costs only its own turn. Other exceptions end the
                // whole run.
                output.WriteLine(exception.Message);
                isFine = false;
            }
        }

        return isFine;
    }

    private bool Check(MapFile file)
    {
        var mistakes = MapCheck.Check(file);
        mistakes.ForEach(mistake => output.WriteLine(mistake));
        return mistakes.Count == 0;
    }

    /// <summary>Writes the marks of all cells between tabs, ready for a spreadsheet.</summary>
    private bool CheckMap(MapFile file)
    {
        output.WriteLine(file.Id);
        // Cells are counted from the near side, so going down from the highest y puts the far side
        // on top.
        for (var y = file.Map.Size.Y - 1; y >= 0; y--)
        {
            // A star at both ends stands for the border: a room 13 cells wide fills 15 columns.
            output.Write("*\t");
            for (var x = 0; x < file.Map.Size.X; x++)
                output.Write($"{MarkOf(file.Map.GetTile(new Cell(x, y)))}\t");
            output.WriteLine("*\t");
        }

        return true;
    }

    /// <summary>
    /// The marks read stone, nail, water and saw. Other tiles give an empty text, and the tab after
    /// it keeps the columns in line.
    /// </summary>
    private static string MarkOf(BattleObjectCategory tile) => tile switch
    {
        BattleObjectCategory.TILE_STONE => "石",
        BattleObjectCategory.TILE_NAIL => "钉",
        BattleObjectCategory.TILE_WATER => "水",
        BattleObjectCategory.TILE_SAW => "锯",
        _ => "",
    };

    private bool Draft(string name, Cell size, string[] wishes)
    {
        var file = Path.Combine(assets.Folder, MapFile.Folder, $"{name}.json");
        // A name without dots and slashes can't lead out of the map folder, and the test for an
        // existing file keeps a draft from overwriting a room that somebody has worked on.
        if (!name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_') || File.Exists(file))
        {
            output.WriteLine($"{name} is taken or no name of letters, digits and _");
            return false;
        }

        if (ReadSettings(wishes, out var seed) is not { } settings)
        {
            output.WriteLine(Usage);
            return false;
        }

        // When no map comes of these settings, the command ends here and no file is made.
        if (RandomMap.OnRandomMap(size, settings, new SeededRandom(seed)) is not { } map)
            return false;

        var json = MapDrawing.Draw(map.Save());
        // the hero is placed by the gate that he comes through
        json.Remove("player_x");
        json.Remove("player_y");
        // Draw leaves out the version and puts the rows first, so title and version are inserted
        // before them, in this order.
        json.Insert(0, "title", name);
        json.Insert(1, "_v", BattleMap.VERSION);
        File.WriteAllText(file, MapDrawing.ToText(json));
        // The text is read back from the disk, so the output shows what the file really holds.
        output.WriteLine(File.ReadAllText(file));
        return true;
    }

    private static RandomMapSettings? ReadSettings(string[] wishes, out int seed)
    {
        var settings = new RandomMapSettings();
        // It stands before the loop because an out parameter must have a value at every return,
        // also when a wish can't be read.
        seed = 1;
        foreach (var wish in wishes)
        {
            // A wish needs exactly one equals sign and a number with a decimal point, whatever the
            // machine's culture: stones=0.45 gives the key stones and 0.45.
            if (wish.Split('=') is not [var key, var text]
                || !float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
                return null;

            switch (key)
            {
                case "stones":
                    // The settings are replaced by a changed copy, so of two wishes with the same
                    // key the later one counts.
                    settings = settings with { StonePct = number };
                    break;
                case "smooth":
                    // The cast cuts off the fraction: 2.9 becomes 2.
                    settings = settings with { ModifyCount = (int)number };
                    break;
                case "water":
                    settings = settings with { WaterPct = number };
                    break;
                case "nails":
                    settings = settings with { NailPct = number };
                    break;
                case "monsters":
                    settings = settings with { MonsterMaxCount = (int)number };
                    break;
                case "seed":
                    seed = (int)number;
                    break;
                default:
                    // An unknown key fails the whole command rather than being skipped, so a
                    // misspelt wish can't make a map that nobody asked for.
                    return null;
            }
        }

        return settings;
    }
}
