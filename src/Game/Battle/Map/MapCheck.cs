/*
 * Judges a map file against the rules for a room that can be cleared and returns the broken ones
 * as ContentError values. Check(file) finds the table rows that use the map, runs the rules once
 * for each distinct room type among them, and guesses the type from the monsters when no room row
 * names the map. Check(file, type) builds one MapCheck, whose fields the rule methods share, and
 * joins what these methods yield in a fixed order. Rooms, levels and monsters are looked up in
 * KTableManager, so the command reloads the tables before it checks.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;

namespace Varrowmede.Battle.Map;

/// <summary>Finds what would make a room impossible to clear, unfair or dull.</summary>
public sealed class MapCheck
{
    private const int WidestRoom = 17;
    private const int DeepestRoom = 21;
    /// <summary>
    /// Counts the rounds of filling in FindDeadEnd, so a blind passage of 3 cells passes and one of
    /// 4 doesn't.
    /// </summary>
    private const int DeepestDeadEnd = 3;
    private const int MiddleRadius = 4;
    private const int MostSpikes = 24;
    private const int MostSaws = 3;
    /// <summary>
    /// With 221 cells, as in a room of 13 x 17, these two limits allow 5 to 33 taken cells: 4 would
    /// be 1.8 percent and 34 would be 15.4.
    /// </summary>
    private const float LeastInTheWay = 0.02f;
    private const float MostInTheWay = 0.15f;

    /// <summary>The shapes that a fight may have: how many come with each wave.</summary>
    private static readonly (int Least, int Most)[][] Shapes =
    [
        [(4, 6), (2, 4)],                               // two waves
        [(10, 12), (3, 5)],                             // a swarm
        [(1, 1), (2, 2), (2, 2)],                       // a big one, whom small ones help
        [(2, 2), (2, 2), (2, 2), (2, 2), (2, 2)],       // a drizzle
        [(1, 1), (4, 5)],                               // an ambush
        [(3, 4), (2, 4), (2, 4)],                       // a gauntlet of three yards
        [(4, 6)],                                       // sleepers, a battery, a helper behind others, or a room that fights
    ];

    private readonly MapFile file;
    private readonly BattleMap map;
    private readonly RoomType type;
    private readonly List<TileNode> cells;

    /// <summary>The hero walks it from one end to the other, as a level.</summary>
    private readonly bool isLevel;

    private MapCheck(MapFile file, RoomType type)
    {
        this.file = file;
        this.type = type;
        map = file.Map;
        cells = [.. map.TileNodes()];
        // A map that room rows use as well counts as a room, because its side gates may then open
        // and have to be checked.
        isLevel = LevelsOn(file.Id).Any() && !RoomsOn(file.Id).Any();
    }

    private bool IsFight => type is RoomType.FIGHT or RoomType.BOSS;

    /// <summary>Everything that is wrong with a room, for each kind of room that is played on it.</summary>
    public static List<ContentError> Check(MapFile file)
    {
        // The list is made once, as both the types and the search for missing monsters below go
        // through it.
        var rows = RoomsOn(file.Id).ToList();
        var types = rows.Select(row => row.RoomType).DefaultIfEmpty(GuessType(file.Map)).Distinct();
        // The last two queries test rows rather than the map: virtual monsters need a row that
        // says which monsters to put in their place.
        return
        [
            .. types.SelectMany(type => Check(file, type)),
            .. from row in rows
               where file.Map.HasVirtualMonster() && (row.Monsters.Count == 0 || row.MonsterWeightGroup == 0)
               select file.Mistake($"room {row.Id} has no monsters to put on this map."),
            .. from row in LevelsOn(file.Id)
               where file.Map.HasVirtualMonster() && row.MonsterDrop == ""
               select file.Mistake($"level {row.Id} has no monsters to put on this map."),
        ];
    }

    /// <summary>Everything that is wrong with a room that is played as one of a kind.</summary>
    public static List<ContentError> Check(MapFile file, RoomType type)
    {
        var check = new MapCheck(file, type);
        return
        [
            .. check.CheckShape(), .. check.CheckFloor(), .. check.CheckTraps(), .. check.CheckMonsters(),
            .. check.CheckWaves(), .. check.CheckKind(),
        ];
    }

    /// <summary>What is wrong with the first faulty rail of a map, or null.</summary>
    public static string? CheckMapValidity(BattleMap map)
    {
        foreach (var saw in map.Saws)
        {
            // The range is tested before the chain, so a rail that leaves the map is told as such
            // even if its saw is off the chain too.
            if (!map.InsideMap(saw.Begin) || !map.InsideMap(saw.End) || !map.InsideMap(saw.Point))
                return "错误，电锯超过地图范围！";
            if (saw.GetChainIndex(saw.Point) < 0)
                return "错误，电锯起始点在槽外！";
        }

        return null;
    }

    private static IEnumerable<KTableMapRoom.Entry> RoomsOn(string map) =>
        KTableManager.GetMapRoom().Entries.Where(row => row.GetAllMaps().Contains(map));

    private static IEnumerable<KTableChapterLevel.Entry> LevelsOn(string map) =>
        KTableManager.GetChapterLevel().Entries.Where(row => row.GetAllMaps().Contains(map));

    private static RoomType GuessType(BattleMap map)
    {
        if (!map.HasMonster())
            return RoomType.PORTAL;

        // An id that the table lacks gives null here and doesn't count as a boss; CheckMonsters
        // reports it later.
        return map.GetBossPositions().Exists(one => KTableManager.GetMonsterByID(one.Monster)?.IsBoss == true)
            ? RoomType.BOSS
            : RoomType.FIGHT;
    }

    private IEnumerable<ContentError> CheckShape()
    {
        if (file.Title.Length == 0)
            yield return file.Mistake("the room needs a title that names its idea.");
        // An odd size has one middle cell, on which GatePlaces puts the gates: a width of 13 gives
        // x = 6, with six cells on either side.
        if (map.Size.X % 2 == 0 || map.Size.Y % 2 == 0 || map.Size.X > WidestRoom || map.Size.Y > DeepestRoom)
        {
            yield return file.Mistake(
                $"width and depth must be odd and at most {WidestRoom} and {DeepestRoom}, not {map.Size}.");
        }
    }

    private IEnumerable<ContentError> CheckFloor()
    {
        foreach (var node in cells)
        {
            // Traps count here like walls, since each tile type but 0 takes the cell, and chests
            // are asked for separately because they are no tiles.
            var isTaken = node.TileType != 0 || map.Chests.Any(chest => chest.Pos == node.Cell);
            if (isTaken && IsNearGate(node.Cell, reach: 1))
                yield return file.Mistake("the 3 x 3 cells before each gate must be free.", node.Cell);
        }

        // The search starts at the cell before the near gate, not in the middle of the room.
        var centre = new Cell(map.Size.X / 2, 1);
        // Only walls stop this search. Spikes and saws don't, so a cell behind a trap still counts
        // as reached.
        var reached = RandomMap.Reachable(map, centre, IsWall);
        if (cells.Find(node => !IsWall(node.Cell) && !reached.Contains(node.Cell)) is { } lost)
            yield return file.Mistake("nobody can walk to this cell.", lost.Cell);

        // This second search steps only on cells whose whole 3 x 3 surroundings are free, which
        // traces the middle of a way 3 cells wide. Cells outside the map are walls for IsWall, so
        // no cell on the edge is wide and the gates are tested by their inner cell.
        var wide = RandomMap.Reachable(map, centre, cell => !IsWide(cell));
        foreach (var gate in GatePlaces.Middles(map.Size))
        {
            // IsNearGate drops the side gates of a level here: its sides are not gates, so no way
            // has to lead there.
            if (!wide.Contains(gate.Inside) && IsNearGate(gate.Middle, reach: 1))
                yield return file.Mistake("no way 3 cells wide and free of traps leads to this gate.", gate.Middle);
        }

        if (FindDeadEnd() is { } deadEnd)
            yield return file.Mistake($"a dead end is deeper than {DeepestDeadEnd} cells.", deadEnd);

        // The cast makes it a division of floats; as whole numbers the share would be 0 in nearly
        // every room.
        var share = cells.Count(node => node.TileType != 0) / (float)cells.Count;
        if (share is < LeastInTheWay or > MostInTheWay)
            yield return file.Mistake($"{share:P0} of the floor is in the way, not {LeastInTheWay:P0} to {MostInTheWay:P0}.");
    }

    private IEnumerable<ContentError> CheckTraps()
    {
        // CheckMapValidity stops at the first faulty rail, so a second one shows up only after the
        // first is mended.
        if (CheckMapValidity(map) is { } mistake)
            yield return file.Mistake(mistake);
        if (map.Saws.Count > MostSaws)
            yield return file.Mistake($"a room has at most {MostSaws} saws, not {map.Saws.Count}.");
        if (cells.Count(node => node.TileType == BattleObjectCategory.TILE_NAIL) is var spikes and > MostSpikes)
            yield return file.Mistake($"a room has at most {MostSpikes} spikes, not {spikes}.");

        foreach (var node in cells)
        {
            // A reach of 2 keeps traps out of the 5 x 5 cells before a gate, wider than the 3 x 3
            // that CheckFloor keeps free of everything.
            if (map.IsTrap(node.Cell) && IsNearGate(node.Cell, reach: 2))
                yield return file.Mistake("a trap lies too near to a gate.", node.Cell);
        }
    }

    private IEnumerable<ContentError> CheckMonsters()
    {
        foreach (var node in cells)
        {
            // The loop goes one layer past the last wave on purpose: with 2 waves, numbered 0 and
            // 1, it also looks at layer 2, where a monster would never be called.
            for (var layer = 0; layer <= map.MonsterLayerCount; layer++)
            {
                var monster = node.GetMonsterType(layer);
                if (monster == 0)
                    continue;

                if (layer == map.MonsterLayerCount)
                    yield return file.Mistake($"the monster {monster} waits for a wave that never comes.", node.Cell);
                if (KTableManager.GetMonsterByID(monster) == null)
                    yield return file.Mistake($"there is no monster {monster}.", node.Cell);
                if (IsWall(node.Cell))
                    yield return file.Mistake("a monster stands in a wall.", node.Cell);
                if (IsNearGate(node.Cell, reach: 2))
                    yield return file.Mistake("a monster stands too near to a gate.", node.Cell);
                // The first wave may stand in the middle, as the hero is still at the gate; in a
                // level he moves on, so the rule doesn't hold there.
                if (layer > 0 && !isLevel && IsInTheMiddle(node.Cell))
                    yield return file.Mistake("a later wave opens in the middle, where the hero fights.", node.Cell);
                // Only monsters of the same layer are compared, so a later wave may open next to
                // the place of an earlier one. Both of a pair are reported, each at its own cell.
                if (node.Cell.Neighbours().Any(near => map.GetMonster(near, layer) != 0))
                    yield return file.Mistake("two monsters stand side by side.", node.Cell);
            }
        }
    }

    /// <summary>A wave without monsters, or one that waits for another rule, would keep the gates shut.</summary>
    private IEnumerable<ContentError> CheckWaves()
    {
        // Whether a room should have monsters at all is for CheckKind to say.
        if (!map.HasMonster())
            yield break;

        if (map.MonsterLayerCount == 0)
            yield return file.Mistake("the room has monsters but no wave.");
        for (var layer = 0; layer < map.MonsterLayerCount; layer++)
        {
            var wave = map.GetLayerInfo(layer)!;
            // Info is in seconds only for a timer; for a trigger line it is a z, so zero and less
            // are refused for timers alone.
            var waitsForNothing = wave is { Refresh: LayerInfo.RefreshType.TIMER, Info: <= 0 };
            // The first wave may begin by NONE or TRIGGER_LINE and later ones by TIMER only, so
            // KILLALL is refused for each wave.
            if (waitsForNothing || !LayerInfo.IsValidRefreshType(layer, wave.Refresh))
                yield return file.Mistake($"wave {layer + 1} can't begin by {wave.Refresh} {wave.Info}.");

        }

        var counts = Enumerable.Range(0, map.MonsterLayerCount).Select(map.GetMonsterCountByLayer).ToList();
        // A boss room may have any number of waves with 1 to 6 monsters each. A fight must match
        // one shape in every wave: 5 and 3 fit the first shape, 7 and 3 fit none. The lengths are
        // compared first because Zip would silently drop the waves that one side has more.
        var hasShape = type == RoomType.BOSS
            ? counts.TrueForAll(count => count is >= 1 and <= 6)
            : Shapes.Any(shape => shape.Length == counts.Count
                && shape.Zip(counts).All(wave => wave.Second >= wave.First.Least && wave.Second <= wave.First.Most));
        if (!hasShape)
            yield return file.Mistake($"no fight has waves of {string.Join(", ", counts)} monsters: see the shapes in MapCheck.");
    }

    private IEnumerable<ContentError> CheckKind()
    {
        // One comparison finds both mistakes, a fight without monsters and a peaceful room with
        // some.
        if (IsFight != map.HasMonster())
            yield return file.Mistake(IsFight ? "a fight needs monsters." : $"a {type} room can't have monsters.");
        if (IsFight && map.Chests.Count > 0)
            yield return file.Mistake("the gates of a fight would wait for this chest too.", map.Chests[0].Pos);

        var centre = map.Middle;
        // The or joins the patterns of the type alone, so the test of the cell holds for all three
        // kinds of room.
        if (type is RoomType.REWARD or RoomType.EVENT or RoomType.PORTAL && !IsWide(centre))
            yield return file.Mistake($"the centre of a {type} room must be open.", centre);

        // a stranger stands in one corner, and who gives tasks in the other
        var stranger = new Cell(3, map.Size.Y - 3);
        // In a room of 13 x 17 this is the cell 3,14. The hero must get round him, so the 3 x 3
        // cells about it must be free, while the giver below only needs a cell that is no wall.
        if (type is RoomType.START or RoomType.EVENT or RoomType.PORTAL && !IsWide(stranger))
            yield return file.Mistake("somebody wants to stand here, and the hero to walk round him.", stranger);
        var giver = new Cell(map.Size.X - 3, map.Size.Y - 3);
        if (type is RoomType.START or RoomType.EVENT && IsWall(giver))
            yield return file.Mistake("somebody wants to stand here.", giver);

        if (type == RoomType.BOSS)
        {
            foreach (var (cell, monster) in map.GetBossPositions())
            {
                // An unknown id gives null, which is not true either, so it is reported here as
                // well.
                if (KTableManager.GetMonsterByID(monster)?.IsBoss != true)
                    yield return file.Mistake("only the boss stands in the first wave of its room.", cell);
                if (!IsWide(cell))
                    yield return file.Mistake("the boss is too wide for its place.", cell);
            }
        }
    }

    private bool IsNearGate(Cell cell, int reach) => GatePlaces.IsNear(map.Size, cell, reach, hasSides: !isLevel);

    private bool IsInTheMiddle(Cell cell)
    {
        var way = cell - map.Middle;
        // Squares are compared to spare the root: 2 and 3 cells away give 13, which is below 16
        // and in the middle; 4 and 0 give 16 and are out.
        return (way.X * way.X) + (way.Y * way.Y) < MiddleRadius * MiddleRadius;
    }

    /// <summary>
    /// The range is tested first, so GetTile is asked only for cells of the map.
    /// </summary>
    private bool IsWall(Cell cell) =>
        !map.InsideMap(cell) || map.GetTile(cell) is BattleObjectCategory.TILE_STONE or BattleObjectCategory.TILE_WATER;

    /// <summary>Whether a cell is the middle of 3 x 3 cells without walls and traps.</summary>
    private bool IsWide(Cell cell) => cell.Around().All(near => !IsWall(near) && !map.IsTrap(near));

    /// <summary>Fills dead ends from their ends, a cell at a time, and answers the first that takes too long.</summary>
    private Cell? FindDeadEnd()
    {
        HashSet<Cell> filled = [];
        for (var depth = 0; ; depth++)
        {
            // A cell with three or more blocked neighbours is the end of a blind passage; a corner
            // of an open room has only two. The ends are all found before any is filled, so one
            // round takes one cell off each passage.
            var ends = cells.FindAll(node => !IsBlocked(node.Cell) && node.Cell.Neighbours().Count(IsBlocked) >= 3);
            if (ends.Count == 0)
                return null;
            // Three rounds have been filled by now, so an end that is left belongs to a passage of
            // at least 4 cells. This also bounds the loop, which has no condition of its own.
            if (depth == DeepestDeadEnd)
                return ends[0].Cell;
            filled.UnionWith(ends.Select(node => node.Cell));
        }

        bool IsBlocked(Cell cell) => IsWall(cell) || filled.Contains(cell);
    }
}
