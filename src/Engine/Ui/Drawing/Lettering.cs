using System.Numerics;
using Varrowmede.Engine.Fonts;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui.Drawing;

/// <summary>Writes short texts straight onto a picture, such as the numbers that a fight throws up.</summary>
public sealed class Lettering
{
    private const int MostTexts = 1000;

    private readonly Dictionary<string, ShapedText> known = [];
    private readonly List<TextLine> lines = [];
    private readonly Atlas atlas = Host.Current.Service<Atlas>();

    /// <summary>Writes one bold line round a place, all in pixels, y down.</summary>
    /// <param name="outline">Width of the line around the letters.</param>
    public void Write(
        QuadList target, string text, Vector2 middle, float size, Colour colour, float outline = 0, Colour edge = default)
    {
        if (!known.TryGetValue(text, out var shaped))
        {
            if (known.Count >= MostTexts)
                known.Clear();
            known[text] = shaped = new ShapedText(MarkedText.Plain(text), bold: true, _ => Sprite.Missing);
        }

        // a few sizes serve all: the picture of a number that grows is made once
        var step = MathF.Max(1, MathF.Round(size / 4)) * 4;
        var brush = new Brush
        {
            Target = target,
            Atlas = atlas,
            Place = new Matrix3x2(size / step, 0, 0, -size / step, middle.X, middle.Y),
            Window = Box.All,
            Colour = edge.Fade(colour.A / 255f),
            RestScale = 1,
            IsStill = false,
        };
        if (outline > 0)
            Write(new GlyphPen(brush, step, MathF.Round(outline * step / size * 2) / 2), shaped, step);
        Write(new GlyphPen(brush with { Colour = colour }, step, 0), shaped, step);
    }

    private void Write(GlyphPen pen, ShapedText text, float size)
    {
        text.BreakLines(float.MaxValue, lines);
        var x = -lines[0].Width * size / 2;
        for (var i = 0; i < text.Glyphs.Count; i++)
        {
            pen.Draw(text.Glyphs[i], new Vector2(x, 0), null);
            x += text.Glyphs[i].Advance * size;
        }
    }
}
