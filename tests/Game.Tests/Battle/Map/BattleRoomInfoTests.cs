/*
 * Checks how the rooms of a floor are laid out, linked and given their maps. The constructor loads
 * small tables with made-up floors, and Generate lays out one of them from a seed. Tests about the
 * game's own floors reload the real tables first, which replaces the small ones. Since a layout is
 * random, rules are tried over many seeds, with CountReachable walking through the doors.
 */
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Battle.Map;

public sealed class BattleRoomInfoTests : HostTest
{
    public BattleRoomInfoTests()
    {
        // Floors 1 and 2 can be laid out and differ in boss_level, which decides whether the last
        // room is a portal or a boss. Floors 3 and 4 are meant to fail, with 2 and 99 rooms.
        KTableManager.GetMapTerrain().LoadTable("""
            id	boss_level	random_room_num	room_reward_num	room_event_num	min_step
            1	0	5,6	1,1	1,2	3
            2	1	5,5	1,1	1,1	4
            3	0	2,2	1,1	1,1	1
            4	0	99,99	1,1	1,1	1
            """);
        KTableManager.GetMapTerrain().AfterTablesLoaded();
        // Floors 1 and 2 get one row for each room type, with the id floor * 100 + type. The first
        // map has weight 0 and the second has weight 1, so the choice must fall on b.
        KTableManager.GetMapRoom().LoadTable("id\tterrain_id\troom_type\tmap1\tmap2\tweight_map1\tweight_map2\n" + string.Join('\n',
            from floor in new[] { 1, 2 }
            from type in Enum.GetValues<RoomType>()
            select $"{(floor * 100) + (int)type}\t{floor}\t{type}\ta\tb\t0\t1"));
        KTableManager.GetGameConfigRl().LoadTable("id\troad_completion_rate\n1\t0.35");
    }

    [Theory]
    [InlineData(1, RoomType.PORTAL)]
    [InlineData(2, RoomType.BOSS)]
    public void Five_hundred_seeds_in_a_row_give_sound_floors(int id, RoomType last)
    {
        var extraDoors = 0;
        for (var seed = 0; seed < 500; seed++)
        {
            var floor = Generate(id, seed);

            // A second layout from the same seed must be the same in every detail that the dump
            // shows.
            Assert.Equal(Generate(id, seed)!.DumpRoomInfo(), floor!.DumpRoomInfo());
            Assert.Single(floor.GetRoomsByType(RoomType.REWARD));
            Assert.Equal(last, Assert.Single(floor.Rooms, room => room.Type is RoomType.BOSS or RoomType.PORTAL).Type);
            Assert.All(floor.Rooms, room =>
            {
                Assert.Equal((id * 100) + (int)room.Type, room.MapRoomId);
                Assert.Equal("b", room.MapPath);
                // Doors must lead both ways: a neighbour names this room among its own links.
                Assert.All(floor.GetSiblingRooms(room), near => Assert.Contains(room.Coordinate, near.LinkedRooms));
            });
            Assert.Equal(floor.Rooms.Count, CountReachable(floor));
            Assert.Single(floor.GetRoomByType(RoomType.START)!.LinkedRooms);
            // A floor of n rooms without loops has n - 1 doors, and each is counted from both
            // sides. Eight rooms thus have 14 links, and a sum of 16 means one extra door.
            // Connected floors never fall below this, so the extras can't cancel out over the
            // seeds.
            extraDoors += floor.Rooms.Sum(room => room.LinkedRooms.Count) - (2 * (floor.Rooms.Count - 1));
        }

        Assert.NotEqual(0, extraDoors);
    }

    [Fact]
    public void Every_floor_of_the_game_can_be_laid_out_and_has_its_maps()
    {
        KTableUtil.ReloadTable();

        foreach (var floor in KTableManager.GetMapTerrain().Entries)
        {
            for (var seed = 0; seed < 20; seed++)
                Assert.All(Generate(floor.Id, seed)!.Rooms, room => Assert.NotNull(MapFile.Load(room.MapPath)));
        }
    }

    [Fact]
    public void Any_fight_of_a_floor_may_wait_in_any_of_its_rooms()
    {
        const int Floor = 200101;
        KTableUtil.ReloadTable();
        var fights = KTableManager.GetMapRoom().Entries.Where(row => row.TerrainId == Floor && row.RoomType == RoomType.FIGHT);

        // A hundred seeds are enough to meet each fight of this floor. The ids met are put in
        // order and those of the table are not, so the table has to list them ascending.
        var met = Enumerable.Range(0, 100).Select(seed => Generate(Floor, seed)!.GetRoomByType(RoomType.FIGHT)!.MapRoomId);
        Assert.Equal(fights.Select(row => row.Id), met.Distinct().Order());
    }

    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    public void A_floor_that_cannot_be_laid_out_is_reported_with_its_id(int id)
    {
        // The failure is not thrown: Init returns false, and exactly one line in the log names the
        // floor.
        Assert.Null(Generate(id, seed: 1));
        Assert.Contains($"map terrain id:{id}", Assert.Single(Log));
    }

    [Fact]
    public void Doors_know_their_side_of_the_room()
    {
        var room = new BattleRoomInfo.RoomInfo(RoomType.FIGHT, new Cell(2, 2));
        // x grows to the right and y upwards, so (3, 2) is the right neighbour of (2, 2) and (2,
        // 1) the lower one. The sides are flags that add up.
        room.LinkedRooms.AddRange([new Cell(3, 2), new Cell(2, 1)]);

        Assert.Equal(BattleMap.GateOrientation.RIGHT | BattleMap.GateOrientation.DOWN, room.GetGateType());
        Assert.Equal(room.Coordinate, BattleRoomInfo.RoomInfo.GetCoordinateFormId(room.GetIntCoordinate()));
    }

    [Fact]
    public void The_first_lesson_is_a_row_of_five_rooms()
    {
        var floor = BattleRoomHelp.CreateIntroRooms(KTableManager.GetMapTerrainByID(1)!);

        Assert.Equal([20010101, 20010102, 20010103, 20010104, 20010105], floor.Rooms.Select(room => room.MapRoomId));
        Assert.Equal([1, 2, 2, 2, 1], floor.Rooms.Select(room => room.LinkedRooms.Count));
    }

    /// <summary>
    /// Makes a fresh random source each time, so the same seed repeats the same floor. Returns null
    /// when the layout fails.
    /// </summary>
    private static BattleRoomInfo? Generate(int id, int seed)
    {
        var floor = new BattleRoomInfo();
        return floor.Init(new SeededRandom(seed), KTableManager.GetMapTerrainByID(id)!, new FloorRequest()) ? floor : null;
    }

    private static int CountReachable(BattleRoomInfo floor)
    {
        HashSet<Cell> reached = [];
        var open = new Stack<BattleRoomInfo.RoomInfo>([floor.Rooms[0]]);
        while (open.TryPop(out var room))
        {
            // A room may be pushed several times through different doors. Only its first visit
            // pushes its neighbours, which ends the walk on floors with loops.
            if (reached.Add(room.Coordinate))
                floor.GetSiblingRooms(room).ForEach(open.Push);
        }

        return reached.Count;
    }
}
