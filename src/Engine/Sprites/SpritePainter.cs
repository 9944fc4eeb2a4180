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

    /// <summary>What another host has painted already; null for what was taken from here or painted by this one.</summary>
    private readonly ConcurrentDictionary<(string Address, int Width, int Height), byte[]?> ahead = [];

    private Task keeping = Task.CompletedTask;

    /// <summary>The painter of another host, which will need the same sprites.</summary>
    public SpritePainter? Follower { get; set; }

    /// <summary>Paints on another thread, so that all sprites of a new screen are made side by side.</summary>
    public Task<byte[]> Paint(Sprite sprite, int width, int height)
    {
        if (sprite == Sprite.Missing)
            return Task.FromResult(PaintStandIn(width, height));

        var key = (sprite.Address, width, height);
        if (Follower != null)
        {
            // nobody sees this host; it has time, and leaves the other threads to that one
            if (!Follower.ahead.ContainsKey(key))
                Follower.ahead.TryAdd(key, TryPaint());
            return Task.FromResult(Array.Empty<byte>());
        }

        var made = ahead.GetValueOrDefault(key);
        ahead[key] = null;
        return made != null ? Task.FromResult(made) : Task.Run(TryPaint);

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

    /// <summary>The window has another size: what was painted for the old one would never be seen.</summary>
    public void ForgetAhead() => ahead.Clear();

    /// <summary>The file was edited: what was painted ahead of it is old.</summary>
    public void Forget(string address)
    {
        foreach (var key in ahead.Keys.Where(key => key.Address == address))
            ahead[key] = null;
    }

    private byte[] Paint(AssetFile file, int width, int height)
    {
        var hash = Convert.ToHexString(SHA256.HashData(file.Bytes).AsSpan(0, 12));
        var name = $"{CacheFolder}/{hash}-{width}x{height}.png";
        var keeper = Follower ?? this;
        if (keeper.files.Read(name) is { } kept
            && PixelPicture.Decode(kept) is { } known && known.Size == new Vector2(width, height))
            return known.Pixels;

        var pixels = PaintSvg(file, width, height);
        keeper.Keep(name, new PixelPicture(width, height, pixels));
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
    private void Keep(string name, PixelPicture picture)
    {
        if (files.Folder is not { } home)
            return;

        lock (files)
        {
            var folder = Path.Combine(home, CacheFolder);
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
