namespace Varrowmede.Server;

/// <summary>The time that players are told. It is always the machine's: a date that was wrong once must not last.</summary>
internal sealed class ServerClock(TimeProvider machine)
{
    /// <summary>2020. A machine that has lost its date is further back, and no game believes that.</summary>
    private const long Earliest = 1_577_836_801;

    /// <summary>Unix seconds.</summary>
    public long Now => Math.Max(Earliest, machine.GetUtcNow().ToUnixTimeSeconds());
}
