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
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede;

/// <summary>One life of a player's program: it tells what it has found, plays, and kills itself.</summary>
internal sealed class DoomedGame(string home, int seed)
{
    /// <summary>Begins each line about something that went wrong.</summary>
    public const string Fault = "FAULT ";

    private const int FirstChapter = 2001;
    private const int Nail = 3001;

    /// <summary>So long the bot may take to begin a run, and then to play it before something happens.</summary>
    private const int TicksToPlay = 300;

    private readonly Random random = new(seed);
    private readonly CutLine line = new();
    private int ticksLeft = int.MaxValue;

    private static UserData Player => UserData.Current;

    /// <summary>Never ends by itself: an answer means that something has failed.</summary>
    public bool Live()
    {
        try
        {
            using var server = new GameServer(new ServerOptions { DataFolder = Path.Combine(home, "server"), Report = Complain });
            using var host = new Host(new HostOptions
            {
                DataFolder = Path.Combine(home, "data"),
                KeyFile = Path.Combine(home, "key"),
                Seed = seed,
            });
            using var scope = host.Enter();
            host.Log.OnError(entry => Complain($"{entry.Tag}: {entry.Message}"));
            host.SetService(new BuildSettings
            {
                GameServer = server.Address, StatisticsServer = server.Address, Lessons = false,
            });
            host.SetService(new Connection(line));
            var witness = Start(host);
            StayAtHome(new HomeErrands(host, server, random, Path.Combine(home, "letters"), step => Live(step, witness)));
            Play(host, witness);
        }
        catch (Exception error)
        {
            Complain($"{error}");
        }

        return false;
    }

    private static void Complain(string fault) => Console.WriteLine(Fault + fault.ReplaceLineEndings(" "));

    /// <summary>Comes home. Some don't even get so far.</summary>
    private KillWitness Start(Host host)
    {
        if (random.Next(10) == 0)
            ticksLeft = random.Next(100);
        var game = new Node("First").Add<KGameRuntime>();
        while (!KGlobalValues.IsLoggedIn)
            Go(host.Tick);

        var witness = new KillWitness(Path.Combine(home, "witness.jsonl"));
        Console.WriteLine(witness.Examine(out var fault));
        if (fault != null)
            Complain(fault);
        while (!game.IsReady)
            Go(host.Tick);
        return witness;
    }

    /// <summary>Most do something there, and half of them don't live to see it done.</summary>
    private void StayAtHome(HomeErrands errands)
    {
        if (errands.Check() is { } fault)
            Complain(fault);
        if (random.Next(5) == 0 || Player.IsBattleOpen(Player.BattleUuid))
            return;

        if (random.Next(2) == 0)
            (line.IsBad, ticksLeft) = (random.Next(3) == 0, random.Next(1000));
        errands.Run(Console.WriteLine);
        (line.IsBad, ticksLeft) = (false, int.MaxValue);
    }

    private void Play(Host host, KillWitness witness)
    {
        var bot = new RunBot();
        var isDoomed = random.Next(3) == 0;
        if (isDoomed)
            (line.IsBad, ticksLeft) = (random.Next(3) == 0, random.Next(5000));
        for (var ticks = 0; ; ticks++)
        {
            Live(bot.Step, witness);
            var run = KillWitness.FindRun();

            // he may come from another page, where nothing leads to a run
            if (ticks % TicksToPlay == 0 && run == null)
                MenuDialog.GetCurrent()?.ToPage(MainPageType.BATTLE);

            // one that is open may still be on its way, or wait for an answer
            if (ticks == TicksToPlay && run == null && !Player.IsBattleOpen(Player.BattleUuid))
                host.Service<KEventManager>().Send(RunBot.BattleOf(FirstChapter));
            if (isDoomed || ticks < 2 * TicksToPlay || run is not { PlayerDead: false, Phase: BattlePhase.FIGHTING or BattlePhase.OPEN }
                || !KGameRuntime.Instance.GetLogic<UserDataSaveLogic>()!.IsSaved)
                continue;

            isDoomed = true;
            (line.IsBad, ticksLeft) = (random.Next(2) == 0, random.Next(500));
            End(run);
        }
    }

    /// <summary>Brings about the moments in which most is at stake.</summary>
    private void End(BattleScene run)
    {
        run.BattleGameData.CollectDrops(new GameItem(Currency.GEM, random.Next(20)), new GameItem(Nail, random.Next(5)));
        if (random.Next(3) > 0)
            run.FinishBattle(succ: random.Next(2) == 0);
        else
            run.DestroyBattleObject(run.Player!, DestroyBattleObjectReason.KILLED);
    }

    private void Live(Action step, KillWitness witness) => Go(() =>
    {
        step();
        if (witness.Note() is { } fault)
            Complain(fault);
    });

    private void Go(Action step)
    {
        step();
        if (ticksLeft-- <= 0)
            Process.GetCurrentProcess().Kill();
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
