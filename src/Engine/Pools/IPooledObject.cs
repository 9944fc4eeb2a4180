namespace Varrowmede.Engine.Pools;

/// <summary>A plain object that an <see cref="ObjectPool"/> hands out again and again.</summary>
public interface IPooledObject
{
    /// <summary>The pool ends while the object lies idle in it.</summary>
    void WillDestroy(ObjectPool pool) { }

    /// <summary>The object is handed out, new or used: it takes its first state.</summary>
    void WillReuse();

    /// <summary>The object is given back: it lets go of what it refers to.</summary>
    void WillReturn() { }
}
