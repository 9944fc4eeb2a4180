using System.Collections.Concurrent;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Sound;
using Varrowmede.Engine.Storage;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Engine;

/// <summary>What a host is given from outside: everything that would make two runs differ.</summary>
public sealed record HostOptions
{
    /// <summary>Folder with the content, read only.</summary>
    public string AssetFolder { get; init; } = AssetStore.FindFolder();

    /// <summary>Folder for preferences, saves and caches. None: they stay in memory, as tests want it.</summary>
    public string? DataFolder { get; init; }

    /// <summary>
    /// File with the key to <see cref="Storage.Secrets"/>, never in the data folder. None: they lie there unlocked.
    /// </summary>
    public string? KeyFile { get; init; }

    public int Seed { get; init; } = 1;

    /// <summary>Source of real time. None: real time advances by one tick a tick, as tests want it.</summary>
    public TimeProvider? RealTime { get; init; }

    /// <summary>Start of simulated real time; unused when <see cref="RealTime"/> is set.</summary>
    public DateTimeOffset Epoch { get; init; } = new(2026, 1, 5, 9, 0, 0, TimeSpan.Zero);
}

/// <summary>
/// One running program with its tree, clocks and services. What the game calls static lives here, so that several
/// games can run in one process; a window adds pictures and sound but no rules.
/// </summary>
public sealed class Host : IDisposable
{
    [ThreadStatic]
    private static Host? current;

    private readonly Dictionary<Type, object> services = [];
    private readonly ConcurrentQueue<Action> posted = new();
    private readonly HostContext context;

    /// <summary>Never disposed: an answer may still come from another thread after the end.</summary>
    private readonly AutoResetEvent arrived = new(false);
    private readonly TouchRouter touches;
    private int pendingWork;
    private int lastNodeId;

    public Host(HostOptions? options = null)
    {
        Options = options ?? new HostOptions();
        context = new HostContext(this);
        Log = new Log();
        Time = new Clock(Options);
        Assets = new AssetStore(Options.AssetFolder);
        Assets.Failed += error => Log.Error("content", error.ToString());
        SceneContent.AddLoaders(Assets);
        InterfaceContent.AddLoaders(Assets);
        Sounds = new SoundPlayer(Assets);
        Files = new FileStore(Options.DataFolder, Log);
        Ground = new GroundWorld(Log);
        Display = new Display(this);
        touches = new TouchRouter(this);
        Components = new ComponentScheduler(this);
        Routines = new RoutineRunner(this);
        Tweens = new TweenRunner(this);
        Root = new Node(this, "Root");
    }

    /// <summary>The host that runs on this thread right now.</summary>
    public static Host Current => current ?? throw new InvalidOperationException("No host runs on this thread.");

    public HostOptions Options { get; }

    public Log Log { get; }

    public Clock Time { get; }

    public AssetStore Assets { get; }

    /// <summary>Preferences, saves and caches.</summary>
    public FileStore Files { get; }

    public GroundWorld Ground { get; }

    public SoundPlayer Sounds { get; }

    public PlayerInput Input { get; } = new();

    /// <summary>The picture that the interface fills.</summary>
    public Display Display { get; }

    public Node Root { get; }

    public bool IsRunning { get; private set; } = true;

    /// <summary>False while the player looks at another window.</summary>
    public bool IsInFront { get; private set; } = true;

    internal ComponentScheduler Components { get; }

    internal RoutineRunner Routines { get; }

    internal TweenRunner Tweens { get; }

    /// <summary>The one instance of a type that belongs to this host, made on first use.</summary>
    public T Service<T>()
        where T : class, new()
    {
        if (services.TryGetValue(typeof(T), out var known))
            return (T)known;

        using (Enter())
        {
            var made = new T();
            services[typeof(T)] = made;
            return made;
        }
    }

    /// <summary>Puts a ready instance in the place of the one that would be made on first use.</summary>
    public void SetService<T>(T service)
        where T : class => services[typeof(T)] = service;

    /// <summary>Makes this the current host until the result is disposed.</summary>
    public Scope Enter()
    {
        var scope = new Scope(current, SynchronizationContext.Current);
        current = this;
        SynchronizationContext.SetSynchronizationContext(context);
        return scope;
    }

    /// <summary>Runs an action at the start of the next tick. May be called from any thread.</summary>
    public void Post(Action action)
    {
        posted.Enqueue(action);
        if (IsRunning)
            arrived.Set();
    }

    /// <summary>
    /// Marks work outside the tick (a request, a file) as under way. Its result always arrives in a later tick, never
    /// inside the call that asked for it. With simulated time that tick waits, so every run is the same.
    /// </summary>
    public async Task<T> Await<T>(Task<T> work)
    {
        Interlocked.Increment(ref pendingWork);
        try
        {
            return await work.ConfigureAwait(
                ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.ForceYielding);
        }
        finally
        {
            Interlocked.Decrement(ref pendingWork);
        }
    }

    /// <summary>Advances the program by one step of <see cref="Clock.Step"/> seconds.</summary>
    public void Tick()
    {
        using var scope = Enter();
        WaitForPendingWork();
        Time.Advance();
        Input.BeginTick();
        Input.IsTyping = Service<TextFocus>().Field != null;
        touches.Run();
        RunPosted();
        Components.RunFixedUpdates();
        Ground.Step();
        Components.RunUpdates();
        Routines.Advance();
        Tweens.Advance();
        Components.RunLateUpdates();
        Display.Refresh();
        Components.RemoveDestroyed();
    }

    /// <summary>Runs what was posted. A tick does it by itself; call it where time stands still.</summary>
    public void RunPosted()
    {
        using var scope = Enter();
        // only what is there now: an action that posts itself again must not hold the tick
        for (var left = posted.Count; left > 0 && posted.TryDequeue(out var action); left--)
            Guard("posted action", action);
    }

    public void Pause()
    {
        IsInFront = false;
        Components.Broadcast(component => component.CallPause());
    }

    public void Resume()
    {
        IsInFront = true;
        Components.Broadcast(component => component.CallResume());
    }

    /// <summary>Asks the program to end after this tick.</summary>
    public void Quit()
    {
        if (!IsRunning)
            return;

        IsRunning = false;
        Components.Broadcast(component => component.CallQuit());
    }

    /// <summary>Runs one piece of foreign code; its failure is logged and never stops the tick.</summary>
    public void Guard(string what, Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Error(what, error);
        }
    }

    public void Dispose()
    {
        using var scope = Enter();
        Quit();
        Root.Destroy();
        Components.RemoveDestroyed();
        foreach (var service in services.Values.OfType<IDisposable>())
            service.Dispose();
        services.Clear();
        Log.Dispose();
    }

    internal int NextNodeId() => ++lastNodeId;

    private void WaitForPendingWork()
    {
        while (Options.RealTime == null && Volatile.Read(ref pendingWork) > 0 && posted.IsEmpty)
            arrived.WaitOne(TimeSpan.FromMilliseconds(20));
    }

    /// <summary>Restores the host that was current before.</summary>
    public readonly struct Scope(Host? previous, SynchronizationContext? previousContext) : IDisposable
    {
        public void Dispose()
        {
            current = previous;
            SynchronizationContext.SetSynchronizationContext(previousContext);
        }
    }

    /// <summary>Brings the rest of an awaited call back into the tick.</summary>
    private sealed class HostContext(Host host) : SynchronizationContext
    {
        public override void Post(SendOrPostCallback callback, object? state) => host.Post(() => callback(state));

        public override SynchronizationContext CreateCopy() => this;
    }
}
