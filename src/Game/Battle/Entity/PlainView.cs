using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Entity;

/// <summary>The view of what has no figure of its own: a trap, a gate, or somebody who only acts from afar.</summary>
public sealed class PlainView(Node root) : IBattleObjectView
{
    public Node Root => root;

    /// <summary>The collider of the node itself, if it has one.</summary>
    public ColliderBridge? Trigger { get; } =
        root.Get<Collider>() == null ? null : root.GetOrAdd<ColliderBridge>();
}
