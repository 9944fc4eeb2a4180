/*
 * Plays one player's life in rounds and checks that the server loses nothing it confirmed. Live
 * opens a client on a new network, lets a RandomPlayer act under changing troubles, restarts the
 * server now and then, and closes the client. Judge then walks through that round's requests in
 * the order they were sent. The fields carry the count of changes, the records sent and the last
 * confirmed version from round to round. At the end, an undisturbed login fetches the final
 * record, which is compared with the sums of the server's own log.
 */
using System.Globalization;
using Microsoft.Data.Sqlite;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Player;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Net;

/// <summary>Ten thousand changes of one player, while the line is bad and both client and server are killed again and again.</summary>
public sealed class SavingInTroubledTimesTests : IDisposable
{
    private const int Changes = 10_000;

    private static readonly Trouble[] Troubles =
    [
        Trouble.Lost, Trouble.ReplyLost, Trouble.Late, Trouble.ServerError, Trouble.Nonsense, Trouble.Refused,
    ];

    private readonly string folder = Directory.CreateTempSubdirectory("troubled").FullName;
    /// <summary>
    /// The seed is fixed and the generator is shared with the player, so an added draw shifts the
    /// choices after it.
    /// </summary>
    private readonly SeededRandom random = new(7);
    /// <summary>
    /// Holds records parsed from request bodies. A record from a login is another object, so it is
    /// found here by its content.
    /// </summary>
    private readonly HashSet<PBUserData> sent = [];
    private int changes;
    /// <summary>
    /// Version of the newest record that the client knows the server to have; a later login must
    /// not return an older one.
    /// </summary>
    private int confirmed;
    private PBUserData? stored;

    private static UserData Record => UserData.Current;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Server_keeps_what_it_has_confirmed_and_counts_nothing_twice()
    {
        using (var server = new ServerProcess(folder))
        {
            // A round ends only between batches, so the total may go beyond the goal.
            while (changes < Changes)
                Live(server);

            var line = new TroubledNetwork();
            using var last = Open(server, line);
            last.TickUntil(() => KGameRuntime.Instance.IsReady);
            // Must come before the comparison below, since it sets stored to the record of this
            // last login.
            Judge(line);
        }

        // A command counted twice would make its item's sum differ from the stored count. The
        // server has ended by now, so the log no longer grows.
        foreach (var (field, sum) in ReadLog())
            Assert.Equal((field, stored!.StackableItems[field].Count), (field, sum));
    }

    /// <summary>Plays for a while, until the client is killed.</summary>
    private void Live(ServerProcess server)
    {
        var line = new TroubledNetwork();
        using (var game = Open(server, line))
        {
            var player = new RandomPlayer(Record, random);
            // With 4000 changes and a draw of 1200, the round lasts until 5200 or up to 78 more,
            // as a batch has at most 79. A draw of 0 opens the client and closes it at once.
            for (var end = changes + random.Next(2500); changes < end;)
            {
                // About one pass in three is troubled, with each of the six troubles equally
                // likely.
                line.Weather = random.Next(3) == 0 ? Troubles[random.Next(Troubles.Length)] : Trouble.None;
                // An open question is answered before anything else, and nothing is changed while
                // the game waits or isn't ready. Such passes only tick, so the loop goes on until
                // play is possible again.
                if (OnScreen.Question != null)
                    OnScreen.Choose(0);
                else if (KGameRuntime.Instance.IsReady && !OnScreen.IsWaiting)
                    Change(player, times: random.Next(80));

                game.Tick(seconds: random.Next(10) * 0.1);
                if (random.Next(80) == 0)
                    server.KillAndRestart();
            }

            // what the game sends while it closes arrives only when it isn't killed
            line.Weather = random.Next(2) == 0 ? Trouble.None : Trouble.Lost;
            _ = game.Errors;
        }

        // Comes after the client has closed, so that the saves it sends while closing are judged
        // too.
        Judge(line);
    }

    private void Change(RandomPlayer player, int times)
    {
        for (var i = 0; i < times; i++)
        {
            player.Act();
            changes++;
        }

        // Stamps the record with the number of changes it contains: 300 before and a batch of 20
        // give 320. Judge orders records by this number.
        Record.RateVersion = changes;
    }

    private GameFixture Open(ServerProcess server, TroubledNetwork line)
    {
        // Each round uses the same data folder, so a client starts with what the one before it
        // left on the disk.
        var game = new GameFixture(new HostOptions { DataFolder = Path.Combine(folder, "client") }, server.Address);
        game.Host.SetService(new Connection(line));
        return game;
    }

    /// <summary>Compares each record that the server gave back with what it had got and confirmed by then.</summary>
    private void Judge(TroubledNetwork line)
    {
        foreach (var exchange in line.Sent)
        {
            if (exchange.Path == RequestPath.Of<SaveFileRequestV2>())
            {
                var record = KProto.Parse<SaveFileRequestV2>(exchange.Body).Files.Single().Data;
                // Added even without a reply, because the server may have stored a save whose
                // answer was lost.
                sent.Add(record);
                if (exchange.Reply != null && KProto.Parse<SaveFileReplyV2>(exchange.Reply).ErrCode == ErrorCode.Ok)
                    confirmed = record.RateVersion;
            }
            else if (exchange is { Path: "/v2/login/login", Reply: not null }
                && KProto.Parse<LoginReplyV2>(exchange.Reply).File is { } file)
            {
                // With 300 confirmed and 340 made, a version of 320 is fine, while 290 would mean
                // that a confirmed save was lost.
                Assert.InRange(file.Data.RateVersion, confirmed, changes);
                Assert.Contains(file.Data, sent);
                stored = file.Data;
                // What a login has returned counts as confirmed, even if the answer to its save
                // never came.
                confirmed = stored.RateVersion;
            }
        }
    }

    /// <summary>Adds up the server's log by item.</summary>
    private Dictionary<int, int> ReadLog()
    {
        // Without pooling the file is released with the connection, so Dispose can delete the
        // folder.
        using var database = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=False");
        database.Open();
        using var query = database.CreateCommand();
        query.CommandText = "SELECT command FROM commands";
        using var rows = query.ExecuteReader();
        var sums = new Dictionary<int, int>();
        while (rows.Read())
        {
            var command = KProto.Parse<FileCmd>(rows.GetString(0));
            // The item's number is the part of the field between the first dot and the next.
            var item = int.Parse(command.Field.Split('.')[1], CultureInfo.InvariantCulture);
            sums[item] = sums.GetValueOrDefault(item) + int.Parse(command.Value, CultureInfo.InvariantCulture);
        }

        return sums;
    }
}
