using System.Collections.Concurrent;
using System.Numerics;
using System.Security.Cryptography;
using SkiaSharp;
using Svg.Skia;
using Varrowmede.Engine.Storage;

namespace Varrowmede.Engine.Sprites;

/// <summary>
/// Makes the pixels of sprites. They are kept on disk by the hash of the sprite's content, as reading an SVG takes ten
/// times longer than reading them.
/// </summary>
internal sealed class SpritePainter(Host host)
{
    private const string CacheFolder = "cache/sprites";
    private static readonly TimeSpan KeepTime = TimeSpan.FromDays(30);

    private readonly FileStore files = host.Files;

    /// <summary>Pixels that another host has made already, by the name of their file. Each is taken once.</summary>
    private readonly ConcurrentDictionary<string, byte[]> ahead = [];

    private Task keeping = Task.CompletedTask;

    /// <summary>The painter of another host, which will need the same sprites: it gets all that it has not kept on disk.</summary>
    public SpritePainter? Follower { get; set; }

    /// <summary>Paints on another thread, so that all sprites of a new screen are made side by side.</summary>
    public Task<byte[]> Paint(Sprite sprite, int width, int height)
    {
        if (sprite == Sprite.Missing)
            return Task.FromResult(PaintStandIn(width, height));

        // who paints for another host has time, and leaves it the other threads
        return Follower == null ? Task.Run(TryPaint) : Task.FromResult(TryPaint());

        byte[] TryPaint()
        {
            try
            {
                return Paint(host.Assets.Open(sprite.Address), width, height);
            }
            catch (ContentException mistake)
            {
                // the file was edited or taken away since the sprite was read
                host.Post(() => host.Assets.Report(mistake.Error));
                return PaintStandIn(width, height);
            }
        }
    }

    private byte[] Paint(AssetFile file, int width, int height)
    {
        var hash = Convert.ToHexString(SHA256.HashData(file.Bytes).AsSpan(0, 12));
        var name = $"{CacheFolder}/{hash}-{width}x{height}.png";
        if ((Follower ?? this).files.Read(name) is { } kept
            && PixelPicture.Decode(kept) is { } known && known.Size == new Vector2(width, height))
            return known.Pixels;

        if (!ahead.TryRemove(name, out var pixels))
            pixels = PaintSvg(file, width, height);
        if (Follower != null)
            Follower.ahead[name] = pixels;
        else if (files.Folder is { } folder)
            Keep(Path.Combine(folder, CacheFolder), name, new PixelPicture(width, height, pixels));
        return pixels;
    }

    private static byte[] PaintSvg(AssetFile file, int width, int height)
    {
        // tells a mistake with its line, where the drawing library would only fail
        _ = Sprite.Read(file);
        using var svg = SKSvg.CreateFromStream(new MemoryStream(file.Bytes));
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

    /// <summary>
    /// Writes on another thread, one file after the other; the first time it also clears out what is old.
    /// </summary>
    private void Keep(string folder, string name, PixelPicture picture)
    {
        lock (files)
        {
            if (keeping == Task.CompletedTask && Directory.Exists(folder))
                keeping = Task.Run(() => ClearOld(folder));
            keeping = keeping.ContinueWith(_ => files.Write(name, picture.Encode()), TaskScheduler.Default);
        }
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
