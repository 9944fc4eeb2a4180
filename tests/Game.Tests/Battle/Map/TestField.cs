/*
 * Gives tests a battle field without a scene or a fight. Build loads the drawn rows and then sets
 * up the ground, which calls the overrides below: the terrain is made from the map, while nails
 * and saws are merely written down for the test to read. Add puts in bodies that rays and searches
 * can meet.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Game.Tests.Battle.Map;

/// <summary>A room without a fight, drawn as in a map's file.</summary>
internal sealed class TestField : BattleField
{
    private BattleMap map = new();

    public override BattleMap Map => map;

    /// <summary>The tracks of the saws: both ends and the start.</summary>
    public List<(Vector3 Start, Vector3 End, Vector3 Position)> Saws { get; } = [];

    public List<Node> Nails { get; } = [];

    public static TestField Build(params string[] rows)
    {
        var field = new Node("battle").Add<TestField>();
        field.map = new BattleMap();
        field.map.Load(new JsonObject { ["rows"] = new JsonArray([.. rows.Select(row => (JsonNode)row)]) });
        // The map has to be loaded by now, because CreateTerrain passes it on to the terrain.
        field.SetupBattleGround();
        return field;
    }

    /// <summary>Somebody in the middle of a cell, who can be hit there.</summary>
    public TestWalker Add(int id, Cell cell, CreatureMoveType moveType = CreatureMoveType.WALK)
    {
        // This layer makes the body an enemy to the player's camp and none to the monsters'.
        var node = new Node("walker", Node) { Position = Map.PositionOfCoordinate(cell), Layer = LAYER_DR_MONSTER };
        node.Add(new Collider { Shape = GroundShape.Circle(0.4f), IsTrigger = true });
        return new TestWalker(id, node.Position, moveType);
    }

    protected override BattleTerrain CreateTerrain()
    {
        var terrain = new Node("terrain", Node).Add<BattleTerrainRL>();
        terrain.Init(new TerrainTemplate(), map);
        return terrain;
    }

    protected override void SetupGear(BattleObjectCategory category, Node gear) => Nails.Add(gear);

    protected override void SetupSaw(Node saw, Vector3 start, Vector3 end, Vector3 position) =>
        Saws.Add((start, end, position));
}

/// <summary>
/// Keeps the position it was made with. It does not follow the node that carries the collider.
/// </summary>
internal sealed record TestWalker(int BattleObjectId, Vector3 Position, CreatureMoveType MoveType) : IWalker
{
    public float ModelRadius => BattleNavigateMap.MinRadius;

    public Vector3? MoveTarget { get; init; }
}
