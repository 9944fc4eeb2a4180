using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Map;

/// <summary>The numbers of a random map; chances are from 0 to 1.</summary>
public sealed record RandomMapSettings
{
    public float StonePct { get; init; } = 0.45f;

    /// <summary>Smoothing passes.</summary>
    public int ModifyCount { get; init; } = 1;

    /// <summary>Chance that a stone is water.</summary>
    public float WaterPct { get; init; }

    /// <summary>Chance that an open cell has spikes.</summary>
    public float NailPct { get; init; }

    /// <summary>Chance of a monster on an open cell. It falls with each one and rises with each empty cell.</summary>
    public float MonsterCreatePct { get; init; } = 0.02f;

    public float MonsterCreatePctAdd { get; init; } = 0.002f;

    /// <summary>No more monsters once there are more than these.</summary>
    public int MonsterMaxCount { get; init; } = 10;
}

/// <summary>
/// Makes a room at random, as a draft to go on with: a cave with open places before the gates, one connected floor,
/// then water, spikes and places for monsters. The stages may also be run alone on any map.
/// </summary>
public sealed class RandomMap
{
    public const int MinSize = 5;
    public const int MaxSize = 99;

    private const int VirtualMonsterId = 100001;
    private const int MostAttempts = 100;
    private const double TooManyStones = 0.6;
    private const string Tag = "RandomMap";

    private readonly RandomMapSettings settings;
    private readonly SeededRandom random;
    private readonly Action<Cell, BattleObjectCategory> updateTile;
    private readonly HashSet<Cell> doorPoints;
    private readonly HashSet<Cell> doorMonsterPoints;
    private readonly List<Cell> stonePoints;
    private readonly List<Cell> emptyPoints;

    /// <param name="updateTile">Puts a tile where the map has more than single ones; null: the map does it.</param>
    public RandomMap(
        BattleMap map, RandomMapSettings settings, SeededRandom random, Action<Cell, BattleObjectCategory>? updateTile = null)
    {
        Map = map;
        this.settings = settings;
        this.random = random;
        this.updateTile = updateTile ?? ((cell, tile) => map.SetTile(cell, tile));
        stonePoints = [.. AllCells().Where(IsStone)];
        emptyPoints = [.. AllCells().Where(cell => !IsStone(cell))];

        doorPoints = [.. AllCells().Where(cell => GatePlaces.IsNear(map.Size, cell, reach: 1))];
        doorMonsterPoints = [.. AllCells().Where(cell => GatePlaces.IsNear(map.Size, cell, reach: 2))];
    }

    public BattleMap Map { get; }

    /// <summary>A whole new map, or null and an error in the log when the numbers can't give one.</summary>
    public static BattleMap? OnRandomMap(Cell size, RandomMapSettings settings, SeededRandom random)
    {
        if (Begin(size, settings, random) is not { } draft)
            return null;

        if (!draft.RandomCave())
        {
            Host.Current.Log.Error(Tag, $"{MostAttempts} attempts gave more stones than floor");
            return null;
        }

        while (!draft.IsOnePool())
            draft.BreakWall();
        draft.DrawWater();
        draft.DrawNail();
        draft.CreateMonster();
        return draft.Map;
    }

    /// <summary>A new map with nothing but its first stones, for the other stages; null as for a whole one.</summary>
    public static BattleMap? OnRandomStone(Cell size, RandomMapSettings settings, SeededRandom random)
    {
        var draft = Begin(size, settings, random);
        draft?.RandomMapElement();
        return draft?.Map;
    }

    /// <summary>Covers the map with stones by chance; the places before the gates stay open.</summary>
    public void RandomMapElement()
    {
        stonePoints.Clear();
        emptyPoints.Clear();
        foreach (var cell in AllCells())
        {
            var isStone = settings.StonePct > random.NextDouble() && !doorPoints.Contains(cell);
            updateTile(cell, isStone ? BattleObjectCategory.TILE_STONE : BattleObjectCategory.EMPTY);
            (isStone ? stonePoints : emptyPoints).Add(cell);
        }
    }

    /// <summary>Clears lonely stones and fills gaps between many.</summary>
    public void ModrfyStoneToEmpty()
    {
        foreach (var cell in AllCells())
        {
            var stones = cell.Around().Count(near => near != cell && IsStone(near));
            if (IsStone(cell) && stones <= 3)
            {
                ToFloor(cell);
            }
            else if (!IsStone(cell) && stones >= 5 && !doorPoints.Contains(cell))
            {
                updateTile(cell, BattleObjectCategory.TILE_STONE);
                stonePoints.Add(cell);
                emptyPoints.Remove(cell);
            }
        }
    }

    /// <summary>Whether every open cell can be reached from every other.</summary>
    public bool IsOnePool() => emptyPoints.Count == 0 || GetReachablePoint(emptyPoints[0]).Count == emptyPoints.Count;

    public HashSet<Cell> GetReachablePoint(Cell start) => Reachable(Map, start, IsStone);

    /// <summary>Digs the cheapest passage from the first open cell to one that can't be reached from it.</summary>
    public void BreakWall()
    {
        if (IsOnePool())
            return;

        Host.Current.Log.Info(Tag, "开始挖墙");
        var reachable = GetReachablePoint(emptyPoints[0]);
        var target = emptyPoints.Find(cell => !reachable.Contains(cell));
        for (var node = FindPassage(emptyPoints[0], target); node.Pre != null; node = node.Pre)
        {
            if (IsStone(node.Pos))
                ToFloor(node.Pos);
        }

        Host.Current.Log.Info(Tag, "挖通了");
    }

    public void DrawWater()
    {
        Host.Current.Log.Info(Tag, "开始添水");
        foreach (var cell in stonePoints)
        {
            var isWater = random.NextDouble() < settings.WaterPct;
            updateTile(cell, isWater ? BattleObjectCategory.TILE_WATER : BattleObjectCategory.TILE_STONE);
        }
    }

    public void DrawNail()
    {
        Host.Current.Log.Info(Tag, "开始添地刺");
        foreach (var cell in emptyPoints)
        {
            var isNail = random.NextDouble() < settings.NailPct && !doorPoints.Contains(cell);
            updateTile(cell, isNail ? BattleObjectCategory.TILE_NAIL : BattleObjectCategory.EMPTY);
        }
    }

    /// <summary>Puts monsters of a wave on open cells, never side by side and never before a gate.</summary>
    public void CreateMonster(int layer = 0)
    {
        Host.Current.Log.Info(Tag, "开始添怪物");
        List<Cell> placed = [];
        var chance = settings.MonsterCreatePct;
        foreach (var cell in emptyPoints)
        {
            if (doorMonsterPoints.Contains(cell) || Map.GetTile(cell) != BattleObjectCategory.EMPTY)
                continue;

            Map.SetMonster(cell, 0, layer);
            if (placed.Exists(other => other.StepsTo(cell) == 1))
                continue;

            var drawn = random.NextDouble();
            if (placed.Count > settings.MonsterMaxCount)
                continue;

            if (chance > drawn)
            {
                Map.SetMonster(cell, VirtualMonsterId, layer);
                placed.Add(cell);
                chance -= settings.MonsterCreatePctAdd;
            }
            else
            {
                chance += settings.MonsterCreatePctAdd;
            }
        }
    }

    /// <summary>All cells that can be reached from one by straight steps between blocked ones.</summary>
    internal static HashSet<Cell> Reachable(BattleMap map, Cell start, Predicate<Cell> isBlocked)
    {
        HashSet<Cell> reached = [];
        var open = new Queue<Cell>([start]);
        while (open.TryDequeue(out var cell))
        {
            if (!map.InsideMap(cell) || isBlocked(cell) || !reached.Add(cell))
                continue;

            foreach (var near in cell.Neighbours())
                open.Enqueue(near);
        }

        return reached;
    }

    private static RandomMap? Begin(Cell size, RandomMapSettings settings, SeededRandom random)
    {
        if (Complaint(size, settings) is { } complaint)
        {
            Host.Current.Log.Error(Tag, complaint);
            return null;
        }

        var map = new BattleMap();
        map.InitWithSize(size);
        return new RandomMap(map, settings, random);
    }

    private static string? Complaint(Cell size, RandomMapSettings settings)
    {
        if (size.X % 2 == 0)
            return "宽不能是偶数";
        if (size.Y % 2 == 0)
            return "长不能是偶数";
        if (size.X is < MinSize or > MaxSize || size.Y is < MinSize or > MaxSize)
            return $"a map has {MinSize} to {MaxSize} cells a side, not {size}";
        return settings.StonePct > TooManyStones ? "石头概率过高" : null;
    }

    private bool RandomCave()
    {
        for (var attempt = 0; attempt < MostAttempts; attempt++)
        {
            RandomMapElement();
            for (var pass = 0; pass < settings.ModifyCount; pass++)
                ModrfyStoneToEmpty();
            if (stonePoints.Count < emptyPoints.Count)
                return true;
        }

        return false;
    }

    private IEnumerable<Cell> AllCells() =>
        from x in Enumerable.Range(0, Map.Size.X) from y in Enumerable.Range(0, Map.Size.Y) select new Cell(x, y);

    private bool IsStone(Cell cell) =>
        Map.GetTile(cell) is BattleObjectCategory.TILE_STONE or BattleObjectCategory.TILE_WATER;

    private void ToFloor(Cell cell)
    {
        updateTile(cell, BattleObjectCategory.EMPTY);
        stonePoints.Remove(cell);
        emptyPoints.Add(cell);
    }

    /// <summary>The way to a cell on which every stone costs 1 and open floor nothing.</summary>
    private Node FindPassage(Cell start, Cell target)
    {
        var nodes = new Dictionary<Cell, Node> { [start] = new(start, null) };
        var open = new LinkedList<Node>(nodes.Values);
        while (!nodes.ContainsKey(target))
        {
            var node = open.First!.Value;
            open.RemoveFirst();
            foreach (var cell in node.Pos.Neighbours())
            {
                if (nodes.ContainsKey(cell) || !Map.InsideMap(cell))
                    continue;

                nodes[cell] = new Node(cell, node);
                if (IsStone(cell))
                    open.AddLast(nodes[cell]);
                else
                    open.AddFirst(nodes[cell]);
            }
        }

        return nodes[target];
    }

    private sealed record Node(Cell Pos, Node? Pre);
}
