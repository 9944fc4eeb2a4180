namespace Varrowmede.Engine;

/// <summary>Game time in ticks, and real time beside it. Slow motion means fewer ticks a second, never shorter ones.</summary>
public sealed class Clock
{
    /// <summary>Length of a tick in seconds.</summary>
    public const float Step = 0.02f;

    private readonly TimeProvider? source;
    private readonly DateTimeOffset epoch;
    private readonly long startStamp;
    private double simulated;

    internal Clock(HostOptions options)
    {
        source = options.RealTime;
        epoch = options.Epoch;
        startStamp = source?.GetTimestamp() ?? 0;
    }

    /// <summary>Number of the running tick; 0 before the first.</summary>
    public long Tick { get; private set; }

    /// <summary>Game seconds since the start.</summary>
    public double Now => Tick * 0.02;

    public float Delta => Step;

    /// <summary>Game seconds for each real second. Never 0: a pause is the game's own affair.</summary>
    public float Scale
    {
        get;
        set => field = Math.Clamp(value, 0.05f, 20f);
    } = 1;

    /// <summary>Real seconds since the start, whatever the scale.</summary>
    public double Real => source?.GetElapsedTime(startStamp).TotalSeconds ?? simulated;

    /// <summary>The device's calendar time. The server's clock is the game's business.</summary>
    public DateTimeOffset UtcNow => source?.GetUtcNow() ?? epoch.AddSeconds(simulated);

    /// <summary>Lets simulated real time pass without ticks, as when the program sleeps.</summary>
    public void Skip(double seconds) => simulated += seconds;

    internal void Advance()
    {
        Tick++;
        simulated += Step / Scale;
    }
}
