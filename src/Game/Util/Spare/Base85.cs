/*
 * Converts non-negative ints to base-85 text and back. A digit's value is its position in the one
 * alphabet both directions share, so reordering that alphabet changes what already written texts
 * mean.
 */
namespace Varrowmede.Util.Spare;

/// <summary>Writes numbers from 0 upwards as short texts.</summary>
public static class Base85
{
    private const string BaseChars =
        "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz!#$%&()*+-;<=>?@^_`{|}~";

    public static string To(int value)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(value);
        var text = "";
        // The body runs at least once, so 0 gives "0"; 100 gives "1F", as 100 = 1 * 85 + 15.
        do
        {
            text = BaseChars[value % BaseChars.Length] + text;
            value /= BaseChars.Length;
        }
        while (value > 0);

        return text;
    }

    public static int From(string text)
    {
        var value = 0;
        foreach (var digit in text)
        {
            var index = BaseChars.IndexOf(digit, StringComparison.Ordinal);
            // The checked step throws an OverflowException when the text stands for more than an
            // int holds.
            value = index < 0
                ? throw new FormatException($"'{digit}' is no digit of base 85")
                : checked((value * BaseChars.Length) + index);
        }

        return value;
    }
}
