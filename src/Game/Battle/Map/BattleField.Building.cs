/*
 * Turns the tiles of the present map into scenery, trap nodes and colliders. SetupBattleGround
 * leads: it clears what the last room left, makes new terrain, draws tile by tile, then adds
 * blockers, saws and navigation. Subclasses supply the terrain and decide how spikes and saws
 * behave. The models of the traps are kept in two lists so that HideTiles can reach them until the
 * next clearing.
 */
using System.Numerics;
using Varrowmede.Battle.Terrain;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Models;

namespace Varrowmede.Battle.Map;

/// <content>Builds the current room: scenery, walls, obstacles and traps.</content>
public abstract partial class BattleField
{
    private static readonly GroundShape NailShape = GroundShape.Box(0.8f, 0.95f);
    private static readonly GroundShape SawShape = GroundShape.Circle(0.5f);

    private readonly List<ModelView> nails = [];
    private readonly List<ModelView> saws = [];

    /// <summary>Empties the field and builds the room of the present map.</summary>
    public void SetupBattleGround()
    {
        // Clearing needs the old Terrain, so it comes before the new one is assigned; DrawTile in
        // turn draws on the new one.
        ClearGround();
        Terrain = CreateTerrain();
        SetupGateCollider();
        foreach (var cell in Map.CellsByColumn())
            DrawTile(Map.GetTileNode(cell)!);
        RebuildObstacleBlockers();
        foreach (var chain in Map.Saws)
            CreateSaw(chain);
        SetupNavigation();
    }

    /// <summary>Puts all traps away.</summary>
    public void HideTiles()
    {
        foreach (var nail in nails)
            nail.Play("Low");
        foreach (var saw in saws)
            saw.Node.SetActive(false);
    }

    /// <summary>Makes the scenery of the present room below this node.</summary>
    protected abstract BattleTerrain CreateTerrain();

    /// <summary>Turns spikes or a saw into something that hurts the hero.</summary>
    protected abstract void SetupGear(BattleObjectCategory category, Node gear);

    /// <summary>Makes a saw run to and fro between two places, from a third on.</summary>
    protected abstract void SetupSaw(Node saw, Vector3 start, Vector3 end, Vector3 position);

    private void ClearGround()
    {
        nails.Clear();
        saws.Clear();
        Terrain?.Node.Destroy();
        // The children are copied into an array first, so that destroying them can't disturb the
        // list being walked.
        foreach (var left in (Node[])[.. ObstacleParent.Children, .. ThisLvObjectRoot.Children])
            left.Destroy();
    }

    private void DrawTile(TileNode node)
    {
        switch (node.TileType)
        {
            case BattleObjectCategory.TILE_STONE:
                DrawStone(node.Cell, Map.GetTileSizeByCoordinate(node.Cell));
                break;
            case BattleObjectCategory.TILE_WATER:
                Terrain.SetWaterTile(node.Cell);
                break;
            case BattleObjectCategory.TILE_NAIL:
                var nail = AddTrap("nail", ObstacleParent, Map.PositionOfCoordinate(node.Cell), NailShape);
                nail.Tag = TAG_NAIL;
                nails.Add(Terrain.PutNail(nail));
                SetupGear(BattleObjectCategory.TILE_NAIL, nail);
                break;
            case BattleObjectCategory.TILE_SAW:
                // Where rails cross, a cell lies on two chains, and PutRail gets one for each
                // direction. A direction without a chain gives null.
                var chains = Map.Saws.Where(chain => chain.GetChainIndex(node.Cell) >= 0).ToList();
                Terrain.PutRail(node.Cell, chains.FindLast(chain => chain.IsH), chains.FindLast(chain => chain.IsV));
                break;
        }
    }

    private void DrawStone(Cell corner, Cell size)
    {
        // a large stone lies over it already
        if (Terrain.IsCovered(corner))
            return;

        // Without a model for the whole size, the stone falls through to single ones: a size of
        // (2, 3) then puts six.
        if (size != new Cell(1, 1) && Terrain.GetSpecialStoneModel(size) is { } model)
        {
            Terrain.PutSpecialStone(model, corner, size);
            return;
        }

        for (var x = 0; x < size.X; x++)
        {
            for (var y = 0; y < size.Y; y++)
                Terrain.PutStone(corner + new Cell(x, y));
        }
    }

    private void CreateSaw(SawChain chain)
    {
        var saw = AddTrap("saw", ThisLvObjectRoot, Map.PositionOfCoordinate(chain.Point), SawShape);
        saws.Add(Terrain.PutSaw(saw));
        // The chain may run either way, but the two ends need opposite shifts. A horizontal chain
        // from X 5 to X 2 has its begin on the high side, so begin moves by -0.3 and end by 0.4,
        // both inwards.
        var beginIsLow = chain.IsH ? chain.Begin.X <= chain.End.X : chain.Begin.Y <= chain.End.Y;
        var begin = EndOf(chain.Begin, chain.IsH, beginIsLow);
        SetupSaw(saw, begin, EndOf(chain.End, chain.IsH, !beginIsLow), saw.Position);
    }

    /// <summary>Where a saw turns back: near the middle of the rail's last cell.</summary>
    private Vector3 EndOf(Cell cell, bool isH, bool isLow)
    {
        var middle = Map.PositionOfCoordinate(cell);
        // On a vertical rail only the low end is shifted; the high end stays in the middle of its
        // cell.
        return isH
            ? middle + new Vector3(isLow ? 0.4f : -0.3f, 0, 0)
            : middle + new Vector3(0, 0, isLow ? 0.4f : 0);
    }

    /// <summary>
    /// The layer of monster shots meets obstacles and the player's hit layer, but no monster layer.
    /// As a trigger the collider reports a touch without holding anybody up.
    /// </summary>
    private static Node AddTrap(string name, Node parent, Vector3 position, GroundShape shape)
    {
        var node = new Node(name, parent) { Position = position, Layer = LAYER_PROJECTILE_MONSTER };
        node.Add(new Collider { Shape = shape, IsTrigger = true });
        return node;
    }
}
