/*
 * Draws a random duration and reads it from JSON or writes it there. Draw scales only the part
 * above Least: [2.4, 3] with factor 0.5 gives 2.4 to 2.7.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Varrowmede.Battle.Map;

namespace Varrowmede.Ability.Controllers;

/// <summary>Seconds drawn between two numbers. Files write <c>[2.4, 3]</c>, or one number when chance has no say.</summary>
[JsonConverter(typeof(Converter))]
public readonly record struct Span(float Least, float Most)
{
    /// <param name="factor">Shortens what chance adds.</param>
    public float Draw(float factor = 1) => Most > Least ? Least + (factor * BattleField.RandomRange(0, Most - Least)) : Least;

    private sealed class Converter : JsonConverter<Span>
    {
        public override Span Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number)
                return new Span(reader.GetSingle(), 0);

            // Null or an array without exactly two numbers ends in the exception.
            return JsonSerializer.Deserialize<float[]>(ref reader, options) is [var least, var most]
                ? new Span(least, most)
                : throw new JsonException("[least, most] or one number is expected.");
        }

        public override void Write(Utf8JsonWriter writer, Span value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, (float[])[value.Least, value.Most], options);
    }
}
