using System.Numerics;
using Varrowmede.Engine.Fonts;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui.Drawing;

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
/// Text in Inter. Marks in it are <c>&lt;color=#RRGGBBAA&gt;words&lt;/color&gt;</c> and
/// <c>&lt;sprite=ui/icon-gem&gt;</c>.
/// </summary>
public sealed class Text : Widget
{
    private const float UsualLineHeight = 1.4f;

    private readonly List<TextLine> lines = [];
    private ShapedText? shaped;
    private (string, bool, bool) shapedFrom;
    private (ShapedText, float, float, float, bool, Vector2) brokenFrom;
    private (ShapedText, float, float, float) measuredFrom;
    private Vector2 measured;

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

    public Colour OutlineColour { get; set; } = Colour.Ink;

    /// <summary>Place of the shadow from the letters; 0: none. It has the outline's colour.</summary>
    public Vector2 Shadow { get; set; }

    /// <summary>
    /// Opacity at or below which the letters lose outline and shadow, which would show through them while they fade.
    /// </summary>
    public float ClipAlpha { get; set; }

    /// <summary>How many characters show, marks not counted.</summary>
    public int VisibleCharacters { get; set; } = int.MaxValue;

    /// <summary>Characters there are to show, marks not counted.</summary>
    public int CharacterCount => Shaped.Characters.Length;

    /// <summary>At the full font size, and not wider than the rectangle when the text wraps.</summary>
    public override Vector2 PreferredSize
    {
        get
        {
            var wanted = (Shaped, FontSize, LineHeight, Wraps ? Rect.Size.X : float.MaxValue);
            if (measuredFrom != wanted)
            {
                Break(FontSize, wanted.Item4);
                (measured, measuredFrom) = (SizeAt(FontSize), wanted);
            }

            return measured;
        }
    }

    /// <summary>The font size after shrinking, as of the last <see cref="Fit"/>.</summary>
    internal float ShownSize { get; private set; }

    internal float ShownLineHeight => LineHeightAt(ShownSize);

    private float MiddleOfFirstLine => VerticalAlign switch
    {
        VerticalAlign.Top => Rect.Local.Max.Y - ShownLineHeight / 2,
        VerticalAlign.Bottom => Rect.Local.Min.Y + ShownLineHeight * (lines.Count - 0.5f),
        _ => Rect.Local.Centre.Y + ShownLineHeight * (lines.Count - 1) / 2,
    };

    internal ShapedText Shaped
    {
        get
        {
            var source = (Value, IsPlain, IsBold);
            if (shaped != null && shapedFrom == source)
                return shaped;

            shapedFrom = source;
            var marked = IsPlain ? MarkedText.Plain(Value) : MarkedText.Read(Value);
            return shaped = new ShapedText(marked, IsBold, FindSprite);
        }
    }

    /// <summary>Parts the text into the lines that show in the present rectangle.</summary>
    internal IReadOnlyList<TextLine> Fit()
    {
        var room = Rect.Size;
        var wanted = (Shaped, FontSize, LineHeight, MinFontSize, Wraps, room);
        if (brokenFrom == wanted)
            return lines;

        for (ShownSize = FontSize; ; ShownSize = MathF.Max(ShownSize - 1, MinFontSize))
        {
            Break(ShownSize, Wraps ? room.X : float.MaxValue);
            var size = SizeAt(ShownSize);
            var fits = size.X <= room.X && size.Y <= room.Y;
            if (fits || MinFontSize <= 0 || ShownSize <= MinFontSize)
                break;
        }

        brokenFrom = wanted;
        return lines;
    }

    /// <summary>Way from the middle of the rectangle's left side to the place before a character.</summary>
    internal Vector2 CaretAt(int character)
    {
        Fit();
        var row = Math.Max(0, lines.FindLastIndex(line => line.First < line.End && Shaped.Glyphs[line.First].Character <= character));
        var line = lines[row];
        var before = Shaped.Glyphs.Take(line.First..line.End).Where(glyph => glyph.Character < character);
        return new Vector2(
            StartOf(line) + before.Sum(glyph => glyph.Advance) * ShownSize,
            MiddleOfFirstLine - row * ShownLineHeight - Rect.Local.Centre.Y);
    }

    protected internal override void Draw(Brush brush)
    {
        Fit();
        var alpha = brush.Colour.A / 255f;
        if (alpha > ClipAlpha)
            DrawEdges(brush with { Colour = OutlineColour.Fade(alpha), LowColour = null });
        DrawLines(brush with { LowColour = LowColour?.Fade(alpha) }, 0, isEdge: false);
    }

    private void DrawEdges(Brush brush)
    {
        if (Shadow != default)
            DrawLines(brush with { Place = Matrix3x2.CreateTranslation(Shadow) * brush.Place }, Outline, isEdge: true);
        if (Outline > 0)
            DrawLines(brush, Outline, isEdge: true);
    }

    private void DrawLines(Brush brush, float outline, bool isEdge)
    {
        var pen = new GlyphPen(brush, ShownSize, outline);
        var middle = MiddleOfFirstLine;
        foreach (var line in lines)
        {
            var x = Rect.Local.Min.X + StartOf(line);
            for (var i = line.First; i < line.End && Shaped.Glyphs[i].Character < VisibleCharacters; i++)
            {
                var glyph = Shaped.Glyphs[i];
                if (Shaped.SpriteOf(glyph) is not { } sprite)
                    pen.Draw(glyph, new Vector2(x, middle), isEdge ? null : Shaped.ColourOf(glyph));
                else if (!isEdge)
                    pen.Draw(FindSprite(sprite), new Vector2(x, middle), glyph.Advance);
                x += glyph.Advance * ShownSize;
            }

            middle -= ShownLineHeight;
        }
    }

    private Sprite FindSprite(string address) => Host.Assets.Load<Sprite>(address) ?? Sprite.Missing;

    private float StartOf(TextLine line) => (Rect.Size.X - line.Width * ShownSize) * (int)Align / 2;

    private void Break(float size, float width)
    {
        brokenFrom = default;
        // a text must fit into the width that was measured for it, whatever the rounding
        Shaped.BreakLines(width / size + 0.001f, lines);
    }

    private Vector2 SizeAt(float size) => new(lines.Max(line => line.Width) * size, lines.Count * LineHeightAt(size));

    private float LineHeightAt(float size) => LineHeight > 0 ? LineHeight * size / FontSize : size * UsualLineHeight;
}
