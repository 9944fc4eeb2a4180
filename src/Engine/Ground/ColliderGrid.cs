/*
 * Keeps a linked list of colliders for each cell, and searches only the cells along a line to find
 * those near it. Place reads the collider's present outline, so it must run after the collider has
 * followed its node; it does nothing while the covered cells stay the same. The lists share one
 * array of entries joined by index, and freed entries are used again. Find stamps colliders with
 * the number of the lookup, so one that lies in several cells is found once.
 */
using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>
/// Finds colliders by place. The plane is folded onto a fixed number of cells, so it has no end; far things that share
/// a cell cost a look and nothing else.
/// </summary>
internal sealed class ColliderGrid
{
    /// <summary>
    /// Must be a power of two, as IndexOf folds with a bit mask: cells 1 and 65 share a column, and
    /// -1 falls on 63.
    /// </summary>
    private const int Side = 64;
    private const float CellSize = 2;

    private readonly int[] first = new int[Side * Side];
    private Entry[] entries = new Entry[1024];
    private int free;
    /// <summary>
    /// Entry 0 is never handed out, since 0 marks the end of a list.
    /// </summary>
    private int used = 1;
    private int lookup;

    public void Place(Collider collider)
    {
        var cells = CellsOf(collider.Outline.Centre - collider.Reach, collider.Outline.Centre + collider.Reach);
        if (cells == collider.Cells)
            return;

        Remove(collider);
        collider.Cells = cells;
        for (var z = cells.MinZ; z <= cells.MaxZ; z++)
        {
            for (var x = cells.MinX; x <= cells.MaxX; x++)
                Add(collider, ref first[IndexOf(x, z)]);
        }
    }

    public void Remove(Collider collider)
    {
        var cells = collider.Cells;
        collider.Cells = CellRange.None;
        for (var z = cells.MinZ; z <= cells.MaxZ; z++)
        {
            for (var x = cells.MinX; x <= cells.MaxX; x++)
                Remove(collider, ref first[IndexOf(x, z)]);
        }
    }

    /// <summary>Adds each collider once whose upright rectangle comes within reach of a line.</summary>
    public void Find(List<Collider> found, Vector2 from, Vector2 to, Vector2 reach, int layers)
    {
        lookup++;
        var (left, right) = from.X <= to.X ? (from, to) : (to, from);
        var (min, max) = (Vector2.Min(from, to) - reach, Vector2.Max(from, to) + reach);
        for (var x = CellOf(min.X); x <= CellOf(max.X); x++)
        {
            // only the cells beside the part of the line that passes this column
            var start = HeightAt(x * CellSize - reach.X);
            // For a line from (0, 0) to (10, 10) and reach 0.5, column 1 spans 2 to 4. The heights
            // 1.5 and 4.5 widen to 1 and 5, which are cells 0 to 2.
            var end = HeightAt((x + 1) * CellSize + reach.X);
            var low = CellOf(Math.Min(start, end) - reach.Y);
            var high = Math.Min(CellOf(Math.Max(start, end) + reach.Y), low + Side - 1);
            for (var z = low; z <= high; z++)
                Find(found, first[IndexOf(x, z)], min, max, layers);
        }

        // Holds the end heights outside the line. When both ends have the same X, one of the first
        // two cases fits, so the division never meets zero.
        float HeightAt(float x) =>
            x <= left.X ? left.Y
            : x >= right.X ? right.Y
            : left.Y + (right.Y - left.Y) * (x - left.X) / (right.X - left.X);
    }

    private static int IndexOf(int x, int z) => (z & (Side - 1)) * Side + (x & (Side - 1));

    private static int CellOf(float place) => (int)MathF.Floor(place / CellSize);

    private static CellRange CellsOf(Vector2 min, Vector2 max)
    {
        var (x, z) = (CellOf(min.X), CellOf(min.Y));
        // Without the cap, a collider wider than the grid would be put into the same folded cell
        // twice.
        return new CellRange(x, z, Math.Min(CellOf(max.X), x + Side - 1), Math.Min(CellOf(max.Y), z + Side - 1));
    }

    private void Find(List<Collider> found, int entry, Vector2 min, Vector2 max, int layers)
    {
        for (; entry != 0; entry = entries[entry].Next)
        {
            var collider = entries[entry].Collider;
            if (collider.Lookup == lookup || (layers >> collider.Layer & 1) == 0)
                continue;

            collider.Lookup = lookup;
            var low = collider.Outline.Centre - collider.Reach;
            var high = collider.Outline.Centre + collider.Reach;
            // Weeds out far colliders that share a folded cell. The rectangle is the one around
            // the whole line, so a collider found can still lie beside a slanting line.
            if (low.X <= max.X && low.Y <= max.Y && high.X >= min.X && high.Y >= min.Y && collider.IsAlive)
                found.Add(collider);
        }
    }

    private void Add(Collider collider, ref int head)
    {
        var index = free;
        if (index != 0)
            free = entries[index].Next;
        else
            index = used++;
        // The head is a place in first, not in entries, so it stays valid when the array is
        // replaced.
        if (index == entries.Length)
            Array.Resize(ref entries, entries.Length * 2);

        entries[index] = new Entry(collider, head);
        head = index;
    }

    private void Remove(Collider collider, ref int head)
    {
        ref var link = ref head;
        // The collider must be in this list: entry 0 holds none and leads to itself, so the search
        // would not end.
        while (entries[link].Collider != collider)
            link = ref entries[link].Next;

        var index = link;
        link = entries[index].Next;
        entries[index] = new Entry(null!, free);
        free = index;
    }

    private struct Entry(Collider collider, int next)
    {
        public Collider Collider = collider;
        public int Next = next;
    }
}

/// <summary>A block of grid cells, both ends included.</summary>
internal readonly record struct CellRange(int MinX, int MinZ, int MaxX, int MaxZ)
{
    /// <summary>
    /// The ends lie before the starts, so loops over it do nothing, and no placed collider has an
    /// equal range.
    /// </summary>
    public static readonly CellRange None = new(0, 0, -1, -1);
}
