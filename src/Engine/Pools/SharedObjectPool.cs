/*
 * Forwards calls to the object pool of the current host, looked up again on each use, so no pool
 * is kept here.
 */
namespace Varrowmede.Engine.Pools;

/// <summary>The program's one <see cref="ObjectPool"/>.</summary>
public static class SharedObjectPool
{
    private static ObjectPool Pool => Host.Current.Service<ObjectPool>();

    public static T Get<T>()
        where T : class, IPooledObject => Pool.Get<T>();

    /// <summary>
    /// Null is ignored.
    /// </summary>
    public static void Return(IPooledObject? item)
    {
        if (item != null)
            Pool.Return(item);
    }

    public static void Destroy() => Pool.Destroy();

    public static void Dump() => Pool.Dump();
}
