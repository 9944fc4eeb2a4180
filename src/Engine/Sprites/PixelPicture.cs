using System.Numerics;
using SkiaSharp;

namespace Varrowmede.Engine.Sprites;

/// <summary>
/// A picture in memory, four bytes a pixel, alpha multiplied in. Its texture lives as long as this does.
/// </summary>
public class PixelPicture : IPicture
{
    private int width;
    private int height;

    public PixelPicture(int width, int height, byte[] pixels) => Set(width, height, pixels);

    private protected PixelPicture() { }

    public Vector2 Size => new(width, height);

    /// <summary>Rows from the top. Whoever has made a texture of them needs them no more.</summary>
    public byte[] Pixels { get; private set; } = [];

    /// <summary>Reads a PNG or JPEG; null when it is none.</summary>
    public static PixelPicture? Decode(byte[] file)
    {
        using var codec = SKCodec.Create(new MemoryStream(file));
        if (codec == null)
            return null;

        using var bitmap = SKBitmap.Decode(codec, Bitmap.Info(codec.Info.Width, codec.Info.Height));
        return bitmap == null ? null : new PixelPicture(bitmap.Width, bitmap.Height, bitmap.Bytes);
    }

    /// <summary>The picture as a PNG file.</summary>
    public byte[] Encode()
    {
        using var image = SKImage.FromPixelCopy(Bitmap.Info(width, height), Pixels);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private protected void Set(int newWidth, int newHeight, byte[] pixels) =>
        (width, height, Pixels) = (newWidth, newHeight, pixels);
}
