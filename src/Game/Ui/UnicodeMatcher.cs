using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Varrowmede.Ui;

/// <summary>Turns code points in a text, written @[128512], into the characters that they stand for.</summary>
public static partial class UnicodeMatcher
{
    /// <summary>A number that stands for no character disappears.</summary>
    public static string Format(string text) => CodePoint().Replace(text, CharacterOf);

    private static string CharacterOf(Match match) =>
        int.TryParse(match.ValueSpan[2..^1], NumberStyles.None, CultureInfo.InvariantCulture, out var number)
        && Rune.IsValid(number)
            ? new Rune(number).ToString()
            : "";

    [GeneratedRegex(@"@\[\d+\]")]
    private static partial Regex CodePoint();
}
