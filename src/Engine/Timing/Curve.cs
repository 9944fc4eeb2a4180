/*
 * Turns text or JSON into keys sampled over time. Parse fills in the slopes that the text leaves
 * out, so each key is complete before Evaluate finds the two around a time and Between blends
 * them. Keys are neither sorted nor checked for order: Evaluate relies on times that rise. The
 * converter lets JSON hold a curve as a number or as text.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Varrowmede.Engine.Timing;

/// <summary>
/// A smooth curve through keys. As text: <c>"0 0, 0.6 1.1, 1 1 0"</c>, each key a time, a value and, where the curve
/// shall not choose it, a slope. A single number is a flat curve.
/// </summary>
[JsonConverter(typeof(CurveConverter))]
public sealed class Curve
{
    private readonly Key[] keys;

    private Curve(Key[] keys) => this.keys = keys;

    public static Curve Flat(float value) => new([new Key(0, value, 0)]);

    /// <summary>Throws <see cref="FormatException"/> when the text is no curve.</summary>
    public static Curve Parse(string text)
    {
        // Must come before the split, as ParseKey refuses a key of one number.
        if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var constant))
            return Flat(constant);

        var given = text.Split(',').Select(ParseKey).ToArray();
        return new Curve([.. given.Select((key, i) => new Key(key[0], key[1], key.Length > 2 ? key[2] : Slope(i)))]);

        float Slope(int i)
        {
            // The slope runs from the key before to the key after; an end key stands in for its
            // missing neighbour. In "0 0, 0.6 1.1, 1 1 0" the middle key gets (1 - 0) / (1 - 0) =
            // 1.
            var (before, after) = (given[Math.Max(i - 1, 0)], given[Math.Min(i + 1, given.Length - 1)]);
            return after[0] > before[0] ? (after[1] - before[1]) / (after[0] - before[0]) : 0;
        }
    }

    /// <summary>Before the first and after the last key the curve is flat.</summary>
    public float Evaluate(float time)
    {
        if (time <= keys[0].Time)
            return keys[0].Value;

        for (var i = 1; i < keys.Length; i++)
        {
            // Being strict, this passes over keys of equal time, so Between never divides by a
            // zero length.
            if (time < keys[i].Time)
                return Between(keys[i - 1], keys[i], time);
        }

        return keys[^1].Value;
    }

    /// <summary>
    /// Cubic Hermite blend. Slopes are per unit of time, hence the factor length. From value 0 with
    /// slope 2 to value 1 with slope 0, over length 1, the middle is 0.5 + 0.25 = 0.75.
    /// </summary>
    private static float Between(Key a, Key b, float time)
    {
        var length = b.Time - a.Time;
        var t = (time - a.Time) / length;
        var s = 1 - t;
        return s * s * (1 + 2 * t) * a.Value + t * t * (3 - 2 * t) * b.Value
            + s * t * length * (s * a.Slope - t * b.Slope);
    }

    private static float[] ParseKey(string text)
    {
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(part => float.Parse(part, CultureInfo.InvariantCulture)).ToArray();
        return numbers.Length is 2 or 3 ? numbers : throw new FormatException($"\"{text}\" is no key of a curve");
    }

    private readonly record struct Key(float Time, float Value, float Slope);

    private sealed class CurveConverter : JsonConverter<Curve>
    {
        public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number)
                return Flat(reader.GetSingle());

            try
            {
                return Parse(reader.GetString()!);
            }
            catch (Exception error) when (error is FormatException or InvalidOperationException)
            {
                throw new JsonException(error.Message, error);
            }
        }

        /// <summary>
        /// Writes computed slopes too, so reading back does not derive them again; a flat 2 becomes
        /// "0 2 0".
        /// </summary>
        public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options) =>
            writer.WriteStringValue(string.Join(", ", value.keys.Select(
                key => string.Create(CultureInfo.InvariantCulture, $"{key.Time} {key.Value} {key.Slope}"))));
    }
}
