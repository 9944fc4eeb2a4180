using System.Numerics;

namespace Varrowmede.Engine.Ui;

public enum Align
{
    Left,
    Centre,
    Right,
}

public enum VerticalAlign
{
    Top,
    Middle,
    Bottom,
}

/// <summary>
/// Text in Inter. Marks in it are <c>&lt;color=#RRGGBBAA&gt;words&lt;/color&gt;</c> and <c>&lt;sprite=ui/icon-gem&gt;</c>.
/// </summary>
public sealed class Text : Widget
{
    public string Value { get; set; } = "";

    /// <summary>Shows marks as they are written: for everything that players type.</summary>
    public bool IsPlain { get; set; }

    public float FontSize { get; set; } = 30;

    public bool IsBold { get; set; }

    /// <summary>Distance of two lines; 0: 1.4 times the font size.</summary>
    public float LineHeight { get; set; }

    public Align Align { get; set; } = Align.Centre;

    public VerticalAlign VerticalAlign { get; set; } = VerticalAlign.Middle;

    /// <summary>Breaks lines that are wider than the rectangle.</summary>
    public bool Wraps { get; set; }

    /// <summary>Font size down to which a text shrinks rather than leave its rectangle; 0: it never does.</summary>
    public float MinFontSize { get; set; }

    /// <summary>Colour at the foot of the letters; <see cref="Widget.Colour"/> is then that at their head.</summary>
    public Colour? LowColour { get; set; }

    /// <summary>Width of the line around the letters; 0: none.</summary>
    public float Outline { get; set; }

    public Colour OutlineColour { get; set; } = new(0x1B, 0x1F, 0x3B);

    /// <summary>Place of the shadow from the letters; 0: none. It has the outline's colour.</summary>
    public Vector2 Shadow { get; set; }

    /// <summary>How many characters show, marks not counted.</summary>
    public int VisibleCharacters { get; set; } = int.MaxValue;

    /// <summary>Characters there are to show.</summary>
    public int CharacterCount => Value.Length;

    public override Vector2 PreferredSize => new(Value.Length * FontSize * 0.55f, FontSize * 1.4f);
}
