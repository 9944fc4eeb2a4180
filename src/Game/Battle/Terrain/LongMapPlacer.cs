using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Util;

namespace Varrowmede.Battle.Terrain;

/// <summary>Strews decorations along a long map and over the land beyond its ends.</summary>
/// <param name="halfScreen">Cells from the middle of the picture to its upper edge: so much is seen beyond an end.</param>
public sealed class LongMapPlacer(LongMapScenery scenery, Cell size, float halfScreen, SeededRandom random)
{
    private const int Tries = 3;

    /// <summary>Turns a model's face to the player.</summary>
    private const float Facing = 180;

    /// <summary>One thing for every step along the map.</summary>
    public IEnumerable<PlacedDec> CreateDecs(LongMapDec dec)
    {
        for (var i = 0; i <= size.Y / dec.Offset && dec.Models.Count > 0; i++)
        {
            var model = dec.Models[random.Next(dec.Models.Count)];
            var right = IsRight();
            var x = dec.DecType == TerrainDecType.Border ? DrawBeside(dec, right) : Draw(-1, 1) * dec.HorizontalRange;
            yield return Create(dec, model, new Vector2(x, Draw(0, dec.VertexRange) + (i * dec.Offset)), right);
        }
    }

    /// <summary>Some of the things for one end, without those that find no free place.</summary>
    public IEnumerable<PlacedDec> CreateOutdesc(OutsideGateDesc side)
    {
        var things = side.Decorations.SelectMany(dec => dec.Models, (dec, model) => (dec, model)).ToList();
        var count = random.Next(Math.Min(scenery.MinDecsNum, things.Count), things.Count);
        GameUtils.Shuffle(things, random);

        var taken = new List<(LongMapDec Dec, Vector2 Place)>();
        foreach (var (dec, model) in things.Take(count))
        {
            var right = IsRight();
            if (GetPos(side.IsUpperGate, right, dec, taken) is not { } place)
                continue;

            taken.Add((dec, place));
            yield return Create(dec, model, place, right);
        }
    }

    private Vector2? GetPos(bool upper, bool right, LongMapDec dec, List<(LongMapDec Dec, Vector2 Place)> taken)
    {
        for (var i = 0; i < Tries; i++)
        {
            var place = RandomPos(upper, right, dec);
            if (!taken.Exists(other => other.Dec.Layer == dec.Layer
                && Vector2.Distance(other.Place, place) < other.Dec.Radius + dec.Radius))
                return place;
        }

        return null;
    }

    private Vector2 RandomPos(bool upper, bool right, LongMapDec dec)
    {
        var inward = Draw(0, dec.VertexRange);
        return new Vector2(DrawBeside(dec, right), upper ? size.Y + halfScreen - inward : inward - halfScreen);
    }

    private PlacedDec Create(LongMapDec dec, string model, Vector2 place, bool right)
    {
        var scale = dec.RandomScale ? Draw(scenery.MinScalePect, scenery.MaxScalePect) : 1;
        var turn = dec.RandomRotation ? Draw(right ? 0 : -90, right ? 90 : 0) : 0;
        return new PlacedDec(model, place, Facing + turn, scale, Mirrored: right);
    }

    private float DrawBeside(LongMapDec dec, bool right)
    {
        var x = (size.X / 2f) - Draw(0, dec.HorizontalRange);
        return right ? x : -x;
    }

    private bool IsRight() => random.Next(100) < 50;

    private float Draw(float min, float max) => GameUtils.NextFloatRange(random, min, max);
}
