using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;

namespace Varrowmede.Engine.Raylib.Ui;

/// <summary>Fetches what was drawn back from the graphics card: four bytes a pixel, rows from the top.</summary>
internal static unsafe class PixelReader
{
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
