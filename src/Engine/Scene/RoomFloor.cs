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

    /// <summary>How far it is from a place in the room to the wall, along a direction of length 1.</summary>
    public float DistanceToWall(Vector3 from, Vector2 direction)
    {
        var wall = new Vector2(MathF.CopySign(columns / 2f, direction.X), direction.Y > 0 ? rows * CellDepth : 0);
        var way = Vector2.Abs((wall - new Vector2(from.X, from.Z)) / direction);
        return MathF.Min(way.X, way.Y);
    }
}
