using System.Numerics;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// Places the active children of its node at the end of each tick. Switched off it leaves them where they are.
/// </summary>
public abstract class Arrangement : Component
{
    private readonly List<Rect> items = [];

    /// <summary>Free space between two children, across and down.</summary>
    public Vector2 Gap { get; set; }

    /// <summary>Where the children stand when there is more room than they need.</summary>
    public Align Align { get; set; }

    public VerticalAlign VerticalAlign { get; set; }

    /// <summary>Keeps the places of children that are switched off.</summary>
    public bool IncludesInactive { get; set; }

    /// <summary>The room across (0) or down (1) that the children want.</summary>
    internal abstract float Measure(int axis);

    internal abstract void Place(int axis);

    protected override void OnEnable() => Host.Service<Arranger>().Arrangements.Add(this);

    protected override void OnDisable() => Host.Service<Arranger>().Arrangements.Remove(this);

    private protected List<Rect> Items()
    {
        items.Clear();
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if ((child.ActiveSelf || IncludesInactive) && child is { IsAlive: true, Rect: { IsLoose: false } rect })
                items.Add(rect);
        }

        return items;
    }

    /// <summary>Place of the first child, from the left or the top.</summary>
    private protected float Start(int axis, float free) => free * (axis == 0 ? (int)Align : (int)VerticalAlign) / 2;
}

/// <summary>
/// Children one after the other. Across that direction they keep their own anchors; along it, those that are anchored
/// to the whole parent share the room that is left.
/// </summary>
public abstract class Line : Arrangement
{
    private protected abstract int Axis { get; }

    internal override float Measure(int axis)
    {
        var items = Items();
        var (sum, most) = (0f, 0f);
        foreach (var item in items)
        {
            var length = item.Stretches(axis) ? 0 : item.Size[axis];
            (sum, most) = (sum + length, MathF.Max(most, length));
        }

        return axis == Axis ? sum + Gap[axis] * Math.Max(0, items.Count - 1) : most;
    }

    internal override void Place(int axis)
    {
        if (axis != Axis)
            return;

        var free = Node.Rect!.Inner(axis) - Measure(axis);
        var items = Items();
        var stretched = 0;
        foreach (var item in items)
            stretched += item.Stretches(axis) ? 1 : 0;

        var share = stretched > 0 ? MathF.Max(0, free / stretched) : 0;
        var at = Start(axis, stretched > 0 ? 0 : free);
        foreach (var item in items)
        {
            var length = item.Stretches(axis) ? share : item.Size[axis];
            item.PlaceSpan(axis, at, length);
            at += length + Gap[axis];
        }
    }
}

/// <summary>Children side by side, from the left.</summary>
public sealed class Row : Line
{
    private protected override int Axis => 0;
}

/// <summary>Children below each other, from the top.</summary>
public sealed class Column : Line
{
    private protected override int Axis => 1;
}

/// <summary>Rows of equal cells, filled from the upper left.</summary>
public sealed class Grid : Arrangement
{
    public Vector2 Cell { get; set; } = new(100);

    /// <summary>Cells in a row; 0: as many as the width takes.</summary>
    public int Columns { get; set; }

    private int ShownColumns
    {
        get
        {
            var room = Node.Rect!.Inner(0) + Gap.X;
            return Columns > 0 ? Columns : Math.Max(1, (int)(room / (Cell.X + Gap.X) + 0.001f));
        }
    }

    internal override float Measure(int axis)
    {
        var (columns, items) = (ShownColumns, Items().Count);
        var cells = axis == 0 ? Math.Min(columns, items) : (items + columns - 1) / columns;
        return cells == 0 ? 0 : cells * (Cell[axis] + Gap[axis]) - Gap[axis];
    }

    internal override void Place(int axis)
    {
        var start = Start(axis, Node.Rect!.Inner(axis) - Measure(axis));
        var (columns, items) = (ShownColumns, Items());
        for (var i = 0; i < items.Count; i++)
        {
            var index = axis == 0 ? i % columns : i / columns;
            items[i].PlaceSpan(axis, start + index * (Cell[axis] + Gap[axis]), Cell[axis]);
        }
    }
}
