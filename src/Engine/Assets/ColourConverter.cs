/*
 * Lets JSON hold a Colour as a string: reading hands the string to Colour.TryParse and turns a
 * refusal into a JsonException, writing takes what Colour.ToString gives.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Varrowmede.Engine;

internal sealed class ColourConverter : JsonConverter<Colour>
{
    public override Colour Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        Colour.TryParse(reader.GetString(), out var colour) ? colour
            : throw new JsonException($"'{reader.GetString()}' is no colour like #RRGGBB.");

    public override void Write(Utf8JsonWriter writer, Colour colour, JsonSerializerOptions options) =>
        writer.WriteStringValue(colour.ToString());
}
