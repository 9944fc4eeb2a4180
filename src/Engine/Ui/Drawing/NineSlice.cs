using System.Numerics;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui.Drawing;

/// <summary>Stretches the middle of a sprite and leaves its borders as they are.</summary>
internal static class NineSlice
{
    /// <param name="scale">Of the borders.</param>
    public static void Draw(Brush brush, Box box, Sprite sprite, float scale, AtlasArea area)
    {
        var (slice, size, pixels) = (sprite.Slice, sprite.Size, brush.PixelsOf(box.Size));
        // a rectangle that is too small for its borders gets smaller borders
        var borders = new Vector2(slice.X + slice.Z, slice.Y + slice.W) * scale;
        scale *= MathF.Min(1, MathF.Min(box.Size.X / borders.X, box.Size.Y / borders.Y));

        Span<(float Place, float Part)> across = stackalloc (float, float)[4];
        Span<(float Place, float Part)> up = stackalloc (float, float)[4];
        Cut(across, box.Min.X, box.Max.X, slice.X, slice.Z, scale, size.X, pixels.X - area.Width, area.Width);
        Cut(up, box.Min.Y, box.Max.Y, slice.W, slice.Y, scale, size.Y, pixels.Y - area.Height, area.Height);
        for (var i = 0; i < 9; i++)
        {
            // a clear middle would take as long to draw as any other, and may fill the screen
            if (i == 4 && sprite.IsHollow)
                continue;

            var (left, right, low, high) = (across[i % 3], across[i % 3 + 1], up[i / 3], up[i / 3 + 1]);
            brush.Draw(
                area.Page,
                new Box(new Vector2(left.Place, low.Place), new Vector2(right.Place, high.Place)),
                area.ToPage(new Vector2(left.Part, 1 - low.Part)),
                area.ToPage(new Vector2(right.Part, 1 - high.Part)));
        }
    }

    /// <summary>The four lines across one axis, as places in the rectangle and parts of the sprite.</summary>
    private static void Cut(
        Span<(float Place, float Part)> lines, float min, float max, float before, float after, float scale, float size,
        float stretch, int texels)
    {
        // an edge that is stretched must not blend with what lies beside it on the page
        var edge = MathF.Abs(stretch) > 1 ? 0.5f / texels : 0;
        lines[0] = (min, before > 0 ? 0 : edge);
        lines[1] = (min + before * scale, before > 0 ? before / size : edge);
        lines[2] = (max - after * scale, after > 0 ? 1 - after / size : 1 - edge);
        lines[3] = (max, after > 0 ? 1 : 1 - edge);
    }
}
