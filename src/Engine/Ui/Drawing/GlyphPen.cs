using System.Numerics;
using Varrowmede.Engine.Fonts;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui.Drawing;

/// <summary>
/// Draws letters. Where a text stands still each letter is made for its place to a quarter of a pixel, so that small
/// text stays sharp and evenly spaced; while it moves, one picture of each letter serves all places.
/// </summary>
internal readonly struct GlyphPen
{
    /// <summary>Height of the middle of capital letters over the base line, as part of the font size.</summary>
    private const float CapitalMiddle = 0.364f;
    private const int StepsOfPixel = 4;

    private readonly Brush brush;
    private readonly Brush pixelBrush;
    private readonly float size;
    private readonly float scale;
    private readonly float outline;

    public GlyphPen(Brush brush, float size, float outline)
    {
        (this.brush, this.size) = (brush, size);
        scale = brush.PixelsOf(Vector2.One).Y;
        this.outline = outline * scale;
        pixelBrush = brush with
        {
            Place = brush.IsCrisp ? Matrix3x2.Identity : Matrix3x2.CreateScale(1 / scale, -1 / scale) * brush.Place,
        };
    }

    /// <param name="at">Left end of the letter, in the middle of its line.</param>
    /// <param name="colour">A colour that a mark gives; null: the text's own.</param>
    public void Draw(Glyph glyph, Vector2 at, Colour? colour)
    {
        var baseLine = at + new Vector2(glyph.Offset, -CapitalMiddle) * size;
        var (pixel, shift) = brush.IsCrisp
            ? RoundDown(Vector2.Transform(baseLine, brush.Place))
            : (baseLine * new Vector2(scale, -scale), 0);
        var area = brush.Atlas.Find(glyph, size * scale, outline, shift);
        if (area.Width == 0)
            return;

        var corner = pixel + area.Offset;
        var coloured = colour is { } marked
            ? pixelBrush with { Colour = marked.Fade(brush.Colour.A / 255f), LowColour = null }
            : pixelBrush with { Slope = new Vector2(pixel.Y, pixel.Y - 2 * CapitalMiddle * size * scale) };
        var box = new Box(corner, corner + new Vector2(area.Width, area.Height));
        coloured.Draw(area.Page, box, area.ToPage(Vector2.Zero), area.ToPage(Vector2.One));
    }

    public void Draw(Sprite sprite, Vector2 at, float advance)
    {
        var half = new Vector2(advance, ShapedText.SpriteHeight) * size / 2;
        var middle = at + half with { Y = 0 };
        var box = brush.Snap(new Box(middle - half, middle + half));
        var area = brush.AreaFor(sprite, box.Size);
        var white = brush with { Colour = Colour.White.Fade(brush.Colour.A / 255f), LowColour = null };
        white.Draw(area.Page, box, area.ToPage(Vector2.UnitY), area.ToPage(Vector2.UnitX));
    }

    private static (Vector2 Pixel, float Shift) RoundDown(Vector2 place)
    {
        var steps = MathF.Round(place.X * StepsOfPixel);
        var pixel = MathF.Floor(steps / StepsOfPixel);
        return (new Vector2(pixel, MathF.Round(place.Y)), steps / StepsOfPixel - pixel);
    }
}
