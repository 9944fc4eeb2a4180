/*
 * Turns the JSON file behind an address into a T. Read asks the AssetStore for the path, then
 * reads and deserializes the file anew on each call with the shared Options. A JsonException, also
 * one from the nested converter, ends as a ContentException.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Varrowmede.Engine;

/// <summary>Reads JSON content strictly: an unknown member or a broken value names file and line.</summary>
public static class JsonContent
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        Converters = { new JsonStringEnumConverter(JsonNamingPolicy.CamelCase), new ColourConverter() },
    };

    public static T Read<T>(AssetStore assets, string address)
    {
        var file = assets.FileOf(address) ?? throw new ContentException(address, 0, "there is no such file.");
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(file), Options)!;
        }
        catch (JsonException error)
        {
            var name = Path.GetRelativePath(assets.Folder, file).Replace('\\', '/');
            // The serializer counts lines from 0, so 4 becomes 5; an unknown line gives -1 + 1 =
            // 0, which means the whole file. The split drops the path and position that the
            // serializer appends to its message.
            throw new ContentException(name, (int)(error.LineNumber ?? -1) + 1, error.Message.Split(" Path: ")[0]);
        }
    }

    /// <summary>
    /// Within this class the name hides the namespace's own ColourConverter, so Options uses this
    /// one.
    /// </summary>
    private sealed class ColourConverter : JsonConverter<Colour>
    {
        public override Colour Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            Colour.TryParse(reader.GetString(), out var colour) ? colour
                : throw new JsonException($"'{reader.GetString()}' is no colour like #RRGGBB.");

        public override void Write(Utf8JsonWriter writer, Colour colour, JsonSerializerOptions options) =>
            writer.WriteStringValue(colour.ToString());
    }
}
