using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests;

/// <summary>
/// The whole client without a window, as fast as it goes: <c>using var game = GameFixture.Start();</c> stands on the home
/// screen. Nothing reaches the disk unless a folder is given. It has a server of its own unless it is told of one. An
/// error that the game logs fails the test, unless the test has looked at <see cref="Errors"/>.
/// </summary>
public sealed class GameFixture : IDisposable
{
    private readonly Host.Scope scope;
    private readonly GameServer? ownServer;
    private readonly UnseenErrors unseen;

    /// <param name="hasLessons">He sees the opening and is taught. Otherwise he begins at home.</param>
    /// <param name="open">What is open of the parts that players don't see yet.</param>
    public GameFixture(
        HostOptions? options = null, string? serverAddress = null, bool hasLessons = false, OpenParts open = OpenParts.None,
        string chatPassword = "")
    {
        Host = new Host(options);
        scope = Host.Enter();
        Host.Log.AddSink(Log.Add);
        unseen = new UnseenErrors(Host);
        if (serverAddress == null)
            ownServer = new GameServer(new ServerOptions { HasGuilds = open.HasFlag(OpenParts.Guild), Time = new HostTime(Host) });
        var address = serverAddress ?? ownServer!.Address;
        Host.SetService(new BuildSettings
        {
            GameServer = address, StatisticsServer = address, Lessons = hasLessons, Open = open,
            ChatPassword = ownServer?.ChatPassword ?? chatPassword,
        });
        new Node("First").Add<KGameRuntime>();
    }

    public Host Host { get; }

    /// <summary>Everything that was logged.</summary>
    public List<LogEntry> Log { get; } = [];

    public IReadOnlyList<string> Errors
    {
        get
        {
            unseen.Clear();
            return [.. Log.Where(entry => entry.Level == LogLevel.Error).Select(entry => entry.Message)];
        }
    }

    /// <summary>Runs the start-up to its end.</summary>
    public static GameFixture Start(
        HostOptions? options = null, string? serverAddress = null, OpenParts open = OpenParts.None, string chatPassword = "")
    {
        var game = new GameFixture(options, serverAddress, open: open, chatPassword: chatPassword);
        game.TickUntil(() => KGameRuntime.Instance.IsReady);
        return game;
    }

    public void Tick(double seconds = Clock.Step)
    {
        for (var end = Host.Time.Now + seconds - 1e-6; Host.Time.Now < end;)
            Host.Tick();
    }

    /// <summary>Ticks until a condition holds, and fails with the log when that takes too long.</summary>
    public void TickUntil(Func<bool> condition, double seconds = 60)
    {
        for (var end = Host.Time.Now + seconds; !condition();)
        {
            if (Host.Time.Now > end)
                throw new TimeoutException($"Not within {seconds} s.\n{string.Join('\n', Log.TakeLast(20))}");
            Host.Tick();
        }
    }

    public void Dispose()
    {
        Host.Dispose();
        scope.Dispose();
        ownServer?.Dispose();
        unseen.FailIfAny();
    }

    /// <summary>Gives the server the simulated time of its client, so that every run is the same.</summary>
    private sealed class HostTime(Host host) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => host.Time.UtcNow;
    }
}
