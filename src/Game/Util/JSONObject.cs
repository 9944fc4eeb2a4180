using System.Globalization;
using System.Text.Json.Nodes;

namespace Varrowmede.Util;

/// <summary>Reads JSON that may lack anything: what is not there, or null, gives a fallback.</summary>
public static class JSONObject
{
    /// <summary>The text of a value; numbers and flags as they are written.</summary>
    public static string? GetText(this JsonNode? node) => node?.ToString();

    /// <summary>The whole number of a value, also where it stands as text.</summary>
    public static long GetInteger(this JsonNode? node) =>
        decimal.TryParse(node.GetText(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? long.CreateSaturating(number)
            : 0;

    public static bool HasField(this JsonNode? node, string key) => node is JsonObject fields && fields.ContainsKey(key);

    /// <summary>Gives the member's text, or the fallback and false when there is no such member.</summary>
    public static bool GetField(this JsonNode? node, out string? value, string key, string? fallback = null)
    {
        var has = node.HasField(key);
        value = has ? node![key].GetText() : fallback;
        return has;
    }

    public static bool GetField(this JsonNode? node, out int value, string key, int fallback = 0)
    {
        var has = node.HasField(key);
        value = has ? (int)node![key].GetInteger() : fallback;
        return has;
    }

    /// <summary>The elements of an array, or the values of an object.</summary>
    public static IReadOnlyList<JsonNode?> GetList(this JsonNode? node) => node switch
    {
        JsonArray array => [.. array],
        JsonObject fields => [.. fields.Select(field => field.Value)],
        _ => [],
    };
}
