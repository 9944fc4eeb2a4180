using System.Security.Cryptography;
using SkiaSharp;
using Svg.Skia;

namespace Varrowmede.Engine.Sprites;

/// <summary>
/// Makes the pixels of sprites. They are kept on disk by the hash of the sprite's content, as reading an SVG takes ten
/// times longer than reading them.
/// </summary>
internal sealed class SpritePainter(Host host)
{
    private const string CacheFolder = "cache/sprites";
    private static readonly TimeSpan KeepTime = TimeSpan.FromDays(30);

    private Task keeping = Task.CompletedTask;

    public byte[] Paint(Sprite sprite, int width, int height)
    {
        // a file that was edited since may be broken now
        if (host.Assets.FileOf(sprite.Address) is not { } file || host.Assets.Load<Sprite>(sprite.Address) == null)
            return PaintStandIn(width, height);

        var content = File.ReadAllBytes(file);
        var name = $"{CacheFolder}/{Convert.ToHexString(SHA256.HashData(content).AsSpan(0, 12))}-{width}x{height}.png";
        if (host.Files.Read(name) is { } kept && Decode(kept, width, height) is { } known)
            return known;

        var pixels = PaintSvg(content, width, height);
        if (host.Files.Folder is { } folder)
            Keep(Path.Combine(folder, CacheFolder), name, () => Encode(pixels, width, height));
        return pixels;
    }

    private static byte[] PaintSvg(byte[] content, int width, int height)
    {
        using var svg = SKSvg.CreateFromStream(new MemoryStream(content));
        return svg.Picture is not { } picture ? PaintStandIn(width, height) : Bitmap.Draw(width, height, canvas =>
        {
            canvas.Scale(width / picture.CullRect.Width, height / picture.CullRect.Height);
            canvas.DrawPicture(picture);
        });
    }

    private static byte[] PaintStandIn(int width, int height) => Bitmap.Draw(width, height, canvas =>
    {
        using var paint = new SKPaint { Color = new SKColor(0xFF, 0x3D, 0x8A) };
        canvas.Clear(new SKColor(0x1B, 0x1F, 0x3B));
        canvas.DrawRect(0, 0, width / 2f, height / 2f, paint);
        canvas.DrawRect(width / 2f, height / 2f, width / 2f, height / 2f, paint);
    });

    private static byte[] Encode(byte[] pixels, int width, int height)
    {
        using var image = SKImage.FromPixelCopy(Bitmap.Info(width, height), pixels);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private static byte[]? Decode(byte[] png, int width, int height)
    {
        using var bitmap = SKBitmap.Decode(png, Bitmap.Info(width, height));
        var isWhole = bitmap is { ReadyToDraw: true } && bitmap.Width == width && bitmap.Height == height;
        return isWhole ? bitmap.Bytes : null;
    }

    /// <summary>
    /// Writes on another thread, one file after the other; the first time it also clears out what is old.
    /// </summary>
    private void Keep(string folder, string name, Func<byte[]> encode)
    {
        if (keeping == Task.CompletedTask && Directory.Exists(folder))
            keeping = Task.Run(() => ClearOld(folder));
        keeping = keeping.ContinueWith(_ => host.Files.Write(name, encode()), TaskScheduler.Default);
    }

    private static void ClearOld(string folder)
    {
        foreach (var file in new DirectoryInfo(folder).GetFiles())
        {
            if (DateTime.UtcNow - file.LastWriteTimeUtc > KeepTime)
                file.Delete();
        }
    }
}
