using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Map;

/// <summary>
/// One side of a room: two boxes that are its wall, and the area behind the opening between them. While the gate is
/// shut the boxes meet in the middle.
/// </summary>
public sealed class GateCollider
{
    /// <summary>Width of an open gate.</summary>
    public const float Opening = 3.5f;

    /// <summary>Longer than half of any side.</summary>
    private const float WallLength = 24;

    private const float WallDepth = 2.5f;

    /// <summary>It begins just behind the line of the wall, so nobody stands in a gate and waits.</summary>
    private const float GateDepth = 2.3f;

    private readonly Collider[] colliders;

    internal GateCollider(Node parent, string side, float degrees)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees));
        Root = new Node(side, parent) { Rotation = turn };
        var wall = new Node("wall", Root) { Layer = BattleField.LAYER_OBSTACLE, Tag = BattleField.TAG_BORDER };
        colliders =
        [
            wall.Add(new Collider { Shape = GroundShape.Box(WallLength, WallDepth) }),
            wall.Add(new Collider { Shape = GroundShape.Box(WallLength, WallDepth) }),
        ];
        Gate = new Node("gate", Root) { Position = new Vector3(0, 0, WallDepth / 2) };
        Gate.Add(new Collider { Shape = GroundShape.Box(Opening, GateDepth), IsTrigger = true });
        Shut();
    }

    /// <summary>Stands in the middle of the side and looks outward.</summary>
    public Node Root { get; }

    /// <summary>The area that the hero enters to leave the room. It is there only while the gate is open.</summary>
    public Node Gate { get; }

    public void Open() => Place(Opening / 2, isOpen: true);

    public void Shut() => Place(0, isOpen: false);

    private void Place(float gap, bool isOpen)
    {
        var away = gap + (WallLength / 2);
        colliders[0].Offset = new Vector3(-away, 0, WallDepth / 2);
        colliders[1].Offset = new Vector3(away, 0, WallDepth / 2);
        Gate.SetActive(isOpen);
    }
}
