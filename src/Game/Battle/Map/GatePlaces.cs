namespace Varrowmede.Battle.Map;

/// <summary>Every room may get a gate in the middle of each side. A level has them only at its near and its far end.</summary>
public static class GatePlaces
{
    /// <summary>The cell at each gate and the one before it.</summary>
    public static IEnumerable<(Cell Middle, Cell Inside)> Middles(Cell size)
    {
        var (x, y) = (size.X / 2, size.Y / 2);
        yield return (new Cell(x, size.Y - 1), new Cell(x, size.Y - 2));
        yield return (new Cell(size.X - 1, y), new Cell(size.X - 2, y));
        yield return (new Cell(x, 0), new Cell(x, 1));
        yield return (new Cell(0, y), new Cell(1, y));
    }

    /// <summary>Whether a cell lies in the square before a gate: 3 x 3 cells for a reach of 1, 5 x 5 for 2.</summary>
    public static bool IsNear(Cell size, Cell cell, int reach, bool hasSides = true)
    {
        var (x, y) = (Math.Abs(cell.X - (size.X / 2)), Math.Abs(cell.Y - (size.Y / 2)));
        var depth = 2 * reach;
        return (x <= reach && Math.Min(cell.Y, size.Y - 1 - cell.Y) <= depth)
            || (hasSides && y <= reach && Math.Min(cell.X, size.X - 1 - cell.X) <= depth);
    }
}
