using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Game.Tests;

/// <summary>
/// The whole client without a window, as fast as it goes: <c>using var game = GameFixture.Start();</c> stands on the home
/// screen. Nothing reaches the disk unless a folder is given.
/// </summary>
public sealed class GameFixture : IDisposable
{
    private readonly Host.Scope scope;

    public GameFixture(HostOptions? options = null)
    {
        Host = new Host(options);
        scope = Host.Enter();
        Host.Log.AddSink(Log.Add);
        new Node("First").Add<KGameRuntime>();
    }

    public Host Host { get; }

    /// <summary>Everything that was logged.</summary>
    public List<LogEntry> Log { get; } = [];

    public IEnumerable<string> Errors => Log.Where(entry => entry.Level == LogLevel.Error).Select(entry => entry.Message);

    /// <summary>Runs the start-up to its end.</summary>
    public static GameFixture Start(HostOptions? options = null)
    {
        var game = new GameFixture(options);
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
    }
}
