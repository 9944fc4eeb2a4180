using System.Numerics;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// The whole picture in canvas units: 1080 wide, at least 1920 high, the lower left corner at 0. A window scales it to
/// its pixels. Where it is wider, only what <see cref="Rect.Spreads"/> reaches over the sides.
/// </summary>
public sealed class Display(Host host)
{
    public const float Width = 1080;
    public const float MinHeight = 1920;

    private readonly List<InputLock> locks = [];
    private readonly List<Canvas> canvases = [];
    private int sidePixels;

    public Vector2 Size { get; private set; } = new(Width, MinHeight);

    /// <summary>Pixels of the window for each canvas unit.</summary>
    public float PixelsPerUnit { get; private set; } = 1;

    /// <summary>Canvas units that a wide window shows on each side of the picture.</summary>
    public float Side => sidePixels / PixelsPerUnit;

    /// <summary>The whole picture in pixels.</summary>
    public Vector2 Pixels => new Vector2(Width + (2 * Side), Size.Y) * PixelsPerUnit;

    /// <summary>Colour behind everything, and beside the picture in a wide window.</summary>
    public Colour Border { get; set; } = new(0x14, 0x16, 0x2C);

    /// <summary>Switches all touches of the interface off and on.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>All that can be seen, from the lowest to the topmost.</summary>
    public IReadOnlyList<Canvas> Canvases
    {
        get
        {
            for (var i = 1; i < canvases.Count; i++)
            {
                if (Canvas.Compare(canvases[i - 1], canvases[i]) > 0)
                {
                    canvases.Sort(Canvas.Compare);
                    break;
                }
            }

            return canvases;
        }
    }

    /// <summary>Whether places are kept, so that a node without one is known to be new.</summary>
    internal bool HasWatcher { get; private set; }

    /// <summary>Pixels for each unit that sprites and letters are made for.</summary>
    internal float SettledScale { get; private set; } = 1;

    private Painter Painter => field ??= new Painter(host);

    private Matrix3x2 ToPixels => new(PixelsPerUnit, 0, 0, -PixelsPerUnit, sidePixels, Size.Y * PixelsPerUnit);

    /// <summary>The picture in pixels of the window.</summary>
    private Box PictureBox => new(
        new Vector2(sidePixels, 0), new Vector2(sidePixels + MathF.Round(Width * PixelsPerUnit), float.MaxValue));

    /// <summary>Whether no lock holds the node.</summary>
    public bool IsOpen(Node node) => Interactable && !IsLocked(node);

    /// <summary>
    /// Gives rows, columns, grids and fitting texts their sizes now instead of at the end of the tick.
    /// </summary>
    public void Refresh() => host.Service<Arranger>().Arrange();

    /// <summary>
    /// Keeps where everything is before a tick, so that a window can draw what lies between two ticks.
    /// </summary>
    public void KeepPlaces()
    {
        HasWatcher = true;
        foreach (var canvas in canvases)
            KeepPlaces(canvas.Node);
    }

    /// <summary>Draws everything from the lowest layer up, in pixels of the window.</summary>
    /// <param name="share">Part of the way from the last tick to the present one.</param>
    public void Paint(QuadList quads, float share = 1) => Paint(quads, share, null);

    /// <summary>A picture of one node with all below it, on a clear ground.</summary>
    /// <param name="pixels">Its width; without one it is as large as in the window.</param>
    public Snapshot Capture(Node node, float? pixels = null)
    {
        var quads = new QuadList();
        var box = node.Rect!.Local.Transform(node.Rect.ToCanvas);
        var scale = pixels / box.Size.X ?? PixelsPerUnit;
        var toPixels = Matrix3x2.CreateTranslation(-box.Min.X, -box.Max.Y) * Matrix3x2.CreateScale(scale, -scale);
        if (HasWatcher)
            Painter.Paint(node, quads, toPixels, Box.All, 1);
        return Order(new Snapshot(host, quads, box.Size * scale));
    }

    /// <summary>A picture of everything that is seen now.</summary>
    /// <param name="blur">How far neighbouring pixels of the picture run into each other.</param>
    /// <param name="withoutLayer">Nodes of this layer are left out.</param>
    public Snapshot CaptureAll(float scale = 1, float blur = 0, int? withoutLayer = null)
    {
        var quads = new QuadList();
        if (HasWatcher)
            Paint(quads, 1, withoutLayer);
        return Order(new Snapshot(host, quads, Pixels) { HasScene = true, Scale = scale, Blur = blur });
    }

    /// <summary>Takes the size of a window's drawing area in pixels.</summary>
    public void Resize(Vector2 pixels)
    {
        // in whole pixels: a column that the picture covers in part would let light through every veil. Nobody misses the last row
        var width = MathF.Min(pixels.X, MathF.Ceiling(pixels.Y * Width / MinHeight));
        PixelsPerUnit = width / Width;
        Size = new Vector2(Width, MathF.Max(MinHeight, pixels.Y / PixelsPerUnit));
        sidePixels = (int)MathF.Ceiling((pixels.X - width) / 2);
    }

    /// <summary>Makes sprites and letters anew for a size that will stay.</summary>
    public void SettleSize()
    {
        if (SettledScale == PixelsPerUnit)
            return;

        SettledScale = PixelsPerUnit;
        host.Service<Atlas>().Clear();
    }

    internal void Add(InputLock inputLock) => locks.Add(inputLock);

    internal void Add(Canvas canvas) => canvases.Add(canvas);

    internal void Remove(Canvas canvas) => canvases.Remove(canvas);

    /// <summary>Without a window nobody would draw it, and its sprites would be made for nothing.</summary>
    private Snapshot Order(Snapshot snapshot)
    {
        if (HasWatcher)
            host.Service<SnapshotQueue>().Waiting.Add(snapshot);
        return snapshot;
    }

    private void Paint(QuadList quads, float share, int? withoutLayer)
    {
        for (var i = 0; i < Canvases.Count; i++)
        {
            if (canvases[i].IsShown)
                Painter.Paint(canvases[i].Node, quads, ToPixels, PictureBox, share, withoutLayer);
        }
    }

    private static void KeepPlaces(Node node)
    {
        node.Rect?.KeepPlace();
        for (var i = 0; i < node.Children.Count; i++)
        {
            if (node.Children[i] is { ActiveSelf: true } child && child.Get<Canvas>() == null)
                KeepPlaces(child);
        }
    }

    private bool IsLocked(Node node)
    {
        locks.RemoveAll(inputLock => !inputLock.IsHeld);
        foreach (var inputLock in locks)
        {
            if (inputLock.Holds(node))
                return true;
        }

        return false;
    }
}
