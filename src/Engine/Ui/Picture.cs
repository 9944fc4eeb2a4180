using System.Numerics;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// Pixels that are made while the program runs: a stage drawn into a picture, a snapshot, a loaded file.
/// </summary>
public sealed class Picture : Widget
{
    /// <summary>Nothing is drawn without one.</summary>
    public IPicture? Source { get; set; }

    /// <summary>Lower left corner of the part that is shown; beyond 0 to 1 the picture repeats.</summary>
    public Vector2 UvMin { get; set; }

    public Vector2 UvMax { get; set; } = Vector2.One;

    public override Vector2 PreferredSize => Source?.Size ?? Rect.Size;

    protected internal override void Draw(Brush brush)
    {
        if (Source is not { Size: { X: > 0, Y: > 0 } })
            return;

        var (low, high) = Source.RunsUp ? (UvMin, UvMax) : (new(UvMin.X, 1 - UvMin.Y), new(UvMax.X, 1 - UvMax.Y));
        brush.Draw(Source, brush.Snap(Rect.Local), low, high);
    }
}
