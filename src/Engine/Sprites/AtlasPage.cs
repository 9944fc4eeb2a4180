using System.Numerics;

namespace Varrowmede.Engine.Sprites;

/// <summary>
/// Pixels that a texture still has to take over: four bytes each, alpha multiplied in. Another thread may still paint them.
/// </summary>
public readonly record struct PixelBlock(int X, int Y, int Width, int Height, Task<byte[]> Pixels);

/// <summary>A texture that holds many small pictures, or one large.</summary>
public sealed class AtlasPage(int width, int height) : IPicture
{
    /// <summary>Side of the white square in the upper left corner, which plain colours are drawn with.</summary>
    public const int WhiteSide = 4;

    /// <summary>Rows above the sprites.</summary>
    public const int Head = WhiteSide + Gap;

    private const int Gap = 1;

    private readonly List<Shelf> shelves = [];
    private int top = Head;

    public Vector2 Size => new(width, height);

    /// <summary>What to copy into the texture before it is drawn with. Whoever does so empties the list.</summary>
    public List<PixelBlock> News { get; } = [new(0, 0, width, Head, Task.FromResult(HeadPixels(width)))];

    /// <summary>A single sprite covers all below the head: there are no gaps that would have to be clear.</summary>
    public bool HasNoGaps { get; init; }

    /// <summary>Number of the last picture that used the page.</summary>
    internal long LastUse { get; set; }

    /// <summary>Finds room for a block, or answers false.</summary>
    internal bool TryPlace(int blockWidth, int blockHeight, out int x, out int y)
    {
        (x, y) = (0, 0);
        // not too high, or small things would waste the room of large ones
        var highest = blockHeight * 1.3f + 4;
        var best = shelves
            .Where(shelf => shelf.Height >= blockHeight && shelf.Height <= highest && shelf.Right + blockWidth <= width)
            .MinBy(shelf => shelf.Height);
        if (best == null)
        {
            if (top + blockHeight > height || blockWidth > width)
                return false;

            best = new Shelf(top, blockHeight);
            shelves.Add(best);
            top += blockHeight + Gap;
        }

        (x, y) = (best.Right, best.Top);
        best.Right += blockWidth + Gap;
        return true;
    }

    private static byte[] HeadPixels(int width)
    {
        var pixels = new byte[width * Head * 4];
        for (var row = 0; row < WhiteSide; row++)
            pixels.AsSpan(row * width * 4, WhiteSide * 4).Fill(byte.MaxValue);
        return pixels;
    }

    private sealed class Shelf(int top, int height)
    {
        public int Top => top;

        public int Height => height;

        public int Right { get; set; }
    }
}
