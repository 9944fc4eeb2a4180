using System.Globalization;
using System.Numerics;

namespace Varrowmede.Engine;

/// <summary>A colour as screens take it, alpha not multiplied in. Written #RRGGBB or #RRGGBBAA.</summary>
public readonly record struct Colour(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Colour White = new(255, 255, 255);
    public static readonly Colour Black = new(0, 0, 0);
    public static readonly Colour Clear = new(0, 0, 0, 0);

    /// <summary>The dark blue of all outlines and of writing on light ground.</summary>
    public static readonly Colour Ink = new(0x1B, 0x1F, 0x3B);

    public Colour(Vector3 rgb, float alpha = 1)
        : this(ToByte(rgb.X), ToByte(rgb.Y), ToByte(rgb.Z), ToByte(alpha)) { }

    /// <summary>Red, green and blue from 0 to 1.</summary>
    public Vector3 Rgb => new Vector3(R, G, B) / 255f;

    /// <summary>The same colour at a share of its strength.</summary>
    public Colour Fade(float share) => this with { A = ToByte(A / 255f * share) };

    public static Colour Lerp(Colour from, Colour to, float share) =>
        new(Vector3.Lerp(from.Rgb, to.Rgb, share), float.Lerp(from.A, to.A, share) / 255f);

    public static Colour Parse(string text) =>
        TryParse(text, out var colour) ? colour : throw new FormatException($"'{text}' is no colour like #RRGGBB.");

    public static bool TryParse(string? text, out Colour colour)
    {
        colour = default;
        if (text is not { Length: 7 or 9 } || text[0] != '#'
            || !uint.TryParse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return false;

        if (text.Length == 7)
            value = value << 8 | 255;
        colour = new Colour((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;
    }

    public override string ToString() => A == 255 ? $"#{R:X2}{G:X2}{B:X2}" : $"#{R:X2}{G:X2}{B:X2}{A:X2}";

    private static byte ToByte(float share) => (byte)Math.Clamp(share * 255f + 0.5f, 0, 255);
}
