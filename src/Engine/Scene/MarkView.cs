using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>
/// Marks ground that will be hit: a disc round its node, or a strip or a sector before it. It fills up until the hit.
/// It keeps its true size in every view, because players measure with it.
/// </summary>
public sealed class MarkView : Visual
{
    private static readonly Colour Fill = new(0xE2, 0x44, 0x5C);
    private static readonly Colour Rim = new(0x8C, 0x18, 0x44);
    private static readonly Colour Bone = new(0xFF, 0xF6, 0xE3);

    /// <summary>Enough for the rim of a sector to look round.</summary>
    private const int RimPoints = 17;

    /// <summary>Enough for the rim of a sweep to follow the corners of a room.</summary>
    private const int SweepRimPoints = 65;

    private double startedAt;
    private float seconds;
    private Vector2 size;
    private bool isStrip;
    private bool isSweep;
    private float halfAngle;

    /// <summary>How far the mark has filled, from 0 to 1.</summary>
    public float Progress => ProgressAt(Now);

    public float Opacity { get; set; } = 1;

    /// <summary>Marks a disc that is hit after some seconds; 0: it is full at once.</summary>
    public void Disc(float radius, float seconds = 0) => Start(new Vector2(radius), false, seconds);

    /// <summary>Marks a strip that begins at the node and runs forward.</summary>
    public void Strip(float width, float length, float seconds = 0) =>
        Start(new Vector2(width, length) / 2, true, seconds);

    /// <summary>Marks a sector that opens forward, so many degrees to each side.</summary>
    public void Sector(float radius, float degrees, float seconds = 0)
    {
        Disc(radius, seconds);
        halfAngle = float.DegreesToRadians(degrees);
    }

    /// <summary>Marks a sector, out to the walls, through which something will turn clockwise: it fills that way.</summary>
    public void Sweep(float degrees, float seconds = 0)
    {
        const float BeyondWalls = 60;
        Sector(BeyondWalls, degrees, seconds);
        isSweep = true;
    }

    /// <summary>Whether what comes will hit somebody of this width here.</summary>
    public bool Covers(Vector3 place, float radius)
    {
        if (size.X <= 0)
            return false;

        var local = Vector3.Transform(place - Node.WorldPosition, Quaternion.Inverse(Node.WorldRotation)) / Node.WorldScale.X;
        if (isStrip)
            return MathF.Abs(local.X) < size.X + radius && local.Z > -radius && local.Z < (size.Y * 2) + radius;

        var distance = new Vector2(local.X, local.Z).Length();
        return distance < size.X + radius
            && (halfAngle <= 0 || distance < radius || MathF.Abs(MathF.Atan2(local.X, local.Z)) < halfAngle + (radius / distance));
    }

    protected internal override void Draw(DrawList list, in Moment moment)
    {
        var place = PlaceAt(moment);
        var half = size * place.Scale.X;
        if (half.X <= 0 || !list.Sees(place.At, half.Length() * 2))
            return;

        var filled = ProgressAt(moment.Time);
        var forward = place.Forward;
        var turn = MathF.Atan2(forward.X, forward.Z);
        var middle = place.At with { Y = 0.02f };
        if (isStrip)
            DrawStrip(list, middle, forward, half, turn, filled);
        else if (halfAngle > 0)
            DrawSector(list, middle, half.X, turn, filled);
        else
            DrawDisc(list, middle, half.X, filled);
    }

    private float ProgressAt(double time) => seconds <= 0 ? 1 : (float)Math.Clamp((time - startedAt) / seconds, 0, 1);

    private void Start(Vector2 half, bool strip, float duration) =>
        (size, isStrip, isSweep, halfAngle, seconds, startedAt) = (half, strip, false, 0, duration, Now);

    private void DrawDisc(DrawList list, Vector3 middle, float radius, float filled)
    {
        var line = 0.032f * list.Enlarge;
        list.Lie(middle, new Vector2(radius), new FlatLook(Strong(0.42f), Strong(0.2f), 0.5f, 0.04f));
        list.Lie(middle, new Vector2(radius * filled), new FlatLook(Strong(0.62f), Strong(0.3f), 0.8f, 0.05f));
        list.Lie(middle, new Vector2(radius + 0.03f), new FlatLook(Rim.Fade(Opacity), 0.04f, line * 2));
        list.Lie(middle, new Vector2(radius), new FlatLook(Bone.Fade(Opacity), 0.04f, line));
    }

    private void DrawStrip(DrawList list, Vector3 start, Vector3 forward, Vector2 half, float turn, float filled)
    {
        const float Corner = 0.12f;
        var line = 0.032f * list.Enlarge;
        var middle = start + forward * half.Y;
        var reached = start + forward * (half.Y * filled);
        list.Lie(middle, half, new FlatLook(Strong(0.42f), Strong(0.2f), 0.5f, 0.04f, 0, Corner), turn);
        var full = new FlatLook(Strong(0.62f), Strong(0.3f), 0.8f, 0.05f, 0, Corner);
        list.Lie(reached, half with { Y = half.Y * filled }, full, turn);
        list.Lie(middle, half + new Vector2(0.03f), new FlatLook(Rim.Fade(Opacity), 0.04f, line * 2, Corner), turn);
        list.Lie(middle, half, new FlatLook(Bone.Fade(Opacity), 0.04f, line, Corner), turn);
    }

    private void DrawSector(DrawList list, Vector3 tip, float radius, float turn, float filled)
    {
        var room = isSweep ? Stage?.Floor : null;
        list.Slice(tip, radius, turn, halfAngle, new FlatLook(Strong(0.42f), Strong(0.2f), 0.5f, 0.04f), room);
        var line = 0.032f * list.Enlarge;
        var full = new FlatLook(Strong(0.62f), Strong(0.3f), 0.8f, 0.05f);
        if (isSweep)
        {
            list.Slice(tip, radius, turn - (halfAngle * (1 - filled)), halfAngle * filled, full, room);
            DrawArrow(list, tip, 3, turn + (halfAngle * ((2 * filled) - 1)), line * 2);
        }
        else
        {
            list.Slice(tip, radius * filled, turn, halfAngle, full);
        }

        Span<LinePoint> outline = stackalloc LinePoint[(isSweep ? SweepRimPoints : RimPoints) + 2];
        DrawOutline(outline, line + 0.03f, Rim.Fade(Opacity));
        DrawOutline(outline, line, Bone.Fade(Opacity));
        if (isSweep)
            return;

        // bodies in a crowd hide the ground: its rim goes on over them
        foreach (ref var point in outline)
        {
            var colour = point.Edge.Fade(list.OpacityAt(point.At, 0));
            point = point with { Edge = colour, Heart = colour };
        }

        list.Line(outline);

        void DrawOutline(Span<LinePoint> points, float half, Colour colour)
        {
            points[0] = points[^1] = new LinePoint(tip, half, colour, colour);
            var last = points.Length - 3;
            for (var i = 0; i <= last; i++)
            {
                var (sin, cos) = MathF.SinCos(turn + (halfAngle * ((2f * i / last) - 1)));
                var reach = MathF.Min(radius, room?.DistanceToWall(tip, new Vector2(sin, cos)) ?? radius);
                points[i + 1] = new LinePoint(tip + (new Vector3(sin, 0, cos) * reach), half, colour, colour);
            }

            list.Line(points, onGround: true);
        }
    }

    /// <summary>The head of an arrow that flies clockwise round the tip and has come to this angle.</summary>
    private void DrawArrow(DrawList list, Vector3 tip, float radius, float angle, float half)
    {
        const float Length = 0.5f;
        var (sin, cos) = MathF.SinCos(angle);
        var (outward, onward) = (new Vector3(sin, 0, cos), new Vector3(cos, 0, -sin));
        var head = tip + (outward * radius) + (onward * Length);
        Span<LinePoint> points = stackalloc LinePoint[3];
        Draw(points, half + 0.05f, Rim.Fade(Opacity));
        Draw(points, half, Bone.Fade(Opacity));

        void Draw(Span<LinePoint> points, float width, Colour colour)
        {
            points[0] = new LinePoint(head + ((outward - onward) * Length), width, colour, colour);
            points[1] = new LinePoint(head, width, colour, colour);
            points[2] = new LinePoint(head - ((outward + onward) * Length), width, colour, colour);
            list.Line(points, onGround: true);
        }
    }

    private Colour Strong(float share) => Fill.Fade(share * Opacity);
}
