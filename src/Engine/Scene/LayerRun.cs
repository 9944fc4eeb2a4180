using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>The sparks of one layer of a playing effect. Its memory is kept for the next play.</summary>
/// <param name="seed">
/// Equal for all layers of an effect: equal sparks of two layers fly together and make one shape.
/// </param>
internal sealed class LayerRun(int seed)
{
    private Spark[] sparks = [];
    private int count;
    private int thrown;
    private bool hasBurst;
    private uint chance = (uint)seed * 2654435761 | 1;

    public void Clear() => (count, thrown, hasBurst) = (0, 0, false);

    /// <summary>
    /// Throws what is due between two pictures, spread along the way that the node has made meanwhile.
    /// </summary>
    public void Throw(EffectLayer layer, double start, double end, Flight flight)
    {
        if (!hasBurst && flight.Until >= start)
        {
            hasBurst = true;
            for (var i = 0; i < layer.Count; i++)
                Add(layer, start, flight);
        }

        if (layer.Rate <= 0)
            return;

        // after a long time without pictures only those are thrown that would still be seen
        var firstSeen = (flight.Until - layer.Life.To - start) * layer.Rate;
        thrown = Math.Max(thrown, (int)Math.Clamp(firstSeen, 0, int.MaxValue));
        var last = Math.Min(flight.Until, end);
        for (var due = start + thrown / layer.Rate; due <= last; due = start + thrown / layer.Rate)
        {
            thrown++;
            Add(layer, due, flight);
        }
    }

    /// <summary>Drops the dead and returns the others in the order of their birth.</summary>
    public ReadOnlySpan<Spark> Living(double time)
    {
        var living = 0;
        for (var i = 0; i < count; i++)
        {
            if (time < sparks[i].Born + sparks[i].Life)
                sparks[living++] = sparks[i];
        }

        count = living;
        return sparks.AsSpan(0, count);
    }

    private void Add(EffectLayer layer, double born, in Flight flight)
    {
        if (count == sparks.Length)
            Array.Resize(ref sparks, Math.Max(8, count * 2));

        var place = flight.At(born);
        var forward = place.Forward;
        var angle = MathF.Atan2(forward.X, forward.Z) + float.DegreesToRadians((Draw() - 0.5f) * layer.Arc);
        var outward = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
        sparks[count++] = new Spark(
            born,
            place.At,
            outward * layer.Radius.At(Draw()) + new Vector3(0, layer.Height.At(Draw()), 0),
            outward * layer.Speed.At(Draw()) + new Vector3(0, layer.Up.At(Draw()), 0),
            layer.Life.At(Draw()),
            layer.Size.At(Draw()),
            layer.Turn.At(Draw()),
            layer.Spin.At(Draw()));
    }

    /// <summary>A number from 0 to 1. Sparks decide nothing, so they leave the game's random streams alone.</summary>
    private float Draw()
    {
        chance ^= chance << 13;
        chance ^= chance >> 17;
        chance ^= chance << 5;
        return (chance >> 8) / 16777216f;
    }
}

/// <summary>The way of a node from one picture to the next.</summary>
internal readonly record struct Flight(Place From, Place To, double Since, double Until)
{
    public Place At(double time)
    {
        var share = Until > Since ? (float)Math.Clamp((time - Since) / (Until - Since), 0, 1) : 1;
        return To with { At = Vector3.Lerp(From.At, To.At, share) };
    }
}
