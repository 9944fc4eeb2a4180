/*
 * Play loads an effect, fixes the span from startedAt to endsAt and clears what an earlier one
 * left. Draw then sends each layer one way: as a trail, as a steady shape or beam, or as thrown
 * sparks. Layer i uses entry i of runs and trails, so both lists must be at least as long as the
 * layers. lastPlace and lastTime carry the end of one picture to the next, so that throwing covers
 * the time between them.
 */
using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>
/// Plays an effect on its node. Sparks are thrown while pictures are drawn and fly by formula, so an effect that nobody
/// sees costs nothing.
/// </summary>
public sealed class EffectView : Visual
{
    private readonly List<LayerRun> runs = [];
    private readonly List<TrailRun> trails = [];
    private EffectData data = EffectData.None;
    private int? seed;
    private double startedAt;
    /// <summary>
    /// Infinite for an effect without a length, which then lasts until Stop.
    /// </summary>
    private double endsAt;
    private Place? lastPlace;
    private double lastTime;

    /// <summary>Whether nothing is left to see. Known without a window.</summary>
    public bool IsOver => Now >= endsAt + data.Tail;

    /// <summary>The effect that was played last.</summary>
    public string Address { get; private set; } = "";

    /// <summary>Starts an effect.</summary>
    /// <param name="seconds">Replaces the length from the file.</param>
    public void Play(string address, float seconds = 0)
    {
        Address = address;
        data = Host.Assets.Load<EffectData>(address) ?? EffectData.None;

        // Taken from the stage once and kept, so later plays use up no further seed; 0 without a
        // stage.
        seed ??= Node.FindUp<Stage>()?.NextSeed() ?? 0;
        while (runs.Count < data.Layers.Count)
        {
            runs.Add(new LayerRun(seed.Value));
            trails.Add(new TrailRun());
        }

        var length = seconds > 0 ? seconds : data.Seconds;
        startedAt = lastTime = Now;
        endsAt = length > 0 ? startedAt + length : double.PositiveInfinity;
        Clear();
    }

    /// <summary>Starts the same effect again.</summary>
    public void Restart() => Play(Address);

    /// <summary>Throws no more; what flies lives on.</summary>
    public void Stop() => endsAt = Math.Min(endsAt, Now);

    /// <summary>Removes all sparks and trails at once.</summary>
    public void Clear()
    {
        // Otherwise the next flight would start where the node stood before, and not where it is
        // then.
        lastPlace = null;
        runs.ForEach(run => run.Clear());
        trails.ForEach(trail => trail.Clear());
    }

    protected internal override void Draw(DrawList list, in Moment moment)
    {
        var place = PlaceAt(moment);
        var flight = new Flight(lastPlace ?? place, place, lastTime, moment.Time);
        for (var i = 0; i < data.Layers.Count; i++)
        {
            var layer = data.Layers[i];
            // Asked first, because a trail without count and rate is steady too.
            if (layer.Trail > 0)
            {
                trails[i].Draw(list, layer, place.At, moment.Time, moment.Time < endsAt);
            }
            else if (layer.IsSteady)
            {
                DrawSteady(list, layer, place, moment.Time);
            }
            else
            {
                runs[i].Throw(layer, startedAt + layer.Delay, endsAt, flight);
                DrawSparks(list, layer, runs[i], flight);
            }
        }

        (lastPlace, lastTime) = (place, Math.Max(lastTime, moment.Time));
    }

    private void DrawSteady(DrawList list, EffectLayer layer, in Place place, double time)
    {
        if (time >= endsAt || time < startedAt + layer.Delay)
            return;

        // Counted from the start, not from the delay: with 4 seconds and a delay of 1 the shape
        // appears at share 0.25. An endless effect stays at its first size and colours.
        var share = double.IsInfinity(endsAt) ? 0 : (float)((time - startedAt) / (endsAt - startedAt));
        if (layer.Beam)
        {
            DrawBeam(list, layer, place, share, time);
            return;
        }

        // No lots are drawn for a steady shape: it takes the From end of each.
        var offset = new Vector3(0, layer.Height.From, 0) + place.Forward * layer.Radius.From;
        var spark = new Spark(
            startedAt, place.At, offset, default, 0, layer.Size.From, layer.Turn.From, layer.Spin.From);
        spark.Draw(list, layer, place.At + offset * Sizes(list, place), place.Forward, share, time, place.Scale.X);
    }

    private void DrawBeam(DrawList list, EffectLayer layer, in Place place, float share, double time)
    {
        const int JagsASecond = 20;
        var half = layer.Size.From / 2 * list.Enlarge * place.Scale.X * layer.GrowthAt(share);
        var (edge, heart) = layer.ColoursAt(share);
        // A straight beam needs only its two ends; a jagged one has six points between them.
        Span<LinePoint> line = stackalloc LinePoint[layer.Jag > 0 ? 8 : 2];
        // Changes 20 times a second, so the form holds between steps; the id sets beams of
        // different nodes apart.
        var jag = (int)(time * JagsASecond) + Node.Id;
        var aside = Vector3.Cross(Vector3.UnitY, place.Forward);
        for (var i = 0; i < line.Length; i++)
        {
            var at = place.At + (place.Forward * (place.Scale.Z * i / (line.Length - 1)));
            // Both ends stay on the line; the others stray by at most Jag.
            if (i > 0 && i < line.Length - 1)
                at += aside * (layer.Jag * MathF.Sin((jag * 7.3f) + (i * 2.4f)));
            line[i] = new LinePoint(at, half, edge, heart);
        }

        list.Line(line, layer.Ground);
    }

    private static void DrawSparks(DrawList list, EffectLayer layer, LayerRun run, in Flight flight)
    {
        foreach (ref readonly var spark in run.Living(flight.Until))
        {
            var age = (float)(flight.Until - spark.Born);
            // A following spark adds its way to the node's present place, another to the place
            // where it was thrown.
            var at = (layer.Follow ? flight.To.At : spark.From) + spark.WayAt(layer, age) * Sizes(list, flight.To);
            // Sparks on the ground lie below all figures and cannot cover one, so they are not
            // thinned.
            var opacity = layer.Ground ? 1 : list.OpacityAt(at, spark.Size / 2 * flight.To.Scale.X);
            spark.Draw(list, layer, at, spark.SpeedAt(layer, age), age / spark.Life, flight.Until, flight.To.Scale.X, opacity);
        }
    }

    /// <summary>An effect grows with the figures of the view; heights are enlarged by the list.</summary>
    private static Vector3 Sizes(DrawList list, in Place place) =>
        new Vector3(list.Enlarge, 1, list.Enlarge) * place.Scale.X;
}
