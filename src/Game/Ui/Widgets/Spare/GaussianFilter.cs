using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>
/// Shows in its node, blurred, what is seen behind. Its layer must be one that nothing else has, or it would blur
/// itself.
/// </summary>
public sealed class GaussianFilter : Component
{
    private const int MostIterations = 10;
    private const float RadiusOfOne = 1.5f;

    private Snapshot? next;

    /// <summary>How often the colours of neighbours run into each other.</summary>
    public int nIterations { get; set; } = 3;

    /// <summary>How often the picture is halved before.</summary>
    public int lod { get; set; } = 1;

    protected override void OnUpdate()
    {
        if (next is { IsReady: false })
            return;

        if (next != null)
            Show(next);
        next = Host.Display.CaptureAll(
            MathF.Pow(0.5f, lod), Math.Clamp(nIterations, 0, MostIterations) * RadiusOfOne, Node.Layer);
    }

    /// <summary>Shows the part of the picture that lies behind the own node.</summary>
    private void Show(Snapshot taken)
    {
        var (display, behind) = (Host.Display, Node.Rect!.Local.Transform(Node.Rect.ToCanvas));
        var (side, whole) = (new Vector2(display.Side, 0), display.Size + new Vector2(2 * display.Side, 0));
        var picture = Node.GetOrAdd<Picture>();
        (picture.Source, picture.UvMin, picture.UvMax) = (taken, (behind.Min + side) / whole, (behind.Max + side) / whole);
    }
}
