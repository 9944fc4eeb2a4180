namespace Varrowmede.Engine.Pools;

/// <summary>The plain pooled component; subclasses reset their state in its hooks.</summary>
public class ReuseableGameObj : Component, IReuseableGameObj
{
    public virtual Template? Template { get; set; }

    public virtual Node SceneObject => Node;

    public virtual float RecycleTime { get; set; }

    public virtual void WillReuse() { }

    public virtual void OnRecycle() { }
}
