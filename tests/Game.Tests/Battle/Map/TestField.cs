using System.Numerics;
using System.Text.Json.Nodes;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Game.Tests.Battle.Map;

/// <summary>A room without a fight, drawn as in a map's file.</summary>
internal sealed class TestField : BattleField
{
    private BattleMap map = new();

    public override BattleMap Map => map;

    public static TestField Build(params string[] rows)
    {
        var field = new Node("battle").Add<TestField>();
        field.map = new BattleMap();
        field.map.Load(new JsonObject { ["rows"] = new JsonArray([.. rows.Select(row => (JsonNode)row)]) });
        field.SetupGateCollider();
        field.RebuildObstacleBlockers();
        field.SetupNavigation();
        return field;
    }

    /// <summary>Somebody in the middle of a cell, who can be hit there.</summary>
    public TestWalker Add(int id, Cell cell, CreatureMoveType moveType = CreatureMoveType.WALK)
    {
        var node = new Node("walker", Node) { Position = Map.PositionOfCoordinate(cell), Layer = LAYER_DR_MONSTER };
        node.Add(new Collider { Shape = GroundShape.Circle(0.4f), IsTrigger = true });
        return new TestWalker(id, node.Position, moveType);
    }
}

internal sealed record TestWalker(int BattleObjectId, Vector3 Position, CreatureMoveType MoveType) : IWalker
{
    public float ModelRadius => BattleNavigateMap.MinRadius;

    public Vector3? MoveTarget { get; init; }
}
