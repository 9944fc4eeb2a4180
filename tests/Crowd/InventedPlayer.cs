/*
 * Plays the client's side of the server's protocol for one account. Enter logs in and is the only
 * way to get a player, since the session token from the login goes with each later request. Ask
 * sends a request over HTTP and reads the reply as the type the caller names. Chat runs apart from
 * that, over a gRPC channel: EnterChat opens it, Say writes to it, and LeaveChat or Dispose closes
 * it.
 */
using System.Globalization;
using System.Net.Http.Headers;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Grpc.Net.Client;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Server;

namespace Varrowmede.Crowd;

/// <summary>A player without a game. He speaks to a server as one would, so many of them fit into one process.</summary>
public sealed class InventedPlayer : IDisposable
{
    /// <summary>
    /// Shared by all players, so that a crowd reuses connections; no player may dispose of it.
    /// </summary>
    private static readonly HttpClient Http = new();

    private readonly GameServer server;
    private readonly string token;
    /// <summary>
    /// Belongs to the player and lives exactly as long as Chat: both are set by EnterChat and
    /// cleared by LeaveChat.
    /// </summary>
    private GrpcChannel? channel;

    private InventedPlayer(GameServer server, string name, int avatar, LoginReplyV2 login)
    {
        (this.server, Name, Avatar) = (server, name, avatar.ToString(CultureInfo.InvariantCulture));
        (Id, token) = (login.Account.Id, login.SessionToken);
    }

    public string Name { get; }

    /// <summary>
    /// The number as text, since both the member info and the chat's extra fields carry it as a
    /// string.
    /// </summary>
    public string Avatar { get; }

    public string Id { get; }

    /// <summary>What he hears and says, once he has entered a chat.</summary>
    public AsyncDuplexStreamingCall<GrpcChatStreamRequest, GrpcChatStreamResponse>? Chat { get; private set; }

    public static async Task<InventedPlayer> Enter(GameServer server, string name, int avatar = 1)
    {
        // The device id comes from the name alone, so the same name logs in with the same
        // credential.
        var login = new LoginRequestV2 { Credential = new Credential { DeviceId = $"invented {name}" } };
        // There is no session yet, so the login goes out with an empty token.
        var player = new InventedPlayer(server, name, avatar, await Post<LoginReplyV2>(server, login, ""));
        await player.Ask<UpdateMemberInfoReply>(new UpdateMemberInfoRequest { NickName = name, Avatar = player.Avatar });
        return player;
    }

    public Task<TReply> Ask<TReply>(IMessage request)
        where TReply : IMessage, new() => Post<TReply>(server, request, token);

    /// <summary>Enters the chat of a guild. Another password or account than his own is for who has no business there.</summary>
    public async Task EnterChat(string guildId, string? password = null, string? accountId = null)
    {
        // Closes an earlier chat first, since its call and channel would otherwise be overwritten
        // below and stay open.
        LeaveChat();
        var reply = await Ask<GetGrpcChatHostReply>(new GetGrpcChatHostRequest { GuildId = guildId });
        // An empty host in the reply means the server's own chat address.
        channel = GrpcChannel.ForAddress($"http://{(reply.Host == "" ? server.ChatAddress : reply.Host)}");
        var client = new Chat.ChatClient(channel);
        var login = new GrpcChatLoginRequest
        {
            Password = password ?? server.ChatPassword,
            UserId = accountId ?? Id,
            GuildId = guildId,
            Extra = new Struct { Fields = { ["nick_name"] = Value.ForString(Name), ["avatar"] = Value.ForString(Avatar) } },
        };
        // Two tokens are at work: the session token admits to the login, and the token from its
        // answer opens the stream.
        var entered = await client.LoginAsync(login, new Metadata { { "authorization", $"bearer {token}" } });
        Chat = client.Stream(new Metadata { { "x-chat-token", entered.Token } });
    }

    /// <summary>
    /// Needs EnterChat before it; without a chat there is no stream to write to and the call
    /// throws.
    /// </summary>
    public Task Say(string text) => Chat!.RequestStream.WriteAsync(new GrpcChatStreamRequest { Message = text });

    /// <summary>
    /// May be called at any time and repeatedly, as nulls are skipped. The call goes before the
    /// channel that carries it.
    /// </summary>
    public void LeaveChat()
    {
        Chat?.Dispose();
        channel?.Dispose();
        (Chat, channel) = (null, null);
    }

    public void Dispose() => LeaveChat();

    private static async Task<TReply> Post<TReply>(GameServer server, IMessage request, string token)
        where TReply : IMessage, new()
    {
        // The path follows from the request itself, so a new kind of request needs no change here.
        using var message = new HttpRequestMessage(HttpMethod.Post, server.Address + RequestPath.Of(request));
        message.Content = new StringContent(KProto.Format(request));
        message.Headers.Authorization = new AuthenticationHeaderValue("bearer", token);
        using var response = await Http.SendAsync(message);
        return KProto.Parse<TReply>(await response.Content.ReadAsStringAsync());
    }
}
