using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Varrowmede.Engine;

namespace Varrowmede.Net;

/// <summary>
/// The sum that servers expect beside each body. Every client holds its key, so it finds broken transfers, not
/// attackers: those are kept out by the certificate of the connection.
/// </summary>
public sealed class Checksum(string key, IReadOnlyCollection<string> nonCheckSumDomains)
{
    public const string CHECK_SUM_HEAD = "checksumflag";

    private const string QA_HEAD = "is_qa_test";
    private const string FILE_HTTP_FILTER = "http_filter";
    private const string NON_CHECK_SUM_DOMAIN = "nonCheckSumDomain";

    /// <summary>Without a key nothing is summed.</summary>
    public bool IsOn => key.Length > 0;

    /// <summary>Reads the list of hosts whose replies carry no sum. Without the list there are none.</summary>
    public static List<string> ReadExemptions(Host host)
    {
        if (!host.Assets.Exists(FILE_HTTP_FILTER))
            return [];

        try
        {
            using var filter = JsonDocument.Parse(host.Assets.Open(FILE_HTTP_FILTER).Text);
            return filter.RootElement.TryGetProperty(NON_CHECK_SUM_DOMAIN, out var domains)
                ? [.. domains.EnumerateArray().Select(domain => domain.ToString())]
                : [];
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            host.Log.Warn("net", $"Parse http_filter.json failed {error.Message}");
            return [];
        }
    }

    public string CalcSum(string data) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(data + key)));

    public bool CheckSum(HttpResponseMessage response, string text)
    {
        if (!IsOn || nonCheckSumDomains.Contains(response.RequestMessage!.RequestUri!.Host))
            return true;
        if (HeaderOf(response, QA_HEAD).Trim().ToLowerInvariant() is "true" or "1")
            return true;

        var sum = HeaderOf(response, CHECK_SUM_HEAD);
        return sum.Length == 0 || sum == CalcSum(text);
    }

    private static string HeaderOf(HttpResponseMessage response, string name) =>
        response.Headers.TryGetValues(name, out var values) ? string.Join(",", values) : "";
}
