using System.Globalization;
using System.Text.RegularExpressions;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>Texts as players read them: translated, with numbers, prices, colours and days.</summary>
public static partial class GameUtils
{
    /// <summary>The text of an id.</summary>
    public static string Localization(string tid) => KLocalizationManager.Instance.Translate(tid);

    /// <summary>The text of an id with {0}, {1} and so on filled in.</summary>
    public static string Localization(string tid, params object?[] arguments) =>
        KLocalizationManager.Instance.Translate(tid, arguments);

    /// <summary>A number as the player's language writes it; without decimals unless the format says otherwise.</summary>
    public static string ToLocalizedString<T>(T number, string format = "F0")
        where T : IFormattable => number.ToString(format, KLocalizationManager.Instance.CurrentCulture);

    /// <summary>Makes a computed price end on 99 where the price it comes from ends on 9.</summary>
    public static string AdjustPriceNumEnd(string num, string oriNum) => oriNum.EndsWith('9') ? $"{num[..^2]}99" : num;

    /// <summary>Puts a space between a currency sign and its number.</summary>
    public static string InsertSpaceIntoIapPrice(string price) => SignBeforeNumber().Replace(price, "$0 ", 1);

    /// <summary>Reads a colour from 3, 4, 6 or 8 hexadecimal digits; black when there is none.</summary>
    public static Colour ColorValue(string hex)
    {
        var digits = hex.Length is 3 or 4 ? string.Concat(hex.Select(digit => $"{digit}{digit}")) : hex;
        if (Colour.TryParse($"#{digits}", out var colour))
            return colour;

        Host.Current.Log.Warn("text", $"pasrse color failed {hex}");
        return Colour.Black;
    }

    /// <summary>Marks a text so that labels show it in a colour.</summary>
    public static string ColorText(string text, Colour colour) =>
        $"<color=#{colour.R:X2}{colour.G:X2}{colour.B:X2}{colour.A:X2}>{text}</color>";

    /// <summary>A day of the month such as 1ST or 12TH.</summary>
    public static string FormatDay(int day) => day + (day is 11 or 12 or 13 ? 0 : day % 10) switch
    {
        1 => "ST",
        2 => "ND",
        3 => "RD",
        _ => "TH",
    };

    /// <summary>Day and month, the month written out.</summary>
    public static string FromDateMonth(DateTime date) => Localization($"TID_CODE_{MonthOf(date, "MMMM")}", date.Day);

    public static string FromDateAbbMonth(DateTime date) => Localization($"TID_CODE_ABB_{MonthOf(date, "MMMM")}", date.Day);

    /// <summary>Day and month, the month in three letters.</summary>
    public static string FormatDateToDayMonth(DateTime date) =>
        Localization(date.Month == 5 ? "TID_CODE_MAY_2" : $"TID_CODE_{MonthOf(date, "MMM")}", date.Day);

    /// <summary>The same day in the same kind of time, at another time of day.</summary>
    public static DateTime ChangeTime(DateTime date, int hours, int minutes, int seconds, int milliseconds) =>
        new(date.Year, date.Month, date.Day, hours, minutes, seconds, milliseconds, date.Kind);

    /// <summary>The first emoji of a text as a whole: flag, family or keycap included.</summary>
    public static string? GetFirstEmoji(string? text) => SplitIntoLetters(text ?? "").FirstOrDefault(IsEmoji);

    /// <summary>Takes out all emoji, or only those that have no sprite.</summary>
    public static string EmojiFormat(string text, bool isHideAll) => string.Concat(
        SplitIntoLetters(text).Where(letter => !IsEmoji(letter) || (!isHideAll && HasSprite(letter))));

    private static string MonthOf(DateTime date, string format) =>
        date.ToString(format, CultureInfo.InvariantCulture).ToUpperInvariant();

    private static IEnumerable<string> SplitIntoLetters(string text)
    {
        for (var letters = StringInfo.GetTextElementEnumerator(text); letters.MoveNext();)
            yield return letters.GetTextElement();
    }

    /// <summary>Pictures of their own, and older signs that a selector or a keycap turns into one.</summary>
    private static bool IsEmoji(string letter) => letter.Contains('\uFE0F') || letter.Contains('\u20E3')
        || CodeOf(letter) is (>= 0x1F000 and <= 0x1FAFF) or (>= 0x231A and <= 0x23FF)
            or (>= 0x2600 and <= 0x27BF) or (>= 0x2B05 and <= 0x2B55);

    private static bool HasSprite(string emoji) => Host.Current.Assets.Exists($"emoji/{CodeOf(emoji):x}");

    /// <summary>The letter's first code point; typed text may hold half a pair, which counts as a replacement sign.</summary>
    private static int CodeOf(string letter) => letter.EnumerateRunes().First().Value;

    [GeneratedRegex(@"\p{Sc}(?=[+-]?\d)")]
    private static partial Regex SignBeforeNumber();
}
