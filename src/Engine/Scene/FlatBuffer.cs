using System.Numerics;
using System.Runtime.InteropServices;

namespace Varrowmede.Engine.Scene;

/// <summary>One corner of a flat shape. The shader draws a rounded box of any softness into the quad.</summary>
/// <param name="Shape">Place in the quad and half the size of the box.</param>
/// <param name="Look">Corner radius, soft edge, blend from edge to heart, ring width.</param>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct FlatVertex(Vector3 Position, Vector4 Shape, Vector4 Look, Colour Edge, Colour Heart);

/// <summary>How a flat shape is painted: its colour at the rim runs into that of its heart.</summary>
/// <param name="Blend">Width of the run from rim to heart.</param>
/// <param name="Soft">Width of the soft rim.</param>
/// <param name="Ring">Width of a ring; 0 fills the shape.</param>
/// <param name="Corner">Radius of the corners; below 0 rounds as far as possible.</param>
public readonly record struct FlatLook(
    Colour Edge, Colour Heart, float Blend = 1, float Soft = 0.03f, float Ring = 0, float Corner = -1)
{
    public FlatLook(Colour colour, float soft = 0.03f, float ring = 0, float corner = -1)
        : this(colour, colour, 1, soft, ring, corner) { }
}

/// <summary>Flat shapes of one layer, four corners each, in the order in which they are drawn.</summary>
public sealed class FlatBuffer
{
    private FlatVertex[] vertices = new FlatVertex[1024];

    public int Count { get; private set; }

    public ReadOnlySpan<FlatVertex> Vertices => vertices.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>Adds a shape round a centre; right and up are the directions of its sides, one unit long.</summary>
    public void Add(Vector3 centre, Vector3 right, Vector3 up, Vector2 half, in FlatLook look)
    {
        var corner = look.Corner < 0 ? MathF.Min(half.X, half.Y) : look.Corner;
        var paint = new Vector4(corner, look.Soft, look.Blend, look.Ring);
        var (x, y) = (right * half.X, up * half.Y);
        var target = Take(4);
        target[0] = new(centre - x - y, new(-half.X, -half.Y, half.X, half.Y), paint, look.Edge, look.Heart);
        target[1] = new(centre + x - y, new(half.X, -half.Y, half.X, half.Y), paint, look.Edge, look.Heart);
        target[2] = new(centre + x + y, new(half.X, half.Y, half.X, half.Y), paint, look.Edge, look.Heart);
        target[3] = new(centre - x + y, new(-half.X, half.Y, half.X, half.Y), paint, look.Edge, look.Heart);
    }

    public Span<FlatVertex> Take(int count)
    {
        if (Count + count > vertices.Length)
            Array.Resize(ref vertices, Math.Max(vertices.Length * 2, Count + count));
        Count += count;
        return vertices.AsSpan(Count - count, count);
    }
}
