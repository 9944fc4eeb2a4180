using System.Runtime.InteropServices;
using SkiaSharp;

namespace Varrowmede.Engine.Sprites;

/// <summary>A small picture in memory, drawn on by Skia: four bytes a pixel, alpha multiplied in.</summary>
internal static class Bitmap
{
    public static SKImageInfo Info(int width, int height) =>
        new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    public static byte[] Draw(int width, int height, Action<SKCanvas> draw)
    {
        var pixels = new byte[width * height * 4];
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            using var surface = SKSurface.Create(Info(width, height), handle.AddrOfPinnedObject(), width * 4);
            draw(surface.Canvas);
            surface.Flush();
        }
        finally
        {
            handle.Free();
        }

        return pixels;
    }
}
