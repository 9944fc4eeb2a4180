using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>What the ground of a cell looks like.</summary>
public enum FloorKind : byte
{
    Bare,

    /// <summary>Something stands here and throws a shadow.</summary>
    Covered,
    Water,
}

/// <summary>
/// The ground of a room in cells of 1 x 1.1547 units. Column 0 is on the left, row 0 the near one; x = 0 runs through
/// the middle, z = 0 along the near edge.
/// </summary>
public sealed class RoomFloor(RoomTheme theme, int columns, int rows)
{
    /// <summary>Depth of a cell: as drawn it is as high as wide.</summary>
    public const float CellDepth = 1.1547005f;

    private readonly FloorKind[] cells = new FloorKind[columns * rows];

    public RoomTheme Theme => theme;

    public int Columns => columns;

    public int Rows => rows;

    public FloorKind this[int column, int row]
    {
        get => cells[row * columns + column];
        set => cells[row * columns + column] = value;
    }

    /// <summary>The middle of a cell.</summary>
    public Vector3 At(float column, float row) => new(column + 0.5f - columns / 2f, 0, (row + 0.5f) * CellDepth);
}
