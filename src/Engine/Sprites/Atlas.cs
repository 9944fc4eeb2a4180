using System.Numerics;
using SkiaSharp;
using Varrowmede.Engine.Fonts;

namespace Varrowmede.Engine.Sprites;

/// <summary>Pixels on a page.</summary>
/// <param name="Offset">For a glyph: place of the upper left corner from the pen on the base line, y down.</param>
public readonly record struct AtlasArea(AtlasPage Page, int X, int Y, int Width, int Height, Vector2 Offset = default)
{
    /// <summary>Turns a place in the area, from 0 to 1, y down, into one on the page.</summary>
    public Vector2 ToPage(Vector2 part) => (new Vector2(X, Y) + new Vector2(Width, Height) * part) / Page.Size;
}

/// <summary>
/// Sprites and letters as pixels, made when they are first seen, in the very size in which they are seen. Most of a
/// screen shares one page and so one draw call.
/// </summary>
public sealed class Atlas
{
    /// <summary>The first page has room for what an evening needs, since a new one would hold up a picture.</summary>
    private const int FirstWidth = 2048;
    private const int FirstHeight = 4096;

    /// <summary>Further pages, which are added while the game is seen.</summary>
    private const int ExtraSide = 1024;
    private const int LargestShared = 500;
    private const int MostPixels = 24 * 1024 * 1024;
    private const int MostSizes = 12;

    private readonly Dictionary<SpriteKey, AtlasArea> sprites = [];
    private readonly Dictionary<GlyphKey, AtlasArea> glyphs = [];
    private readonly Host host = Host.Current;
    private readonly SpritePainter painter;
    private long picture;

    public Atlas()
    {
        painter = new SpritePainter(host);
        host.Assets.Changed += Forget;
    }

    public List<AtlasPage> Pages { get; } = [new(FirstWidth, FirstHeight)];

    /// <summary>Gives every sprite that is painted here also to another host's atlas, which will need the same ones.</summary>
    public void PaintAheadFor(Atlas other) => painter.Follower = other.painter;

    /// <summary>Starts a picture. What no picture needed for long makes room when there is much.</summary>
    public void BeginPicture()
    {
        picture++;
        while (Pages.Sum(page => (long)(page.Size.X * page.Size.Y)) > MostPixels
            && Pages.Where(page => picture - page.LastUse > 120).MinBy(page => page.LastUse) is { } oldest)
            Drop(page => page == oldest);
    }

    /// <summary>Drops everything, as after a change of the window's size.</summary>
    public void Clear()
    {
        Drop(_ => true);
        painter.ForgetAhead();
        Pages.Add(new AtlasPage(FirstWidth, FirstHeight));
    }

    /// <summary>The pixels of a square sprite alone, for what others than we draw.</summary>
    public byte[] Paint(string address, int side) =>
        painter.Paint(host.Assets.Load<Sprite>(address) ?? Sprite.Missing, side, side).Result;

    internal AtlasArea Find(Sprite sprite, int width, int height)
    {
        var key = new SpriteKey(sprite.Address, width, height);
        if (!sprites.TryGetValue(key, out var area))
        {
            // a sprite that grows step by step would fill the pages with itself
            var sizes = sprites.Where(entry => entry.Key.Address == sprite.Address).ToList();
            area = sizes.Count < MostSizes
                ? Place(width, height, painter.Paint(sprite, width, height))
                : sizes.MinBy(entry => Math.Abs(entry.Key.Width - width)).Value;
            sprites[key] = area;
        }

        return Use(area);
    }

    /// <summary>
    /// A letter at a size in pixels; the outline surrounds it by some pixels, the shift moves it right by a part of
    /// one.
    /// </summary>
    internal AtlasArea Find(Glyph glyph, float size, float outline, float shift)
    {
        var key = new GlyphKey(glyph.Face, glyph.Id, size, outline, shift);
        if (!glyphs.TryGetValue(key, out var area))
            glyphs[key] = area = PaintGlyph(key);
        return Use(area);
    }

    private AtlasArea PaintGlyph(GlyphKey key)
    {
        using var font = new SKFont(key.Face.Typeface, key.Size) { Hinting = SKFontHinting.None, Subpixel = true };
        using var path = font.GetGlyphPath(key.Id);
        if (path == null || path.IsEmpty)
            return new AtlasArea(Pages[0], 0, 0, 0, 0);

        var bounds = path.TightBounds;
        bounds.Offset(key.Shift, 0);
        bounds.Inflate(key.Outline + 1, key.Outline + 1);
        var (left, top) = (MathF.Floor(bounds.Left), MathF.Floor(bounds.Top));
        var (width, height) = ((int)MathF.Ceiling(bounds.Right - left), (int)MathF.Ceiling(bounds.Bottom - top));
        var pixels = Bitmap.Draw(width, height, canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
            if (key.Outline > 0)
            {
                paint.Style = SKPaintStyle.StrokeAndFill;
                paint.StrokeJoin = SKStrokeJoin.Round;
                paint.StrokeWidth = key.Outline * 2;
            }

            canvas.Translate(key.Shift - left, -top);
            canvas.DrawPath(path, paint);
        });
        return Place(width, height, Task.FromResult(pixels)) with { Offset = new Vector2(left, top) };
    }

    private AtlasArea Place(int width, int height, Task<byte[]> pixels)
    {
        var (x, y) = (0, 0);
        var isLarge = Math.Max(width, height) > LargestShared;
        var page = isLarge ? null : Pages.Find(page => page.TryPlace(width, height, out x, out y));
        if (page == null)
        {
            page = isLarge
                ? new AtlasPage(width, height + AtlasPage.Head) { HasNoGaps = true }
                : new AtlasPage(ExtraSide, ExtraSide);
            page.TryPlace(width, height, out x, out y);
            Pages.Add(page);
        }

        page.News.Add(new PixelBlock(x, y, width, height, pixels));
        return new AtlasArea(page, x, y, width, height);
    }

    private AtlasArea Use(AtlasArea area)
    {
        area.Page.LastUse = picture;
        return area;
    }

    private void Drop(Predicate<AtlasPage> isGone)
    {
        foreach (var (key, _) in sprites.Where(entry => isGone(entry.Value.Page)).ToList())
            sprites.Remove(key);
        foreach (var (key, _) in glyphs.Where(entry => isGone(entry.Value.Page)).ToList())
            glyphs.Remove(key);
        Pages.RemoveAll(isGone);
    }

    private void Forget(string address)
    {
        painter.Forget(address);
        foreach (var key in sprites.Keys.Where(key => key.Address == address).ToList())
            sprites.Remove(key);
    }

    private readonly record struct SpriteKey(string Address, int Width, int Height);

    private readonly record struct GlyphKey(FontFace Face, ushort Id, float Size, float Outline, float Shift);
}
