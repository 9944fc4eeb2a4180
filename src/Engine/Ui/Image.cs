using System.Numerics;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Ui;

/// <summary>The way in which an image fills up.</summary>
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

    /// <summary>
    /// The sprite by its address, such as <c>ui/panel</c>. An unknown one is reported and shows a stand-in.
    /// </summary>
    public string Address
    {
        get => Sprite?.Address ?? "";
        set => Sprite = value == "" ? null : Engine.Host.Current.Assets.Load<Sprite>(value) ?? Sprite.Missing;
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

    /// <summary>Lets a picture that fills up to the side dissolve towards the end of what is shown.</summary>
    public bool Fades { get; set; }

    /// <summary>Shows the picture without its colours.</summary>
    public bool IsGrey { get; set; }

    /// <summary>How far the picture is washed with white, 0 to 1.</summary>
    public float Flash { get; set; }

    /// <summary>How much brighter the colours are; 1 for twice.</summary>
    public float Shine { get; set; }

    public override Vector2 PreferredSize => Sprite?.Size ?? Rect.Size;

    protected internal override void Draw(Brush brush)
    {
        var box = brush.Snap(KeepsAspect && Sprite != null ? Inscribe(Rect.Local, Sprite.Size) : Rect.Local);
        if (Fill <= 0 || box.IsEmpty)
            return;

        brush = brush with { Grey = ToByte(IsGrey ? 1 : 0), Flash = ToByte(Flash), Shine = ToByte(Shine) };
        if (Fill < 1 && FillKind < FillKind.Clockwise)
        {
            brush = brush with { Part = FilledPart(box) };
            // a bar keeps its rounded end; only one shorter than its ends is cut
            if (Sprite is { Slice: not { X: 0, Y: 0, Z: 0, W: 0 } } sliced)
                box = FilledPart(box, sliced);
            if (Fades)
            {
                var (left, right) = (brush.Part.Min.X, brush.Part.Max.X);
                brush = brush with { Fading = FillKind == FillKind.Right ? new(left, right) : new(right, left) };
            }
        }

        if (Sprite == null)
            brush.Fill(box);
        else if (Sprite.Slice != default)
            NineSlice.Draw(brush, box, Sprite, SliceScale, brush.AreaFor(Sprite, Sprite.Size * SliceScale));
        else if (IsTiled)
            DrawTiled(brush, box, Sprite);
        else if (Fill < 1 && FillKind >= FillKind.Clockwise)
            DrawSector(brush, box, brush.AreaFor(Sprite, box.Size));
        else
            DrawWhole(brush, box, brush.AreaFor(Sprite, box.Size));
    }

    private static byte ToByte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255);

    private static void DrawWhole(Brush brush, Box box, AtlasArea area) =>
        brush.Draw(area.Page, box, area.ToPage(Vector2.UnitY), area.ToPage(Vector2.UnitX));

    private static Box Inscribe(Box box, Vector2 size)
    {
        var half = size * MathF.Min(box.Size.X / size.X, box.Size.Y / size.Y) / 2;
        return new Box(box.Centre - half, box.Centre + half);
    }

    private void DrawTiled(Brush brush, Box box, Sprite sprite)
    {
        // patterns are large, and those beside the picture are seen in wide windows only
        if (brush.Window.Cut(box.Transform(brush.Place)).IsEmpty)
            return;

        var tile = sprite.Size * SliceScale;
        var area = brush.AreaFor(sprite, tile);
        brush = brush with { Part = brush.Part.Cut(box) };
        for (var y = box.Max.Y; y > box.Min.Y; y -= tile.Y)
        {
            for (var x = box.Min.X; x < box.Max.X; x += tile.X)
                DrawWhole(brush, new Box(new Vector2(x, y - tile.Y), new Vector2(x + tile.X, y)), area);
        }
    }

    /// <summary>Draws triangles from the middle to the rim, up to the angle that the fill has reached.</summary>
    private void DrawSector(Brush brush, Box box, AtlasArea area)
    {
        var side = FillKind == FillKind.Clockwise ? 1 : -1;
        var middle = new Vector2(0.5f);
        var last = new Vector2(0.5f, 1);
        for (var eighth = 1; eighth <= 8; eighth++)
        {
            var share = MathF.Min(Fill, eighth / 8f);
            var (sin, cos) = MathF.SinCos(share * MathF.Tau);
            var direction = new Vector2(sin * side, cos);
            var next = middle + direction / (2 * MathF.Max(MathF.Abs(sin), MathF.Abs(cos)));
            brush.Draw(area.Page, [At(middle), At(last), At(next)]);
            last = next;
            if (share >= Fill)
                break;
        }

        Corner At(Vector2 part) => brush.Make(box.At(part), area.ToPage(part with { Y = 1 - part.Y }));
    }

    private Box FilledPart(Box box, Sprite? sliced = null)
    {
        var ends = sliced == null ? Vector2.Zero
            : new Vector2(sliced.Slice.X + sliced.Slice.Z, sliced.Slice.Y + sliced.Slice.W) * SliceScale / box.Size;
        var (across, up) = (MathF.Min(1, MathF.Max(Fill, ends.X)), MathF.Min(1, MathF.Max(Fill, ends.Y)));
        return FillKind switch
        {
            FillKind.Right => box with { Max = box.At(new Vector2(across, 1)) },
            FillKind.Left => box with { Min = box.At(new Vector2(1 - across, 0)) },
            FillKind.Up => box with { Max = box.At(new Vector2(1, up)) },
            _ => box with { Min = box.At(new Vector2(0, 1 - up)) },
        };
    }
}
