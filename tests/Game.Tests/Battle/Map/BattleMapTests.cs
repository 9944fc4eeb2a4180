/*
 * Checks how a room's map is read, changed and written. Most tests parse JSON through Load and ask
 * the map for its tiles, monsters, saws and waves; some save it and compare the text. Three forms
 * are read: the listed one of version 2, the older one with numbered cells, and a drawing in rows
 * with a legend. Text that makes no sense must end in a FormatException, while a rail with odd
 * ends is still read.
 */
using System.Text.Json.Nodes;
using Varrowmede.Battle.Map;

namespace Varrowmede.Game.Tests.Battle.Map;

public sealed class BattleMapTests
{
    [Fact]
    public void A_map_is_saved_in_the_documented_form_and_comes_back_whole()
    {
        var map = new BattleMap();
        map.InitWithSize(new Cell(3, 2));
        map.SetTile(new Cell(0, 0), BattleObjectCategory.TILE_STONE);
        map.SetMonster(new Cell(2, 1), 1001, 0);
        map.AddChest(new Cell(1, 1), 5);
        // A chain made from one cell has its begin, its end and its saw there, which is why the
        // saved entry names 1,0 three times.
        map.AddSawChain(new Cell(1, 0));

        var json = map.Save().ToJsonString();

        // The text is compared as a whole, so the order of the keys belongs to the form too.
        Assert.Equal(
            """{"h":"3,2","_v":2,"player_y":0.5,"player_x":0,"t_2":["0,0"],"m_1001_0":["2,1"],"l":"""
            + """[{"t":0,"i":0}],"s":[["1,0","1,0","1,0"]],"c":[["1,1",5]]}""",
            json);
        var loaded = Load(json);
        Assert.Equal(BattleObjectCategory.TILE_SAW, loaded.GetTile(new Cell(1, 0)));
        Assert.Equal(json, loaded.Save().ToJsonString());
    }

    [Fact]
    public void Maps_of_the_first_version_are_still_read()
    {
        // Without a version, the height is a single number, the width is 11 and cells are numbered
        // along the rows. So 23 = 2 * 11 + 1 is the cell (1, 2), and 22 is (0, 2).
        var map = Load("""{"h":15,"t_1001":[23],"m_7_0":[22],"s":[[0,4,2]]}""");

        Assert.Equal(new Cell(11, 15), map.Size);
        Assert.Equal(BattleObjectCategory.TILE_SAW, map.GetTile(new Cell(1, 2)));
        Assert.Equal(7, map.GetMonster(new Cell(0, 2), 0));
        Assert.Equal(new SawChain(new Cell(0, 0), new Cell(4, 0), new Cell(2, 0)), Assert.Single(map.Saws));
    }

    /// <summary>
    /// In order: a size that is no number, a chest without a number, no rows, rows of unequal
    /// length, a legend entry without a sign, a sign that nobody explains, and a rail without a
    /// saw.
    /// </summary>
    [Theory]
    [InlineData("""{"h":"high"}""")]
    [InlineData("""{"_v":2,"h":"3,3","c":[["1,1","x"]]}""")]
    [InlineData("""{"rows":[]}""")]
    [InlineData("""{"rows":["...",".."]}""")]
    [InlineData("""{"rows":["..."],"legend":{"":"t_2"}}""")]
    [InlineData("""{"rows":[".?."]}""")]
    [InlineData("""{"rows":[".==."]}""")]
    public void A_broken_map_is_refused(string json) => Assert.Throws<FormatException>(() => Load(json));

    /// <summary>
    /// The rails are neither straight, nor inside the room, nor of a sensible length. A reader that
    /// walked from begin to end in cells might never arrive. The chain must nevertheless be kept,
    /// so that MapCheck can complain about it.
    /// </summary>
    [Theory]
    [InlineData("0,0", "5,2")]
    [InlineData("-3,0", "1,0")]
    [InlineData("0,0", "2000000000,0")]
    public void A_crooked_or_endless_rail_does_not_hang_the_reader(string begin, string end)
    {
        var map = Load($$"""{"_v":2,"h":"3,3","s":[["{{begin}}","{{end}}","0,0"]]}""");

        Assert.Single(map.Saws);
    }

    [Fact]
    public void A_cleared_room_comes_without_its_monsters()
    {
        var map = new BattleMap(empty: true);

        map.Load(Parse("""{"_v":2,"h":"3,3","m_1101_0":["1,1"]}"""));

        Assert.False(map.HasMonster());
    }

    [Fact]
    public void A_new_wave_pushes_later_ones_back_and_the_last_one_stays()
    {
        var map = Load("""{"_v":2,"h":"1,1","m_1_0":["0,0"],"m_2_1":["0,0"],"l":[{"t":0,"i":0},{"t":2,"i":9}]}""");

        // The answer is the place of the new wave, right after the one that was named. It has no
        // monsters and comes by a timer of 20.
        Assert.Equal(1, map.AddOrDeleteMonsterLayer(0, isAdd: true));
        Assert.Equal([1, 0, 2], Enumerable.Range(0, 3).Select(layer => map.GetMonster(default, layer)));
        Assert.Equal((LayerInfo.RefreshType.TIMER, 20f), (map.GetLayerInfo(1)!.Refresh, map.GetLayerInfo(1)!.Info));

        // Beginning with the monsters 1, 0, 2, the first removal leaves 0, 2 and the second leaves
        // 2. The third finds only one wave and changes nothing. This wave used to come by timer,
        // but the first one must not wait, so its refresh becomes NONE.
        Assert.Equal(0, map.AddOrDeleteMonsterLayer(0, isAdd: false));
        Assert.Equal(0, map.AddOrDeleteMonsterLayer(0, isAdd: false));
        Assert.Equal(0, map.AddOrDeleteMonsterLayer(0, isAdd: false));
        Assert.Equal((1, 2), (map.MonsterLayerCount, map.GetMonster(default, 0)));
        Assert.Equal(LayerInfo.RefreshType.NONE, map.GetLayerInfo(0)!.Refresh);
    }

    [Fact]
    public void Another_size_leaves_one_wave()
    {
        var map = Load("""{"_v":2,"h":"1,1","l":[{"t":0,"i":0},{"t":2,"i":9}]}""");

        map.InitWithSize(new Cell(5, 5));

        Assert.Equal(1, map.MonsterLayerCount);
    }

    [Fact]
    public void A_drawn_room_reads_like_a_listed_one_and_can_be_drawn_again()
    {
        const string drawn = """
            {
              "rows": [
                "1.~G",
                "|..^",
                "o.==",
                "c#=o"
              ],
              "legend": {"G":"m_1101_1"},
              "l": [{"t":0,"i":0}]
            }

            """;
        // the upper rail has no saw
        Assert.Throws<FormatException>(() => Load(drawn));

        // Without the upper rail the room is sound. The o at its left end stays, as it is the saw
        // of the upright rail above it.
        var map = Load(drawn.Replace("o.==", "o..."));

        // Rows are drawn from the top, so the first of four is y = 3. The sign 1 stands for
        // monster 100001 in the first wave, and G is what the legend makes of it.
        Assert.Equal(100001, map.GetMonster(new Cell(0, 3), 0));
        Assert.Equal(1101, map.GetMonster(new Cell(3, 3), 1));
        Assert.Equal(BattleObjectCategory.TILE_STONE, map.GetTile(new Cell(1, 0)));
        Assert.Equal(
            [new(new Cell(2, 0), new Cell(3, 0), new Cell(3, 0)), new(new Cell(0, 1), new Cell(0, 2), new Cell(0, 1))],
            map.Saws);
        Assert.Equal((new Cell(0, 0), 3), (map.Chests[0].Pos, map.Chests[0].ChestId));

        // The two are compared in their saved form, since the drawing may choose other signs than
        // the text above.
        var again = Load(MapDrawing.ToText(MapDrawing.Draw(map.Save())));
        Assert.Equal(map.Save().ToJsonString(), again.Save().ToJsonString());
    }

    private static JsonObject Parse(string json) => JsonNode.Parse(json)!.AsObject();

    private static BattleMap Load(string json)
    {
        var map = new BattleMap();
        map.Load(Parse(json));
        return map;
    }
}
