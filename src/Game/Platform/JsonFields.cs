/*
 * Builds the inside of a JSON object, without its braces. The compiler turns an interpolated
 * argument of Write into a JsonFields and calls one AppendFormatted for each hole; the overloads
 * bring the value into JSON form and Append adds it to a shared buffer, which Write empties into
 * the result. No method takes literal text, so even a space between two holes does not compile.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Encodings.Web;

namespace Varrowmede.Platform;

/// <summary>
/// Fields of a JSON object, written as an interpolated text: each value gets the name of its variable, so that
/// <c>$"{itemId}{reason}"</c> becomes <c>"itemId":4,"reason":"mail"</c>.
/// </summary>
[InterpolatedStringHandler]
public ref struct JsonFields(int literalLength, int formattedCount)
{
    private const int UsualLength = 24;

    private DefaultInterpolatedStringHandler text = new(
        literalLength + formattedCount * UsualLength, formattedCount, CultureInfo.InvariantCulture);
    private bool isLater;

    public static string Write(JsonFields fields) => fields.text.ToStringAndClear();

    public void AppendFormatted(int value, [CallerArgumentExpression(nameof(value))] string name = "") =>
        Append(name, value);

    public void AppendFormatted(long value, [CallerArgumentExpression(nameof(value))] string name = "") =>
        Append(name, value);

    public void AppendFormatted(bool value, [CallerArgumentExpression(nameof(value))] string name = "") =>
        Append(name, value ? 1 : 0);

    public void AppendFormatted(float value, [CallerArgumentExpression(nameof(value))] string name = "") =>
        Append(name, value, "G7");

    /// <summary>
    /// A null becomes an empty text in quotes, not JSON's null.
    /// </summary>
    public void AppendFormatted(string? value, [CallerArgumentExpression(nameof(value))] string name = "") =>
        Append(name, $"\"{JavaScriptEncoder.UnsafeRelaxedJsonEscaping.Encode(value ?? "")}\"");

    /// <summary>
    /// Hands the name on; otherwise the field would be named after the expression in the call to
    /// EnumTexts. A value without a named member throws there.
    /// </summary>
    public void AppendFormatted<T>(T value, [CallerArgumentExpression(nameof(value))] string name = "")
        where T : struct, Enum => AppendFormatted(EnumTexts<T>.Of(value), name);

    private void Append<T>(string name, T value, string? format = null)
    {
        if (isLater)
            text.AppendLiteral(",");
        isLater = true;
        text.AppendLiteral("\"");
        text.AppendLiteral(name);
        text.AppendLiteral("\":");
        text.AppendFormatted(value, format);
    }
}
