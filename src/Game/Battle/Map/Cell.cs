using System.Globalization;

namespace Varrowmede.Battle.Map;

/// <summary>A place on a grid: x to the right, y away from the player's side.</summary>
public readonly record struct Cell(int X, int Y)
{
    public static Cell operator +(Cell a, Cell b) => new(a.X + b.X, a.Y + b.Y);

    public static Cell operator -(Cell a, Cell b) => new(a.X - b.X, a.Y - b.Y);

    /// <summary>Steps between two cells when only straight ones are allowed.</summary>
    public int StepsTo(Cell other) => Math.Abs(X - other.X) + Math.Abs(Y - other.Y);

    /// <summary>The cells to the left, to the right, behind and before.</summary>
    public Cell[] Neighbours() => [new(X - 1, Y), new(X + 1, Y), new(X, Y + 1), new(X, Y - 1)];

    /// <summary>The 3 x 3 cells with this one in the middle.</summary>
    public IEnumerable<Cell> Around()
    {
        for (var x = X - 1; x <= X + 1; x++)
        {
            for (var y = Y - 1; y <= Y + 1; y++)
                yield return new Cell(x, y);
        }
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{X},{Y}");
}
