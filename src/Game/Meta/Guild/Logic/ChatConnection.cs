using Grpc.Core;
using Grpc.Net.Client;
using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Meta.Guild.Logic;

public enum ConnectState
{
    DISCONNECTED,
    CONNECTING,
    CONNECTED,
    DISCONNECTING,
}

/// <summary>
/// The line to the chat of one guild. <see cref="Advance"/> compares the guild that is wanted with the one that it stands
/// for, so it comes back by itself whatever has cut it. What was said and not heard is said again then.
/// </summary>
internal sealed class ChatConnection(IChatListener listener, string password) : IDisposable
{
    private const float RetryAfter = 1;

    /// <summary>Whom the server has turned away has no reason to hurry.</summary>
    private const float RetryAfterRefusal = 30;

    private const int LookUpSeconds = 5;

    private static readonly TimeSpan LoginPatience = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan FarewellPatience = TimeSpan.FromSeconds(5);

    /// <summary>What the player said and has not heard himself say yet.</summary>
    private readonly List<string> said = [];

    private GrpcChannel? channel;
    private AsyncDuplexStreamingCall<GrpcChatStreamRequest, GrpcChatStreamResponse>? call;
    private string standsFor = "";
    private string token = "";
    private float wait;
    private bool mustRenew;

    /// <summary>How many of <see cref="said"/> are on their way.</summary>
    private int sent;

    /// <summary>The latest line of the player that he has heard.</summary>
    private long heard;

    /// <summary>Everything that was said before is known.</summary>
    private bool isCaughtUp;

    private bool isWriting;
    private bool isDisposed;

    /// <summary>The guild that the player wants to talk to; empty for none.</summary>
    public string Wanted { get; private set; } = "";

    public ConnectState State
    {
        get;
        private set
        {
            field = value;
            if (!isDisposed)
                listener.OnStateChanged(value);
        }
    }

    /// <summary>Talks to another guild from now on.</summary>
    public void Connect(string guildId)
    {
        if (guildId == Wanted)
            return;

        Wanted = guildId;
        said.Clear();
        wait = 0;
        Advance(0);
    }

    /// <summary>Introduces the player anew, under the name that he has now.</summary>
    public void Reconnect()
    {
        mustRenew = true;
        Advance(0);
    }

    /// <summary>Lets the line fall. It comes back.</summary>
    public void Disconnect()
    {
        if (State == ConnectState.CONNECTED)
            Close(withLogout: false);
    }

    /// <summary>The one loop: call it again and again.</summary>
    public void Advance(float seconds)
    {
        wait -= seconds;
        if (State == ConnectState.CONNECTED && (mustRenew || Wanted != standsFor))
            Close(withLogout: true);
        else if (State == ConnectState.DISCONNECTED && Wanted != "" && password != "" && wait <= 0)
            Open(Wanted);
    }

    /// <summary>Says something. False: without a line nobody hears it.</summary>
    public bool Say(string text)
    {
        if (State != ConnectState.CONNECTED)
            return false;

        said.Add(text);
        Write();
        return true;
    }

    /// <summary>Notes a line of the player himself, so that it is not said again.</summary>
    public void Hear(GuildChatInfo line)
    {
        if (line.GlobalSeqId <= heard)
            return;

        heard = line.GlobalSeqId;
        Strike(line.Content);
    }

    /// <summary>The line said first has been dealt with: nobody says it again.</summary>
    public void Strike(string text)
    {
        if (said.Count == 0 || said[0] != text)
            return;

        said.RemoveAt(0);
        sent = Math.Max(0, sent - 1);
    }

    /// <summary>All lines up to now are known: what is not among them got lost on its way.</summary>
    public void GoOn()
    {
        sent = 0;
        isCaughtUp = true;
        Write();
    }

    public void Dispose()
    {
        isDisposed = true;
        call?.Dispose();
        channel?.Dispose();
    }

    private async void Open(string guildId)
    {
        State = ConnectState.CONNECTING;
        (mustRenew, isCaughtUp, wait) = (false, false, RetryAfter);
        AsyncDuplexStreamingCall<GrpcChatStreamRequest, GrpcChatStreamResponse>? mine = null;
        try
        {
            if (channel == null || standsFor != guildId)
                await FindServer(guildId);
            var client = new Chat.ChatClient(channel);
            using (var patience = new CancellationTokenSource(LoginPatience))
                token = await Login(client, guildId, patience.Token);
            if (isDisposed)
                return;

            call = mine = client.Stream(new Metadata { { "x-chat-token", token } });
            State = ConnectState.CONNECTED;
            listener.OnOpened();

            // not through the host: between two lines a game must not wait
            while (await mine.ResponseStream.MoveNext(CancellationToken.None) && call == mine)
                Host.Current.Guard("chat", () => listener.OnEvent(mine.ResponseStream.Current));
        }
        catch (Exception error)
        {
            if (call == mine && !isDisposed)
                OnFailure(error, wasOpen: mine != null);
        }

        if (call == mine && !isDisposed)
            Drop();
    }

    private void OnFailure(Exception error, bool wasOpen)
    {
        Host.Current.Log.Warn("chat", $"{(wasOpen ? "cut" : "no line")}: {error.Message}");
        if (!wasOpen)
            ForgetServer();
        switch ((error as RpcException)?.StatusCode)
        {
            case StatusCode.PermissionDenied or StatusCode.Unauthenticated:
                wait = RetryAfterRefusal;
                listener.OnRefused();
                break;
            case StatusCode.InvalidArgument or StatusCode.ResourceExhausted when wasOpen:
                said.Clear();
                break;
        }
    }

    private async Task FindServer(string guildId)
    {
        ForgetServer();
        var (reply, _) = await Network.DoRequest<GetGrpcChatHostReply>(
            new GetGrpcChatHostRequest { GuildId = guildId }, LookUpSeconds);
        if (reply == null)
            throw new IOException("nobody tells where the chat is");
        if (reply is not { ErrCode: ErrorCode.Ok, Host.Length: > 0 })
            throw new RpcException(new Status(StatusCode.PermissionDenied, $"{reply.ErrCode}"));

        // nobody may read along on the way to another machine
        var plain = $"http://{reply.Host}";
        var address = Connection.IsSafe(plain) ? plain : $"https://{reply.Host}";
        channel = GrpcChannel.ForAddress(address, new GrpcChannelOptions
        {
            HttpHandler = new SocketsHttpHandler
            {
                UseProxy = address != plain,
                KeepAlivePingDelay = TimeSpan.FromSeconds(30),
                KeepAlivePingPolicy = HttpKeepAlivePingPolicy.Always,
            },
            DisposeHttpClient = true,
        });
        standsFor = guildId;
    }

    private async Task<string> Login(Chat.ChatClient client, string guildId, CancellationToken patience)
    {
        var request = listener.Introduce();
        (request.Password, request.GuildId) = (password, guildId);
        var headers = new Metadata { { "authorization", $"bearer {Network.SessionToken}" } };
        var reply = await Host.Current.Await(client.LoginAsync(request, headers, cancellationToken: patience).ResponseAsync);
        return reply.Token;
    }

    private async void Close(bool withLogout)
    {
        State = ConnectState.DISCONNECTING;
        var old = call!;
        call = null;
        wait = withLogout ? 0 : RetryAfter;
        try
        {
            using var patience = new CancellationTokenSource(FarewellPatience);
            if (withLogout)
            {
                await Host.Current.Await(new Chat.ChatClient(channel).LogoutAsync(
                    new GrpcChatLogoutRequest { Token = token }, cancellationToken: patience.Token).ResponseAsync);
            }
        }
        catch (Exception error) when (error is RpcException or OperationCanceledException)
        {
            Host.Current.Log.Warn("chat", $"no farewell: {error.Message}");
        }

        old.Dispose();
        if (isDisposed)
            return;

        if (mustRenew)
            ForgetServer();
        State = ConnectState.DISCONNECTED;
        Advance(0);
    }

    private void Drop()
    {
        call?.Dispose();
        call = null;
        wait = Math.Max(wait, RetryAfter);
        State = ConnectState.DISCONNECTED;
    }

    private void ForgetServer()
    {
        channel?.Dispose();
        channel = null;
    }

    /// <summary>A stream takes one line after the other.</summary>
    private async void Write()
    {
        if (isWriting || !isCaughtUp)
            return;

        isWriting = true;
        while (isCaughtUp && call is { } open && sent < said.Count)
        {
            try
            {
                await open.RequestStream.WriteAsync(new GrpcChatStreamRequest { Message = said[sent++] });
            }
            catch (Exception error) when (error is RpcException or InvalidOperationException or OperationCanceledException or IOException)
            {
                if (call == open)
                    Disconnect();
            }
        }

        isWriting = false;
    }
}

/// <summary>Who wants to hear what is said.</summary>
internal interface IChatListener
{
    /// <summary>Who he is, for the others.</summary>
    GrpcChatLoginRequest Introduce();

    void OnStateChanged(ConnectState state);

    /// <summary>The line stands, and keeps whatever is said from now on.</summary>
    void OnOpened();

    void OnEvent(GrpcChatStreamResponse said);

    /// <summary>The server knows him as no member.</summary>
    void OnRefused();
}
