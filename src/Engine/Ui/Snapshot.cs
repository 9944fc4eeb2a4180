using System.Numerics;
using SkiaSharp;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// A still picture of the interface, made by the window before it draws next. Without a window it stays empty.
/// </summary>
public sealed class Snapshot : PixelPicture
{
    private readonly Host host;
    private readonly List<Action<Snapshot>> waiting = [];

    internal Snapshot(Host host, QuadList quads, Vector2 size) => (this.host, Quads, Area) = (host, quads, size);

    /// <summary>What to draw, in pixels.</summary>
    public QuadList Quads { get; private set; }

    /// <summary>Size of the drawing in pixels, before it is scaled.</summary>
    public Vector2 Area { get; }

    /// <summary>Whether the scene is drawn behind.</summary>
    public bool HasScene { get; init; }

    /// <summary>Size of the picture as a part of the drawing's.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>How far the colours of neighbouring pixels run into each other; 0: not at all.</summary>
    public float Blur { get; init; }

    public bool IsReady => Pixels.Length > 0;

    /// <summary>Calls back once the picture is there; never without a window.</summary>
    public void WhenReady(Action<Snapshot> action)
    {
        if (IsReady)
            action(this);
        else
            waiting.Add(action);
    }

    /// <summary>Takes over the drawing, rows from the top.</summary>
    public void Take(int width, int height, byte[] pixels)
    {
        if (Scale == 1 && Blur == 0)
            Set(width, height, pixels);
        else
            Soften(width, height, pixels);

        Quads = new QuadList();
        foreach (var action in waiting)
            host.Guard("snapshot", () => action(this));
        waiting.Clear();
    }

    private void Soften(int width, int height, byte[] pixels)
    {
        using var drawing = SKImage.FromPixelCopy(Bitmap.Info(width, height), pixels);
        var (newWidth, newHeight) = (Math.Max(1, (int)(width * Scale)), Math.Max(1, (int)(height * Scale)));
        Set(newWidth, newHeight, Bitmap.Draw(newWidth, newHeight, canvas =>
        {
            using var filter = Blur > 0 ? SKImageFilter.CreateBlur(Blur, Blur, SKShaderTileMode.Clamp) : null;
            using var paint = new SKPaint { ImageFilter = filter };
            var smooth = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
            canvas.DrawImage(drawing, new SKRect(0, 0, newWidth, newHeight), smooth, paint);
        }));
    }
}

/// <summary>Snapshots that a window still has to draw.</summary>
public sealed class SnapshotQueue
{
    public List<Snapshot> Waiting { get; } = [];
}
