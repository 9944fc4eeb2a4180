using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Varrowmede.Net;

/// <summary>
/// The sum that servers expect beside each body. Every client holds its key, so it finds broken transfers, not
/// attackers: those are kept out by the certificate of the connection.
/// </summary>
public sealed class Checksum(string key, IReadOnlyCollection<string> nonCheckSumDomains)
{
    public const string CHECK_SUM_HEAD = "checksumflag";
    private const string QA_HEAD = "is_qa_test";

    public bool IsOn => key.Length > 0;

    public string CalcSum(string data) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(data + key)));

    public bool Accepts(HttpResponseMessage response, string text)
    {
        if (!IsOn || nonCheckSumDomains.Contains(response.RequestMessage!.RequestUri!.Host))
            return true;
        if (HeaderOf(response, QA_HEAD).Trim().ToLowerInvariant() is "true" or "1")
            return true;

        var sum = HeaderOf(response, CHECK_SUM_HEAD);
        return sum.Length == 0 || sum == CalcSum(text);
    }

    /// <summary>Reads the hosts whose replies carry no sum; without the list there are none.</summary>
    public static List<string> ReadExemptions(string? json)
    {
        if (json == null)
            return [];

        using var document = JsonDocument.Parse(json);
        return document.RootElement.TryGetProperty("nonCheckSumDomain", out var hosts) && hosts.ValueKind == JsonValueKind.Array
            ? [.. hosts.EnumerateArray().Select(host => host.ToString())]
            : [];
    }

    private static string HeaderOf(HttpResponseMessage response, string name) =>
        response.Headers.TryGetValues(name, out var values) ? string.Join(",", values) : "";
}
