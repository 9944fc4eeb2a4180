/*
 * Remembers recent positions with their times, oldest first, and draws them as one line. Draw
 * first records the position if the trail grows, then drops what is older than layer.Trail, and
 * only then builds the line. When it no longer grows, the remaining points run out by age.
 */
using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>The way that a node has made lately, drawn as a line that tapers and fades.</summary>
internal sealed class TrailRun
{
    private const int MaxPoints = 24;

    private readonly (Vector3 At, double Time)[] way = new (Vector3, double)[MaxPoints];
    private int count;

    public void Clear() => count = 0;

    public void Draw(DrawList list, EffectLayer layer, Vector3 at, double time, bool grows)
    {
        // Spaces the points so that the array spans the whole trail: 0.44 seconds give one point
        // every 0.02.
        if (grows)
            Follow(at, time, layer.Trail / (MaxPoints - 2));
        while (count > 0 && way[0].Time < time - layer.Trail)
            RemoveFirst();

        // One place more than is stored, for the present position, which joins the line even when
        // Follow skipped it.
        Span<LinePoint> line = stackalloc LinePoint[MaxPoints + 1];
        var length = 0;
        for (var i = 0; i < count; i++)
            line[length++] = PointOf(list, layer, way[i].At, (float)((time - way[i].Time) / layer.Trail));
        if (grows)
            line[length++] = PointOf(list, layer, at, 0);
        list.Line(line[..length], layer.Ground, layer.Size.From / 2 * layer.Soft);
    }

    private static LinePoint PointOf(DrawList list, EffectLayer layer, Vector3 at, float age)
    {
        var (edge, heart) = layer.ColoursAt(age);
        return new LinePoint(at, layer.Size.From / 2 * layer.GrowthAt(age) * list.Enlarge, edge, heart);
    }

    private void Follow(Vector3 at, double time, double pace)
    {
        if (count > 0 && time - way[count - 1].Time < pace)
            return;

        if (count == MaxPoints)
            RemoveFirst();
        way[count++] = (at, time);
    }

    private void RemoveFirst()
    {
        // Needs at least one point, which both callers ensure; Array.Copy copes with the overlap.
        Array.Copy(way, 1, way, 0, count - 1);
        count--;
    }
}
