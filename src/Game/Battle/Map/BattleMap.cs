using System.Numerics;

namespace Varrowmede.Battle.Map;

/// <summary>
/// One room on a grid of cells: tiles, monsters by wave, saws, chests and gates. Cell (0, 0) is the near left corner;
/// in battle space the room is centred on x = 0 and begins at z = 0.
/// </summary>
/// <param name="empty">The room is cleared already: its monsters are not read.</param>
public sealed partial class BattleMap(bool empty = false)
{
    private readonly List<LayerInfo> layerInfos = [];
    private readonly List<SawChain> saws = [];
    private readonly List<MapChest> chests = [];
    private TileNode[][] tiles = [];

    /// <summary>The sides of a room that have a gate.</summary>
    [Flags]
    public enum GateOrientation
    {
        NONE = 0,
        UP = 2,
        DOWN = 4,
        LEFT = 8,
        RIGHT = 16,
        TRANSPORT = 32,
    }

    public bool AllMonsterIsDied { get; set; } = empty;

    /// <summary>Columns and rows.</summary>
    public Cell Size { get; private set; }

    public Cell Middle => new(Size.X / 2, Size.Y / 2);

    /// <summary>Width and depth in battle units.</summary>
    public Vector2 SizeInUnit => new(Size.X, BattleField.BgLengthToBattle(Size.Y));

    public GateOrientation GateTypes { get; set; }

    public Vector3 PlayerBornPoint { get; set; }

    public Vector3 PlayerFaceDir { get; set; } = Vector3.UnitZ;

    public IReadOnlyList<SawChain> Saws => saws;

    public IReadOnlyList<MapChest> Chests => chests;

    public int MonsterLayerCount => layerInfos.Count;

    /// <summary>Begins an empty map, with one wave that comes at once.</summary>
    public void InitWithSize(Cell size)
    {
        layerInfos.Clear();
        layerInfos.Add(new LayerInfo());
        Size = size;
        PlayerBornPoint = new Vector3(0, 0, 0.5f);
        tiles = new TileNode[Math.Max(size.Y, 0)][];
        for (var y = 0; y < tiles.Length; y++)
        {
            tiles[y] = new TileNode[Math.Max(size.X, 0)];
            for (var x = 0; x < tiles[y].Length; x++)
                tiles[y][x] = new TileNode(new Cell(x, y));
        }

        saws.Clear();
        chests.Clear();
    }

    /// <summary>The middle of a cell in battle space. Parts of cells are allowed.</summary>
    public Vector3 PositionOfCoordinate(float x, float y) =>
        new(x + 0.5f - (SizeInUnit.X / 2), 0, BattleField.BgLengthToBattle(y + 0.5f));

    public Vector3 PositionOfCoordinate(Cell cell) => PositionOfCoordinate(cell.X, cell.Y);

    public Cell CoordinateOfPosition(Vector3 position) => new(
        (int)MathF.Floor(position.X + (SizeInUnit.X / 2)),
        (int)MathF.Floor(BattleField.BattleLengthToBg(position.Z)));

    public bool InsideMap(int x, int y) => x >= 0 && x < Size.X && y >= 0 && y < Size.Y;

    public bool InsideMap(Cell cell) => InsideMap(cell.X, cell.Y);

    public TileNode? GetTileNode(Cell cell) => InsideMap(cell) ? tiles[cell.Y][cell.X] : null;

    public BattleObjectCategory GetTile(Cell cell, BattleObjectCategory outside = BattleObjectCategory.EMPTY) =>
        GetTileNode(cell)?.TileType ?? outside;

    /// <summary>Whether there are spikes, or the rail of a saw.</summary>
    public bool IsTrap(Cell cell) => GetTile(cell) is BattleObjectCategory.TILE_NAIL or BattleObjectCategory.TILE_SAW;

    public Cell GetTileSizeByCoordinate(Cell cell)
    {
        var size = tiles[cell.Y][cell.X].Size;
        return new Cell(Math.Max(1, size.X), Math.Max(1, size.Y));
    }

    public void SetTile(Cell cell, BattleObjectCategory category, int sizeX = 1, int sizeY = 1)
    {
        if (GetTileNode(cell) is not { } node)
            return;

        node.TileType = category;
        node.Size = new Cell(sizeX, sizeY);
    }

    public void SetTileSize(Cell cell, int sizeX, int sizeY)
    {
        if (GetTileNode(cell) is { } node)
            node.Size = new Cell(sizeX, sizeY);
    }

    /// <summary>The monster that a wave puts on a cell, or 0.</summary>
    public int GetMonster(Cell cell, int layer) => GetTileNode(cell)?.GetMonsterType(layer) ?? 0;

    public void SetMonster(Cell cell, int monster, int layer) => GetTileNode(cell)?.SetMonsterType(layer, monster);

    /// <summary>All cells, near row first, each from left to right.</summary>
    public IEnumerable<TileNode> TileNodes() => tiles.SelectMany(row => row);

    /// <summary>In the order in which chance is asked about them: another one would change every run.</summary>
    public IEnumerable<Cell> CellsByColumn()
    {
        for (var x = 0; x < Size.X; x++)
        {
            for (var y = 0; y < Size.Y; y++)
                yield return new Cell(x, y);
        }
    }

    public bool HasMonster() => TileNodes().Any(node => node.HasMonster);

    /// <summary>The monsters of the first wave; the caller knows which of them are bosses.</summary>
    public List<(Cell Cell, int Monster)> GetBossPositions() =>
    [
        .. from node in TileNodes()
           let monster = node.GetMonsterType(0)
           where monster != 0
           select (node.Cell, monster),
    ];

    public int GetMonsterCountByLayer(int layer) => TileNodes().Count(node => node.GetMonsterType(layer) != 0);

    public LayerInfo? GetLayerInfo(int index) => index >= 0 && index < layerInfos.Count ? layerInfos[index] : null;

    public SawChain AddSawChain(Cell cell)
    {
        var chain = new SawChain(cell, cell, cell);
        saws.Add(chain);
        return chain;
    }

    /// <summary>Changes a rail, or takes it away.</summary>
    public void ReplaceSawChain(SawChain old, SawChain? changed)
    {
        var index = saws.IndexOf(old);
        if (changed == null)
            saws.RemoveAt(index);
        else
            saws[index] = changed;
    }

    /// <summary>Puts a chest on a cell, changes the one that stands there or, with id 0, takes it away.</summary>
    public MapChest AddChest(Cell cell, int chestId)
    {
        var chest = chests.Find(known => known.Pos == cell);
        if (chest == null)
            chests.Add(chest = new MapChest());
        if (chestId == 0)
            chests.Remove(chest);
        else
            (chest.Pos, chest.ChestId) = (cell, chestId);
        return chest;
    }

    /// <summary>Monsters of a map that tells of no waves come at once.</summary>
    public void EnsureWave()
    {
        if (layerInfos.Count == 0)
            layerInfos.Add(new LayerInfo());
    }

    /// <summary>Adds an empty wave behind a wave or deletes that wave, and tells which one to look at next.</summary>
    public int AddOrDeleteMonsterLayer(int index, bool isAdd)
    {
        if (!isAdd && layerInfos.Count == 1)
            return 0;

        foreach (var node in TileNodes())
        {
            if (isAdd)
                node.InsertLayer(index + 1);
            else
                node.RemoveLayer(index);
        }

        if (!isAdd)
        {
            layerInfos.RemoveAt(index);

            // only later waves may wait for a timer
            if (index == 0)
                layerInfos[0].SetRefreshType(LayerInfo.RefreshType.NONE);
            return Math.Max(0, index - 1);
        }

        var wave = new LayerInfo();
        wave.SetRefreshType(LayerInfo.RefreshType.TIMER);
        layerInfos.Insert(index + 1, wave);
        return index + 1;
    }
}
