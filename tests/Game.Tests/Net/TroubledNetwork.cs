using System.Net;

namespace Varrowmede.Game.Tests.Net;

/// <summary>What happens to a request on its way.</summary>
public sealed record Trouble(
    bool IsDelivered = false, bool IsLate = false, HttpStatusCode Status = HttpStatusCode.OK, string? Reply = null,
    bool IsSlow = false)
{
    public static readonly Trouble None = new(IsDelivered: true);

    /// <summary>The request never arrives.</summary>
    public static readonly Trouble Lost = new();

    /// <summary>The server does its work, but the client never learns of it.</summary>
    public static readonly Trouble ReplyLost = new(IsDelivered: true, Reply: "");

    /// <summary>The client gives up, and only then the request arrives.</summary>
    public static readonly Trouble Late = new(IsLate: true);

    /// <summary>All goes well, but the answer takes longer than those to later requests.</summary>
    public static readonly Trouble Slow = new(IsDelivered: true, IsSlow: true);

    public static readonly Trouble ServerError = new(Status: HttpStatusCode.InternalServerError, Reply: "oops");

    /// <summary>Somebody answers who is no game server.</summary>
    public static readonly Trouble Nonsense = new(Reply: "<html>Welcome to the hotel</html>");

    public static readonly Trouble Refused = new(Reply: """{"errCode":"Forbid"}""");
}

/// <summary>A request as it left the client. The reply is null as long as the client has none from the server.</summary>
public sealed record Exchange(string Path, string Body)
{
    public string? Reply { get; set; }
}

/// <summary>A client's way to its server, with the troubles that a test plans.</summary>
public sealed class TroubledNetwork() : DelegatingHandler(new SocketsHttpHandler())
{
    private const int SlowMilliseconds = 200;

    private readonly Queue<Trouble> planned = [];
    private readonly List<Exchange> sent = [];

    /// <summary>Meets every request that nothing else is planned for.</summary>
    public Trouble Weather { get; set; } = Trouble.None;

    /// <summary>Meets every request to one path.</summary>
    public (string Path, Trouble Trouble)? Hole { get; set; }

    /// <summary>All requests so far.</summary>
    public List<Exchange> Sent
    {
        get
        {
            lock (planned)
                return [.. sent];
        }
    }

    /// <summary>Plans for the next requests, one each.</summary>
    public void Plan(params Trouble[] troubles)
    {
        foreach (var trouble in troubles)
            planned.Enqueue(trouble);
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
    {
        var body = request.Content == null ? "" : await request.Content.ReadAsStringAsync(cancellation);
        var exchange = new Exchange(request.RequestUri!.AbsolutePath, body);
        var trouble = Meet(exchange);
        var reply = trouble.IsDelivered ? await base.SendAsync(request, cancellation) : null;
        if (trouble.IsSlow)
            await Task.Delay(SlowMilliseconds, cancellation);
        if (reply != null && trouble.Reply == null)
        {
            exchange.Reply = await reply.Content.ReadAsStringAsync(cancellation);
            return reply;
        }

        reply?.Dispose();
        if (trouble.IsLate)
            _ = DeliverLater(request, body);
        return string.IsNullOrEmpty(trouble.Reply)
            ? throw new HttpRequestException("The line is down.")
            : new HttpResponseMessage(trouble.Status) { Content = new StringContent(trouble.Reply), RequestMessage = request };
    }

    private async Task DeliverLater(HttpRequestMessage request, string body)
    {
        using var copy = new HttpRequestMessage(request.Method, request.RequestUri) { Content = new StringContent(body) };
        copy.Headers.Authorization = request.Headers.Authorization;
        await Task.Delay(30);
        try
        {
            using var _ = await base.SendAsync(copy, CancellationToken.None);
        }
        catch (Exception error) when (error is HttpRequestException or ObjectDisposedException)
        {
            // so it has never arrived
        }
    }

    private Trouble Meet(Exchange exchange)
    {
        lock (planned)
        {
            sent.Add(exchange);
            if (exchange.Path == Hole?.Path)
                return Hole.Value.Trouble;
            return planned.TryDequeue(out var next) ? next : Weather;
        }
    }
}
