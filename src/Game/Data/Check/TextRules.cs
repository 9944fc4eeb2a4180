/*
 * Fills each text of the string table with four empty values and reports those that string.Format
 * refuses.
 */
namespace Varrowmede.Data.Check;

internal static class TextRules
{
    /// <summary>A text with a lost brace would be shown unfilled.</summary>
    public static void TextsCanBeFilledIn(ContentCheck check)
    {
        var texts = KTableManager.GetString();
        foreach (var text in texts.Entries)
        {
            try
            {
                // Placeholders {0} to {3} pass; {4} throws just as a single brace does.
                _ = string.Format(null, text.Value, "", "", "", "");
            }
            catch (FormatException)
            {
                check.Mistake(texts, text, $"{text.Id}: the braces of '{text.Value}' don't fit");
            }
        }
    }
}
