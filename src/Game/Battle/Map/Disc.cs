namespace Varrowmede.Battle.Map;

/// <summary>
/// The cells of a disc, row by row from the near side, each row from the middle to the left and then to the right. It
/// reaches a little over the edge of a grid, so that whoever asks notices the edge.
/// </summary>
public readonly struct Disc(Cell centre, Cell size, int radius)
{
    public Enumerator GetEnumerator() => new(centre, size, radius);

    public struct Enumerator(Cell centre, Cell size, int radius)
    {
        private readonly int lastRow = Math.Min(centre.Y + radius, size.Y + 1);
        private int y = Math.Max(centre.Y - radius, -1);
        private int x = centre.X + 1;
        private bool toTheLeft = centre.X >= -1;

        public (Cell Cell, int DistanceSquared) Current { get; private set; }

        public bool MoveNext()
        {
            for (; y <= lastRow; y++, x = centre.X + 1, toTheLeft = centre.X >= -1)
            {
                if (toTheLeft && (x > centre.X || x >= 0) && Reaches(--x))
                    return true;

                if (toTheLeft)
                    (toTheLeft, x) = (false, centre.X);
                if (++x <= size.X + 1 && Reaches(x))
                    return true;
            }

            return false;
        }

        private bool Reaches(int column)
        {
            var (dx, dy) = (column - centre.X, y - centre.Y);
            var distance = (dx * dx) + (dy * dy);
            Current = (new Cell(column, y), distance);
            return distance <= radius * radius;
        }
    }
}
