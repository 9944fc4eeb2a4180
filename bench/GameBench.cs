/*
 * Plays a run in a real window against a server in the same process and tells how long each
 * picture took. Run first ticks the host until the runtime is ready, then shows pictures until the
 * rehearsal has ended, and only then hands ShowPicture to RunBot as the way to move the game on.
 * Each call adds one entry to a shared list, which Tell sums up at the end.
 */
using System.Diagnostics;
using Varrowmede.Battle.Screen;
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Bench;

/// <summary>What a player waits for: the home screen, and every picture of a run that a trial player plays in the window.</summary>
internal static class GameBench
{
    private const int Slowest = 20;

    /// <summary>So many follow the run: the gate opens, and the home screen tells what the run has brought.</summary>
    private const int PicturesAtHome = 200;

    /// <summary>What a screen that shows sixty pictures a second allows.</summary>
    private const double Limit = 1000 / 60d;

    /// <summary>
    /// Counted from before the server starts. A start that hangs ends in an exception instead of an
    /// endless loop.
    /// </summary>
    private static readonly TimeSpan LongestStart = TimeSpan.FromMinutes(1);

    public static void Run()
    {
        var clock = Stopwatch.StartNew();
        using var server = new GameServer(new ServerOptions());
        using var host = new Host(new HostOptions { Seed = 1 });
        using var scope = host.Enter();
        host.Log.OnError(entry => Console.WriteLine(entry.Message));
        host.SetService(new BuildSettings { GameServer = server.Address, StatisticsServer = server.Address, Lessons = false });
        using var window = new GameWindow(host, "bench");
        window.Restore();
        var rehearsal = Rehearsal.Begin(window);
        new Node("First").Add<KGameRuntime>();
        while (!KGameRuntime.Instance.IsReady)
        {
            if (clock.Elapsed > LongestStart)
                throw new TimeoutException("the game does not start.");
            host.Tick();
        }

        // The loop above only ticks, so this is the picture that the time from start to home
        // includes.
        window.Frame(Clock.Step);
        var size = host.Display.Pixels;
        Console.WriteLine($"start to home: {clock.Elapsed.TotalSeconds:0.0} s, in a window of {size.X:0} x {size.Y:0}");
        while (rehearsal.IsAlive)
            window.Frame(Clock.Step);
        Console.WriteLine($"until the first run is rehearsed: {clock.Elapsed.TotalSeconds:0.0} s");

        var pictures = new List<(double Time, string Place)>();
        new RunBot(advance: ShowPicture).Play();
        for (var i = 0; i < PicturesAtHome; i++)
            ShowPicture();
        Tell(pictures);
        Console.WriteLine($"memory: {Environment.WorkingSet / 1048576} MB");

        void ShowPicture()
        {
            // The time is taken before DescribePlace runs, because the items of a tuple are
            // evaluated from left to right. So the making of the text is not counted.
            var start = Stopwatch.GetTimestamp();
            window.Frame(Clock.Step);
            pictures.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, DescribePlace()));
        }
    }

    /// <summary>
    /// Asked after the frame, so it names what is on top once the picture is done. A GameDialog
    /// that has no scene yet falls through to its plain name, and without any dialog the text is
    /// empty.
    /// </summary>
    private static string DescribePlace() => KUIManager.Instance.GetTop() switch
    {
        GameDialog { Scene: { } scene } => $"room {scene.BattleGameData.RoomEntry.Id}, {scene.Time:0.0} s",
        var top => $"{top?.DialogName}",
    };

    private static void Tell(List<(double Time, string Place)> pictures)
    {
        // A sorted copy, since the list itself has to stay in the order of play. Of 1000 pictures,
        // index 500 is the middle and index 990 stands for 99 %. The list is not empty here,
        // because the pictures at home are added in any case.
        var times = pictures.Select(picture => picture.Time).Order().ToArray();
        Console.WriteLine(
            $"{times.Length} pictures of a run: {times[times.Length / 2]:0.0} ms in the middle, {times[times.Length * 99 / 100]:0.0} at 99 %, "
            + $"{times.Count(time => time > Limit)} above {Limit:0.0}; the slowest:");
        // Numbered before sorting, so the printed number is the position in the run, counted from
        // 0.
        foreach (var (index, picture) in pictures.Index().OrderByDescending(numbered => numbered.Item.Time).Take(Slowest))
            Console.WriteLine($"  {picture.Time,5:0} ms  picture {index}: {picture.Place}");
    }
}
