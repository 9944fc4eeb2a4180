using System.Numerics;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui.Drawing;

/// <summary>
/// Puts a widget's shapes on the list of quads: moved to their place, coloured, and cut to what may be seen.
/// </summary>
public readonly record struct Brush
{
    public required QuadList Target { get; init; }

    public required Atlas Atlas { get; init; }

    /// <summary>From the widget's own coordinates, y up, to pixels, y down.</summary>
    public required Matrix3x2 Place { get; init; }

    /// <summary>What may be seen, in pixels.</summary>
    public required Box Window { get; init; }

    public required Colour Colour { get; init; }

    /// <summary>
    /// Colour at the foot of <see cref="Slope"/>, where <see cref="Colour"/> is that at its head; null: one colour.
    /// </summary>
    public Colour? LowColour { get; init; }

    /// <summary>The two heights between which the colours run into each other.</summary>
    public Vector2 Slope { get; init; }

    /// <summary>Where across the widget its colour is full, and where nothing is left of it; null: it is full everywhere.</summary>
    public Vector2? Fading { get; init; }

    /// <summary>The part of the widget that is drawn, in its own coordinates.</summary>
    public Box Part { get; init; } = Box.All;

    /// <summary>Pixels for each of the widget's units when nothing moves.</summary>
    public required float RestScale { get; init; }

    /// <summary>Whether the widget stands as it did a tick ago, so that its pixels can be made to measure.</summary>
    public required bool IsStill { get; init; }

    public byte Grey { get; init; }

    public byte Flash { get; init; }

    public byte Shine { get; init; }

    public Brush() { }

    /// <summary>Upright, standing still: edges can lie between pixels instead of on them.</summary>
    public bool IsCrisp => IsStill && Place is { M12: 0, M21: 0, M11: > 0, M22: < 0 };

    /// <summary>Moves the edges of a rectangle to whole pixels, if it stands still.</summary>
    public Box Snap(Box box)
    {
        if (!IsCrisp)
            return box;

        var scale = new Vector2(Place.M11, Place.M22);
        return new Box(Round(box.Min, Place.Translation), Round(box.Max, Place.Translation));

        Vector2 Round(Vector2 point, Vector2 origin)
        {
            var pixel = point * scale + origin;
            return (new Vector2(MathF.Round(pixel.X), MathF.Round(pixel.Y)) - origin) / scale;
        }
    }

    /// <summary>Size in which to make the pixels for something.</summary>
    public Vector2 PixelsOf(Vector2 size)
    {
        var scale = IsStill
            ? new Vector2(new Vector2(Place.M11, Place.M12).Length(), new Vector2(Place.M21, Place.M22).Length())
            : new Vector2(RestScale);
        return size * scale;
    }

    /// <summary>The pixels of a sprite that is drawn in some size.</summary>
    public AtlasArea AreaFor(Sprite sprite, Vector2 size)
    {
        var pixels = PixelsOf(size);
        return Atlas.Find(sprite, Whole(pixels.X), Whole(pixels.Y));

        static int Whole(float length) => Math.Clamp((int)MathF.Round(length), 1, 4096);
    }

    /// <summary>Fills a rectangle with the colour alone.</summary>
    public void Fill(Box box)
    {
        var page = Target.Batches is [.., { Texture: AtlasPage last }] ? last : Atlas.Pages[0];
        var white = new Vector2(AtlasPage.WhiteSide / 2f) / page.Size;
        page.LastUse = Atlas.Pages[0].LastUse;
        Draw(page, box, white, white);
    }

    /// <summary>Draws a rectangle with a part of a texture. The texture's y runs down.</summary>
    /// <param name="low">Place in the texture for the rectangle's lower left corner.</param>
    /// <param name="high">Place in the texture for its upper right corner.</param>
    public void Draw(IPicture texture, Box box, Vector2 low, Vector2 high)
    {
        var seen = box.Cut(Part);
        if (seen.IsEmpty)
            return;

        if (seen != box)
            (low, high) = (UvAt(seen.Min), UvAt(seen.Max));
        Draw(
            texture,
            [
                Make(seen.Min, low),
                Make(new Vector2(seen.Min.X, seen.Max.Y), new Vector2(low.X, high.Y)),
                Make(seen.Max, high),
                Make(new Vector2(seen.Max.X, seen.Min.Y), new Vector2(high.X, low.Y)),
            ]);

        Vector2 UvAt(Vector2 point) => low + (high - low) * (point - box.Min) / box.Size;
    }

    /// <summary>Draws a shape without hollows.</summary>
    public void Draw(IPicture texture, ReadOnlySpan<Corner> shape)
    {
        var (min, max) = (shape[0].Position, shape[0].Position);
        foreach (ref readonly var corner in shape)
            (min, max) = (Vector2.Min(min, corner.Position), Vector2.Max(max, corner.Position));
        var box = new Box(min, max);
        if (Window.Contains(box))
            Add(texture, shape);
        else if (!Window.Cut(box).IsEmpty)
            AddCut(texture, shape);
    }

    public Corner Make(Vector2 point, Vector2 uv)
    {
        var colour = LowColour is { } low
            ? Colour.Lerp(low, Colour, Math.Clamp((point.Y - Slope.X) / (Slope.Y - Slope.X), 0, 1))
            : Colour;
        if (Fading is { X: var full, Y: var clear })
            colour = colour.Fade(Math.Clamp((point.X - clear) / (full - clear), 0, 1));
        return new Corner(Vector2.Transform(point, Place), uv, colour, Grey, Flash, Shine);
    }

    private void AddCut(IPicture texture, ReadOnlySpan<Corner> shape)
    {
        Span<Corner> some = stackalloc Corner[shape.Length + 4];
        Span<Corner> other = stackalloc Corner[shape.Length + 4];
        var count = Cut(shape, other, new Vector2(1, 0), Window.Min.X);
        count = Cut(other[..count], some, new Vector2(-1, 0), -Window.Max.X);
        count = Cut(some[..count], other, new Vector2(0, 1), Window.Min.Y);
        count = Cut(other[..count], some, new Vector2(0, -1), -Window.Max.Y);
        Add(texture, some[..count]);
    }

    /// <summary>Keeps what lies on the side of a line where the normal points.</summary>
    private static int Cut(ReadOnlySpan<Corner> shape, Span<Corner> kept, Vector2 normal, float distance)
    {
        var count = 0;
        for (var i = 0; i < shape.Length; i++)
        {
            ref readonly var here = ref shape[i];
            ref readonly var next = ref shape[(i + 1) % shape.Length];
            var (a, b) = (Vector2.Dot(here.Position, normal) - distance, Vector2.Dot(next.Position, normal) - distance);
            if (a >= 0)
                kept[count++] = here;
            if (a >= 0 != b >= 0)
                kept[count++] = Corner.Lerp(here, next, a / (a - b));
        }

        return count;
    }

    private void Add(IPicture texture, ReadOnlySpan<Corner> shape)
    {
        for (var i = 1; i + 1 < shape.Length; i += 2)
        {
            var quad = Target.Add(texture);
            (quad[0], quad[1], quad[2]) = (shape[0], shape[i], shape[i + 1]);
            quad[3] = shape[Math.Min(i + 2, shape.Length - 1)];
        }
    }
}
