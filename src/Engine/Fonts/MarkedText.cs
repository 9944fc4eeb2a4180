using System.Text;

namespace Varrowmede.Engine.Fonts;

/// <summary>
/// A text with its marks read: <c>&lt;color=#RRGGBBAA&gt;words&lt;/color&gt;</c> and <c>&lt;sprite=ui/icon-gem&gt;</c>.
/// What is no such mark stays text.
/// </summary>
internal sealed class MarkedText
{
    /// <summary>Stands in the text where a sprite is drawn.</summary>
    public const char SpriteSign = '\uFFFC';

    private const string ColourStart = "<color=";
    private const string ColourEnd = "</color>";
    private const string SpriteStart = "<sprite=";

    private readonly List<(int Start, Colour? Colour)> colours = [];
    private readonly Dictionary<int, string> sprites = [];

    private MarkedText(string characters) => Characters = characters;

    public string Characters { get; private set; }

    public static MarkedText Plain(string text) => new(text);

    public static MarkedText Read(string text)
    {
        if (!text.Contains('<'))
            return Plain(text);

        var read = new MarkedText("");
        var characters = new StringBuilder();
        var open = new Stack<Colour?>([null]);
        for (var i = 0; i < text.Length;)
        {
            var length = text[i] == '<' ? read.ReadMark(text.AsSpan(i), characters, open) : 0;
            if (length == 0)
                characters.Append(text[i]);
            i += Math.Max(length, 1);
        }

        read.Characters = characters.ToString();
        return read;
    }

    /// <summary>The colour that a mark gives to a character.</summary>
    public Colour? ColourAt(int character)
    {
        for (var i = colours.Count - 1; i >= 0; i--)
        {
            if (colours[i].Start <= character)
                return colours[i].Colour;
        }

        return null;
    }

    /// <summary>Address of the sprite that stands for a character, or null.</summary>
    public string? SpriteAt(int character) => sprites.GetValueOrDefault(character);

    /// <summary>Answers the length of the mark, 0 when there is none.</summary>
    private int ReadMark(ReadOnlySpan<char> text, StringBuilder characters, Stack<Colour?> open)
    {
        var length = text.IndexOf('>') + 1;
        if (text.StartsWith(ColourEnd) && open.Count > 1)
        {
            open.Pop();
        }
        else if (text.StartsWith(ColourStart) && length > 0
            && Colour.TryParse(text[ColourStart.Length..(length - 1)].ToString(), out var colour))
        {
            open.Push(colour);
        }
        else if (text.StartsWith(SpriteStart) && length > 0)
        {
            sprites[characters.Length] = text[SpriteStart.Length..(length - 1)].ToString();
            characters.Append(SpriteSign);
            return length;
        }
        else
        {
            return 0;
        }

        colours.Add((characters.Length, open.Peek()));
        return length;
    }
}
