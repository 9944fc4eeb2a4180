using System.Security.Cryptography;
using System.Threading.Channels;
using Grpc.Core;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>Who listens to which guild right now. An account listens to one, in one place.</summary>
internal sealed class ChatRooms
{
    private readonly Lock access = new();
    private readonly Dictionary<string, Seat> seats = [];
    private readonly Dictionary<string, HashSet<Seat>> rooms = [];

    /// <summary>Gives an account its place. Whatever is said from now on waits there for it.</summary>
    public Seat Enter(string accountId, string guildId)
    {
        lock (access)
        {
            Leave(accountId, new Status(StatusCode.Aborted, "came in by another door"));
            var seat = seats[accountId] = new Seat(accountId, guildId);
            if (!rooms.TryGetValue(guildId, out var room))
                room = rooms[guildId] = [];
            room.Add(seat);
            return seat;
        }
    }

    public Seat? Find(string token)
    {
        lock (access)
            return seats.Values.FirstOrDefault(seat => seat.Token == token);
    }

    public void Leave(string accountId, Status why)
    {
        lock (access)
        {
            if (seats.TryGetValue(accountId, out var seat))
                Leave(seat, why);
        }
    }

    public void Leave(Seat seat, Status why)
    {
        lock (access)
        {
            seat.End(why);
            if (seats.GetValueOrDefault(seat.AccountId) == seat)
                seats.Remove(seat.AccountId);
            if (rooms.TryGetValue(seat.GuildId, out var room) && room.Remove(seat) && room.Count == 0)
                rooms.Remove(seat.GuildId);
        }
    }

    public void Tell(string guildId, GrpcChatStreamResponse said)
    {
        lock (access)
        {
            foreach (var seat in rooms.GetValueOrDefault(guildId)?.ToList() ?? [])
            {
                // he will log in again and find it among the earlier lines
                if (!seat.Hear(said))
                    Leave(seat, new Status(StatusCode.Aborted, "too slow"));
            }
        }
    }

    /// <summary>Sends everybody home.</summary>
    public void Close()
    {
        lock (access)
        {
            foreach (var seat in seats.Values.ToList())
            {
                seat.Hear(new GrpcChatStreamResponse { ServerShutdown = new GrpcChatStreamResponse.Types.Shutdown() });
                Leave(seat, Status.DefaultSuccess);
            }
        }
    }
}

/// <summary>The place of one listener, with what he has still to hear.</summary>
internal sealed class Seat(string accountId, string guildId)
{
    private const int Patience = 1000;

    private readonly Channel<GrpcChatStreamResponse> waiting = Channel.CreateBounded<GrpcChatStreamResponse>(
        new BoundedChannelOptions(Patience) { SingleReader = true });

    private int streams;

    public string AccountId => accountId;

    public string GuildId => guildId;

    public string Token { get; } = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));

    /// <summary>One stream takes it; a second one gets nothing.</summary>
    public bool Take() => Interlocked.Increment(ref streams) == 1;

    public IAsyncEnumerable<GrpcChatStreamResponse> Listen(CancellationToken cancellation) => waiting.Reader.ReadAllAsync(cancellation);

    public bool Hear(GrpcChatStreamResponse said) => waiting.Writer.TryWrite(said);

    /// <summary>The listener still hears what waits, and then why it is over.</summary>
    public void End(Status why) => waiting.Writer.TryComplete(why.StatusCode == StatusCode.OK ? null : new RpcException(why));
}
