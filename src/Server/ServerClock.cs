namespace Varrowmede.Server;

/// <summary>The time that players are told. It is always the machine's: a date that was wrong once must not last.</summary>
internal sealed class ServerClock(TimeProvider machine)
{
    /// <summary>Unix seconds.</summary>
    public long Now => machine.GetUtcNow().ToUnixTimeSeconds();
}
