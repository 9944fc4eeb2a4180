using System.Numerics;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Ui;

/// <summary>Something that is seen in a node's rectangle.</summary>
public abstract class Widget : Component
{
    public Rect Rect => Node.Rect ?? Node.Add<Rect>();

    /// <summary>Multiplied into the picture; alpha included.</summary>
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Whether touches stop here instead of reaching what lies behind.</summary>
    public bool TakesTouches { get; set; }

    /// <summary>The size at which the widget shows whole and unscaled.</summary>
    public abstract Vector2 PreferredSize { get; }

    /// <summary>Gives the rectangle the preferred size.</summary>
    public void SetNativeSize() => Rect.Size = PreferredSize;

    /// <summary>Draws the widget. The brush has its colour and its place.</summary>
    protected internal abstract void Draw(Brush brush);
}
