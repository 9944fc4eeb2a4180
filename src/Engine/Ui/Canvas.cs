namespace Varrowmede.Engine.Ui;

/// <summary>
/// Draws its node and all below as one layer. Layers lie on each other by <see cref="SortingOrder"/>, wherever they
/// stand in the tree; switched off, one is neither seen nor touched.
/// </summary>
public sealed class Canvas : Component
{
    /// <summary>The highest lies on top; among equals the later in the tree.</summary>
    public int SortingOrder { get; set; }

    /// <summary>False lets all touches through to the layers below.</summary>
    public bool TakesTouches { get; set; } = true;

    /// <summary>False below a canvas that is switched off.</summary>
    internal bool IsShown
    {
        get
        {
            for (var node = Node; node != null; node = node.Parent)
            {
                if (node.Get<Canvas>() is { Enabled: false })
                    return false;
            }

            return true;
        }
    }

    /// <summary>Orders canvases as they are drawn.</summary>
    internal static int Compare(Canvas a, Canvas b) =>
        a.SortingOrder != b.SortingOrder ? a.SortingOrder.CompareTo(b.SortingOrder) : CompareInTree(a.Node, b.Node);

    protected override void OnEnable() => Host.Display.Add(this);

    protected override void OnDisable() => Host.Display.Remove(this);

    /// <summary>Parents come before their children, siblings in their order.</summary>
    private static int CompareInTree(Node a, Node b)
    {
        var (wayA, wayB) = (WayTo(a), WayTo(b));
        for (var i = 0; i < Math.Min(wayA.Count, wayB.Count); i++)
        {
            if (wayA[i] != wayB[i])
                return wayA[i].SiblingIndex.CompareTo(wayB[i].SiblingIndex);
        }

        return wayA.Count.CompareTo(wayB.Count);
    }

    /// <summary>All nodes from the root down to this one.</summary>
    private static List<Node> WayTo(Node node)
    {
        var way = new List<Node>();
        for (var above = node; above != null; above = above.Parent)
            way.Add(above);
        way.Reverse();
        return way;
    }
}
