using System.Net;
using System.Text;
using Varrowmede.Engine;

namespace Varrowmede.Net;

/// <summary>One exchange with a server. It ends exactly once, and <see cref="UserErrCode"/> tells how.</summary>
public sealed class HttpRequest(string url, string body, int timeout)
{
    public const int USER_ERR_CODE_OK = 10000;
    public const int USER_ERR_CODE_NETWORK = 10001;
    public const int USER_ERR_CODE_RSP_NULL = 10002;
    public const int USER_ERR_CODE_CHECK_SUM = 10003;
    public const int USER_ERR_CODE_HTTP = 40000;
    public const int USER_ERR_CODE_PARSE = -100;

    private readonly Dictionary<string, string> headers = [];

    public string Url => url;

    public string Param => body;

    /// <summary>Result of the exchange; callers may put the reply's own code in its place.</summary>
    public int UserErrCode { get; set; }

    /// <summary>Game seconds between sending and the answer.</summary>
    public float Duration { get; private set; }

    /// <summary>The reply, or the reason why there is none.</summary>
    public string Text { get; internal set; } = "";

    public void SetHeader(string name, string value) => headers.Add(name, value);

    /// <summary>Sends the request and waits for its end. True when a reply was accepted.</summary>
    public async Task<bool> Send()
    {
        var host = Host.Current;
        var connection = host.Service<Connection>();
        var start = host.Time.Now;

        connection.SendingUrls.Add(url);
        var outcome = await host.Await(Task.Run(() => Exchange(connection)));
        connection.SendingUrls.Remove(url);

        Duration = (float)(host.Time.Now - start);
        (UserErrCode, Text) = outcome;

        // bodies hold credentials and the player's record, so the log gets none of them
        var line = $"{new Uri(url).AbsolutePath} {UserErrCode} {Duration:F2} s {Text.Length} characters";
        if (UserErrCode == USER_ERR_CODE_OK)
            host.Log.Info("net", line);
        else
            host.Log.Warn("net", line);
        return UserErrCode == USER_ERR_CODE_OK;
    }

    private async Task<(int Code, string Text)> Exchange(Connection connection)
    {
        try
        {
            if (!Connection.IsSafe(new Uri(url)))
                return Failure(USER_ERR_CODE_NETWORK, 0, "plain http is for this machine only");

            using var deadline = new CancellationTokenSource(TimeSpan.FromSeconds(timeout));
            using var message = BuildMessage(connection.Checksum);
            using var response = await connection.Client.SendAsync(message, deadline.Token);
            if (response.StatusCode >= HttpStatusCode.BadRequest)
            {
                var status = (int)response.StatusCode;
                return Failure(USER_ERR_CODE_HTTP + status, status, response.ReasonPhrase);
            }

            var text = Encoding.UTF8.GetString(await response.Content.ReadAsByteArrayAsync(deadline.Token));
            return connection.Checksum.Accepts(response, text)
                ? (USER_ERR_CODE_OK, text)
                : (USER_ERR_CODE_CHECK_SUM, "check sum failed.");
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException or IOException)
        {
            return Failure(USER_ERR_CODE_NETWORK, 0, error.Message);
        }
    }

    private HttpRequestMessage BuildMessage(Checksum checksum)
    {
        var message = new HttpRequestMessage(HttpMethod.Post, url);
        if (body.Length > 0)
            message.Content = new StringContent(body, Encoding.UTF8, "application/json");
        if (checksum.IsOn)
            message.Headers.Add(Checksum.CHECK_SUM_HEAD, checksum.CalcSum(body));
        foreach (var (name, value) in headers)
            message.Headers.TryAddWithoutValidation(name, value);
        return message;
    }

    private static (int Code, string Text) Failure(int code, int status, string? error) =>
        (code, $"code:{status} errorMsg:{error}");
}
