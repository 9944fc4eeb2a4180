using System.Numerics;
using System.Runtime.InteropServices;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui.Drawing;

/// <summary>One corner of a quad.</summary>
/// <param name="Position">In pixels from the upper left corner.</param>
/// <param name="Grey">How far the colours are taken out, 0 to 255.</param>
/// <param name="Flash">How far the picture is washed with white, 0 to 255.</param>
/// <param name="Shine">How much brighter its colours are, 255 for twice.</param>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Corner(
    Vector2 Position, Vector2 Uv, Colour Colour, byte Grey = 0, byte Flash = 0, byte Shine = 0)
{
    public static Corner Lerp(in Corner a, in Corner b, float share) => a with
    {
        Position = Vector2.Lerp(a.Position, b.Position, share),
        Uv = Vector2.Lerp(a.Uv, b.Uv, share),
        Colour = a.Colour == b.Colour ? a.Colour : Colour.Lerp(a.Colour, b.Colour, share),
    };
}

/// <summary>Quads that follow each other and share a texture.</summary>
public readonly record struct QuadBatch(IPicture Texture, int First, int Count);

/// <summary>A picture of the interface as quads of four corners, ready for any graphics card.</summary>
public sealed class QuadList
{
    private readonly List<QuadBatch> batches = [];
    private Corner[] corners = new Corner[4096];

    public int Count { get; private set; }

    public ReadOnlySpan<Corner> Corners => corners.AsSpan(0, Count * 4);

    public IReadOnlyList<QuadBatch> Batches => batches;

    public void Clear()
    {
        Count = 0;
        batches.Clear();
    }

    /// <summary>Four corners to fill, in the order lower left, upper left, upper right, lower right.</summary>
    public Span<Corner> Add(IPicture texture)
    {
        if (batches.Count > 0 && batches[^1].Texture == texture)
            batches[^1] = batches[^1] with { Count = batches[^1].Count + 1 };
        else
            batches.Add(new QuadBatch(texture, Count, 1));

        Count++;
        if (Count * 4 > corners.Length)
            Array.Resize(ref corners, corners.Length * 2);
        return corners.AsSpan(Count * 4 - 4, 4);
    }
}
