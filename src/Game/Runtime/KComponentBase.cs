using Varrowmede.Engine;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Runtime;

/// <summary>Base of the game's views and logic components.</summary>
public abstract class KComponentBase : Component
{
    private KGameEventComponent? eventComp;

    /// <summary>The port through which this component listens and sends.</summary>
    public KGameEventComponent GetEventComp() =>
        eventComp is { IsAlive: true } ? eventComp : eventComp = KGameEventComponent.Create(Node);
}
