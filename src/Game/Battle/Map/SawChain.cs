using System.Text.Json.Nodes;

namespace Varrowmede.Battle.Map;

/// <summary>A straight rail with one saw on it.</summary>
/// <param name="Begin">One end.</param>
/// <param name="End">The other end; the same for a rail of one cell.</param>
/// <param name="Point">Where the saw starts.</param>
public sealed record SawChain(Cell Begin, Cell End, Cell Point)
{
    /// <summary>One step from the beginning toward the end.</summary>
    public Cell Direction => new(Math.Sign(End.X - Begin.X), Math.Sign(End.Y - Begin.Y));

    public bool IsH => Begin.Y == End.Y;

    public bool IsV => Begin.X == End.X;

    public static SawChain Load(JsonNode? json, int version)
    {
        return new SawChain(Read(0), Read(1), Read(2));

        Cell Read(int index) => MapJson.Cell(MapJson.Item(json, index), version);
    }

    /// <summary>All cells of a straight rail from one end to the other.</summary>
    public IEnumerable<Cell> Cells()
    {
        var cell = Begin;
        for (var left = Begin.StepsTo(End); left >= 0; left--, cell += Direction)
            yield return cell;
    }

    public JsonArray Save() => [Begin.ToString(), End.ToString(), Point.ToString()];

    /// <summary>Cells from the beginning to a cell of the rail; -1 beside it.</summary>
    public int GetChainIndex(Cell cell)
    {
        if (IsV && cell.X == Begin.X && IsBetween(cell.Y, Begin.Y, End.Y))
            return Math.Abs(cell.Y - Begin.Y);

        return IsH && cell.Y == Begin.Y && IsBetween(cell.X, Begin.X, End.X) ? Math.Abs(cell.X - Begin.X) : -1;
    }

    private static bool IsBetween(int value, int a, int b) => value >= Math.Min(a, b) && value <= Math.Max(a, b);
}
