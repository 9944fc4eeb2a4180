using System.Globalization;

namespace Varrowmede.Data;

/// <summary>What the text of a cell means to a column of some type.</summary>
internal static class CellText
{
    /// <summary>The value, or null where the text has none for this type and the mistake says why.</summary>
    public static object? Parse(Type type, string text, out string? mistake, bool exactCase = false)
    {
        mistake = null;
        if (type == typeof(string))
            return text;

        if (type == typeof(int))
        {
            if (int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole))
                return whole;

            mistake = $"'{text}' is no whole number";
            return null;
        }

        if (type == typeof(float))
        {
            const NumberStyles style = NumberStyles.Float | NumberStyles.AllowThousands;
            if (float.TryParse(text, style, CultureInfo.InvariantCulture, out var real))
                return real;

            mistake = $"'{text}' is no number";
            return null;
        }

        if (Enum.TryParse(type, text, !exactCase, out var member))
            return member;

        mistake = $"'{text}' is no {type.Name}";
        return Enum.ToObject(type, 0);
    }
}
