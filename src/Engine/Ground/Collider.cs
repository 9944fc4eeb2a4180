using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>
/// An outline on the ground that others meet. It follows its node in each physics step; layer and tag are the node's.
/// </summary>
public class Collider : Component
{
    private readonly List<Collider> ignored = [];

    public GroundShape Shape
    {
        get;
        set
        {
            field = value;
            PlaceSoon();
        }
    }

    /// <summary>Place of the outline's centre on the node; its height is for the game alone.</summary>
    public Vector3 Offset
    {
        get;
        set
        {
            field = value;
            PlaceSoon();
        }
    }

    /// <summary>A trigger reports contacts and blocks nobody.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>Place in the world's list, or -1 while switched off.</summary>
    internal int Index { get; set; } = -1;

    internal bool IsPresent => Index >= 0 && IsAlive;

    /// <summary>Number of this life. A collider whose node was off in between has another one, like a new collider.</summary>
    internal uint Life { get; set; }

    internal int Layer { get; private set; }

    internal Outline Outline { get; private set; }

    /// <summary>Half the size of the upright rectangle around the outline.</summary>
    internal Vector2 Reach { get; private set; }

    internal CellRange Cells { get; set; } = CellRange.None;

    /// <summary>The last lookup that came across this collider.</summary>
    internal int Lookup { get; set; }

    /// <summary>
    /// Lets two colliders pass through each other, or meet again. Forgotten when one of the nodes is switched off, so
    /// that pooled things start afresh.
    /// </summary>
    public void Ignore(Collider other, bool ignore = true)
    {
        ignored.Remove(other);
        other.ignored.Remove(this);
        if (!ignore)
            return;

        ignored.Add(other);
        other.ignored.Add(this);
    }

    public bool Ignores(Collider other) => ignored.Count > 0 && ignored.Contains(other);

    /// <summary>Takes over where the node stands.</summary>
    internal void Follow()
    {
        var scale = Vector3.Abs(Node.WorldScale);
        var forward = Vector3.Transform(Vector3.UnitZ, Node.WorldRotation).OnGround();
        Layer = Node.Layer;
        Outline = new Outline(
            Node.ToWorld(Offset).OnGround(),
            forward == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(forward),
            Shape.HalfSize * scale.OnGround(),
            Shape.Radius * Math.Max(scale.X, scale.Z));
        Reach = Outline.Reach;
    }

    protected override void OnEnable() => Host.Ground.Add(this);

    protected override void OnDisable()
    {
        Host.Ground.Remove(this);
        if (Node.IsAlive && Node.IsActive)
            return;

        Life = 0;
        foreach (var other in ignored)
            other.ignored.Remove(this);
        ignored.Clear();
    }

    private void PlaceSoon()
    {
        if (Index >= 0)
            Host.Ground.PlaceSoon(this);
    }
}
