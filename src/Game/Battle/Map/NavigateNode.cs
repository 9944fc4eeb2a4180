namespace Varrowmede.Battle.Map;

/// <summary>One cell of the walking grid as the current search sees it. Every search uses the same nodes again.</summary>
internal sealed class NavigateNode(Cell position)
{
    private int search;

    public Cell Position => position;

    /// <summary>The cells that one step leads to: straight ones first.</summary>
    public NavigateNode[] Neighbours { get; set; } = [];

    /// <summary>Steps from the start; 0 when not reached yet.</summary>
    public float GCost { get; set; }

    /// <summary>Guessed way to the goal with the penalties of this place; 0 when not known yet.</summary>
    public float HCost { get; set; }

    public float FCost => GCost + HCost;

    public bool Closed { get; set; }

    /// <summary>The body would touch a wall here.</summary>
    public bool Avoid { get; set; }

    /// <summary>Whether the search may end here; null until somebody asks.</summary>
    public bool? InGoal { get; set; }

    public NavigateNode? Parent { get; set; }

    public float Distance(NavigateNode other)
    {
        var way = position - other.Position;
        return MathF.Sqrt((way.X * way.X) + (way.Y * way.Y));
    }

    /// <summary>Forgets what earlier searches wrote.</summary>
    public NavigateNode For(int currentSearch)
    {
        if (search == currentSearch)
            return this;

        search = currentSearch;
        (GCost, HCost, Closed, Avoid, InGoal, Parent) = (0, 0, false, false, null, null);
        return this;
    }

    /// <summary>The cheaper node first; equals never count as equal.</summary>
    public sealed class Comparer : IComparer<NavigateNode>
    {
        public int Compare(NavigateNode? a, NavigateNode? b) => a!.FCost > b!.FCost ? 1 : -1;
    }
}
