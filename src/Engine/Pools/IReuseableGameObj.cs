namespace Varrowmede.Engine.Pools;

/// <summary>A component whose node lives in a <see cref="GameObjPool"/>.</summary>
public interface IReuseableGameObj
{
    Template? Template { get; set; }

    Node SceneObject { get; }

    /// <summary>Game time of the last recycling.</summary>
    float RecycleTime { get; set; }

    /// <summary>The pool hands the node out: it takes its first state.</summary>
    void WillReuse();

    /// <summary>The node goes back to wait.</summary>
    void OnRecycle();
}
