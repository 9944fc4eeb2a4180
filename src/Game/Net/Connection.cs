using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Net;

/// <summary>The program's way to its servers. Tests give it a way of their own.</summary>
public sealed class Connection(HttpMessageHandler handler) : IDisposable
{
    private const int MaxReplySize = 16 * 1024 * 1024;

    /// <summary>A busy machine takes more than a moment for the last save.</summary>
    private static readonly TimeSpan PatienceAtEnd = TimeSpan.FromSeconds(3);

    public Connection()
        : this(new SocketsHttpHandler
        {
            // A login holds credentials: it goes to the server that was named, and nowhere else.
            AllowAutoRedirect = false,
            UseCookies = false,
            UseProxy = !IsThisMachine(ProjectConfig.COMMON_GAME_SERVER),
        })
    {
    }

    /// <summary>The requests under way and their addresses.</summary>
    public Dictionary<Task, string> SendingUrls { get; } = [];

    internal HttpClient Client { get; } = new(handler)
    {
        Timeout = Timeout.InfiniteTimeSpan,
        MaxResponseContentBufferSize = MaxReplySize,
    };

    internal Checksum Checksum { get; } = new(
        ProjectConfig.GetProjectInfo().MD5SigingKey, Checksum.ReadExemptions(Host.Current));

    /// <summary>Nobody may read along on the way to another machine.</summary>
    public static bool IsSafe(string url) => Uri.TryCreate(url, UriKind.Absolute, out var address)
        && (address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback));

    /// <summary>Logs what is under way, for developers.</summary>
    public void OutputSendingUrl() => Host.Current.Log.Info(
        "net",
        $"sending url:{SendingUrls.Count}\n"
        + string.Concat(SendingUrls.Values.Select((url, i) => $"sending url {i + 1}. {url}\n")));

    /// <summary>The last save may still be on its way.</summary>
    public void Dispose()
    {
        Task.WaitAll([.. SendingUrls.Keys], PatienceAtEnd);
        Client.Dispose();
    }

    private static bool IsThisMachine(string url) => Uri.TryCreate(url, UriKind.Absolute, out var address) && address.IsLoopback;
}
