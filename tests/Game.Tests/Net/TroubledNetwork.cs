using System.Net;

namespace Varrowmede.Game.Tests.Net;

/// <summary>What happens to a request on its way.</summary>
public sealed record Trouble(bool IsDelivered = false, HttpStatusCode Status = HttpStatusCode.OK, string? Reply = null)
{
    public static readonly Trouble None = new(IsDelivered: true);

    /// <summary>The request never arrives.</summary>
    public static readonly Trouble Lost = new();

    /// <summary>The server does its work, but the client never learns of it.</summary>
    public static readonly Trouble ReplyLost = new(IsDelivered: true, Reply: "");

    public static readonly Trouble ServerError = new(Status: HttpStatusCode.InternalServerError, Reply: "oops");

    /// <summary>Somebody answers who is no game server.</summary>
    public static readonly Trouble Nonsense = new(Reply: "<html>Welcome to the hotel</html>");

    public static readonly Trouble Refused = new(Reply: """{"errCode":"Forbid"}""");
}

/// <summary>A client's way to its server, with the troubles that a test plans.</summary>
public sealed class TroubledNetwork() : DelegatingHandler(new SocketsHttpHandler())
{
    private readonly Queue<Trouble> planned = [];
    private readonly List<(string Path, string Body)> sent = [];

    /// <summary>Meets every request that nothing else is planned for.</summary>
    public Trouble Weather { get; set; } = Trouble.None;

    /// <summary>Paths and bodies of all requests so far.</summary>
    public List<(string Path, string Body)> Sent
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
        var trouble = Meet(request.RequestUri!.AbsolutePath, body);
        var reply = trouble.IsDelivered ? await base.SendAsync(request, cancellation) : null;
        if (reply != null && trouble.Reply == null)
            return reply;

        reply?.Dispose();
        return string.IsNullOrEmpty(trouble.Reply)
            ? throw new HttpRequestException("The line is down.")
            : new HttpResponseMessage(trouble.Status) { Content = new StringContent(trouble.Reply), RequestMessage = request };
    }

    private Trouble Meet(string path, string body)
    {
        lock (planned)
        {
            sent.Add((path, body));
            return planned.TryDequeue(out var next) ? next : Weather;
        }
    }
}
