using System.Diagnostics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Server;
using Varrowmede.Tools;
using Varrowmede.Util;

namespace Varrowmede;

/// <summary>
/// The command <c>kills</c>: players whose program is killed again and again, at any moment and gladly while a run ends,
/// with a server that answers or doesn't. Each new start has to find everything that the one before had shown.
/// </summary>
internal static class KillsCommand
{
    private const int FirstChapter = 2001;
    private const int Nail = 3001;
    private const int Players = 4;

    /// <summary>So long the bot may take to begin a run, and then to play it before something happens.</summary>
    private const int TicksToPlay = 300;

    private const string Fault = "FAULT ";

    /// <summary>Real time that a life may take.</summary>
    private static readonly TimeSpan LongestLife = TimeSpan.FromMinutes(3);

    /// <summary>Answers whether everybody always found what was his.</summary>
    /// <param name="numbers">How many kills, and the number of the first.</param>
    public static bool Run(int[] numbers, TextWriter output)
    {
        var count = numbers.ElementAtOrDefault(0) is var wanted and > 0 ? wanted : 100;
        var first = numbers.ElementAtOrDefault(1);
        var folder = Directory.CreateTempSubdirectory("kills").FullName;
        var bad = 0;
        var next = first - 1;
        var players = Enumerable.Range(0, Players)
            .Select(player => new Thread(() => PlayOn(Path.Combine(folder, $"{player}")))).ToList();
        players.ForEach(player => player.Start());
        players.ForEach(player => player.Join());
        output.WriteLine($"{count} kills, {bad} went wrong{(bad == 0 ? "" : $": {folder}")}");
        if (bad == 0)
            Directory.Delete(folder, recursive: true);
        return bad == 0;

        void PlayOn(string home)
        {
            for (int seed; (seed = Interlocked.Increment(ref next)) < first + count;)
            {
                var (isFine, report) = StartLife(home, seed);
                if (!isFine)
                    Interlocked.Increment(ref bad);
                lock (output)
                    output.WriteLine($"kill {seed} of {Path.GetFileName(home)}: {report}");
            }
        }
    }

    /// <summary>One life of the program: it tells what it has found, plays, and kills itself.</summary>
    public static bool Live(string home, int seed)
    {
        var random = new Random(seed);
        using var server = new GameServer(new ServerOptions { DataFolder = Path.Combine(home, "server"), Report = Complain });
        using var host = new Host(new HostOptions
        {
            DataFolder = Path.Combine(home, "data"),
            KeyFile = Path.Combine(home, "key"),
            Seed = seed,
        });
        using var scope = host.Enter();
        host.Log.AddSink(entry =>
        {
            if (entry.Level == LogLevel.Error)
                Complain($"{entry.Tag}: {entry.Message}");
        });
        host.SetService(new BuildSettings { GameServer = server.Address, StatisticsServer = server.Address, Lessons = false });
        var line = new CutLine();
        host.SetService(new Connection(line));

        // some don't even get home
        var ticksLeft = random.Next(10) == 0 ? random.Next(100) : int.MaxValue;
        var game = new Node("First").Add<KGameRuntime>();
        while (!KGlobalValues.IsLoggedIn)
            Go(host.Tick);

        var witness = new KillWitness(Path.Combine(home, "witness.jsonl"));
        Console.WriteLine(witness.Examine(out var fault));
        if (fault != null)
            Complain(fault);
        while (!game.IsReady)
            Go(host.Tick);

        var bot = new RunBot();
        var isAnyMoment = random.Next(3) == 0;
        if (isAnyMoment)
            (line.IsBad, ticksLeft) = (random.Next(3) == 0, random.Next(5000));
        for (var ticks = 0; ; ticks++)
        {
            Go(() =>
            {
                bot.Step();
                witness.Note();
            });
            if (ticks == TicksToPlay && KillWitness.FindRun() == null)
                host.Service<KEventManager>().Send(RunBot.BattleOf(FirstChapter));
            if (isAnyMoment || ticks < 2 * TicksToPlay || KillWitness.FindRun() is not { Phase: BattlePhase.FIGHTING or BattlePhase.OPEN } run
                || !game.GetLogic<UserDataSaveLogic>()!.IsSaved)
                continue;

            // the moments in which most is at stake
            isAnyMoment = true;
            (line.IsBad, ticksLeft) = (random.Next(2) == 0, random.Next(500));
            run.BattleGameData.CollectDrops(new GameItem(Currency.GEM, random.Next(20)), new GameItem(Nail, random.Next(5)));
            if (random.Next(3) == 0)
                run.FinishBattle(succ: random.Next(2) == 0);
            else
                run.DestroyBattleObject(run.Player!, DestroyBattleObjectReason.KILLED);
        }

        void Go(Action step)
        {
            step();
            if (ticksLeft-- <= 0)
                Process.GetCurrentProcess().Kill();
        }
    }

    private static void Complain(string fault) => Console.WriteLine(Fault + fault.ReplaceLineEndings(" "));

    private static (bool IsFine, string Report) StartLife(string home, int seed)
    {
        var own = typeof(KillsCommand).Assembly.Location;
        using var life = Process.Start(new ProcessStartInfo("dotnet", [own, "kills", "--live", home, $"{seed}"])
        {
            RedirectStandardOutput = true,
        })!;
        using var patience = new Timer(_ => life.Kill(), null, LongestLife, Timeout.InfiniteTimeSpan);
        var started = Stopwatch.GetTimestamp();
        var report = life.StandardOutput.ReadToEnd().Trim().ReplaceLineEndings(", ");
        life.WaitForExit();
        if (Stopwatch.GetElapsedTime(started) >= LongestLife)
            report += $", {Fault}it had no end";
        return (!report.Contains(Fault, StringComparison.Ordinal), report);
    }

    /// <summary>The way to a server that is away now and then: requests get lost, or their answers.</summary>
    private sealed class CutLine() : DelegatingHandler(new SocketsHttpHandler())
    {
        public volatile bool IsBad;

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
        {
            var luck = IsBad ? Random.Shared.Next(4) : int.MaxValue;
            if (luck == 0)
                throw new HttpRequestException("the line is cut.");
            var answer = await base.SendAsync(request, cancellation);
            return luck == 1 ? throw new HttpRequestException("the answer is lost.") : answer;
        }
    }
}
