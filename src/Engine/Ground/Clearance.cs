/*
 * Tells whether two outlines touch, how far apart they are and where a moving one first meets a
 * resting one. The constructor adds the half sides of both boxes into one convex polygon around
 * the origin and the radii into its rim, and makes the moving outline a point relative to the
 * resting centre. IsTouching, Gap and Sweep then measure between these. The corners run
 * counterclockwise, on which the inside test and the outward normals rely. Without any box sides
 * the polygon is a single corner.
 */
using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>
/// How two outlines stand to each other. One is shrunk to its centre and the other grown by it, which leaves a point
/// and a convex polygon with a rim: every question of touching, nearness and sweeping becomes one about those two.
/// </summary>
internal ref struct Clearance
{
    private readonly Vector2 point;
    private readonly float rim;
    private readonly Span<Vector2> corners;

    /// <param name="corners">Room for 8 corners.</param>
    public Clearance(scoped in Outline moving, scoped in Outline resting, Span<Vector2> corners)
    {
        point = moving.Centre - resting.Centre;
        rim = moving.Radius + resting.Radius;

        Span<Vector2> sides = stackalloc Vector2[4];
        var count = 0;
        AddSide(sides, ref count, moving.Right * moving.HalfSize.X);
        AddSide(sides, ref count, moving.Forward * moving.HalfSize.Y);
        AddSide(sides, ref count, resting.Right * resting.HalfSize.X);
        AddSide(sides, ref count, resting.Forward * resting.HalfSize.Y);
        this.corners = WalkAround(sides[..count], corners);
    }

    public readonly bool IsTouching => DistanceSquared(out _) <= rim * rim;

    /// <summary>Free space between the outlines, negative when they overlap, and the way out for the moving one.</summary>
    public readonly float Gap(out Vector2 away)
    {
        var distance = MathF.Sqrt(DistanceSquared(out var nearest));
        if (distance > 1e-5f)
        {
            away = (point - nearest) / distance;
            return distance - rim;
        }

        // The point is in the polygon or on its edge, so the nearest place gives no direction. In
        // a square of half size 1 with rim 0.5, the point (0.8, 0) has depth -0.2, which makes the
        // gap -0.7 and the way out (1, 0).
        return DepthInside(out away) - rim;
    }

    /// <summary>Sweeps the moving outline. It must not touch the other yet.</summary>
    public readonly bool Sweep(Vector2 direction, float length, out float distance, out Vector2 normal)
    {
        distance = float.PositiveInfinity;
        normal = default;
        for (var i = 0; i < corners.Length; i++)
        {
            SweepToCorner(corners[i], direction, ref distance, ref normal);
            // Two corners give the same side in both directions, so it can be hit from either
            // face.
            SweepToSide(corners[i], corners[(i + 1) % corners.Length], direction, ref distance, ref normal);
        }

        return distance <= length;
    }

    private static void AddSide(Span<Vector2> sides, ref int count, Vector2 side)
    {
        if (side == Vector2.Zero)
            return;

        // all point to the upper half, in the order of their angles; parallel ones are one side
        if (side.Y < 0 || (side.Y == 0 && side.X < 0))
            side = -side;
        var place = count;
        for (; place > 0; place--)
        {
            var turn = Cross(sides[place - 1], side);
            if (MathF.Abs(turn) <= 1e-5f * sides[place - 1].Length() * side.Length())
            {
                // Sides near 0 and near 180 degrees are parallel but point opposite ways; without
                // the change of sign they would cancel out.
                sides[place - 1] += Vector2.Dot(sides[place - 1], side) < 0 ? -side : side;
                return;
            }

            if (turn > 0)
                break;
        }

        sides[place..count].CopyTo(sides[(place + 1)..]);
        sides[place] = side;
        count++;
    }

    private static Span<Vector2> WalkAround(scoped ReadOnlySpan<Vector2> sides, Span<Vector2> corners)
    {
        // Starts at minus the sum of the sides, goes up one flank and back down the other. Sides
        // (1, 0) and (0, 1) give (-1, -1), (1, -1), (1, 1), (-1, 1). The way back leaves out the
        // last side, which would only lead to the first corner again.
        var corner = Vector2.Zero;
        foreach (var side in sides)
            corner -= side;

        corners[0] = corner;
        var count = 1;
        foreach (var side in sides)
            corners[count++] = corner += 2 * side;
        for (var i = 0; i < sides.Length - 1; i++)
            corners[count++] = corner -= 2 * sides[i];
        return corners[..count];
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    private static Vector2 OutwardNormal(Vector2 from, Vector2 to) =>
        Vector2.Normalize(new Vector2(to.Y - from.Y, from.X - to.X));

    private readonly float DistanceSquared(out Vector2 nearest)
    {
        nearest = corners[0];
        if (corners.Length == 1)
            return Vector2.DistanceSquared(point, nearest);

        var best = float.PositiveInfinity;
        var isInside = corners.Length > 2;
        for (var i = 0; i < corners.Length; i++)
        {
            var side = corners[(i + 1) % corners.Length] - corners[i];
            var away = point - corners[i];
            isInside &= Cross(side, away) >= 0;
            var onSide = corners[i] + side * Math.Clamp(Vector2.Dot(away, side) / side.LengthSquared(), 0, 1);
            var distance = Vector2.DistanceSquared(point, onSide);
            if (distance < best)
                (best, nearest) = (distance, onSide);
        }

        if (!isInside)
            return best;

        nearest = point;
        return 0;
    }

    /// <summary>How far the point is from the nearest side, as a negative number, and that side's normal.</summary>
    private readonly float DepthInside(out Vector2 away)
    {
        // A single corner has no side to take a normal from, so coinciding centres are parted
        // along Y.
        away = Vector2.UnitY;
        if (corners.Length < 2)
            return 0;

        var best = float.NegativeInfinity;
        for (var i = 0; i < corners.Length; i++)
        {
            var normal = OutwardNormal(corners[i], corners[(i + 1) % corners.Length]);
            var depth = Vector2.Dot(point - corners[i], normal);
            if (depth > best)
                (best, away) = (depth, normal);
        }

        return best;
    }

    private readonly void SweepToSide(
        Vector2 from, Vector2 to, Vector2 direction, ref float distance, ref Vector2 normal)
    {
        if (from == to)
            return;

        var outward = OutwardNormal(from, to);
        var speed = -Vector2.Dot(direction, outward);
        if (speed <= 1e-6f)
            return;

        // The distance to the rim, divided by how fast the point nears the side: 5 away with rim 1
        // and speed 0.5 makes (5 - 1) / 0.5 = 8. Hits past either end of the side are left to the
        // corners.
        var way = (Vector2.Dot(point - from, outward) - rim) / speed;
        var along = Vector2.Dot(point + direction * way - from, to - from) / (to - from).LengthSquared();
        if (way >= 0 && way < distance && along is >= 0 and <= 1)
            (distance, normal) = (way, outward);
    }

    private readonly void SweepToCorner(Vector2 corner, Vector2 direction, ref float distance, ref Vector2 normal)
    {
        var away = point - corner;
        // Needs a direction of length 1. With away (-5, 3), direction (1, 0) and rim 5, the point
        // is nearest after 5, reach is 25 - 9 = 16, and the hit comes at 5 - 4 = 1 with normal
        // (-0.8, 0.6).
        var middle = -Vector2.Dot(away, direction);
        var reach = rim * rim - (away + direction * middle).LengthSquared();
        // Passing by or just grazing is no hit. A rim of 0 also ends here, before the division by
        // it.
        if (reach <= 0)
            return;

        var way = middle - MathF.Sqrt(reach);
        if (way >= 0 && way < distance)
            (distance, normal) = (way, (away + direction * way) / rim);
    }
}
