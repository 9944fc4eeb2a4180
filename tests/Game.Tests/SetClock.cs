namespace Varrowmede.Game.Tests;

/// <summary>A machine's clock that only its test moves, so that nothing depends on how long the test takes.</summary>
public sealed class SetClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = DateTimeOffset.UtcNow;

    public override DateTimeOffset GetUtcNow() => Now;
}
