namespace Varrowmede.Runtime;

/// <summary>
/// One long-lived concern of the game, such as mail or saving. It is made while the game starts, before anybody is
/// logged in, and must not need the player's record before <see cref="OnGameStart"/>.
/// </summary>
public abstract class KLogicBase : KComponentBase
{
    /// <summary>Runs once, after the login.</summary>
    public virtual void OnGameStart() { }

    /// <summary>The place to subscribe to events.</summary>
    protected virtual void registerEvents() { }

    protected override void OnCreate() => registerEvents();
}
