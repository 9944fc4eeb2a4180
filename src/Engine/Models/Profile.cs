/*
 * Draws the half outlines that ShapeMesh.Lathe can turn into round solids. Points run from foot to
 * head around height 0, with the radius as X. Arc supplies the curves of Ball and Capsule, Rim the
 * edges of Cylinder.
 */
using System.Numerics;

namespace Varrowmede.Engine.Models;

/// <summary>Profiles of round shapes: radius and height from foot to head.</summary>
internal static class Profile
{
    public static List<Vector2> Ball(Vector3 size, int sides)
    {
        var steps = Math.Clamp(sides / 2, 4, 20);
        return [.. Arc(steps, 0, MathF.PI).Select(point => point * new Vector2(size.X, size.Y) / 2)];
    }

    public static List<Vector2> Capsule(Vector3 size, int sides)
    {
        var steps = Math.Max(2, Math.Clamp(sides / 2, 4, 20) / 2);
        var (radius, half) = (size.X / 2, size.Y / 2);
        // The height includes both caps: width 2 and height 6 give caps of 1 and a wall from -2 to
        // 2. A shape lower than it is wide gets flattened caps and no wall.
        var cap = MathF.Min(radius, half);
        var scale = new Vector2(radius, cap);
        var middle = new Vector2(0, half - cap);
        return
        [
            .. Arc(steps, 0, MathF.PI / 2).Select(point => point * scale - middle),
            .. Arc(steps, MathF.PI / 2, MathF.PI).Select(point => point * scale + middle),
        ];
    }

    public static List<Vector2> Cylinder(Vector3 size, float top, float round)
    {
        var (radius, half) = (size.X / 2, size.Y / 2);
        // Keeps the two rims from overlapping and from crossing the axis.
        round = MathF.Min(round, MathF.Min(radius, half));
        var upper = radius * top;
        return
        [
            new(0, -half),
            .. Rim(radius, round).Select(point => new Vector2(point.X, -half + point.Y)),
            .. Rim(upper, MathF.Min(round, upper)).Reverse().Select(point => new Vector2(point.X, half - point.Y)),
            new(0, half),
        ];
    }

    /// <summary>
    /// Runs from cap to wall, so Cylinder reverses it at the head. The middle point cuts the corner
    /// by 0.3 of the rounding, close to the 0.29 of a true quarter circle.
    /// </summary>
    private static IEnumerable<Vector2> Rim(float radius, float round) => round <= 0.001f
        ? [new(radius, 0)]
        : [new(radius - round, 0), new(radius - round * 0.3f, round * 0.3f), new(radius, round)];

    /// <summary>Part of the half circle that runs from the foot over the right side to the head.</summary>
    private static IEnumerable<Vector2> Arc(int steps, float from, float to)
    {
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(from + (to - from) * i / steps);
            yield return new Vector2(sin, -cos);
        }
    }
}
