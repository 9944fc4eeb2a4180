/*
 * Checks how text is cut into lines, measured, shrunk and painted. Most tests make a Text through
 * Add, on a node without a parent, set its properties and then call Fit or read PreferredSize; the
 * painting test goes through Show and counts quads instead. Describe turns the fitted glyphs back
 * into a string, with a bar between lines, colours in square brackets and sprites in braces, so
 * that one comparison covers breaks and marks together.
 */
using System.Numerics;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Tests.Ui;

public sealed class TextTests : InterfaceFixture
{
    /// <summary>Lines, with the colours and sprites that marks give.</summary>
    [Theory]
    [InlineData("one two three", 130, "one two|three")]
    [InlineData("one two\nthree", 900, "one two|three")]
    [InlineData("unbelievable", 100, "unbeli|evable")]
    [InlineData("well-known", 100, "well-|known")]
    [InlineData("now -50 %", 120, "now|-50 %")]
    [InlineData("now 50 % off", 120, "now|50 % off")]
    [InlineData("now 50 s off", 120, "now|50 s off")]
    [InlineData("旅人の店", 65, "旅人|の店")]
    [InlineData("a <color=#FF0000>red <color=#00FF0080>green</color> fox</color>.", 900, "a [#FF0000]red [#00FF0080]green[#FF0000] fox[].")]
    [InlineData("5 <sprite=ui/icon-gem> for <b>me</b> & <color=red>", 900, "5 {ui/icon-gem} for <b>me</b> & <color=red>")]
    public void Text_breaks_between_words_and_reads_its_marks(string written, float width, string expected)
    {
        // The rows hold the rules for breaking: a word that is too long is cut anywhere, a hyphen
        // stays with the part before it, a minus and a unit stay with their number, and Japanese
        // breaks without spaces. The end of an inner colour brings back the outer one, and marks
        // that are not understood remain as text.
        var text = Add(written, width);
        text.Wraps = true;
        Assert.Equal(expected, Describe(text));
    }

    [Fact]
    public void What_players_type_keeps_its_marks()
    {
        var text = Add("<color=#FF0000>me</color>", 900);
        text.IsPlain = true;
        Assert.Equal(text.Value, Describe(text));
        // The marks now count as characters of their own, so nothing is taken out of the text.
        Assert.Equal(text.Value.Length, text.CharacterCount);
    }

    [Fact]
    public void The_preferred_size_is_just_enough()
    {
        var text = Add("Back so soon? The kettle is still warm.", 300);
        text.Wraps = true;
        var wanted = text.PreferredSize;
        Assert.Equal(2 * 42, wanted.Y);
        text.Rect.Size = wanted;
        // Feeding the size back must change nothing; a width that came out a trace too small would
        // push a word onto a further line.
        Assert.Equal(wanted, text.PreferredSize);

        text.Wraps = false;
        var whole = text.PreferredSize.X;
        text.FontSize = 60;
        Assert.Equal(2 * whole, text.PreferredSize.X, 2);
    }

    [Fact]
    public void A_text_shrinks_into_its_rectangle_but_not_below_its_least_size()
    {
        var text = Add("Everything there is", 200);
        text.MinFontSize = 12;
        text.Fit();
        Assert.InRange(text.ShownSize, 18, 24);
        // This makes the text three times as long, too much even for the least size, so the size
        // stops at 12 and the text is allowed to overflow.
        text.Value += text.Value + text.Value;
        text.Fit();
        Assert.Equal(12, text.ShownSize);

        text.Value = "low";
        // Here the height is the limit: a line is 42 high at size 30, so a height of 28 leaves
        // room for 30 * 28 / 42 = 20.
        text.Rect.Size = new Vector2(200, 28);
        text.Fit();
        Assert.Equal(20, text.ShownSize);
    }

    /// <summary>One quad for a letter, one for its outline, one for its shadow.</summary>
    [Theory]
    [InlineData("1", 3)]
    [InlineData("0.8", 3)]
    [InlineData("0.7", 1)]
    public void A_pale_text_may_lose_its_edges(string alpha, int expected)
    {
        // Below an alpha of 0.75 outline and shadow are left out: 0.8 still paints three quads,
        // 0.7 only the letter.
        Show($"""<Text text="i" outline="4" shadow="0 -6" bare="0.75" alpha="{alpha}"/>""");
        var quads = new QuadList();
        Host.Display.Paint(quads);
        Assert.Equal(expected, quads.Count);
    }

    private static string Describe(Text text)
    {
        // The colour of the last glyph described, shared by all lines, so a bracket appears only
        // where the colour changes. It starts as null, which is why text without a colour begins
        // without a bracket.
        var colour = (Colour?)null;
        // First and End are indices into all glyphs, with End exclusive. The space at which a line
        // was broken still belongs to it and is trimmed here.
        return string.Join('|', text.Fit().Select(line => string.Concat(
            text.Shaped.Glyphs.Take(line.End).Skip(line.First).Select(Describe)).TrimEnd()));

        string Describe(Fonts.Glyph glyph)
        {
            var sign = text.Shaped.SpriteOf(glyph) is { } sprite ? $"{{{sprite}}}" : text.Shaped.CharacterOf(glyph).ToString();
            if (text.Shaped.ColourOf(glyph) == colour)
                return sign;

            colour = text.Shaped.ColourOf(glyph);
            return $"[{colour}]{sign}";
        }
    }

    private Text Add(string written, float width)
    {
        var text = new Node("text").Add(new Text { Value = written });
        text.Rect.Size = new Vector2(width, 200);
        return text;
    }
}
