namespace Varrowmede.Server;

/// <summary>The time that players are told. It is always the machine's: a date that was wrong once must not last.</summary>
internal sealed class ServerClock(TimeProvider machine)
{
    /// <summary>2020 to 2099. A machine that has lost its date is somewhere else, and no game believes that.</summary>
    private const long Earliest = 1_577_836_801, Latest = 4_102_444_799;

    /// <summary>Unix seconds.</summary>
    public long Now => Math.Clamp(machine.GetUtcNow().ToUnixTimeSeconds(), Earliest, Latest);
}
