/*
 * Loads each room twice, once for each reach, puts 30 walkers on places where they can stand, and
 * times searches from a random one of them to a random place. Field is a battlefield cut down to
 * map and terrain, and Walker is a monster that never moves. Everything random comes from one
 * seeded generator, so each run asks for the same ways.
 */
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Bench;

/// <summary>30 monsters in the real rooms look for ways to places anywhere. Budget: 0.2 ms a search, no garbage.</summary>
internal static class PathBench
{
    private const int Searches = 20_000;
    private const int SearchesATick = 5;

    public static void Run()
    {
        foreach (var id in (string[])["dust_f02", "dust_f07", "dust_b01"])
        {
            foreach (var reach in (float[])[0.5f, 7])
                Run(id, reach);
        }
    }

    private static void Run(string id, float reach)
    {
        using var host = new Host();
        using var scope = host.Enter();
        var field = new Node("battle").Add(new Field(MapFile.Load(id)!.Map));
        var random = new Random(1);
        List<Walker> monsters = [];
        // Draws places until 30 are accepted. The number comes from the length of the list, so a
        // refused place leaves no gap and the ids run from 1 to 30.
        while (monsters.Count < 30)
        {
            var place = AnyPlace();
            var monster = new Walker(monsters.Count + 1, place);
            if (!field.NavigateMap.CanMoveTo(monster, place))
                continue;

            monsters.Add(monster);
            new Node("monster") { Position = place, Layer = BattleField.LAYER_DR_MONSTER }
                .Add(new Collider { Shape = GroundShape.Circle(0.4f), IsTrigger = true });
        }

        // One list serves all searches, so that making it does not count as garbage of a search.
        List<Vector3> way = new(100);
        var searches = 0;
        Measure.Steps($"{id}, reach {reach}", Searches, () =>
        {
            // Searches 0, 5, 10 and so on refresh the occupancy first, as if a new tick began. Its
            // cost is therefore part of every fifth measured step.
            if (searches++ % SearchesATick == 0)
                field.NavigateMap.RefreshOccupancy(monsters, player: null);
            // The goal is not tested with CanMoveTo, so goals on which nobody can stand are
            // measured too.
            field.FindPath(way, monsters[random.Next(monsters.Count)], AnyPlace(), 0.4f, reach);
        });

        Vector3 AnyPlace() => field.Map.PositionOfCoordinate(random.Next(field.Map.Size.X), random.Next(field.Map.Size.Y));
    }

    private sealed class Field(BattleMap map) : BattleField
    {
        public override BattleMap Map => map;

        protected override void OnCreate()
        {
            base.OnCreate();
            SetupBattleGround();
        }

        protected override BattleTerrain CreateTerrain()
        {
            var terrain = new Node("terrain", Node).Add<BattleTerrainRL>();
            terrain.Init(new TerrainTemplate(), map);
            return terrain;
        }

        /// <summary>
        /// Stays empty, as does SetupSaw, so no gear or saw is set up from here.
        /// </summary>
        protected override void SetupGear(BattleObjectCategory category, Node gear) { }

        protected override void SetupSaw(Node saw, Vector3 start, Vector3 end, Vector3 position) { }
    }

    /// <summary>
    /// The radius is the 0.4 that the collider and the search use as well.
    /// </summary>
    private sealed record Walker(int BattleObjectId, Vector3 Position) : IWalker
    {
        public float ModelRadius => 0.4f;

        public CreatureMoveType MoveType => CreatureMoveType.WALK;

        public Vector3? MoveTarget => null;
    }
}
