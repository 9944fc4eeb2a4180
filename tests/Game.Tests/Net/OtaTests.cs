/*
 * Runs the game against a server in the same process and follows the download of one chapter's
 * pack. The constructor copies the assets, marks the chapter as one to be downloaded, packs the
 * copy and serves the packs. Each test calls Start, which puts a new TroubledNetwork between game
 * and server; its Hole decides what becomes of requests for the pack. Games started within one
 * test share the data folder under home, so a later one finds what an earlier one has left. Tests
 * then tick the game until State or the presence of Ground shows the outcome.
 */
using System.Security.Cryptography;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Net;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Tools;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Net;

/// <summary>A copy of the game that fetches its second chapter when it is needed.</summary>
public sealed class OtaTests : IDisposable
{
    private const int Chapter = 2002;
    /// <summary>
    /// Probe for the chapter: it exists in the game's assets only while the chapter's pack is
    /// loaded.
    /// </summary>
    private const string Ground = "terrain/rl_works";

    private readonly string home = Directory.CreateTempSubdirectory("ota").FullName;
    private readonly GameServer server;
    /// <summary>
    /// Replaced by each Start, so what it has sent belongs to the latest game alone.
    /// </summary>
    private TroubledNetwork line = new();

    public OtaTests()
    {
        Copy(AssetStore.FindFolder(), Assets);
        var table = Path.Combine(Assets, "tables/0/chapter.txt");
        var rows = File.ReadAllLines(table).Select(row => row.Split('\t')).ToList();
        // The first row holds the column names. A missing or doubled chapter row makes Single
        // throw, and a missing column gives index -1, which throws too, so a changed table can't
        // go unnoticed.
        rows.Single(row => row[0] == $"{Chapter}")[Array.IndexOf(rows[0], "need_download")] = "1";
        File.WriteAllLines(table, rows.Select(row => string.Join('\t', row)));
        // Has to follow the rewriting of the table, as the packs are made from the edited copy.
        Assert.True(PackCommand.Run(Assets, Packs, TextWriter.Null));
        server = new GameServer(new ServerOptions { ContentFolder = Packs });
    }

    private static OtaState State => OtaManager.Instance.QueryOtaStateByChapterId(Chapter).State;

    private string Assets => Path.Combine(home, "assets");

    private string Packs => Path.Combine(home, "packs");

    private string Pack => Path.Combine(Packs, $"c{Chapter}.zip");

    public void Dispose()
    {
        // The server goes first because it serves files from the folder that is deleted next.
        server.Dispose();
        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void A_chapter_that_was_broken_off_goes_on_where_it_ended_and_is_there_from_then_on()
    {
        // The block closes this game before the second one opens the same data folder.
        using (var game = Start(Trouble.Lost))
        {
            Assert.Equal((OtaState.FAILED, false), (State, game.Host.Assets.Exists(Ground)));

            // half of it came before the line broke
            var half = File.ReadAllBytes(Pack)[..1000];
            // Single also proves that the failed download left exactly one partial file. It now
            // holds the first 1000 bytes of the real pack, so the rest can be joined to it.
            File.WriteAllBytes(Directory.GetFiles(Path.Combine(home, "data", "content"), "*.part").Single(), half);
            line.Hole = null;
            // A folder of the same chapter under another suffix, which must be gone once the
            // chapter has arrived.
            var old = Directory.CreateDirectory(Path.Combine(home, "data", "content", $"c{Chapter}-0"));
            var isThere = false;
            // The callback has to wait for the player's consent: ticking alone leaves isThere
            // false until btnOk is pressed.
            MainOTARequestDialog.Check(Chapter, () => isThere = true);
            game.Tick(0.5);
            Assert.False(isThere);
            OnScreen.Press("btnOk");
            game.TickUntil(() => isThere);
            Assert.Equal((OtaState.OK, true, false), (State, game.Host.Assets.Exists(Ground), Directory.Exists(old.FullName)));
            Assert.All(KTableManager.GetMapRoom().Entries.Where(room => room.ChapterId == Chapter).SelectMany(room => room.Map), map =>
                Assert.True(map == "" || game.Host.Assets.Exists($"maps/{map}"), map));
        }

        // The pack is out of reach again, so an OK state can only come from the disk. The check of
        // the sent requests shows that it wasn't even asked for.
        using var next = Start(Trouble.Lost);
        Assert.Equal((OtaState.OK, true), (State, next.Host.Assets.Exists(Ground)));
        Assert.DoesNotContain(line.Sent, request => request.Path.EndsWith(".zip", StringComparison.Ordinal));
    }

    [Fact]
    public void What_was_changed_on_its_way_is_thrown_away()
    {
        var pack = File.ReadAllBytes(Pack);
        var damaged = pack.ToArray();
        // Flips one bit and keeps the length, so comparing sizes would not reveal the damage.
        damaged[500] ^= 1;
        File.WriteAllBytes(Pack, damaged);
        using var game = Start(Trouble.None);
        Assert.Equal((OtaState.FAILED, false), (State, game.Host.Assets.Exists(Ground)));

        File.WriteAllBytes(Pack, pack);
        // A failed chapter is tried again when it is moved to the front.
        OtaManager.Instance.MoveToFront(Chapter);
        game.TickUntil(() => State == OtaState.OK);
    }

    [Fact]
    public void A_paused_chapter_goes_on_when_somebody_asks_for_it()
    {
        using var game = Start(Trouble.Lost);
        // A slow reply is held back for 200 ms, so Pause finds the download still under way.
        line.Hole = ($"/varrowmede/assets/c{Chapter}.zip", Trouble.Slow);
        OtaManager.Instance.MoveToFront(Chapter);
        OtaManager.Instance.Pause();
        game.Tick(0.1);
        Assert.Equal(OtaState.PENDING, State);

        // what a disk made longer than it was begins anew
        File.WriteAllBytes(Directory.GetFiles(Path.Combine(home, "data", "content"), "*.part").Single(), [.. File.ReadAllBytes(Pack), 0]);
        // The partial file is now the whole pack and one byte more, so there is no remainder to
        // ask for.
        OtaManager.Instance.MoveToFront(Chapter);
        game.TickUntil(() => State == OtaState.OK);
    }

    [Fact]
    public void Whoever_needs_a_pack_holds_it_open()
    {
        using var game = Start(Trouble.Lost);
        line.Hole = null;
        List<Asset?> opened = [];
        // Two requests carry the right hash and one a wrong one, which must be answered with null.
        foreach (var hash in new[] { Hash(), Hash(), "0" })
        {
            AssetLoader.Instance.Download(new AssetRequest(
                "works", $"{server.Address}/varrowmede/assets/c{Chapter}.zip", hash, new FileInfo(Pack).Length, 1, opened.Add));
        }

        game.TickUntil(() => opened.Count == 3);
        Assert.Single(opened, asset => asset == null);
        var works = opened.First(asset => asset != null)!;
        Assert.Contains(Ground, works.GetAllAssetNames());
        // Two requests hold the pack, so the first Unload leaves one holder and the assets stay.
        // The second leaves none, and they disappear.
        AssetLoader.Instance.Unload(works);
        Assert.True(game.Host.Assets.Exists(Ground));
        AssetLoader.Instance.Unload(works);
        Assert.False(game.Host.Assets.Exists(Ground));

        string Hash() => Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(Pack)));
    }

    /// <summary>
    /// Returns a game that is ready and has had another second, in which the chapter's download
    /// meets the given trouble. The network is put in before the first tick, so even the earliest
    /// request passes through it.
    /// </summary>
    private GameFixture Start(Trouble trouble)
    {
        var options = new HostOptions
        {
            AssetFolder = Assets, DataFolder = Path.Combine(home, "data"), KeyFile = Path.Combine(home, "key"),
        };
        var game = new GameFixture(options, server.Address);
        line = new TroubledNetwork();
        line.Hole = ($"/varrowmede/assets/c{Chapter}.zip", trouble);
        game.Host.SetService(new Connection(line));
        game.TickUntil(() => KGameRuntime.Instance.IsReady);
        game.Tick(1);
        return game;
    }

    private static void Copy(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            // File.Copy makes no folders, so the one for tables/0/chapter.txt has to exist first.
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }
}
