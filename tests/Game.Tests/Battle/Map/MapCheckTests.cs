/*
 * Checks the rules that a room must keep so that it can be played to its end. The faults are made
 * by changing one row or the waves of a sound room, which File writes out as a map's file so that
 * complaints can name a line. Another test runs the same check over the rooms of the game, and the
 * last one tries saws on a bare map.
 */
using System.Text;
using System.Text.Json.Nodes;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;

namespace Varrowmede.Game.Tests.Battle.Map;

public sealed class MapCheckTests : HostTest
{
    private const string Waves = """[{"t":0,"i":0},{"t":2,"i":10}]""";

    /// <summary>
    /// Four monsters of the first wave and two of the second. Tests copy these rows before they
    /// change one, as the array is shared.
    /// </summary>
    private static readonly string[] Sound =
    [
        ".............",
        ".1.........1.",
        "..#.......#..",
        ".............",
        ".............",
        ".............",
        ".............",
        ".............",
        ".............",
        "...2.....2...",
        ".............",
        ".1.........1.",
        ".............",
    ];

    public MapCheckTests()
    {
        // Only the monsters that these tests need. The test of the game's rooms replaces this
        // table by the real one.
        KTableManager.GetMonster().LoadTable("id\ttype\n100001\t5\n1901\t2\n1101\t1\n1103\t1");
    }

    [Fact]
    public void All_rooms_of_the_game_are_sound()
    {
        var ids = Host.Assets.AddressesBelow(MapFile.Folder);

        // Without this, an empty folder would pass as a folder without faults.
        Assert.NotEmpty(ids);
        KTableUtil.ReloadTable();
        Assert.Empty(ids.SelectMany(address => MapCheck.Check(MapFile.Load(address[MapFile.Folder.Length..])!)));
    }

    [Theory]
    [InlineData(12, ".1....#....1.", 15, "must be free")]
    [InlineData(4, "#############", 0, "nobody")]
    [InlineData(4, ".###########.", 0, "no way 3 cells wide")]
    [InlineData(4, "....o........", 0, "too near to a gate")]
    [InlineData(10, "......2......", 0, "too near to a gate")]
    [InlineData(8, ".....2.......", 0, "in the middle")]
    [InlineData(10, "..22.........", 0, "side by side")]
    [InlineData(10, "...3.........", 0, "wave that never comes")]
    [InlineData(10, "..c..........", 0, "wait for this chest")]
    public void A_fault_is_named_with_its_place(int row, string cells, int line, string complaint)
    {
        string[] rows = [.. Sound];
        rows[row - 1] = cells;

        var errors = MapCheck.Check(File(rows, Waves), RoomType.FIGHT);

        // One change can break several rules, so the complaint is searched for among the others.
        // If it is missing, First throws and the test fails.
        var error = errors.First(error => error.Mistake.Contains(complaint));
        Assert.True(line == 0 || error.Line == line, error.ToString());
    }

    /// <summary>
    /// Too few waves leave the second group waiting forever, too many leave an empty one, and a
    /// first wave can't wait for a timer.
    /// </summary>
    [Theory]
    [InlineData("""[{"t":0,"i":0}]""", "never comes")]
    [InlineData("""[{"t":0,"i":0},{"t":2,"i":10},{"t":2,"i":10}]""", "waves of 4, 2, 0 monsters")]
    [InlineData("""[{"t":2,"i":10},{"t":2,"i":10}]""", "can't begin by TIMER")]
    public void A_room_that_would_stay_shut_is_refused(string waves, string complaint) =>
        Assert.Contains(MapCheck.Check(File(Sound, waves), RoomType.FIGHT), error => error.Mistake.Contains(complaint));

    /// <summary>
    /// Cells of this room run from 0 to 4, so 5,1 is outside. Its saw is off the rail as well, but
    /// the range is complained about first.
    /// </summary>
    [Theory]
    [InlineData("1,1", "3,1", "2,1", null)]
    [InlineData("1,1", "3,1", "2,2", "错误，电锯起始点在槽外！")]
    [InlineData("1,1", "3,2", "2,1", "错误，电锯起始点在槽外！")]
    [InlineData("1,1", "5,1", "9,9", "错误，电锯超过地图范围！")]
    public void A_saw_must_be_on_a_straight_rail_in_the_room(string begin, string end, string point, string? complaint)
    {
        var map = new BattleMap();
        map.Load(new JsonObject { ["_v"] = 2, ["h"] = "5,5", ["s"] = new JsonArray(new JsonArray(begin, end, point)) });

        Assert.Equal(complaint, MapCheck.CheckMapValidity(map));
    }

    private static MapFile File(string[] rows, string waves)
    {
        var text = new StringBuilder("{\n\"title\": \"Test\",\n\"rows\": [\n").AppendJoin(",\n", rows.Select(row => $"\"{row}\""));
        return new MapFile(new AssetFile("maps/test", $"{text}],\n\"l\": {waves}}}"));
    }
}
