using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>An outline on the ground plane: a rectangle (x, z) that may shrink to a line or a point, with a rim around it.</summary>
public readonly record struct GroundShape(Vector2 HalfSize, float Radius)
{
    public static GroundShape Circle(float radius) => new(Vector2.Zero, radius);

    public static GroundShape Box(float width, float depth) => new(new Vector2(width, depth) / 2, 0);

    /// <summary>A circle drawn out along z; the length includes both round ends.</summary>
    public static GroundShape Stadium(float radius, float length) =>
        new(new Vector2(0, Math.Max(0, length / 2 - radius)), radius);
}
