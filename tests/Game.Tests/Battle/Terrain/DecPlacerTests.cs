/*
 * Checks where decorations are put along a map's walls and how many its floor receives, on a map
 * of 13 by 17 with a fixed seed so that the results repeat.
 */
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Battle.Terrain;

public sealed class DecPlacerTests
{
    private static readonly Cell Size = new(13, 17);

    /// <summary>
    /// A gate at the top keeps 1.75 free on both sides of the middle. Y runs from the map's 17 to
    /// 17 + 2.5, the first pair of PosDither.
    /// </summary>
    [Theory]
    [InlineData(BattleMap.GateOrientation.NONE, 0)]
    [InlineData(BattleMap.GateOrientation.UP, 1.75f)]
    public void Things_along_a_wall_leave_its_gate_free_and_stay_in_the_frame(BattleMap.GateOrientation gates, float gap)
    {
        var dec = new TerrainDec { Models = ["a"], Gap = 0.1f, PosDither = [0, 2.5f, -1, 1], Filter = Ori.TOP_L | Ori.TOP_R };

        var placed = new DecPlacer(Size, gates, new SeededRandom(1)).CreateBorderDec(dec).ToList();

        Assert.All(placed, one => Assert.InRange(Math.Abs(one.Place.X), gap, 9));
        Assert.All(placed, one => Assert.InRange(one.Place.Y, 17, 19.5f));
        // Something must stand close to the gap's edge; without this, an empty result or too wide
        // a gap would pass.
        Assert.Contains(placed, one => Math.Abs(one.Place.X) < gap + 0.5f);
    }

    /// <summary>
    /// With a fixed count, Gap is the number itself and 2.5 gives 3. Otherwise it is the area for
    /// each thing: 13 * 17 / 13 = 17, and a gap of 0 gives none.
    /// </summary>
    [Theory]
    [InlineData(true, 2.5f, 1, 3)]
    [InlineData(true, 2.5f, 0, 0)]
    [InlineData(false, 0, 1, 0)]
    [InlineData(false, 13, 1, 17)]
    public void The_floor_gets_as_many_things_as_its_entry_says(bool fixedCount, float gap, float chance, int expected)
    {
        var dec = new TerrainDec { Models = ["a"], FixedCount = fixedCount, Gap = gap, Chance = chance };

        Assert.Equal(expected, new DecPlacer(Size, 0, new SeededRandom(1)).CreateCenterDec(dec).Count());
    }
}
