using Varrowmede.Engine;

namespace Varrowmede.Runtime.Events;

/// <summary>One listener's entry on the bus, by which it can be removed.</summary>
public abstract class KEventListener(Node attached)
{
    /// <summary>The owner's own mark, for <see cref="KGameEventComponent.RemoveListenerWithTag"/>.</summary>
    public int Tag { get; set; }

    internal abstract Type EventType { get; }

    /// <summary>It ends with this node.</summary>
    internal Node Attached => attached;

    internal int Priority { get; init; }

    /// <summary>The only object that this one wants to hear of; null: all.</summary>
    internal object? About { get; init; }

    /// <summary>Grows with each listener of an event class.</summary>
    internal int Number { get; set; }

    internal bool IsDeleted { get; set; }

    internal abstract void Call(IGameEvent? sent);

    internal bool ComesBefore(KEventListener other) =>
        Priority == other.Priority ? Number > other.Number : Priority > other.Priority;
}

internal sealed class KEventListener<T>(KEventManager manager, Node attached, Action<T> callback) : KEventListener(attached)
    where T : class, IGameEvent
{
    internal override Type EventType => typeof(T);

    internal override void Call(IGameEvent? sent)
    {
        if (!Attached.IsAlive)
        {
            manager.RemoveListener(this);
            return;
        }

        try
        {
            callback((T)sent!);
        }
        catch (Exception error)
        {
            Attached.Host.Log.Error("events", $"Exception in listener: {typeof(T).Name}");
            Attached.Host.Log.Error("events", error);
        }
    }
}
