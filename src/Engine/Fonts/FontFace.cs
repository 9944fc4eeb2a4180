using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Varrowmede.Engine.Fonts;

/// <summary>One font file, ready to be measured and drawn. Sizes are in parts of the font size.</summary>
public sealed class FontFace
{
    private const int UnitsPerSize = 1000;
    private static readonly Feature[] Features = [new(Tag.Parse("kern"), 1), new(Tag.Parse("calt"), 0)];

    private static readonly Lock Gate = new();

    private readonly Face face;
    private readonly Font shaper;
    private readonly SKFont probe;

    internal FontFace(SKTypeface typeface)
    {
        Typeface = typeface;
        using var stream = typeface.OpenStream(out var index);
        // never freed: the shaper reads from it as long as the program runs
        var memory = Marshal.AllocHGlobal(stream.Length);
        stream.Read(memory, stream.Length);
        face = new Face(new Blob(memory, stream.Length, MemoryMode.ReadOnly), index);
        shaper = new Font(face);
        shaper.SetScale(UnitsPerSize, UnitsPerSize);
        shaper.SetFunctionsOpenType();
        probe = new SKFont(typeface);
    }

    internal SKTypeface Typeface { get; }

    public bool Has(int codepoint) => probe.ContainsGlyph(codepoint);

    /// <summary>Turns characters into glyphs, kerned and joined as their script wants it.</summary>
    internal void Shape(string text, int start, int length, List<Glyph> glyphs)
    {
        // hosts may run on several threads, which the shaper is not made for
        using var _ = Gate.EnterScope();
        using var buffer = new HarfBuzzSharp.Buffer();
        buffer.AddUtf16(text, start, length);
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer, Features);
        var infos = buffer.GetGlyphInfoSpan();
        var positions = buffer.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            glyphs.Add(new Glyph(
                this,
                (ushort)infos[i].Codepoint,
                (int)infos[i].Cluster,
                (float)positions[i].XAdvance / UnitsPerSize,
                (float)positions[i].XOffset / UnitsPerSize));
        }
    }
}

/// <summary>A drawn sign at its place in the text. Lengths are parts of the font size.</summary>
/// <param name="Character">Index of the first character that it stands for.</param>
public readonly record struct Glyph(FontFace Face, ushort Id, int Character, float Advance, float Offset);
