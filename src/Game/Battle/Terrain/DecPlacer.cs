/*
 * Turns decoration rules into places, turns and scales, and leaves putting them into the scene to
 * the caller. Border pieces come from eight strips, two to a side, and centre pieces from the
 * whole floor; both end in Create. Results are lazy: chance is drawn while a caller enumerates,
 * and enumerating again draws anew. Since one random source serves every draw, changing their
 * order changes what a seed produces.
 */
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Util;

namespace Varrowmede.Battle.Terrain;

/// <summary>A strewn thing: its place counts in cells from the middle of the near side.</summary>
public readonly record struct PlacedDec(string Model, Vector2 Place, float Turn, float Scale, bool Mirrored = false);

/// <summary>Strews decorations along the frame around a room, except before its gates, and over the floor.</summary>
public sealed class DecPlacer(Cell size, BattleMap.GateOrientation gates, SeededRandom random)
{
    /// <summary>Depth of the frame around the floor.</summary>
    public const float Border = 2.5f;

    private const float HalfGate = GateCollider.Opening / 2;

    private readonly Vector2 half = new(size.X / 2f, size.Y / 2f);

    /// <summary>
    /// Handles each strip on its own: a fixed count of 3 with two strips in the filter makes up to
    /// 6 pieces.
    /// </summary>
    public IEnumerable<PlacedDec> CreateBorderDec(TerrainDec dec)
    {
        foreach (var strip in Strips().Where(strip => dec.Filter.HasFlag(strip.Ori)))
        {
            foreach (var along in dec.FixedCount ? Anywhere(dec, strip) : Steps(dec, strip.Start, strip.End))
            {
                if (CreateOneDec(dec, strip, along) is { } placed)
                    yield return placed;
            }
        }
    }

    public IEnumerable<PlacedDec> CreateCenterDec(TerrainDec dec)
    {
        // Without a fixed count, Gap spaces only the columns, and every row is tried: 11 wide, 10
        // deep and a Gap of 2 give 6 x 10 = 60 tries.
        var places = dec.FixedCount
            ? Enumerable.Range(0, CountOf(dec)).Select(_ => new Vector2(Draw(-half.X, half.X), Draw(0, size.Y)))
            : from x in Steps(dec, -half.X, half.X) from y in Enumerable.Range(0, size.Y) select new Vector2(x, y);
        foreach (var place in places)
        {
            if (IsThere(dec))
                yield return Create(dec, place + new Vector2(Draw(dec.PosDither, 0), Draw(dec.PosDither, 2)));
        }
    }

    /// <summary>
    /// With FixedCount, Gap is the number of tries, rounded up: 2.2 makes 3.
    /// </summary>
    private static int CountOf(TerrainDec dec) => (int)MathF.Ceiling(dec.Gap);

    private static IEnumerable<float> Steps(TerrainDec dec, float start, float end)
    {
        // A Gap of 0 or less yields nothing; without that check the loop would never reach its
        // end.
        for (var at = start; at < end && dec.Gap > 0; at += dec.Gap)
            yield return at;
    }

    private IEnumerable<float> Anywhere(TerrainDec dec, Strip strip) =>
        Enumerable.Range(0, CountOf(dec)).Select(_ => Draw(strip.Start, strip.End));

    /// <summary>One piece beside a wall, or none by chance or where it would stick out at the strip's end.</summary>
    private PlacedDec? CreateOneDec(TerrainDec dec, Strip strip, float along)
    {
        if (!IsThere(dec))
            return null;

        var (inward, sideways) = (Draw(dec.PosDither, 0), Draw(dec.PosDither, 2));
        // Mirrored, so that a positive shift leads towards the middle of the side in both halves.
        // A place beyond either end is dropped, not clamped, which keeps it out of the gate's gap.
        along += strip.IsFirstHalf ? sideways : -sideways;
        if (along < strip.Start || along > strip.End)
            return null;

        // With 10 rows the far strip lies at 12.5, so an inward draw of 1 gives 11.5.
        var across = strip.Fixed + (strip.Inward * inward);
        return Create(dec, strip.RunsAcross ? new Vector2(along, across) : new Vector2(across, along));
    }

    /// <summary>
    /// The scale is drawn as an offset from 1: -0.2 to 0.1 gives 0.8 to 1.1.
    /// </summary>
    private PlacedDec Create(TerrainDec dec, Vector2 place) => new(
        dec.Models[random.Next(dec.Models.Count)], place, Draw(dec.RotationDither, 0), 1 + Draw(dec.ScaleDither, 0));

    private bool IsThere(TerrainDec dec) => random.NextDouble() < dec.Chance;

    /// <summary>
    /// Ranges hold pairs of lowest and highest, so PosDither needs four entries.
    /// </summary>
    private float Draw(float[] range, int from) => Draw(range[from], range[from + 1]);

    private float Draw(float min, float max) => GameUtils.NextFloatRange(random, min, max);

    /// <summary>Each side in two halves, which leave out its gate.</summary>
    private IEnumerable<Strip> Strips()
    {
        var (left, right, far) = (-half.X - Border, half.X + Border, size.Y + Border);
        var (up, down) = (GapOf(BattleMap.GateOrientation.UP), GapOf(BattleMap.GateOrientation.DOWN));
        var (toLeft, toRight) = (GapOf(BattleMap.GateOrientation.LEFT), GapOf(BattleMap.GateOrientation.RIGHT));
        yield return new Strip(Ori.BOTTOM_L, left, -down, -Border, 1, RunsAcross: true, IsFirstHalf: true);
        yield return new Strip(Ori.BOTTOM_R, down, right, -Border, 1, RunsAcross: true, IsFirstHalf: false);
        yield return new Strip(Ori.TOP_L, left, -up, far, -1, RunsAcross: true, IsFirstHalf: true);
        yield return new Strip(Ori.TOP_R, up, right, far, -1, RunsAcross: true, IsFirstHalf: false);
        // Strips along the left and right include the border's depth at both ends, so they share
        // the corners with the near and far ones.
        yield return new Strip(Ori.LEFT_B, -Border, half.Y - toLeft, left, 1, RunsAcross: false, IsFirstHalf: true);
        yield return new Strip(Ori.LEFT_T, half.Y + toLeft, far, left, 1, RunsAcross: false, IsFirstHalf: false);
        yield return new Strip(Ori.RIGHT_B, -Border, half.Y - toRight, right, -1, RunsAcross: false, IsFirstHalf: true);
        yield return new Strip(Ori.RIGHT_T, half.Y + toRight, far, right, -1, RunsAcross: false, IsFirstHalf: false);
    }

    /// <summary>
    /// Without a gate the gap is 0, and the two halves meet in the middle.
    /// </summary>
    private float GapOf(BattleMap.GateOrientation side) => gates.HasFlag(side) ? HalfGate : 0;

    /// <param name="Fixed">The coordinate that all its points share.</param>
    /// <param name="Inward">Sign of the way into the room.</param>
    private readonly record struct Strip(
        Ori Ori, float Start, float End, float Fixed, int Inward, bool RunsAcross, bool IsFirstHalf);
}
