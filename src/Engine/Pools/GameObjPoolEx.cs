namespace Varrowmede.Engine.Pools;

public static class GameObjPoolEx
{
    /// <summary>Makes a pool on a node of its own below a component's node.</summary>
    public static GameObjPool AddObjPool(this Component root, string name) =>
        new Node($"__{name.ToUpperInvariant()}__", root.Node).Add<GameObjPool>();
}
