using Varrowmede.Engine;

namespace Varrowmede.Runtime.Events;

/// <summary>
/// The one event bus of a game: typed, and synchronous like a call. Components reach it through their node's
/// <see cref="KGameEventComponent"/>, with which their listeners end.
/// </summary>
public sealed class KEventManager
{
    private readonly Dictionary<Type, KEventDispatcher> dispatchers = [];

    /// <summary>Listens for a node. Where the event is an observable property, its present value comes at once.</summary>
    public KEventListener Listen<T>(Action<T> callback, Node attached)
        where T : class, IGameEvent
    {
        var listener = Add(new KEventListener<T>(this, attached, callback));
        Send(KGameListenEvent<T>.Create(listener));
        return listener;
    }

    public KEventListener Listen<T>(Action<T> callback, int priority, Node attached)
        where T : KGameEventWithPriority =>
        Add(new KEventListener<T>(this, attached, callback) { Priority = priority });

    /// <summary>Listens only to the events that are about one object.</summary>
    public KEventListener ListenAbout<T>(object about, Action<T> callback, Node attached, int priority = 0)
        where T : class, IGameEvent, IEventAbout =>
        Add(new KEventListener<T>(this, attached, callback) { Priority = priority, About = about });

    /// <summary>Makes an event class an observable property: whoever listens to it learns the present value first.</summary>
    public KEventListener ObserveListen<T>(Func<T?> value, Node attached)
        where T : class, IGameEvent
    {
        var definer = Add(new KEventListener<KGameListenEvent<T>>(this, attached, Answer));
        if (dispatchers.ContainsKey(typeof(T)))
            definer.Call(new KGameListenEvent<T>());
        return definer;

        void Answer(KGameListenEvent<T> question)
        {
            if (question.listener == null)
                Send(value());
            else if (value() is { } present)
                question.listener.Call(present);
        }
    }

    /// <summary>Calls every listener of the event's class.</summary>
    public void Send(IGameEvent? sent)
    {
        if (sent == null)
            return;

        dispatchers.GetValueOrDefault(sent.GetType())?.Dispatch(sent);
        if (sent is KGameEvent used)
            KEventObjectPool.Instance.Free(used);
    }

    /// <summary>Sends an event that carries nothing: its listeners get null.</summary>
    public void Send<T>()
        where T : class, IGameEvent => Send(typeof(T));

    public void Send(Type eventType) => dispatchers.GetValueOrDefault(eventType)?.Dispatch(null);

    public void RemoveListener(KEventListener listener) =>
        dispatchers.GetValueOrDefault(listener.EventType)?.RemoveListener(listener);

    /// <summary>Forgets all that listens for a node, and whom it wanted to hear of.</summary>
    public void RemoveListenersOf(Node attached)
    {
        foreach (var dispatcher in dispatchers.Values)
            dispatcher.RemoveListenersOf(attached);
    }

    public void RemoveAllListenersForEvent(IGameEvent sent) => dispatchers.GetValueOrDefault(sent.GetType())?.Clear();

    private KEventListener Add(KEventListener listener)
    {
        if (!dispatchers.TryGetValue(listener.EventType, out var dispatcher))
            dispatchers[listener.EventType] = dispatcher = new KEventDispatcher();
        dispatcher.AddListener(listener);
        return listener;
    }
}
