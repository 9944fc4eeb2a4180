using System.Numerics;

namespace Varrowmede.Battle.Map;

/// <summary>What became of a search, with its first and last cell on the walking grid.</summary>
public readonly record struct FindPathResult(bool Succ, Cell From, Cell To);

/// <summary>
/// The walking grid of a room, three cells to a tile's side. It knows who stands where, tells whether there is room
/// for somebody and finds ways that keep off walls and other creatures.
/// </summary>
public sealed partial class BattleNavigateMap
{
    public const int PIECE = 3;

    /// <summary>No body is taken for smaller than this.</summary>
    public const float MinRadius = 0.34333333f;

    private const float HalfCell = 1 / 6f;

    private readonly BattleField battle;
    private readonly BattleMap map;
    private readonly Cell size;
    private readonly Obstacles[] tiles;
    private readonly int[] creaturePositions;

    public BattleNavigateMap(BattleField battle)
    {
        this.battle = battle;
        map = battle.Map;
        size = new Cell(map.Size.X * PIECE, map.Size.Y * PIECE);
        tiles = new Obstacles[size.X * size.Y];
        creaturePositions = new int[tiles.Length];
        navigateNodes = new NavigateNode[tiles.Length];
        for (var i = 0; i < tiles.Length; i++)
            navigateNodes[i] = new NavigateNode(new Cell(i % size.X, i / size.X));
        foreach (var node in navigateNodes)
        {
            var around = NeighborNodeList.Select(offset => node.Position + offset).Where(IsInMap);
            node.Neighbours = [.. around.Select(cell => navigateNodes[IndexOf(cell)])];
        }

        foreach (var node in map.TileNodes())
            AddObstacle(node);
    }

    /// <summary>A length in battle units as whole cells of this grid.</summary>
    public static int ConvertRadius(float range) => (int)MathF.Floor(MathF.Floor(range / HalfCell) * 0.5f);

    public bool IsInMap(Cell cell) => cell.X >= 0 && cell.X < size.X && cell.Y >= 0 && cell.Y < size.Y;

    public Vector3 NavToPosition(Cell cell) => new(
        HalfCell + (cell.X / (float)PIECE) - (map.SizeInUnit.X / 2),
        0,
        BattleField.BgLengthToBattle(HalfCell + (cell.Y / (float)PIECE)));

    public Cell PositionToNav(Vector3 position, bool clamp)
    {
        var x = (int)MathF.Floor((size.X / 2f) + (position.X * PIECE));
        var y = (int)MathF.Floor(BattleField.BattleLengthToBg(position.Z) * PIECE);
        return clamp ? new Cell(Math.Clamp(x, 0, size.X - 1), Math.Clamp(y, 0, size.Y - 1)) : new Cell(x, y);
    }

    /// <summary>Whether the tile under a cell of the grid is none of these obstacles.</summary>
    public bool TilePassable(Cell cell, Obstacles obstacles) => (tiles[IndexOf(cell)] & obstacles) == 0;

    public bool IsValidPosition(Cell cell, Obstacles obstacles) => IsInMap(cell) && TilePassable(cell, obstacles);

    public bool IsValidPosition(Vector3 position, Obstacles obstacles) =>
        IsValidPosition(PositionToNav(position, clamp: false), obstacles);

    /// <summary>Whether a creature may stand at a place, whoever else is there.</summary>
    public bool CanMoveTo(IWalker creature, Vector3 position) =>
        IsValidPosition(position, ObstacleTools.NotMoveTo(creature.MoveType))
        && CanCreate(creature.ModelRadius, position, ObstacleTools.NotPass(creature.MoveType));

    /// <summary>Whether a circle fits between these obstacles.</summary>
    public bool CanCreate(float radius, Vector3 position, Obstacles obstacles)
    {
        foreach (var (cell, _) in Visit(PositionToNav(position, clamp: false), ConvertRadius(radius)))
        {
            if (!IsValidPosition(cell, obstacles))
                return false;
        }

        return IsValidPosition(position, obstacles);
    }

    public Disc Visit(Cell centre, int radius) => new(centre, size, radius);

    /// <summary>Writes down where everybody stands or is going. The player overwrites monsters.</summary>
    public void RefreshOccupancy(IReadOnlyList<IWalker> monsters, IWalker? player)
    {
        Array.Clear(creaturePositions);
        for (var i = 0; i < monsters.Count; i++)
        {
            AddCreaturePosition(monsters[i], monsters[i].Position);
            if (monsters[i].MoveTarget is { } target)
                AddCreaturePosition(monsters[i], target);
        }

        if (player != null)
            AddCreaturePosition(player, player.Position);
    }

    public void AddCreaturePosition(IWalker creature, Vector3 position)
    {
        var middle = PositionToNav(position, clamp: true);
        foreach (var (cell, _) in Visit(middle, ConvertRadius(creature.ModelRadius)))
        {
            if (IsInMap(cell))
                creaturePositions[IndexOf(cell)] = creature.BattleObjectId;
        }
    }

    /// <summary>Blocks all cells that a tile covers.</summary>
    private void AddObstacle(TileNode node)
    {
        var obstacle = ObstacleTools.AsObstacle(node.TileType);
        if (obstacle == Obstacles.NONE)
            return;

        var (corner, tile) = (node.Cell, map.GetTileSizeByCoordinate(node.Cell));
        for (var y = corner.Y * PIECE; y < Math.Min((corner.Y + tile.Y) * PIECE, size.Y); y++)
        {
            for (var x = corner.X * PIECE; x < Math.Min((corner.X + tile.X) * PIECE, size.X); x++)
                tiles[x + (y * size.X)] |= obstacle;
        }
    }

    private int IndexOf(Cell cell) => cell.X + (cell.Y * size.X);

    private bool IsTakenByOther(Cell cell, int owner) =>
        creaturePositions[IndexOf(cell)] is var holder && holder != 0 && holder != owner;
}
