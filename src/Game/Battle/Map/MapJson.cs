using System.Globalization;
using System.Text.Json.Nodes;

namespace Varrowmede.Battle.Map;

/// <summary>Reads the values of a map document. What is missing or of another kind counts as empty.</summary>
internal static class MapJson
{
    public static JsonNode? Member(JsonNode? json, string name) => (json as JsonObject)?[name];

    public static JsonNode? Item(JsonNode? json, int index) =>
        json is JsonArray array && index < array.Count ? array[index] : null;

    /// <summary>Puts an item at the end of a list, which it begins if need be.</summary>
    public static void Append(JsonObject json, string key, JsonNode? item)
    {
        if (json[key] is not JsonArray items)
            json[key] = items = [];
        items.Add(item);
    }

    public static string Text(JsonNode? json) => json is JsonValue ? json.ToString() : "";

    public static int Whole(JsonNode? json) => Whole(Text(json));

    public static int Whole(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static int RequiredWhole(JsonNode? json, string what) =>
        int.TryParse(Text(json), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"{what} must be a whole number, not '{Text(json)}'");

    public static float Number(JsonNode? json) =>
        float.TryParse(Text(json), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Until version 2 maps had 11 columns and numbered their cells.</summary>
    public static Cell Cell(JsonNode? json, int version)
    {
        if (version >= 2)
            return MapExtension.IdToCoordinate(Text(json));

        var number = Whole(json);
        return new Cell(number % BattleMap.OldWidth, number / BattleMap.OldWidth);
    }
}
