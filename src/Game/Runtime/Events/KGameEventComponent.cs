using Varrowmede.Engine;

namespace Varrowmede.Runtime.Events;

/// <summary>A node's port to the event bus. What listens through it ends with the node.</summary>
public sealed class KGameEventComponent : Component
{
    private readonly List<KEventListener> listeners = [];

    private KEventManager Bus => Host.Service<KEventManager>();

    public static KGameEventComponent Create(Node node) => node.GetOrAdd<KGameEventComponent>();

    public KEventListener Listen<T>(Action<T> callback)
        where T : class, IGameEvent => Keep(Bus.Listen(callback, Node));

    /// <summary>Listens to an event whose data does not matter.</summary>
    public KEventListener Listen<T>(Action callback)
        where T : class, IGameEvent => Listen<T>(_ => callback());

    public KEventListener Listen<T>(Action<T> callback, int priority, int tag = 0)
        where T : KGameEventWithPriority
    {
        var listener = Keep(Bus.Listen(callback, priority, Node));
        listener.Tag = tag;
        return listener;
    }

    /// <summary>Makes T an observable property: every new listener hears its present value at once.</summary>
    public KEventListener DefineProperty<T>(Func<T?> value)
        where T : class, IGameEvent => Keep(Bus.ObserveListen(value, Node));

    /// <summary>Tells all listeners of an observable property its present value.</summary>
    public void NotifyProperty<T>()
        where T : class, IGameEvent => Bus.Send(KGameListenEvent<T>.Create(null));

    public void Send(IGameEvent? sent) => Bus.Send(sent);

    public void Send(Type eventType) => Bus.Send(eventType);

    /// <summary>Sends an event that carries nothing.</summary>
    public void Send<T>()
        where T : class, IGameEvent => Bus.Send<T>();

    public void RemoveListener(KEventListener listener)
    {
        Bus.RemoveListener(listener);
        listeners.Remove(listener);
    }

    public void RemoveListenerWithTag(int tag)
    {
        for (var i = listeners.Count - 1; i >= 0; i--)
        {
            if (listeners[i].Tag == tag)
                RemoveListener(listeners[i]);
        }
    }

    public void ClearListeners()
    {
        foreach (var listener in listeners)
            Bus.RemoveListener(listener);
        listeners.Clear();
    }

    protected override void OnDestroy() => ClearListeners();

    private KEventListener Keep(KEventListener listener)
    {
        if (!Node.ActiveSelf)
            Host.Log.Error("events", "Listen event on an inactive gameobject may cause error.");
        listeners.Add(listener);
        return listener;
    }
}
