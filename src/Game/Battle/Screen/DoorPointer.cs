using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>Points to an open gate, a while after the hero has walked away from it.</summary>
public sealed class DoorPointer : View
{
    private const float Patience = 3;

    /// <summary>What the parts at the upper edge of the screen take. Rooms begin below them.</summary>
    private const float TopEdge = 116;

    /// <summary>Where the hero climbs, the next floor's number stands over the gate.</summary>
    private const float GateNumber = 134;

    /// <summary>Walls are tall: an opening at the side is seen so far above its place on the ground.</summary>
    private const float SideOpeningRise = 0.85f;

    /// <summary>So far below its place the arrow leaves the number over the gate free.</summary>
    private const float NumberDrop = 0.75f;

    public required Node arrowObj;

    private Node? door;
    private Node? player;
    private Routine? delay;
    private int gateIndex;
    private float distance;
    private float top;

    private Follow Place => Node.GetOrAdd<Follow>();

    /// <param name="openGateIndex">0 top, 1 right, 2 bottom, 3 left.</param>
    /// <param name="isTempRoomReached">The hero knows the room behind it and needs no hint.</param>
    public void Open(Node hero, Node gate, GameMode mode, int openGateIndex, bool isTempRoomReached)
    {
        (player, door, gateIndex) = (hero, isTempRoomReached ? null : gate, openGateIndex);
        distance = mode == GameMode.Roguelike
            ? KTableUtil.GameConfigRl.ArrowDisappearDistance
            : KTableUtil.GameConfig.ArrowDisappearDistance;
        var hasNumber = !BattleUtils.IsRoguelikeMode(mode);
        top = TopEdge + (hasNumber ? GateNumber : 0);
        Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -openGateIndex * MathF.PI / 2);
        Place.Offset = new Vector3(0, 0, openGateIndex is 1 or 3 ? SideOpeningRise : hasNumber ? -NumberDrop : 0);
        Node.SetActive(true);
        Close();
    }

    public void Close()
    {
        delay?.Stop();
        delay = null;
        arrowObj.SetActive(false);
    }

    protected override void OnCreate()
    {
        // it places the pointer, but only when told: the place is changed afterwards
        Place.Enabled = false;
        arrowObj.SetActive(false);
    }

    protected override void OnLateUpdate()
    {
        if (door is not { IsAlive: true } || player is not { IsAlive: true })
            return;

        if (GameUtils.DistanceXZ(door.WorldPosition, player.WorldPosition) < distance)
        {
            Close();
            return;
        }

        delay ??= this.Delay(Patience, () => arrowObj.SetActive(true));
        Place.Target = door;
        Place.Place();
        Node.WorldPosition = KeepInside(Node.WorldPosition);
    }

    private Vector3 KeepInside(Vector3 place)
    {
        var (screen, side, half) = (Host.Display.Size, Host.Display.Side, Node.Rect!.Size.Y * 0.7f);
        return gateIndex switch
        {
            0 => place with { Y = MathF.Min(place.Y, screen.Y - top - half) },
            1 => place with { X = MathF.Min(place.X, screen.X + side - half) },
            3 => place with { X = MathF.Max(place.X, half - side) },
            _ => place,
        };
    }
}
