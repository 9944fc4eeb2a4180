using System.Globalization;

namespace Varrowmede.Battle.Map;

/// <summary>Cells as map files write them.</summary>
public static class MapExtension
{
    public static string CoordinateKey(Cell cell) => cell.ToString();

    /// <summary>Reads "x,y"; anything else is the first cell.</summary>
    public static Cell IdToCoordinate(string? text)
    {
        var parts = (text ?? "").Split(',');
        return parts.Length == 2 && TryParse(parts[0], out var x) && TryParse(parts[1], out var y)
            ? new Cell(x, y)
            : default;

        static bool TryParse(string part, out int number) =>
            int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
    }
}
