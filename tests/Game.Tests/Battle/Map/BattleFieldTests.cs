/*
 * Checks how a battle field answers questions about movement and aim: ways, sight lines, random
 * places, walls, gates, traps and the boxes that stand for stones. TestField builds the rooms from
 * drawn rows, of which the last is y = 0, with cells one unit wide. It also puts in the walkers,
 * whose colliders lie on the monsters' side. Several tests hand one list to two searches, and a
 * search replaces what the list held, so the first way must be examined before the next search
 * starts.
 */
using System.Numerics;
using Varrowmede.Battle;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Game.Tests.Battle.Map;

public sealed class BattleFieldTests : HostTest
{
    [Fact]
    public void A_way_leads_round_stones_and_keeps_only_its_corners()
    {
        // The stones leave only x = 5 and x = 6 open in the middle row, so a walker from x = 1 has
        // to go out there and come back.
        var field = TestField.Build(
            ".......",
            ".......",
            "#####..",
            ".......",
            ".......");
        var walker = field.Add(1, new Cell(1, 0));
        var target = field.Add(2, new Cell(1, 4)).Position;
        List<Vector3> way = [];

        var result = field.FindPath(way, walker, target, 0.4f, 0.5f);

        Assert.True(result.Succ);
        // Start, turn and end make three points at least. A way that went from cell to cell would
        // need eight moves even if all were diagonal, so nine points, and would fail here.
        Assert.InRange(way.Count, 3, 7);
        Assert.Contains(way, point => field.Map.CoordinateOfPosition(point).X >= 5);
        Assert.All(way.Zip(way.Skip(1)), leg =>
            Assert.False(field.HasBarrierOnLine(leg.First, leg.Second, Obstacles.STONE, 0.2f, includeCreatures: false)));

        // The flyer starts from the same cell as the walker, but stones do not hold it up, so its
        // way is just the start and the end.
        var flyer = field.Add(3, new Cell(1, 0), CreatureMoveType.FLY);
        Assert.True(field.FindPath(way, flyer, target, 0.4f, 0.5f).Succ);
        Assert.Equal(2, way.Count);
    }

    [Fact]
    public void Who_cannot_get_there_goes_as_near_as_possible()
    {
        // Row y = 2 is closed from wall to wall, so the target at (5, 3) can't be reached from (1,
        // 0). The search reports failure and still fills the way, whose end must be free ground
        // further to the right than the start.
        var field = TestField.Build(
            ".......",
            "#######",
            ".......",
            "..#....");
        List<Vector3> way = [];

        // a stone beside the start must not be taken for the best place to go
        var result = field.FindPath(way, field.Add(1, new Cell(1, 0)), field.Map.PositionOfCoordinate(5, 3), 0, 0);

        Assert.False(result.Succ);
        Assert.True(field.NavigateMap.IsValidPosition(way[^1], Obstacles.STONE));
        Assert.True(way[^1].X > way[0].X);
    }

    /// <summary>
    /// Two cases that look alike give opposite results. A target one unit away is already within
    /// the reach of 2, so there is no success and no way. A target 0.1 away counts as reached, and
    /// the way still has a start and an end, so callers can't take an empty way for an arrival.
    /// </summary>
    [Fact]
    public void Who_is_in_reach_stays_and_who_is_there_gets_two_points()
    {
        var field = TestField.Build("....", "....");
        var walker = field.Add(1, new Cell(0, 0));
        List<Vector3> way = [];

        Assert.False(field.FindPath(way, walker, field.Map.PositionOfCoordinate(1, 0), 0.4f, 2).Succ);
        Assert.Empty(way);
        Assert.True(field.FindPath(way, walker, walker.Position + new Vector3(0.1f, 0, 0), 0.4f, 2).Succ);
        Assert.Equal(2, way.Count);
    }

    [Fact]
    public void A_crowd_leaves_a_place_that_somebody_has_chosen()
    {
        var field = TestField.Build(".......", ".......", ".......");
        var (first, second) = (field.Add(1, new Cell(0, 1)), field.Add(2, new Cell(0, 0)));
        var target = field.Map.PositionOfCoordinate(6, 1);
        List<Vector3> way = [];
        // Both walkers are entered in the occupancy before anyone searches. The two then ask for
        // the same target, and the second must end more than 0.3 away from where the first one
        // ended.
        field.NavigateMap.RefreshOccupancy([first, second], player: null);

        field.FindPath(way, first, target, 0.4f, 0.3f);
        // The end is kept here because the next search fills the same list again.
        var taken = way[^1];
        field.FindPath(way, second, target, 0.4f, 0.3f);

        Assert.True(Vector3.Distance(taken, way[^1]) > 0.3f);
    }

    [Fact]
    public void Shots_see_stones_and_enemies_and_cross_water()
    {
        var field = TestField.Build("....#", ".....", "..~..");
        field.Add(1, new Cell(3, 1));
        var (start, right) = (field.Map.PositionOfCoordinate(0, 0), Vector3.UnitX);

        // 100 is the answer when nothing is hit. The water in this row does not count for a ray
        // that asks only for stones.
        Assert.Equal(100, field.NearestRayDistance(Camp.PLAYER, start, right, 0, Obstacles.STONE));
        // The water lies two cells to the right, and the ray runs from the middle of its cell to
        // the near edge: 2 - 0.5 = 1.5.
        Assert.Equal(1.5f, field.NearestRayDistance(Camp.PLAYER, start, right, 0, Obstacles.WATER), 0.001f);
        start = field.Map.PositionOfCoordinate(0, 1);
        // The body stands three cells away and has a radius of 0.4, so it is met at 3 - 0.4 = 2.6.
        // For the monsters' camp the same body is no enemy, and the ray goes through.
        Assert.Equal(2.6f, field.NearestRayDistance(Camp.PLAYER, start, right, 0, Obstacles.ENEMY), 0.001f);
        Assert.Equal(100, field.NearestRayDistance(Camp.MONSTER, start, right, 0, Obstacles.ENEMY));
        Assert.True(field.HasBarrierOnLine(start, start + (4 * right), Obstacles.STONE, 0.2f, includeCreatures: true));
        Assert.False(field.HasBarrierOnLine(start, start + (4 * right), Obstacles.STONE, 0.2f, includeCreatures: false));
        // A line without length has no barrier, even though creatures are included.
        Assert.False(field.HasBarrierOnLine(start, start, Obstacles.STONE, 0.2f, includeCreatures: true));
    }

    [Fact]
    public void Random_places_are_free_or_fall_back()
    {
        var field = TestField.Build("#.#.#", ".....", "#.#.#");
        var walker = field.Add(1, new Cell(2, 1));

        // The places are random, so one draw would prove little. A draw that finds nothing gives
        // back the walker's own position, which is therefore allowed as well.
        for (var i = 0; i < 50; i++)
        {
            var place = field.FindMovePointWalkableInCircle(walker, 0.5f, 2);
            Assert.True(place == walker.Position || field.NavigateMap.CanMoveTo(walker, place));
        }

        Assert.Equal(walker.Position, field.FindMovePointWalkableInCircle(walker, 20, 30));
        // The middle row has five free cells and the two others have two each, which makes nine.
        // Asking for 99 yields just those, and a negative number yields none.
        Assert.Equal(9, field.PickRandomTileInBox(walker.Position, 9, 99, Obstacles.STONE).Count);
        Assert.Empty(field.PickRandomTileInBox(walker.Position, 9, -1, Obstacles.STONE));
        Assert.Equal(new Vector3(1, 0, 1), field.FindPointAvaliableInMap(1, new Vector3(10, 0, -3)));
    }

    [Fact]
    public void A_body_stops_at_walls_and_leaves_through_an_open_gate()
    {
        var field = TestField.Build(".......", ".......", ".......");
        // Column 3 is the middle of seven, so the hero stands right in front of the first gate.
        var body = new Node("hero") { Layer = BattleField.LAYER_PLAYER, Position = field.Map.PositionOfCoordinate(3, 1) }
            .Add(new Mover { Shape = GroundShape.Circle(0.4f) });

        body.Move(new Vector3(0, 0, 4));
        // A move of 4 would lead outside, but the circle's edge touches the wall first, which
        // leaves its centre one radius of 0.4 short.
        Assert.Equal(field.Map.SizeInUnit.Y - 0.4f, body.Node.Position.Z, 0.01f);

        field.Gates[0].Open();
        body.Move(new Vector3(0, 0, 1));
        // With the gate open the whole step counts: from 0.4 before the border, one unit leads 0.6
        // beyond it.
        Assert.Equal(field.Map.SizeInUnit.Y + 0.6f, body.Node.Position.Z, 0.01f);
    }

    /// <summary>
    /// The tag decides before the layer does on the sides that can be hit: a nail there is a nail
    /// and no enemy. On the obstacle layer the same tag means nothing. The neutral camp sees things
    /// as the monsters do, so a shield on their side is its own and the player's side is hostile.
    /// </summary>
    [Theory]
    [InlineData(BattleField.LAYER_OBSTACLE, "NAIL", Camp.PLAYER, BattleObjectCategory.EMPTY)]
    [InlineData(BattleField.LAYER_DR_MONSTER, "NAIL", Camp.PLAYER, BattleObjectCategory.TILE_NAIL)]
    [InlineData(BattleField.LAYER_DR_MONSTER, "SHIELD", Camp.NEUTRAL, BattleObjectCategory.OUR_SHIELD)]
    [InlineData(BattleField.LAYER_DR_MONSTER, "", Camp.PLAYER, BattleObjectCategory.ENEMY)]
    [InlineData(BattleField.LAYER_DR_PLAYER, "", Camp.NEUTRAL, BattleObjectCategory.ENEMY)]
    [InlineData(BattleField.LAYER_DR_PLAYER, "SHIELD", Camp.PLAYER, BattleObjectCategory.OUR_SHIELD)]
    [InlineData(BattleField.LAYER_PLAYER, "", Camp.MONSTER, BattleObjectCategory.PLAYER_CORE)]
    [InlineData(BattleField.LAYER_MONSTER, "", Camp.PLAYER, BattleObjectCategory.EMPTY)]
    public void A_collider_is_something_else_to_each_side(int layer, string tag, Camp asker, BattleObjectCategory expected)
    {
        var collider = new Node("thing") { Layer = layer, Tag = tag }.Add<Collider>();

        Assert.Equal(expected, BattleField.GetBattleObjectCategory(collider, asker));
    }

    [Fact]
    public void Traps_stand_on_their_cells_and_saws_turn_before_the_ends()
    {
        var field = TestField.Build("......", ".^....", "o===..");

        // The traps are compared before the ground is set up again, because the lists of TestField
        // only grow and would then hold them twice.
        Assert.Equal(field.Map.PositionOfCoordinate(1, 1), Assert.Single(field.Nails).Position);
        var (begin, end) = (field.Map.PositionOfCoordinate(0, 0), field.Map.PositionOfCoordinate(3, 0));
        // The saw turns 0.4 after the first cell's middle and 0.3 before the last one's, yet it
        // starts at the very middle of the cell where it is drawn.
        Assert.Equal((begin + new Vector3(0.4f, 0, 0), end - new Vector3(0.3f, 0, 0), begin), Assert.Single(field.Saws));

        // Build has set up the ground once already. A second time must replace the objects of the
        // level and not add to them, which is counted after a tick.
        field.SetupBattleGround();
        Host.Tick();
        Assert.Single(field.ThisLvObjectRoot.Children);
    }

    [Fact]
    public void Touching_stones_become_few_boxes()
    {
        var field = TestField.Build("##...", "###..", ".....");

        var stones = field.TryGetBattleCombinedCollider(Obstacles.STONE)!;

        // Boxes come from the bottom row upwards: three stones at y = 1, then two at y = 2. Rows
        // of different width are not joined.
        Assert.Equal([3f, 2f], stones.Colliders.Select(collider => 2 * collider.Shape.HalfSize.X));
        // A kind of obstacle that the room lacks still has its combined collider, only without
        // boxes.
        Assert.Empty(field.TryGetBattleCombinedCollider(Obstacles.WATER)!.Colliders);
    }
}
