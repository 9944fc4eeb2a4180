namespace Varrowmede.Engine.Pools;

/// <summary>
/// Lends lists for a moment: <c>using var lists = AutoReleaseListPool&lt;int&gt;.Create(); var found = lists.GetList();</c>
/// </summary>
public sealed class AutoReleaseListPool<T> : IPooledObject, IDisposable
{
    private readonly List<List<T>> used = [];

    private static Stack<List<T>> Idle => Host.Current.Service<Stack<List<T>>>();

    public static AutoReleaseListPool<T> Create() => SharedObjectPool.Get<AutoReleaseListPool<T>>();

    /// <summary>An empty list that belongs to the caller until this is disposed.</summary>
    public List<T> GetList()
    {
        if (!Idle.TryPop(out var list))
            list = [];
        list.Clear();
        used.Add(list);
        return list;
    }

    public void WillReuse() { }

    public void Dispose()
    {
        foreach (var list in used)
            Idle.Push(list);
        used.Clear();
        SharedObjectPool.Return(this);
    }
}
