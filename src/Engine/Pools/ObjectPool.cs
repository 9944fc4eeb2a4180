/*
 * Lends out objects and takes them back, so that they need not be created anew. Get pops an idle
 * object or constructs one, and Return pushes it onto the stack of its type. The set of idle
 * objects mirrors the stacks to catch one that is returned twice.
 */
namespace Varrowmede.Engine.Pools;

/// <summary>Idle objects by their exact class; the one returned last goes out first.</summary>
public sealed class ObjectPool
{
    private readonly Dictionary<Type, Stack<IPooledObject>> container = [];
    /// <summary>
    /// Compared by reference, since two objects that count as equal may both lie idle.
    /// </summary>
    private readonly HashSet<object> idleObjects = new(ReferenceEqualityComparer.Instance);

    public T Get<T>()
        where T : class, IPooledObject => (T)Get(typeof(T))!;

    /// <summary>An idle or new object of exactly this class; null when it cannot be pooled.</summary>
    public IPooledObject? Get(Type type)
    {
        // With no idle object to pop, the class needs a public parameterless constructor.
        if (container.TryGetValue(type, out var idle) && idle.TryPop(out var item))
            idleObjects.Remove(item);
        else
            item = Activator.CreateInstance(type) as IPooledObject;
        item?.WillReuse();
        return item;
    }

    public void Return(IPooledObject item) => Return(item.GetType(), item);

    public void Return(Type type, IPooledObject item)
    {
        if (!container.TryGetValue(type, out var idle))
            container[type] = idle = new Stack<IPooledObject>();

        item.WillReturn();
        if (idleObjects.Add(item))
            idle.Push(item);
        else
            Host.Current.Log.Error("pool", "return same object multi times");
    }

    public void Destroy()
    {
        // Reaches idle objects only; those still lent out are not tracked and can be returned
        // later.
        foreach (var item in container.Values.SelectMany(idle => idle))
            item.WillDestroy(this);
        container.Clear();
        idleObjects.Clear();
    }

    public void Dump()
    {
        Host.Current.Log.Info("pool", "Pool:");
        foreach (var (type, idle) in container)
            Host.Current.Log.Info("pool", $"[{type}] count:{idle.Count}");
    }
}
