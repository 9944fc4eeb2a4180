using Varrowmede.Engine;

namespace Varrowmede.Runtime.Events;

/// <summary>Keeps one idle object of each event class, so that sending leaves no garbage.</summary>
public sealed class KEventObjectPool
{
    private readonly Dictionary<Type, KGameEvent> idle = [];

    public static KEventObjectPool Instance => Host.Current.Service<KEventObjectPool>();

    /// <summary>An event object; fields that nobody fills keep what they held in its last use.</summary>
    public T GetNew<T>()
        where T : KGameEvent, new() => idle.Remove(typeof(T), out var known) ? (T)known : new T();

    public T GetNew<T, TData>(TData data, Action<T, TData> fill)
        where T : KGameEvent, new()
    {
        var made = GetNew<T>();
        fill(made, data);
        return made;
    }

    public KGameEvent GetNew(Type type) =>
        idle.Remove(type, out var known) ? known : (KGameEvent)Activator.CreateInstance(type)!;

    public void Free(KGameEvent used) => idle.TryAdd(used.GetType(), used);

    public void Clear() => idle.Clear();
}
