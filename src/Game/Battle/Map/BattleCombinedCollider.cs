/*
 * Merges the tiles of one obstacle kind into rectangles and puts a box collider for each on its
 * own node. Build drops the boxes of the last call, lets Combine cover the map's tiles, and turns
 * the rectangles from cells into world units. SetIgnore reaches only the boxes present at that
 * moment, so a rebuild calls for it again.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Map;

/// <summary>All tiles of one kind of obstacle as few boxes on one node.</summary>
public sealed class BattleCombinedCollider : Component
{
    private readonly List<Collider> colliders = [];

    public IReadOnlyList<Collider> Colliders => colliders;

    public void Build(BattleMap map, Obstacles kind)
    {
        foreach (var old in colliders)
            old.Remove();
        colliders.Clear();

        // The offsets below are map positions, so a node standing elsewhere would shift the boxes.
        Node.WorldPosition = Vector3.Zero;
        foreach (var (corner, size) in Combine(map, kind))
        {
            var low = map.PositionOfCoordinate(corner);
            // Both are middles of cells, so half their sum is the middle of the box: corner (2, 3)
            // with size (3, 1) ends at (4, 3) and is centred on (3, 3).
            var high = map.PositionOfCoordinate(corner + size - new Cell(1, 1));
            colliders.Add(Node.Add(new Collider
            {
                Shape = GroundShape.Box(size.X, BattleField.BgLengthToBattle(size.Y)),
                Offset = (low + high) / 2,
            }));
        }
    }

    /// <summary>Lets somebody pass through these obstacles, or stops him again.</summary>
    public void SetIgnore(Collider passer, bool ignore)
    {
        foreach (var collider in colliders)
            collider.Ignore(passer, ignore);
    }

    /// <summary>Covers the tiles of a kind with rectangles: each grows to the right, then up the room.</summary>
    private static List<(Cell Corner, Cell Size)> Combine(BattleMap map, Obstacles kind)
    {
        List<(Cell Corner, Cell Size)> regions = [];
        foreach (var node in map.TileNodes())
        {
            if (!IsFree(node.Cell))
                continue;

            var size = map.GetTileSizeByCoordinate(node.Cell);
            while (IsFree(node.Cell + new Cell(size.X, 0)))
                size += new Cell(1, 0);
            // A row joins only if its whole width is of this kind. IsKind, not IsFree, is asked,
            // so rectangles may overlap.
            while (Enumerable.Range(0, size.X).All(x => IsKind(node.Cell + new Cell(x, size.Y))))
                size += new Cell(0, 1);
            regions.Add((node.Cell, size));
        }

        return regions;

        bool IsKind(Cell cell) => (int)map.GetTile(cell) == (int)kind;

        bool IsFree(Cell cell) => IsKind(cell) && !regions.Exists(region =>
            cell.X >= region.Corner.X && cell.X < region.Corner.X + region.Size.X
            && cell.Y >= region.Corner.Y && cell.Y < region.Corner.Y + region.Size.Y);
    }
}
