using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>Texts as programs read them: lists, numbers, hashes, and what helps to find a fault.</summary>
public static partial class GameUtils
{
    /// <summary>Appends the texts of all elements with a separator between them.</summary>
    public static StringBuilder ConcatToString<T>(
        StringBuilder? builder, IEnumerable<T> elements, Func<T, string?>? toText = null, string sep = ",") =>
        (builder ?? new StringBuilder()).AppendJoin(sep, elements.Select(toText ?? (element => $"{element}")));

    public static string ToPrettyString<TKey, TValue>(IEnumerable<KeyValuePair<TKey, TValue>> map) =>
        $"{{{string.Concat(map.Select(entry => $" {entry.Key}={entry.Value} "))}}}";

    /// <summary>The elements, each with a comma behind it; all of them without start and length.</summary>
    public static string FormatString<T>(IReadOnlyList<T> list, int start = -1, int length = -1) =>
        string.Concat((start == -1 || length == -1 ? list : list.Skip(start).Take(length)).Select(item => $"{item}, "));

    /// <summary>The whole number that a text denotes, or else the fallback.</summary>
    public static int ParseWithDefault(string? text, int defaultVal = 0) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : defaultVal;

    /// <summary>Appends every piece of a text that is a whole number.</summary>
    public static void SplitStringToIds(List<int> result, string text, char sep)
    {
        foreach (var piece in text.Split(sep))
        {
            if (int.TryParse(piece, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id))
                result.Add(id);
        }
    }

    public static bool ContainAfterSplit(string text, char separator, string target)
    {
        var pieces = new StringTokenizer();
        pieces.Init(text, separator);
        while (pieces.NextToken())
        {
            if (pieces.Current == target)
                return true;
        }

        return false;
    }

    public static void ParseHost(string host, out string address, out int port)
    {
        var pieces = host.Split(':');
        (address, port) = (pieces[0], int.Parse(pieces[1], CultureInfo.InvariantCulture));
    }

    /// <summary>Whether one text begins with another, letter by letter.</summary>
    public static bool StartsWithOptimize(string a, string b) => a.StartsWith(b, StringComparison.Ordinal);

    public static bool EndsWithOptimize(string a, string b) => a.EndsWith(b, StringComparison.Ordinal);

    /// <summary>A hash that is the same in every run and on every machine.</summary>
    public static uint HashString(string text, uint hash = 5381)
    {
        for (var i = text.Length - 1; i >= 0; i--)
            hash = unchecked(hash * 33) ^ text[i];
        return hash;
    }

    /// <summary>Whether the game server can be there: any network, or none for one on this machine.</summary>
    public static bool IsNetValid() =>
        (Uri.TryCreate(ProjectConfig.COMMON_GAME_SERVER, UriKind.Absolute, out var server) && server.IsLoopback)
        || NetworkInterface.GetIsNetworkAvailable();

    public static bool EOF(BinaryReader reader) => reader.BaseStream.Position == reader.BaseStream.Length;

    public static string StackTrace() => new StackTrace(skipFrames: 1, fNeedFileInfo: true).ToString();

    /// <summary>Escapes what would end or break a text in JSON, slashes included.</summary>
    public static string StringToJson(string text) => string.Concat(text.Select(letter => letter switch
    {
        '\b' => @"\b",
        '\t' => @"\t",
        '\n' => @"\n",
        '\f' => @"\f",
        '\r' => @"\r",
        '"' or '/' or '\\' => $"\\{letter}",
        _ => $"{letter}",
    }));

    public static string NormalizeJsonString(string text) => text.Replace(@"\", "");

    public static string ConvertToBase64(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));

    /// <summary>Reads JSON; null, and an entry in the log, when it is none.</summary>
    public static JsonNode? TryParse(string json)
    {
        try
        {
            return JsonNode.Parse(json);
        }
        catch (JsonException error)
        {
            Host.Current.Log.Error("json", error.Message);
            return null;
        }
    }

    /// <summary>Reads a hash of up to 32 hexadecimal digits; 0 when it is none.</summary>
    public static UInt128 GetHash(string? hash)
    {
        var isHash = UInt128.TryParse(hash, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value);
        if (isHash || string.IsNullOrEmpty(hash))
            return value;

        Host.Current.Log.Error("content", $"OTA >> exception occurred while parse hash string: {hash}");
        return 0;
    }

    /// <summary>Tells where a node stands, for the log.</summary>
    public static string ToLog(Node node)
    {
        var place = $"""
            {node.Name}
            wp:{node.WorldPosition}  lp:{node.Position}
            ws:{node.WorldScale}  ls:{node.Scale}
            lr:{node.Rotation}
            """;
        return node.Rect is not { } rect ? place : $"""
            {place}
            anchorMax:{rect.AnchorMax} anchorMin:{rect.AnchorMin}
            offsetMax:{rect.OffsetMax} offsetMin:{rect.OffsetMin}
            pivot:{rect.Pivot}
            sizeDelta:{rect.SizeDelta}
            anchoredPosition:{rect.AnchoredPosition}
            """;
    }
}
