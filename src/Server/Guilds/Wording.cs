using System.Reflection;

namespace Varrowmede.Server.Guilds;

/// <summary>What players may write where others read it. The game says the same before it sends anything.</summary>
internal static class Wording
{
    private static readonly string[] Unsaid = ReadUnsaid();

    /// <summary>Letters of any language, numbers and underscores.</summary>
    public static bool IsName(string text, int shortest, int longest) =>
        text.Length >= shortest && text.Length <= longest && text.All(c => char.IsLetterOrDigit(c) || c == '_');

    public static bool IsLine(string text, int longest) =>
        !string.IsNullOrWhiteSpace(text) && text.Length <= longest && !text.Any(char.IsControl);

    public static bool IsClean(string text) => !Unsaid.Any(word => text.Contains(word, StringComparison.OrdinalIgnoreCase));

    private static string[] ReadUnsaid()
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream("unsaid.txt")!;
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Where(word => word[0] != '#').ToArray();
    }
}
