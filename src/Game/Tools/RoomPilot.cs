using System.Numerics;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;

namespace Varrowmede.Tools;

/// <summary>Plays the hero of a run through rooms: he looks into every one before he takes the lift.</summary>
public sealed class RoomPilot(BattleSceneRL scene) : RunPilot(scene)
{
    private readonly HashSet<(int Floor, Cell Place)> visited = [];

    private BattleGameDataRL Run => scene.BattleGameDataRoguelike;

    private (int Floor, Cell Place) Room => (Run.CurrentLayerIndex, Run.GetCurrentRoom().Coordinate);

    public override void MarkVisited() => visited.Add(Room);

    protected override Vector2 WayOn()
    {
        var loot = scene.ThisLvObjectRoot.FindAll<AutoResponseEffect>()
            .Find(thing => thing is { FxIcon: not null, IsWeapon: false });
        if (loot != null)
            return WayTo(loot.FxIcon!.Node.Position);

        var isWaitedFor = Run.GetCurrentRoom().Type switch
        {
            RoomType.REWARD => Run.GetCurrentRoomRecord().CompleteState == 0,
            RoomType.EVENT => !visited.Contains(Room),
            _ => false,
        };
        if (isWaitedFor)
            return WayTo(scene.CenterOfMap);

        var gate = FloorGuide.GateTo(Run, room => !Run.GetRoomRecord(room).IsReached);
        if (gate == BattleMap.GateOrientation.NONE)
            gate = FloorGuide.GateTo(Run, room => room.Type is RoomType.PORTAL or RoomType.BOSS);
        return gate == BattleMap.GateOrientation.NONE ? WayTo(scene.CenterOfMap) : WayThrough(gate);
    }
}
