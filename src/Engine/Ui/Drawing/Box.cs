using System.Numerics;

namespace Varrowmede.Engine.Ui.Drawing;

/// <summary>An upright rectangle.</summary>
public readonly record struct Box(Vector2 Min, Vector2 Max)
{
    public static readonly Box All = new(new Vector2(float.MinValue), new Vector2(float.MaxValue));

    public Vector2 Size => Max - Min;

    public Vector2 Centre => (Min + Max) / 2;

    public bool IsEmpty => Min.X >= Max.X || Min.Y >= Max.Y;

    public Box Cut(Box other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));

    public bool Contains(Box other) =>
        Min.X <= other.Min.X && Min.Y <= other.Min.Y && Max.X >= other.Max.X && Max.Y >= other.Max.Y;

    public bool Contains(Vector2 point) =>
        point.X >= Min.X && point.Y >= Min.Y && point.X <= Max.X && point.Y <= Max.Y;

    /// <summary>The point at a part of the way through the box, from 0 to 1.</summary>
    public Vector2 At(Vector2 part) => Min + Size * part;

    /// <summary>The smallest upright box round this one after a transformation.</summary>
    public Box Transform(Matrix3x2 place)
    {
        var (a, b) = (Vector2.Transform(Min, place), Vector2.Transform(Max, place));
        var (c, d) = (Vector2.Transform(new(Min.X, Max.Y), place), Vector2.Transform(new(Max.X, Min.Y), place));
        return new Box(
            Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
    }
}
