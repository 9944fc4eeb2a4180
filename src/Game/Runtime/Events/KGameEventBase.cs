namespace Varrowmede.Runtime.Events;

/// <summary>
/// Base of an event that only its own creation functions make. Event objects are used again after each send, so a
/// listener copies what it needs later.
/// </summary>
public abstract class KGameEventBaseNoDefaultCreate<T> : KGameEventWithoutPriority
    where T : KGameEvent, new()
{
    protected static T Create() => KEventObjectPool.Instance.GetNew<T>();

    protected static T Create<TData>(TData data, Action<T, TData> fill) => KEventObjectPool.Instance.GetNew(data, fill);
}

/// <summary>Base of an event that anybody may make, because it carries nothing or its sender fills it.</summary>
public abstract class KGameEventBase<T> : KGameEventBaseNoDefaultCreate<T>
    where T : KGameEvent, new()
{
    public static new T Create() => KEventObjectPool.Instance.GetNew<T>();
}

/// <summary>As <see cref="KGameEventBaseNoDefaultCreate{T}"/>, for listeners with a priority.</summary>
public abstract class KGameEventWithPriorityBaseNoDefaultCreate<T> : KGameEventWithPriority
    where T : KGameEvent, new()
{
    protected static T Create() => KEventObjectPool.Instance.GetNew<T>();

    protected static T Create<TData>(TData data, Action<T, TData> fill) => KEventObjectPool.Instance.GetNew(data, fill);
}

/// <summary>As <see cref="KGameEventBase{T}"/>, for listeners with a priority.</summary>
public abstract class KGameEventWithPriorityBase<T> : KGameEventWithPriorityBaseNoDefaultCreate<T>
    where T : KGameEvent, new()
{
    public static new T Create() => KEventObjectPool.Instance.GetNew<T>();
}
