using System.Diagnostics;
using Varrowmede.Battle.Trial;
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Bench;

/// <summary>What a player waits for: the home screen, and the first room after he has pressed PLAY.</summary>
internal static class GameBench
{
    private const int Pictures = 300;

    public static void Run()
    {
        var clock = Stopwatch.StartNew();
        using var server = new GameServer(new ServerOptions());
        using var host = new Host(new HostOptions { Seed = 1 });
        using var scope = host.Enter();
        host.SetService(new BuildSettings { GameServer = server.Address, StatisticsServer = server.Address, Lessons = false });
        using var window = new GameWindow(host, "bench");
        Rehearsal.Begin();
        new Node("First").Add<KGameRuntime>();
        while (!KGameRuntime.Instance.IsReady)
            host.Tick();
        window.Frame(Clock.Step);
        Console.WriteLine($"start to home: {clock.Elapsed.TotalSeconds:0.0} s");

        for (var i = 0; i < Pictures; i++)
            window.Frame(Clock.Step);
        host.Input.Tap(MenuDialog.GetCurrent()!.Node.FindAll<Button>().Single(button => button.Node.Name == "btnPlay").Node);
        var times = new List<double>();
        for (var i = 0; i < Pictures; i++)
        {
            var start = Stopwatch.GetTimestamp();
            window.Frame(Clock.Step);
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        times.Sort();
        Console.WriteLine(
            $"entering a room: {times[^1]:0} ms the slowest picture, {times[^2]:0} the next, {times.Average():0} on average");
        Console.WriteLine($"memory: {Environment.WorkingSet / 1048576} MB");
    }
}
