using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;

namespace Varrowmede.Engine.Raylib.Ui;

/// <summary>Fetches what was drawn back from the graphics card: four bytes a pixel, rows from the top.</summary>
internal static unsafe class PixelReader
{
    public static byte[] Window(Rectangle area)
    {
        var (width, height) = (GetRenderWidth(), GetRenderHeight());
        Rlgl.DrawRenderBatchActive();
        var window = Rlgl.ReadScreenPixels(width, height);
        var pixels = new byte[(int)area.Width * (int)area.Height * 4];
        for (var row = 0; row < (int)area.Height; row++)
            CopyRow(window + ((row + (int)area.Y) * width + (int)area.X) * 4, pixels, row, (int)area.Width);
        MemFree(window);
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
