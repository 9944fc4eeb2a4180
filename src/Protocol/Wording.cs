using System.Globalization;
using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;

namespace Varrowmede.Protocol;

/// <summary>What players may write where others read it. Game and server judge by this alone, so that they never differ.</summary>
public static partial class Wording
{
    /// <summary>Letters of which nothing is seen, though they count as such: they only fill a place.</summary>
    private const string Fillers = "\u115F\u1160\u3164\uFFA0\u2800";

    private static readonly FastScanner scanner = new();
    private static readonly HashSet<string> harmless = [];

    static Wording()
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream("unsaid.txt")!;
        using var reader = new StreamReader(stream);
        var words = reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Where(word => word[0] != '#').ToList();
        harmless.UnionWith(words.Where(word => word[0] == '+').Select(word => word[1..]));
        scanner.Init([.. words.Select(word => word.TrimStart('+'))]);
    }

    /// <summary>
    /// Finds the words of <c>assets/unsaid.txt</c>, also inside longer ones, but for the harmless ones in which they hide.
    /// </summary>
    public static List<IndexWord> FindUnsaid(string text)
    {
        var found = scanner.Search(text.ToLowerInvariant());
        var fine = found.FindAll(hit => harmless.Contains(hit.Word));
        return found.FindAll(hit => !fine.Exists(word =>
            word.Index <= hit.Index && hit.Index + hit.Word.Length <= word.Index + word.Word.Length));
    }

    public static bool IsClean(string text) => FindUnsaid(text).Count == 0;

    /// <summary>Whether there is anything to read.</summary>
    public static bool IsVisible(string text) => text.EnumerateRunes().Any(letter =>
        !Rune.IsWhiteSpace(letter) && !Fillers.Contains(letter.ToString())
        && Rune.GetUnicodeCategory(letter) is not (
            UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark));

    /// <summary>One line of text, with something to read.</summary>
    public static bool IsLine(string text, int longest) =>
        text.Length <= longest && IsVisible(text) && !text.Any(char.IsControl);

    /// <summary>Whether players and guilds may be called so, as far as its letters go.</summary>
    public static bool IsName(string text) => Letters().IsMatch(text) && IsVisible(text);

    [GeneratedRegex(@"^[0-9_a-zA-Z\u0800-\u9fa5\uac00-\ud7a3àâäèéêëîïôœùûüÿçÀÂÄÈÉÊËÎÏÔŒÙÛÜŸÇáéíóú]+\z")]
    private static partial Regex Letters();
}
