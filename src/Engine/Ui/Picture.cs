using System.Numerics;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui;

/// <summary>Pixels that are made while the program runs: a stage drawn into a picture, a snapshot, a loaded file.</summary>
public sealed class Picture : Widget
{
    /// <summary>Nothing is drawn without one.</summary>
    public IPicture? Source { get; set; }

    /// <summary>Lower left corner of the part that is shown; beyond 0 to 1 the picture repeats.</summary>
    public Vector2 UvMin { get; set; }

    public Vector2 UvMax { get; set; } = Vector2.One;

    public override Vector2 PreferredSize => Source?.Size ?? Rect.Size;
}
