/*
 * Lets invented players found and join guilds on a server in the same process, and then talk all
 * at once. Each has a Chatter task that sends the current timestamp as text and a Listen task that
 * turns what arrives into a delay. Talk starts the listeners before the chatters, waits for the
 * chatters, closes the chats so that the listeners end, and then compares the lines heard with
 * those said. All listeners write into one Delays.
 */
using System.Diagnostics;
using System.Globalization;
using Grpc.Core;
using Varrowmede.Crowd;
using Varrowmede.Protocol.Api;
using Varrowmede.Server;

namespace Varrowmede.Bench;

/// <summary>500 players talk in 20 guilds for a minute. Nobody may miss a line, and memory must not grow.</summary>
internal static class GuildBench
{
    private const int Guilds = 20;
    private const int Members = 25;
    private const int Seconds = 60;

    /// <summary>Between two lines of one player.</summary>
    private const int Pause = 5;

    public static void Run() => Talk().GetAwaiter().GetResult();

    private static async Task Talk()
    {
        var folder = Directory.CreateTempSubdirectory("guild-bench").FullName;
        using var server = new GameServer(new ServerOptions { DataFolder = folder, Report = Console.WriteLine });
        // Each line is expected at all 25 members, the speaker included. With 60 / 5 + 1 = 13
        // lines a player that makes 20 * 25 * 25 * 13 = 162 500 places. Lines at 0, 5 and so on up
        // to 55 s are only 12; the one more is room to spare.
        var delays = new Delays(Guilds * Members * Members * (Seconds / Pause + 1));
        var players = new List<InventedPlayer>();
        var ears = new List<Task<int>>();
        for (var guild = 0; guild < Guilds; guild++)
        {
            var id = "";
            for (var i = 0; i < Members; i++)
            {
                var player = await InventedPlayer.Enter(server, $"g{guild}p{i}");
                players.Add(player);
                // The first player founds the guild and the others need its id, so they enter one
                // after the other. AUTO lets them in without anybody's consent.
                if (i == 0)
                {
                    var founding = new CreateGuildRequest { Name = $"Guild{guild}", AllowJoin = (int)GuildJoinType.AUTO };
                    id = (await player.Ask<CreateGuildReply>(founding)).GuildInfo.GuildId;
                }
                else
                {
                    await player.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = id });
                }
            }

            // The members of this guild were added last. EnterChat has to be done before Listen,
            // which takes its stream from the chat of the player.
            foreach (var player in players.TakeLast(Members))
            {
                await player.EnterChat(id);
                ears.Add(Listen(player, delays));
            }
        }

        // Taken once all players are connected and the room for the delays exists, so the
        // difference shows what the talking leaves behind.
        var before = Memory();
        var said = (await Task.WhenAll(players.Select(Chatter))).Sum();
        // Lines still under way get time to arrive before the chats are closed.
        await Task.Delay(TimeSpan.FromSeconds(3));
        var after = Memory();
        // Ends the streams. Without it the listeners would go on waiting, and so would the next
        // line.
        players.ForEach(player => player.LeaveChat());
        var heard = (await Task.WhenAll(ears)).Sum();
        var sorted = delays.Sort();
        Console.WriteLine(
            $"{players.Count} players said {said} lines and heard {heard} of {said * Members}: median delay "
            + $"{sorted[sorted.Length / 2]:0.0} ms, {sorted[sorted.Length * 99 / 100]:0.0} at 99 %, memory {before} to {after} MB");
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Collects first, so that only what is still in use counts. Parts of a megabyte are cut off.
    /// </summary>
    private static long Memory() => GC.GetTotalMemory(forceFullCollection: true) / (1024 * 1024);

    /// <summary>Every line is the moment in which it was said.</summary>
    private static async Task<int> Chatter(InventedPlayer player)
    {
        // One generator for each player, because the chatters run at the same time and a Random
        // must not be shared between threads.
        var chance = new Random(player.Name.GetHashCode(StringComparison.Ordinal));
        var lines = 0;
        // Spreads the beginnings over one pause: 500 players in 5 s are about 100 lines a second
        // instead of all at once.
        await Task.Delay(TimeSpan.FromSeconds(chance.NextDouble() * Pause));
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < Seconds; lines++)
        {
            await player.Say(Stopwatch.GetTimestamp().ToString(CultureInfo.InvariantCulture));
            await Task.Delay(TimeSpan.FromSeconds(Pause));
        }

        return lines;
    }

    private static async Task<int> Listen(InventedPlayer player, Delays delays)
    {
        var heard = 0;
        var stream = player.Chat!.ResponseStream;
        try
        {
            while (await stream.MoveNext(CancellationToken.None))
            {
                if (stream.Current.ClientMessage is not { MsgType: (int)GuildChatMsgType.ChatMsgChat } line)
                    continue;

                heard++;
                // Speaker and listener live in one process, so the timestamp in the text fits the
                // clock here.
                delays.Add(Stopwatch.GetElapsedTime(long.Parse(line.Content, CultureInfo.InvariantCulture)).TotalMilliseconds);
            }
        }
        catch (RpcException)
        {
            // he has left
        }

        return heard;
    }

    /// <summary>Has its room from the beginning, so that it does not count as growing memory.</summary>
    private sealed class Delays(int most)
    {
        private readonly double[] all = new double[most];
        private int count;

        /// <summary>
        /// Each caller gets an index of its own from Increment, so listeners on several threads
        /// need no lock. More than the given number of delays would run past the array.
        /// </summary>
        public void Add(double delay) => all[Interlocked.Increment(ref count) - 1] = delay;

        /// <summary>
        /// Sorts just the filled part, in place, and returns a view of it. Call it only when all
        /// listeners have ended.
        /// </summary>
        public Span<double> Sort()
        {
            var heard = all.AsSpan(0, count);
            heard.Sort();
            return heard;
        }
    }
}
