using System.Numerics;
using Varrowmede.Battle.Terrain;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Runtime;

namespace Varrowmede.Battle.Map;

/// <summary>
/// The place where a battle is fought: the current room with its obstacles, who can go where and what stands between
/// two points. The battle's scene adds the fight.
/// </summary>
public abstract partial class BattleField : KComponentBase
{
    /// <summary>Sine and cosine of the camera's tilt of 60 degrees.</summary>
    public const float CAM_CONV = 0.8660254f;

    public const float CAM_CONV_Y = 0.49999997f;

    private const float BehindWall = 0.5f;

    private static readonly (Obstacles Kind, string Tag)[] BlockerConfigs =
        [(Obstacles.STONE, TAG_STONE), (Obstacles.WATER, TAG_WATER)];

    private readonly Dictionary<Obstacles, BattleCombinedCollider> obstacleBlockers = [];

    /// <summary>The room that is played now.</summary>
    public abstract BattleMap Map { get; }

    /// <summary>The walking grid of the room.</summary>
    public BattleNavigateMap NavigateMap { get; private set; } = null!;

    public BattleTerrain Terrain { get; private set; } = null!;

    /// <summary>The sides of the room: up, right, down, left.</summary>
    public IReadOnlyList<GateCollider> Gates { get; private set; } = [];

    /// <summary>What stands still in the room.</summary>
    public Node ObstacleParent { get; private set; } = null!;

    /// <summary>What moves in the room.</summary>
    public Node ThisLvObjectRoot { get; private set; } = null!;

    /// <summary>Cells are drawn square under the tilted camera, so on the ground they are deeper than wide.</summary>
    public static float BgLengthToBattle(float length) => length / CAM_CONV;

    public static float BgHeightToBattle(float length) => length / CAM_CONV_Y;

    public static float BattleLengthToBg(float length) => length * CAM_CONV;

    public static int GateIndexFromOrientation(BattleMap.GateOrientation orientation) => orientation switch
    {
        BattleMap.GateOrientation.UP => 0,
        BattleMap.GateOrientation.RIGHT => 1,
        BattleMap.GateOrientation.DOWN => 2,
        _ => 3,
    };

    public static BattleMap.GateOrientation GateOrientationFromIdx(int index) => index switch
    {
        0 => BattleMap.GateOrientation.UP,
        1 => BattleMap.GateOrientation.RIGHT,
        2 => BattleMap.GateOrientation.DOWN,
        _ => BattleMap.GateOrientation.LEFT,
    };

    /// <summary>Whether a place is in the room or not too far outside.</summary>
    public bool InMap(Vector3 position, float outside = BehindWall)
    {
        var size = Map.SizeInUnit;
        return Math.Abs(position.X) <= (size.X / 2) + outside && position.Z >= -outside && position.Z <= size.Y + outside;
    }

    /// <summary>The merged colliders of one kind of obstacle, or null.</summary>
    public BattleCombinedCollider? TryGetBattleCombinedCollider(Obstacles kind) => obstacleBlockers.GetValueOrDefault(kind);

    /// <summary>Lets a body pass through what its kind of movement may cross, and through more if asked.</summary>
    public void SetupObstacleIgnore(Collider body, CreatureMoveType moveType, Obstacles additionIgnore = Obstacles.NONE)
    {
        foreach (var (kind, blocker) in obstacleBlockers)
        {
            if ((ObstacleTools.NotPass(moveType) & ~additionIgnore & kind) == 0)
                blocker.SetIgnore(body, true);
        }
    }

    public void DisableColliders(Obstacles needOpen)
    {
        foreach (var (kind, blocker) in obstacleBlockers)
        {
            if ((kind & needOpen) != 0)
                blocker.Node.SetActive(false);
        }
    }

    public void RecoverColliders()
    {
        foreach (var blocker in obstacleBlockers.Values)
            blocker.Node.SetActive(true);
    }

    protected override void OnCreate()
    {
        SetupValues(Host.Ground);
        ObstacleParent = new Node("obstacles", Node);
        ThisLvObjectRoot = new Node("objects", Node);
        string[] sides = ["up", "right", "down", "left"];
        Gates = [.. sides.Select((side, i) => new GateCollider(Node, side, i * 90))];
    }

    /// <summary>Puts the walls around the room, with all gates shut.</summary>
    private void SetupGateCollider()
    {
        var size = Map.SizeInUnit;
        Gates[0].Root.Position = new Vector3(0, 0, size.Y);
        Gates[1].Root.Position = new Vector3(size.X / 2, 0, size.Y / 2);
        Gates[2].Root.Position = Vector3.Zero;
        Gates[3].Root.Position = new Vector3(-size.X / 2, 0, size.Y / 2);
        foreach (var gate in Gates)
            gate.Shut();
    }

    private void RebuildObstacleBlockers()
    {
        foreach (var blocker in obstacleBlockers.Values)
            blocker.Node.Destroy();
        foreach (var (kind, tag) in BlockerConfigs)
        {
            var node = new Node(tag, ObstacleParent) { Layer = LAYER_OBSTACLE, Tag = tag };
            var blocker = node.Add<BattleCombinedCollider>();
            blocker.Build(Map, kind);
            obstacleBlockers[kind] = blocker;
        }
    }

    private void SetupNavigation() => NavigateMap = new BattleNavigateMap(this);
}
