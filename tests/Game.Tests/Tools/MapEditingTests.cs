/*
 * Checks the room editor's session without its screen: strokes, large stones, random stages, undo,
 * kept work and saving. Tests choose a brush, apply it through Stroke and compare rows read from
 * the session's JSON text. The nearest row, row 0, comes last in that text, hence Rows()[^1].
 * There # is stone, ~ water, ^ a nail, c a chest, o a saw, = its track, a digit the wave of a
 * monster, and . floor.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Varrowmede.Battle.Map;
using Varrowmede.Tools.Editor;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Tools;

public sealed class MapEditingTests : HostTest
{
    private const string Stone = "tile_2", Water = "tile_4", Saw = "tile_1100001", Floor = "tile_0";

    private readonly MapEditing editing;

    /// <summary>
    /// Field initialisers run before the base constructor, so the session is built here, once
    /// HostTest has finished its own.
    /// </summary>
    public MapEditingTests() => editing = new MapEditing();

    /// <summary>All strokes are in the nearest row of a room of 5 x 5, each a brush and its columns.</summary>
    [Theory]
    [InlineData("#~^c.", Stone, "0", Water, "1", "tile_1100000", "2", "chest_3", "3", Stone, "4", Floor, "4")]
    [InlineData("...c.", "chest_3", "34", "chest_0", "4")]
    [InlineData("..12.", "monster_add", "0123", "monster_remove", "01", "wave", "3", "monster_add", "3")]
    [InlineData("o===.", Saw, "0123")]
    [InlineData("==o=.", Saw, "01232")]
    [InlineData("o=#..", Saw, "0123", Stone, "2")]
    [InlineData("#...o", Saw, "0123", Stone, "0", Saw, "4")]
    public void A_stroke_changes_the_row(string expected, params string[] strokes)
    {
        editing.UpdateSize(new Cell(5, 5));
        // For "..12.", monsters go to columns 0 to 3 and leave 0 and 1; the wave step then takes
        // column 3 away and adds a layer, where column 3 gets its monster again. Column 2 shows
        // wave 1 and column 3 shows wave 2.
        for (var i = 0; i < strokes.Length; i += 2)
        {
            // Not a brush: it clears these columns in the current wave and adds another, which
            // later monster strokes fill.
            if (strokes[i] == "wave")
            {
                editing.Brush = "monster_remove";
                Stroke(strokes[i + 1]);
                editing.AddOrDeleteLayer(isAdd: true);
                continue;
            }

            // A saw dragged over 0123 stays at column 0, but turning back to 2 puts it there. A
            // stone at 2 cuts the track, so column 3 turns to floor too; a stone on the saw itself
            // removes the whole track.
            editing.Brush = strokes[i];
            Stroke(strokes[i + 1]);
        }

        Assert.Equal(expected, Rows()[^1]);
    }

    [Fact]
    public void A_large_stone_is_one_thing()
    {
        editing.UpdateSize(new Cell(5, 5));
        editing.Brush = Saw;
        Stroke("0123");
        (editing.Brush, editing.BrushSize) = (Stone, new Cell(2, 2));
        // The stone covers columns 1 and 2 and cuts the track at 1, which frees column 3. The same
        // stroke again must change nothing.
        Stroke("1");
        Stroke("1");
        Assert.Equal("o##..", Rows()[^1]);

        // it would reach out of the room
        Stroke("4");
        Assert.Equal("o##..", Rows()[^1]);

        editing.RollStage(draft => draft.DrawNail(), new RandomMapSettings { NailPct = 1 }, new SeededRandom(1));
        Assert.Equal("o##.^", Rows()[^1]);

        (editing.Brush, editing.BrushSize) = (Floor, new Cell(1, 1));
        // This cell is one quarter of the stone that covers columns 1 and 2 of rows 0 and 1.
        // Clearing it takes the whole stone, so row 0 changes as well.
        editing.Apply(new Cell(2, 1), default);
        Assert.Equal("o...^", Rows()[^1]);
    }

    [Fact]
    public void Each_stage_of_chance_changes_what_is_its_own()
    {
        editing.Open("dust_f04");
        var all = new RandomMapSettings { StonePct = 0, WaterPct = 1, NailPct = 1 };
        Assert.True(editing.Roll(RandomMap.OnRandomStone, all, new SeededRandom(1)));
        Assert.Equal("", editing.Name);

        editing.Brush = Saw;
        Stroke("0123");
        editing.Brush = Stone;
        Stroke("9");
        // With a share of 1 the water stage turns the stone at column 9 into water. The nail stage
        // then leaves that water alone, and neither stage touches the saw's track.
        editing.RollStage(draft => draft.DrawWater(), all, new SeededRandom(1));
        editing.RollStage(draft => draft.DrawNail(), all, new SeededRandom(1));
        Assert.Equal("o===^...^~^^^", Rows()[^1]);
    }

    [Fact]
    public void Every_stroke_can_be_taken_back()
    {
        editing.Open("dust_f04");
        editing.Remember();
        var before = editing.Text;
        Stroke("0123");
        editing.Remember();
        editing.UpdateSize(new Cell(5, 5));
        editing.Remember();

        // Three states are remembered: opened, painted and resized. The first undo returns to the
        // painted one.
        editing.Undo();
        Assert.Equal("####.........", Rows()[^1]);
        editing.Undo();
        // Nothing older is left after the second undo, so this one must leave the opened room as
        // it is.
        editing.Undo();
        Assert.Equal(("dust_f04", before), (editing.Name, editing.Text));
    }

    [Fact]
    public void What_was_not_saved_is_there_at_the_next_start()
    {
        editing.Open("dust_f04");
        editing.Apply(new Cell(6, 6), default);
        editing.Keep();

        // A second session on the same host takes up what Keep stored, including the mark that it
        // is unsaved.
        var next = new MapEditing();
        Assert.Equal(("dust_f04", true, editing.Text), (next.Name, next.Dirty, next.Text));
    }

    [Fact]
    public void Each_room_of_the_game_can_be_saved_as_it_was()
    {
        foreach (var name in MapEditing.Names)
        {
            editing.Open(name);
            // Loaded past the session, so that both can be compared as JSON.
            var file = MapFile.Load(name)!;
            var saved = editing.ReadAgain();
            Assert.Equal((file.Title, file.Map.Save().ToJsonString()), (saved.Title, saved.Map.Save().ToJsonString()));
        }
    }

    /// <summary>
    /// Each character is one column of row 0, so a stroke reaches columns 0 to 9.
    /// </summary>
    private void Stroke(string columns)
    {
        foreach (var column in columns)
            editing.Apply(new Cell(column - '0', 0), Vector3.Zero);
    }

    private List<string> Rows() => [.. JsonNode.Parse(editing.Text)!["rows"]!.AsArray().Select(row => $"{row}")];
}
