/*
 * Checks the decorations of a long, scrolling map, both along its length and beyond its two ends.
 * Each test describes the decorations, lets a placer with a fixed seed set them, and compares
 * positions with bounds worked out from the map size of 11 by 40 and half a screen of 10.
 */
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Battle.Terrain;

public sealed class LongMapPlacerTests
{
    private const float HalfScreen = 10;

    private static readonly Cell Size = new(11, 40);

    /// <summary>
    /// An offset of 3 puts things at 0, 3 and so on to 39, which makes 14 on a length of 40; an
    /// offset of 50 leaves just the one at 0. Border things keep within 1 of the wall at 11 / 2 =
    /// 5.5, those in the middle within 1 of the centre.
    /// </summary>
    [Theory]
    [InlineData(TerrainDecType.Border, 3, 14, 4.5f, 5.5f)]
    [InlineData(TerrainDecType.Mid, 50, 1, 0, 1)]
    public void Things_follow_each_other_along_the_map(TerrainDecType type, int offset, int count, float least, float most)
    {
        var dec = new LongMapDec { Models = ["a"], DecType = type, Offset = offset, VertexRange = 1, HorizontalRange = 1 };

        var placed = Placer(0).CreateDecs(dec).ToList();

        Assert.Equal(count, placed.Count);
        Assert.All(placed, one => Assert.InRange(Math.Abs(one.Place.X), least, most));
        Assert.All(placed.Index(), one => Assert.InRange(one.Item.Place.Y, one.Index * offset, (one.Index * offset) + 1));
    }

    /// <summary>
    /// The far bound lies half a screen beyond the end, 40 + 10 = 50 or 0 - 10 = -10, and the
    /// vertex range of 8 reaches back from there to 42 or -2.
    /// </summary>
    [Theory]
    [InlineData(true, 42, 50)]
    [InlineData(false, -10, -2)]
    public void Things_beyond_an_end_keep_clear_of_those_on_their_layer(bool isUpper, float nearest, float farthest)
    {
        var rocks = new LongMapDec { Models = [.. "abcdefgh".Select(c => $"{c}")], VertexRange = 8, HorizontalRange = 5, Radius = 1 };
        // With a radius of 100 the moss would push away every stone if layers shared their space.
        // Finding it next to at least two stones shows that distance counts within a layer.
        var moss = rocks with { Models = ["moss"], Layer = 1, Radius = 100 };
        var side = new OutsideGateDesc { IsUpperGate = isUpper, Decorations = [rocks, moss] };

        var placed = Placer(9).CreateOutdesc(side).ToList();

        Assert.Contains(placed, one => one.Model == "moss");
        Assert.All(placed, one => Assert.InRange(one.Place.Y, nearest, farthest));
        var stones = placed.Where(one => one.Model != "moss").ToList();
        Assert.InRange(stones.Count, 2, 8);
        // Two radii of 1 mean stones are at least 2 apart. A stone is not compared with itself, as
        // that distance is 0.
        Assert.All(stones, one => Assert.DoesNotContain(
            stones, other => other != one && Vector2.Distance(one.Place, other.Place) < 2));
    }

    private static LongMapPlacer Placer(int least) =>
        new(new LongMapScenery { MinDecsNum = least }, Size, HalfScreen, new SeededRandom(1));
}
