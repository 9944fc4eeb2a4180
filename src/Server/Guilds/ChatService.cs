/*
 * Serves the guild chat over gRPC and adds two ordinary routes, one for the chat's address and one
 * for earlier lines. A client first calls Login, which checks him, gives him a seat in ChatRooms
 * and returns the seat's token. With that token he opens Stream, which sends out what waits in the
 * seat while Hear reads what he says and passes it through Judge to GuildTalk. The seat ties both
 * directions together: whichever ends first leaves it, and that completes its queue. Logout does
 * the same from outside by the token.
 */
using System.Security.Cryptography;
using System.Text;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>The live chat of the guilds. The password keeps strangers out; who somebody is, his session's token tells.</summary>
internal sealed class ChatService(
    Database database, Accounts accounts, GuildBook book, GuildTalk talk, ChatRooms rooms, TimeProvider time, string password)
    : Chat.ChatBase
{
    private const int AtOnce = 10;

    private readonly Pace logins = new(AtOnce, perSecond: 1, time);
    private readonly Pace lines = new(AtOnce, perSecond: 1, time);

    /// <param name="address">Where the chat is found, once the server runs.</param>
    public void AddTo(GuildRoutes routes, Func<string> address)
    {
        routes.Add<GetGrpcChatHostRequest, GetGrpcChatHostReply>((accountId, request) =>
        {
            book.Demand(accountId, request.GuildId);
            return new GetGrpcChatHostReply { ErrCode = ErrorCode.Ok, Host = address() };
        });
        routes.Add<GetChatListRequest, GetChatListReply>((accountId, request) =>
        {
            book.Demand(accountId, request.GuildId);
            return new GetChatListReply { ErrCode = ErrorCode.Ok, NewChatInfos = { talk.LinesOf(request.GuildId) } };
        });
    }

    public override Task<GrpcChatLoginResponse> Login(GrpcChatLoginRequest request, ServerCallContext context) =>
        Task.FromResult(database.Run(() =>
        {
            var session = accounts.Enter(GameServer.TokenOf(Header(context, "authorization")));
            // The user id is only a claim until the session's account matches it. A bad session, a
            // foreign id and a wrong password share one status, so the answer doesn't tell which
            // it was.
            Demand(
                session is { IsOvertaken: false } && session.AccountId == request.UserId && IsPassword(request.Password),
                StatusCode.Unauthenticated);
            // Counted only after the caller has proved who he is; before that, anybody could use
            // up another player's logins by naming his id.
            Demand(logins.Allows(request.UserId), StatusCode.ResourceExhausted);
            Demand(book.MembershipOf(request.UserId)?.GuildId == request.GuildId, StatusCode.PermissionDenied);

            // Comes before PeopleAround, which reads names from the table that this fills.
            book.Introduce(request.UserId, Field(request, "nick_name"), Field(request, "avatar"));
            var seat = rooms.Enter(request.UserId, request.GuildId);
            // The newcomer is announced to the whole room, himself included, and the others only
            // to him. When C joins A and B, his seat gets A, B and C, while theirs get C alone.
            // All this waits in the seat until Stream opens.
            foreach (var person in book.PeopleAround(request.GuildId))
            {
                if (person.UserId == request.UserId)
                    rooms.Tell(request.GuildId, Introduce(request.GuildId, person));
                else
                    seat.Hear(Introduce(request.GuildId, person));
            }

            return new GrpcChatLoginResponse { Token = seat.Token };
        }));

    public override Task<GrpcChatLogoutResponse> Logout(GrpcChatLogoutRequest request, ServerCallContext context)
    {
        // An unknown token, as after a second logout, gets the same answer.
        if (rooms.Find(request.Token) is { } seat)
            rooms.Leave(seat, Status.DefaultSuccess);
        return Task.FromResult(new GrpcChatLogoutResponse());
    }

    public override async Task Stream(
        IAsyncStreamReader<GrpcChatStreamRequest> requests, IServerStreamWriter<GrpcChatStreamResponse> responses,
        ServerCallContext context)
    {
        var seat = rooms.Find(Header(context, "x-chat-token"));
        // Stands before the try, so that a second stream with the same token is refused without
        // closing the seat of the first.
        Demand(seat != null && seat.Take(), StatusCode.Unauthenticated);
        // Not awaited, because reading and writing go on side by side. Hear catches what reading
        // throws, and by leaving the seat it also ends the loop below.
        _ = Hear(seat!, requests);
        try
        {
            await foreach (var said in seat!.Listen(context.CancellationToken))
                await responses.WriteAsync(said);
        }
        finally
        {
            // Leaving twice does no harm: the queue keeps its first ending, and a newer seat of
            // the same account stays, since ChatRooms compares the seat itself.
            rooms.Leave(seat!, Status.DefaultSuccess);
        }
    }

    private static void Demand(bool isFine, StatusCode code)
    {
        if (!isFine)
            throw new RpcException(new Status(code, ""));
    }

    private static string Header(ServerCallContext context, string name) => context.RequestHeaders.GetValue(name) ?? "";

    private static string Field(GrpcChatLoginRequest request, string name) =>
        request.Extra?.Fields.GetValueOrDefault(name)?.StringValue ?? "";

    private static GrpcChatStreamResponse Introduce(string guildId, GuildMemberInfoSimple person) => new()
    {
        ClientLogin = new GrpcChatStreamResponse.Types.Login
        {
            UserId = person.UserId,
            GuildId = guildId,
            Extra = new Struct
            {
                Fields = { ["nick_name"] = Value.ForString(person.NickName), ["avatar"] = Value.ForString(person.Avatar) },
            },
        },
    };

    private bool IsPassword(string given) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(given), Encoding.UTF8.GetBytes(password));

    /// <summary>Takes what somebody says, until he is done.</summary>
    private async Task Hear(Seat seat, IAsyncStreamReader<GrpcChatStreamRequest> requests)
    {
        var why = Status.DefaultSuccess;
        try
        {
            while (await requests.MoveNext(CancellationToken.None))
                Say(seat, requests.Current.Message);
        }
        catch (Exception error)
        {
            // mostly he has gone without a word, and nobody hears why
            why = (error as RpcException)?.Status ?? new Status(StatusCode.Aborted, "");
        }

        rooms.Leave(seat, why);
    }

    private void Say(Seat seat, string text)
    {
        if (Judge(seat, text) is var verdict and not ErrorCode.Ok)
        {
            seat.Hear(new GrpcChatStreamResponse { ClientMessage = GuildChatInfo.Refuse(text, verdict) });
            return;
        }

        database.Run(() =>
        {
            // The seat may have been left or replaced since the line arrived. The exception goes
            // up to Hear, which stops reading and closes the seat.
            Demand(rooms.Find(seat.Token) == seat, StatusCode.PermissionDenied);
            talk.Say(seat.GuildId, seat.AccountId, text);
            return true;
        }, isTalk: true);
    }

    /// <summary>
    /// The pace is asked last, so a line refused for its wording doesn't count against the speaker.
    /// </summary>
    private ErrorCode Judge(Seat seat, string text) =>
        !Wording.IsLine(text, GuildLimits.LongestLine) ? ErrorCode.ParamsError
        : !Wording.IsClean(text) ? ErrorCode.SensitiveWord
        : !lines.Allows(seat.AccountId) ? ErrorCode.TryAgain
        : ErrorCode.Ok;
}
