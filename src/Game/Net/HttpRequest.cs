using System.Net;
using System.Text;
using Varrowmede.Engine;

namespace Varrowmede.Net;

/// <summary>One exchange with a server. It ends exactly once, and <see cref="UserErrCode"/> tells how.</summary>
public sealed class HttpRequest(string url, string param, int timeout)
{
    public const int USER_ERR_CODE_OK = 10000;
    public const int USER_ERR_CODE_NETWORK = 10001;
    public const int USER_ERR_CODE_CHECK_SUM = 10003;
    public const int USER_ERR_CODE_PARSE = -100;

    /// <summary>Base of the codes for answers with an HTTP error: 404 gives 40404.</summary>
    public const int USER_ERR_CODE_HTTP = 40000;

    /// <summary>The server can't write anything down: its disk is full or locked.</summary>
    public const int USER_ERR_CODE_DISK = USER_ERR_CODE_HTTP + (int)HttpStatusCode.InsufficientStorage;

    private readonly Dictionary<string, string> headers = [];

    public int UserErrCode { get; set; }

    /// <summary>Game seconds from sending to the answer.</summary>
    public float Duration { get; private set; }

    /// <summary>The reply, or the reason why there is none.</summary>
    public string Text { get; set; } = "";

    public void SetHeader(string name, string value) => headers.Add(name, value);

    /// <summary>Sends the request and waits for its end: true when a reply was accepted.</summary>
    public async Task<bool> Send()
    {
        var host = Host.Current;
        var connection = host.Service<Connection>();
        var start = host.Time.Now;
        var exchange = Task.Run(() => Exchange(connection));
        connection.SendingUrls.Add(exchange, url);
        (UserErrCode, Text) = await host.Await(exchange);
        connection.SendingUrls.Remove(exchange);
        Duration = (float)(host.Time.Now - start);

        // never the bodies: they hold credentials and the player's record
        host.Log.Info("net", $"{url} {UserErrCode}, {Duration:F2} s, {param.Length} to {Text.Length} characters");
        return UserErrCode == USER_ERR_CODE_OK;
    }

    private static (int Code, string Text) Failure(int code, int status, string? error) =>
        (code, $"code:{status} errorMsg:{error}");

    private async Task<(int Code, string Text)> Exchange(Connection connection)
    {
        if (!Connection.IsSafe(url))
            return Failure(USER_ERR_CODE_NETWORK, 0, "No address, or one of another machine without https.");

        try
        {
            using var deadline = new CancellationTokenSource(TimeSpan.FromSeconds(timeout));
            using var request = CreateWebRequest(connection.Checksum);
            using var response = await connection.Client.SendAsync(request, deadline.Token);
            var status = (int)response.StatusCode;
            if (response.StatusCode >= HttpStatusCode.BadRequest)
                return Failure(USER_ERR_CODE_HTTP + status, status, response.ReasonPhrase);

            var text = Encoding.UTF8.GetString(await response.Content.ReadAsByteArrayAsync(deadline.Token));
            return connection.Checksum.CheckSum(response, text)
                ? (USER_ERR_CODE_OK, text)
                : (USER_ERR_CODE_CHECK_SUM, "check sum failed.");
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
        {
            return Failure(USER_ERR_CODE_NETWORK, 0, error.Message);
        }
    }

    private HttpRequestMessage CreateWebRequest(Checksum checksum)
    {
        var request = new HttpRequestMessage(HttpMethod.Post, url);
        if (param.Length > 0)
            request.Content = new StringContent(param, Encoding.UTF8, "application/json");
        if (checksum.IsOn)
            request.Headers.Add(Checksum.CHECK_SUM_HEAD, checksum.CalcSum(param));
        foreach (var (name, value) in headers)
            request.Headers.TryAddWithoutValidation(name, value);
        return request;
    }
}
