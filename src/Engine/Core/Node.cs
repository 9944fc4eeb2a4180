using System.Numerics;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Engine;

/// <summary>
/// An object of the one tree that holds the scene and the interface: a name, a place, ordered children, components.
/// x points right, y up, z up the room; a positive turn about y carries +z toward +x.
/// </summary>
public sealed class Node
{
    private readonly List<Node> children = [];
    private readonly List<Component> components = [];
    private bool activeSelf = true;

    internal Node(Host host, string name)
    {
        Host = host;
        Name = name;
        Id = host.NextNodeId();
    }

    public Node(string name, Node? parent = null)
        : this(Host.Current, name) => SetParent(parent ?? Host.Root);

    public Host Host { get; }

    /// <summary>Unique in its host and never used again.</summary>
    public int Id { get; }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    public int Layer { get; set; }

    /// <summary>What the node was built from; null when it cannot be built again.</summary>
    public Template? Template { get; internal set; }

    public Node? Parent { get; private set; }

    public IReadOnlyList<Node> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>False as soon as the node or one of its parents is destroyed; it leaves the tree at the end of the tick.</summary>
    public bool IsAlive { get; private set; } = true;

    /// <summary>Whether this node is switched on, whatever its parents are.</summary>
    public bool ActiveSelf => activeSelf;

    /// <summary>Whether this node and all its parents are switched on.</summary>
    public bool IsActive => activeSelf && (Parent?.IsActive ?? true);

    /// <summary>Makes this an interface node and tells its place; null in the scene.</summary>
    public Rect? Rect { get; private set; }

    /// <summary>Place in the parent. For an interface node that of its pivot, from the parent's.</summary>
    public Vector3 Position
    {
        get => Rect == null ? field : new Vector3(Rect.LocalPosition, field.Z);
        set
        {
            field = value;
            if (Rect != null)
                Rect.LocalPosition = new Vector2(value.X, value.Y);
        }
    }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    public Vector3 Scale { get; set; } = Vector3.One;

    public Vector3 WorldPosition
    {
        get => Parent == null ? Position : Parent.ToWorld(Position);
        set => Position = Parent == null ? value : Parent.ToLocal(value);
    }

    public Quaternion WorldRotation
    {
        get => Parent == null ? Rotation : Parent.WorldRotation * Rotation;
        set => Rotation = Parent == null ? value : Quaternion.Inverse(Parent.WorldRotation) * value;
    }

    public Vector3 WorldScale => Parent == null ? Scale : Parent.WorldScale * Scale;

    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent == null)
                return;

            Parent.children.Remove(this);
            Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
        }
    }

    public Vector3 ToWorld(Vector3 local)
    {
        for (var node = this; node != null; node = node.Parent)
            local = Vector3.Transform(local * node.Scale, node.Rotation) + node.Position;
        return local;
    }

    /// <summary>Along an axis scaled to nothing, every place in the world is 0.</summary>
    public Vector3 ToLocal(Vector3 world)
    {
        var way = Vector3.Transform((Parent?.ToLocal(world) ?? world) - Position, Quaternion.Inverse(Rotation));
        return Vector3.ConditionalSelect(Vector3.Equals(Scale, Vector3.Zero), Vector3.Zero, way / Scale);
    }

    public void SetActive(bool active)
    {
        if (activeSelf == active)
            return;

        activeSelf = active;
        RefreshTree();
    }

    /// <summary>Moves the node under another parent, behind its children. Its place in the world or in the parent stays.</summary>
    public void SetParent(Node parent, bool keepWorld = false)
    {
        for (var node = parent; node != null; node = node.Parent)
        {
            if (node == this)
                throw new ArgumentException($"{Name} cannot move below itself.", nameof(parent));
        }

        var (position, rotation) = keepWorld ? (WorldPosition, WorldRotation) : (Position, Rotation);
        Parent?.children.Drop(this);
        Parent = parent;
        parent.children.Add(this);
        if (!parent.IsAlive)
            MarkDead();
        if (keepWorld)
            (WorldPosition, WorldRotation) = (position, rotation);
        RefreshTree();
    }

    public T Add<T>()
        where T : Component, new() => Add(new T());

    public T Add<T>(T component)
        where T : Component
    {
        component.Node = this;
        components.Add(component);
        if (component is Rect rect)
            Rect = rect;
        Host.Components.Refresh(component);
        return component;
    }

    /// <summary>The first component of a type, base class or interface on this node.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
        {
            if (component is T found && !component.IsRemoved)
                return found;
        }

        return null;
    }

    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first component of a type on this node or the nearest parent that has one.</summary>
    public T? FindUp<T>()
        where T : class
    {
        for (var node = this; node != null; node = node.Parent)
        {
            if (node.Get<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>The first component of a type in this tree, parents before children.</summary>
    public T? Find<T>(bool includeInactive = false)
        where T : class => FindAll<T>(includeInactive).FirstOrDefault();

    /// <summary>All components of a type in this tree, parents before children.</summary>
    public List<T> FindAll<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        Collect(this);
        return found;

        void Collect(Node node)
        {
            if (!includeInactive && !node.activeSelf)
                return;

            foreach (var component in node.components)
            {
                if (component is T match && !component.IsRemoved)
                    found.Add(match);
            }

            foreach (var child in node.children)
                Collect(child);
        }
    }

    /// <summary>The first node of that name below this one, depth first.</summary>
    public Node? Find(string name)
    {
        foreach (var child in children)
        {
            if (child.IsAlive && child.Name == name)
                return child;
            if (child.Find(name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Ends this node with everything below it.</summary>
    public void Destroy()
    {
        if (!IsAlive)
            return;

        MarkDead();
        Host.Components.Remove(this);
    }

    public override string ToString() => Parent is { Parent: not null } ? $"{Parent}/{Name}" : Name;

    internal void Forget(Component component) => components.Remove(component);

    internal void Detach() => Parent?.children.Drop(this);

    private void MarkDead()
    {
        IsAlive = false;
        foreach (var child in children)
            child.MarkDead();
    }

    private void RefreshTree()
    {
        // hooks may add or move things, so the lists are walked by index
        for (var i = 0; i < components.Count; i++)
            Host.Components.Refresh(components[i]);
        for (var i = 0; i < children.Count; i++)
            children[i].RefreshTree();
    }
}
