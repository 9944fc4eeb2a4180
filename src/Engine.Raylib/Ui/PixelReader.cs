using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;

namespace Varrowmede.Engine.Raylib.Ui;

/// <summary>Fetches what was drawn back from the graphics card: four bytes a pixel, rows from the top.</summary>
internal static unsafe class PixelReader
{
    /// <summary>What the window shows, without gaps.</summary>
    public static byte[] Window(Vector2 size)
    {
        const int Alpha = 3;
        using var copy = new Target((int)size.X, (int)size.Y);
        copy.TakeWindow();
        var pixels = Texture(copy);
        for (var i = Alpha; i < pixels.Length; i += 4)
            pixels[i] = byte.MaxValue;
        return pixels;
    }

    public static byte[] Texture(Target target)
    {
        const PixelFormat Format = PixelFormat.UncompressedR8G8B8A8;
        var drawn = (byte*)Rlgl.ReadTexturePixels(target.Colour, target.Width, target.Height, Format);
        var pixels = new byte[target.Width * target.Height * 4];
        for (var row = 0; row < target.Height; row++)
            CopyRow(drawn + (target.Height - 1 - row) * target.Width * 4, pixels, row, target.Width);
        MemFree(drawn);
        return pixels;
    }

    private static void CopyRow(byte* from, byte[] to, int row, int width) =>
        new ReadOnlySpan<byte>(from, width * 4).CopyTo(to.AsSpan(row * width * 4));
}
