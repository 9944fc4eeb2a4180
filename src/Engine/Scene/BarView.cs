using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>A small bar above a figure, such as its health.</summary>
public sealed class BarView : Visual
{
    private static readonly Colour Ink = new(0x1B, 0x1F, 0x3B);
    private static readonly Colour Hollow = new(0x4A, 0x44, 0x68);

    /// <summary>Filled share, 0 to 1.</summary>
    public float Value { get; set; } = 1;

    /// <summary>Share that was lost just now and still shows; draws nothing below <see cref="Value"/>.</summary>
    public float Late { get; set; }

    public Colour Colour { get; set; } = new(0xE2, 0x44, 0x5C);

    public float Width { get; set; } = 0.72f;

    public float Thickness { get; set; } = 0.11f;

    /// <summary>Height of the figure below, in true units.</summary>
    public float Height { get; set; } = 1;

    /// <summary>Notches that part the bar; 0: none.</summary>
    public int Steps { get; set; }

    protected internal override void Draw(DrawList list, in Moment moment)
    {
        var at = PlaceAt(moment).At + new Vector3(0, Height, 0.52f * list.Enlarge);
        var half = new Vector2(Width, Thickness) / 2 * list.Enlarge;
        list.Face(at, half + new Vector2(0.035f), new FlatLook(Ink.Fade(0.95f), 0.02f));
        list.Face(at, half, new FlatLook(Hollow, 0.02f));
        Fill(list, at, half, Late, Colour.White);
        Fill(list, at, half, Value, Colour);
        for (var i = 1; i < Steps; i++)
        {
            var notch = at + new Vector3(half.X * (2f * i / Steps - 1), 0, 0);
            list.Face(notch, half with { X = 0.012f }, new FlatLook(Ink.Fade(0.6f), 0.01f));
        }
    }

    private static void Fill(DrawList list, Vector3 at, Vector2 half, float share, Colour colour)
    {
        if (share <= 0)
            return;

        var width = MathF.Max(half.Y, half.X * MathF.Min(share, 1));
        at.X += width - half.X;
        list.Face(at, half with { X = width }, new FlatLook(colour, 0.02f));
        at.Z += half.Y * 0.45f;
        list.Face(at, new Vector2(width - half.Y / 2, half.Y * 0.24f), new FlatLook(Colour.White.Fade(0.45f), 0.02f));
    }
}
