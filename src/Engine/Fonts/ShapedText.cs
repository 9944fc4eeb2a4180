/*
 * Turns marked text into a flat list of glyphs and parts that list into lines. The constructor
 * cuts the characters into runs of one face, has each run shaped, and puts a glyph of its own in
 * place of each line break and sprite. BreakLines can be called again with other widths, since it
 * only reads the glyphs and refills the caller's list. Each glyph holds the index of its
 * character, by which colours, sprites and break rules are looked up.
 */
using System.Text;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Fonts;

/// <summary>Some glyphs that stand on one line. The width is in parts of the font size.</summary>
public readonly record struct TextLine(int First, int End, float Width);

/// <summary>The glyphs of a text, and how they part into lines. All lengths are parts of the font size.</summary>
internal sealed class ShapedText
{
    /// <summary>Height of a sprite among words.</summary>
    public const float SpriteHeight = 1.2f;

    private readonly List<Glyph> glyphs = [];
    private readonly MarkedText text;

    public ShapedText(MarkedText text, bool bold, Func<string, Sprite> spriteOf)
    {
        this.text = text;
        var wanted = bold ? FontLibrary.Bold : FontLibrary.SemiBold;
        var start = 0;
        var face = wanted;
        for (var i = 0; i < text.Characters.Length;)
        {
            Rune.DecodeFromUtf16(text.Characters.AsSpan(i), out var rune, out var length);
            var sprite = text.SpriteAt(i);
            var isSpecial = rune.Value == '\n' || sprite != null;
            var next = isSpecial ? wanted : FontLibrary.FaceFor(rune.Value, wanted);
            // A run ends where the face changes or a special sign stands. It is shaped before that
            // sign's glyph is added, which keeps the glyphs in text order.
            if (isSpecial || next != face)
            {
                Shape(face, start, i);
                (face, start) = (next, i);
            }

            if (isSpecial)
            {
                var size = sprite == null ? default : spriteOf(sprite).Size;
                // A line break gets width 0. A sprite keeps its proportions: 32 by 16 gives 32 /
                // 16 * 1.2 = 2.4, and a height of 0 gives width 0 instead of a division by zero.
                glyphs.Add(new Glyph(wanted, 0, i, size.Y > 0 ? size.X / size.Y * SpriteHeight : 0, 0));
                start = i + 1;
            }

            i += length;
        }

        Shape(face, start, text.Characters.Length);
    }

    public IReadOnlyList<Glyph> Glyphs => glyphs;

    public string Characters => text.Characters;

    public Colour? ColourOf(Glyph glyph) => text.ColourAt(glyph.Character);

    /// <summary>Address of the sprite in a glyph's place, or null.</summary>
    public string? SpriteOf(Glyph glyph) => text.SpriteAt(glyph.Character);

    public char CharacterOf(Glyph glyph) => text.Characters[glyph.Character];

    /// <summary>Parts the glyphs into lines no wider than a limit, between words where possible.</summary>
    public void BreakLines(float maxWidth, List<TextLine> lines)
    {
        lines.Clear();
        var (first, width, lastBreak, widthAtBreak) = (0, 0f, -1, 0f);
        for (var i = 0; i < glyphs.Count; i++)
        {
            var character = CharacterOf(glyphs[i]);
            if (character == '\n')
            {
                End(i, i + 1, width);
                continue;
            }

            if (i > first && CanBreakBefore(i))
                (lastBreak, widthAtBreak) = (i, width);
            // A space may hang over the limit. The first glyph of a line stays even when it is too
            // wide, or the loop would never move on.
            if (width + glyphs[i].Advance > maxWidth && i > first && character != ' ')
            {
                // Goes back to the last break, or cuts the word if the line has none. With a limit
                // of 2 and glyphs of 0.5, "ab cd" overflows at d; the line ends before c with
                // width 1.5, less the space 1, and the loop resumes at c.
                var wordStart = lastBreak > first ? lastBreak : i;
                End(wordStart, wordStart, lastBreak > first ? widthAtBreak : width);
                i = wordStart - 1;
                continue;
            }

            width += glyphs[i].Advance;
        }

        // Added even when empty, so an empty text has one line and a final line break opens
        // another.
        End(glyphs.Count, glyphs.Count, width);

        void End(int end, int next, float lineWidth)
        {
            for (var i = end - 1; i >= first && CharacterOf(glyphs[i]) == ' '; i--)
                lineWidth -= glyphs[i].Advance;
            lines.Add(new TextLine(first, end, lineWidth));
            (first, width, lastBreak) = (next, 0, -1);
        }
    }

    private static bool IsIdeograph(char character) =>
        character is >= '\u2E80' and < '\uA000' or >= '\uAC00' and < '\uD7B0';

    private bool CanBreakBefore(int glyph)
    {
        var (before, after) = (CharacterOf(glyphs[glyph - 1]), CharacterOf(glyphs[glyph]));
        // A hyphen before a digit may be a minus, so -5 stays whole.
        var isHyphen = before == '-' && !char.IsAsciiDigit(after);
        return after != ' ' && !IsUnit(glyph) && (before == ' ' || isHyphen || IsIdeograph(before) || IsIdeograph(after));
    }

    /// <summary>What belongs to the number before it: 5 %, 3 s.</summary>
    private bool IsUnit(int glyph) => CharacterOf(glyphs[glyph]) switch
    {
        '%' => true,
        's' => glyph > 1 && char.IsAsciiDigit(CharacterOf(glyphs[glyph - 2]))
            && (glyph + 1 == glyphs.Count || !char.IsLetter(CharacterOf(glyphs[glyph + 1]))),
        _ => false,
    };

    private void Shape(FontFace face, int start, int end)
    {
        if (end > start)
            face.Shape(text.Characters, start, end - start, glyphs);
    }
}
