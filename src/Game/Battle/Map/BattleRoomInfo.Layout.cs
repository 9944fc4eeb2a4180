/*
 * Builds a random floor from a seeded stream and a terrain's numbers. CreateMapRooms draws the
 * room counts, lays a main way from START to the end room, places the remaining rooms around it,
 * then opens extra doors and picks maps. An attempt that runs out of places is dropped, and the
 * next goes on with the same stream. GetNextRooms proposes rooms on free places, which take up no
 * place until AddRoomRange stores them.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Loot;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Map;

/// <content>Lays out a floor. The order of the draws is part of what saved runs rely on.</content>
public sealed partial class BattleRoomInfo
{
    private const int MostAttempts = 100;
    private const int MostRestPasses = 10;

    /// <summary>
    /// Null until the seeded Init runs. The Init for hand-built floors does not set it, so nothing
    /// that draws may follow that one alone.
    /// </summary>
    private SeededRandom rnd = null!;
    private FloorRequest request = new();
    private KTableGameConfigRl.Entry config = null!;
    /// <summary>
    /// What is still to be placed, not what the floor holds. The total stays the sum of the other
    /// three; the first and the last room are in none of them.
    /// </summary>
    private int totalRoomNum;
    private int fightNum;
    private int rewardNum;
    private int eventNum;

    /// <summary>An empty layout for a floor that is built by hand.</summary>
    public void Init(KTableMapTerrain.Entry terrain)
    {
        TerrainEntry = terrain;
        roomInfos.Clear();
    }

    /// <summary>Lays out a floor. False, and no rooms, when its numbers leave no way to do it.</summary>
    public bool Init(SeededRandom stream, KTableMapTerrain.Entry terrain, FloorRequest floor)
    {
        Init(terrain);
        rnd = stream;
        request = floor;
        config = KTableUtil.GameConfigRl;
        return CreateMapRooms(terrain);
    }

    /// <summary>For layouts that begin with a fight: a fight room beside one of these rooms.</summary>
    internal RoomInfo? CreateFirstBattleRoom(List<RoomInfo> rooms)
    {
        // A new room is a FIGHT from its constructor. It is counted below but not stored, so the
        // caller has to pass it to AddRoomRange.
        if (GetNextRooms(rooms, 1) is not [var room])
        {
            LogDeadEnd();
            return null;
        }

        CountDown(RoomType.FIGHT);
        return room;
    }

    /// <summary>For layouts without a main way: the last room, as far from the first one as possible.</summary>
    internal RoomInfo? GenerateBoossOrTransportRoom()
    {
        // Needs a START room on the floor. Rooms with no free place beside them are passed over,
        // as nothing could be built there; among equally far ones the earliest made wins, since
        // the sort is stable. The result is not stored yet.
        var start = GetRoomByType(RoomType.START)!.Coordinate;
        return Rooms.Where(room => room.Coordinate != start)
            .OrderByDescending(room => room.Coordinate.StepsTo(start))
            .FirstOrDefault(room => GetAroundCoordinate(room.Coordinate).Any(IsCoordinateEmpty)) is { } farthest
            ? CreateBossOrPorterRoom(farthest)
            : null;
    }

    /// <summary>Stores rooms and gives the rooms behind their doors a door back.</summary>
    internal void AddRoomRange(List<RoomInfo> rooms)
    {
        foreach (var room in rooms)
        {
            roomInfos[room.Coordinate] = room;
            foreach (var link in room.LinkedRooms)
                GetRoomByCoordinate(link)?.LinkTo(room.Coordinate);
        }
    }

    private bool CreateMapRooms(KTableMapTerrain.Entry terrain)
    {
        for (var attempt = 0; attempt < MostAttempts; attempt++)
        {
            // Rooms of a failed attempt would take places from this one. The stream is not
            // rewound, so the new attempt gets other numbers.
            roomInfos.Clear();
            DrawRoomNumbers(terrain);
            if (fightNum < 1)
                return Fail("地图数据错误", $"map terrain id:{terrain.Id} , 数据出错，无可生成战斗房间!");

            if (!CreateMainPath(terrain) || !CreateRestRooms())
                continue;

            OptimizeLinkedRooms();
            GenerateRoomMapInfo(terrain);
            return true;
        }

        return Fail("地图数据错误", $"map terrain id:{terrain.Id}: no layout holds all its rooms");
    }

    private bool Fail(string key, string text)
    {
        roomInfos.Clear();
        Host.Current.Log.Error(key, text);
        return false;
    }

    /// <summary>
    /// Both ends of each range can come up, hence the + 1. Fights get what is left: a total of 9
    /// with 2 rewards and 3 events leaves 4, while a total of 5 leaves 0, which ends the layout.
    /// </summary>
    private void DrawRoomNumbers(KTableMapTerrain.Entry terrain)
    {
        totalRoomNum = rnd.Next(terrain.MinRandomRoomNum, terrain.MaxRandomRoomNum + 1);
        rewardNum = rnd.Next(terrain.MinRoomRewardNum, terrain.MaxRoomRewardNum + 1);
        eventNum = rnd.Next(terrain.MinRoomTradeNum, terrain.MaxRoomTradeNum + 1);
        fightNum = totalRoomNum - rewardNum - eventNum;
    }

    /// <summary>Sets the first room, the way through the floor and the last room.</summary>
    private bool CreateMainPath(KTableMapTerrain.Entry terrain)
    {
        var room = CreateInitialRoom();
        for (var step = 0; step < terrain.MinStep; step++)
        {
            if (CreateMainPathRoom(room) is not { } next)
                return false;
            room = next;
        }

        // The last room goes in before the remaining ones, which could otherwise take the only
        // free place beside the end of the main way.
        return AddEndRoom(room);
    }

    private RoomInfo CreateInitialRoom()
    {
        var x = rnd.Next(0, MaxRoomSize);
        var y = rnd.Next(0, MaxRoomSize);
        var room = new RoomInfo(RoomType.START, new Cell(x, y));
        if (request.GenerateTaskId != null && rnd.NextDouble() < config.NpcInitProbability)
            room.TaskPoolId = request.GenerateTaskId(rnd);
        AddRoomRange([room]);
        return room;
    }

    private RoomInfo? CreateMainPathRoom(RoomInfo from)
    {
        if (GetNextRooms([from], 1) is not [var room])
            return null;

        // The room stays a FIGHT while fights are left, and only then is a kind drawn: with 3
        // fights and 4 steps, the fourth step gives an event or a reward. For the very last room
        // to place, NULL lifts the ban on repeating the kind before.
        if (fightNum < 1)
            room.Type = GetNextRandomRoomType(totalRoomNum < 2 ? RoomType.NULL : from.Type);
        if (room.Type == RoomType.NULL)
        {
            LogDeadEnd();
            return null;
        }

        if (room.Type == RoomType.EVENT)
            room.StoryNpcId = GetStoryNpc();
        CountDown(room.Type);
        AddRoomRange([room]);
        return room;
    }

    private bool AddEndRoom(RoomInfo from)
    {
        if (CreateBossOrPorterRoom(from) is not { } room)
            return false;

        AddRoomRange([room]);
        return true;
    }

    private RoomInfo? CreateBossOrPorterRoom(RoomInfo from)
    {
        if (GetNextRooms([from], 1) is not [var room])
            return null;

        room.Type = TerrainEntry!.BossLevel == 1 ? RoomType.BOSS : RoomType.PORTAL;
        return room;
    }

    private void LogDeadEnd()
    {
        Host.Current.Log.Error("BattleRoomInfo", "不应该发生的情况，生成room失败1");
        Host.Current.Log.Info("BattleRoomInfo", DumpRoomInfo());
    }

    /// <summary>Places what is left around the main way; every pass grows from the rooms of the one before.</summary>
    private bool CreateRestRooms()
    {
        var growing = Rooms.Where(room => room.Type is RoomType.FIGHT or RoomType.REWARD or RoomType.EVENT).ToList();
        for (var pass = 0; pass < MostRestPasses && totalRoomNum >= 1; pass++)
        {
            // The calls run in this order and each stores its rooms, so later kinds find fewer
            // free places. A pass that places nothing leaves nothing to grow from, and the attempt
            // fails with rooms left over.
            List<RoomInfo> placed =
            [
                .. Place(RoomType.EVENT, growing.FindAll(room => room.Type != RoomType.EVENT), eventNum),
                .. Place(RoomType.REWARD, growing.FindAll(room => room.Type != RoomType.REWARD), rewardNum),
                .. Place(RoomType.FIGHT, growing, fightNum),
            ];
            growing = placed;
        }

        return totalRoomNum < 1;
    }

    private List<RoomInfo> Place(RoomType type, List<RoomInfo> around, int count)
    {
        var rooms = GetNextRooms(around, count);
        foreach (var room in rooms)
        {
            room.Type = type;
            CountDown(type);
        }

        AddRoomRange(rooms);
        return rooms;
    }

    /// <summary>Opens more doors between neighbours of different kinds, so that a floor has more than one way.</summary>
    private void OptimizeLinkedRooms()
    {
        HashSet<Cell> visited = [];
        foreach (var room in Rooms)
        {
            // A pair of neighbours is looked at once at most, from the room made earlier. START is
            // made first, so it is already visited when others look and gains no door here.
            visited.Add(room.Coordinate);
            if (room.Type is RoomType.START or RoomType.PORTAL or RoomType.BOSS)
                continue;

            foreach (var cell in GetAroundCoordinate(room.Coordinate))
            {
                if (visited.Contains(cell) || GetRoomByCoordinate(cell) is not { } neighbour)
                    continue;

                // The number is drawn before the kinds are compared, so pairs of one kind use one
                // up too; swapping the tests would change what a seed gives.
                if (config.RoadCompletionRate > rnd.NextDouble() && neighbour.Type != room.Type)
                {
                    room.LinkTo(cell);
                    neighbour.LinkTo(room.Coordinate);
                }
            }
        }
    }

    /// <summary>Chooses what each room holds and the map it is played on.</summary>
    private void GenerateRoomMapInfo(KTableMapTerrain.Entry terrain)
    {
        var (firstEvent, firstReward) = (GetRoomByType(RoomType.EVENT), GetRoomByType(RoomType.REWARD));
        foreach (var room in Rooms)
        {
            var rows = KTableManager.GetMapRoom().Entries
                .Where(row => row.RoomType == room.Type && row.TerrainId == terrain.Id).ToList();
            // Without a fitting row the room stays on the floor with MapRoomId 0 and an empty
            // MapPath, and nothing is drawn for it.
            if (rows.Count == 0)
            {
                Host.Current.Log.Error("房间配置错误", $"room of type {room.Type} and terrain {terrain.Id} count is 0.");
                continue;
            }

            var row = rows[rnd.Next(0, rows.Count)];
            room.MapRoomId = row.Id;
            if (room == firstEvent && request.FirstEventRoom != 0)
                room.MapRoomId = request.FirstEventRoom;
            else if (room == firstReward && request.FirstRewardRoom != 0)
                room.MapRoomId = request.FirstRewardRoom;

            var maps = row.GetMaps(request.ChapterPassed);
            if (maps.Count > 0)
            {
                var weights = row.GetWeights(maps.Count, request.ChapterPassed);
                room.MapPath = maps[GameUtils.RandomIndexByWeight(weights, rnd)];
            }
        }
    }

    /// <summary>No reward follows a reward and no event an event. NULL when nothing is left to place.</summary>
    private RoomType GetNextRandomRoomType(RoomType linked)
    {
        var events = linked == RoomType.EVENT ? 0 : eventNum;
        var rewards = linked == RoomType.REWARD ? 0 : rewardNum;
        var pool = fightNum + rewards + events;
        if (pool < 1)
            return RoomType.NULL;

        // The range is split into events, then rewards, then fights. With 2 events, 1 reward and
        // no fight, 0 and 1 give EVENT and 2 gives REWARD; a kind set to 0 above gets no share.
        var drawn = rnd.Next(0, pool);
        if (drawn < events)
            return RoomType.EVENT;
        return drawn - events < rewards ? RoomType.REWARD : RoomType.FIGHT;
    }

    private int GetStoryNpc()
    {
        if (rnd.NextDouble() > config.StoryNpcRate)
            return 0;

        var npc = KTableManager.GetNpcDrop().RollDrop(config.StoryNpcDrop, rnd, LeaveOutKnown)?.Id ?? 0;
        return request.OccuredNpcs.Contains(npc) ? 0 : npc;

        bool LeaveOutKnown(RandomType type, KTableNpc.Entry? candidate, int before, out int after)
        {
            after = 0;
            return candidate != null && request.OccuredNpcs.Contains(candidate.Id);
        }
    }

    /// <summary>
    /// Everything but EVENT and REWARD counts as a fight, so this must not be called for START or
    /// the end room.
    /// </summary>
    private void CountDown(RoomType type)
    {
        totalRoomNum--;
        if (type == RoomType.EVENT)
            eventNum--;
        else if (type == RoomType.REWARD)
            rewardNum--;
        else
            fightNum--;
    }

    private bool IsCoordinateEmpty(Cell cell) =>
        cell.X is >= 0 and < MaxRoomSize && cell.Y is >= 0 and < MaxRoomSize && !roomInfos.ContainsKey(cell);

    /// <summary>
    /// Gives fewer than four cells at the edge: (0, 0) has just (1, 0) and (0, 1).
    /// </summary>
    private static IEnumerable<Cell> GetAroundCoordinate(Cell cell)
    {
        // not the order of Cell.Neighbours: what a seed gives depends on it
        Cell[] around = [cell + new Cell(-1, 0), cell + new Cell(1, 0), cell + new Cell(0, -1), cell + new Cell(0, 1)];
        return around.Where(near => near.X is >= 0 and < MaxRoomSize && near.Y is >= 0 and < MaxRoomSize);
    }

    /// <summary>Up to n new rooms beside the given ones, each with a door to the room it was found from.</summary>
    private List<RoomInfo> GetNextRooms(List<RoomInfo> rooms, int n)
    {
        // A free place beside two of the rooms is listed twice, each time with a door to another
        // room, and so is twice as likely to be drawn first.
        List<RoomInfo> candidates =
        [
            .. from room in rooms
            from cell in GetAroundCoordinate(room.Coordinate)
            where IsCoordinateEmpty(cell)
            select new RoomInfo(cell, room.Coordinate),
        ];
        List<RoomInfo> picked = [];
        while (picked.Count < n && candidates.Count > 0)
        {
            var i = rnd.Next(0, candidates.Count);
            // A place picked before is dropped, though its draw is spent. The pool shrinks on each
            // turn, so the loop ends even when there are fewer than n places.
            if (!picked.Exists(room => room.Coordinate == candidates[i].Coordinate))
                picked.Add(candidates[i]);
            candidates.RemoveAt(i);
        }

        return picked;
    }
}
