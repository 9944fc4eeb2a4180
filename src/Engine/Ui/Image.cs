using System.Numerics;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui;

/// <summary>How an image shows less than the whole.</summary>
public enum FillKind
{
    /// <summary>From left to right.</summary>
    Right,

    /// <summary>From right to left.</summary>
    Left,
    Up,
    Down,

    /// <summary>Round the middle, from the top.</summary>
    Clockwise,
    Counterclockwise,
}

/// <summary>A sprite, or a plain coloured rectangle without one.</summary>
public sealed class Image : Widget
{
    public Image() => TakesTouches = true;

    public Sprite? Sprite { get; set; }

    /// <summary>The sprite by its address, such as <c>ui/panel</c>. An unknown one is reported and shows a stand-in.</summary>
    public string Address
    {
        get => Sprite?.Address ?? "";
        set => Sprite = value == "" ? null : Host.Assets.Load<Sprite>(value) ?? Sprite.Missing;
    }

    /// <summary>Size of the uncut corners of a nine-slice sprite, as a factor.</summary>
    public float SliceScale { get; set; } = 1;

    /// <summary>Repeats the sprite at its own size instead of stretching it.</summary>
    public bool IsTiled { get; set; }

    /// <summary>Shows the sprite in its proportions, as large as the rectangle allows.</summary>
    public bool KeepsAspect { get; set; }

    /// <summary>The part that is shown, 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    public FillKind FillKind { get; set; }

    /// <summary>Shows the picture without its colours.</summary>
    public bool IsGrey { get; set; }

    /// <summary>How far the picture is washed with white, 0 to 1.</summary>
    public float Flash { get; set; }

    public override Vector2 PreferredSize => Sprite?.Size ?? Rect.Size;
}
