/*
 * Decides where the hero walks between fights by going through a fixed list of wishes: loot,
 * people, an open reward, unseen rooms, then the way out. WayOn answers with the first wish that
 * applies. The set of visits is what lets him move on from a guest, and RunBot fills it by calling
 * MarkVisited after it has dealt with an offer in the room.
 */
using System.Numerics;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;

namespace Varrowmede.Tools;

/// <summary>
/// Plays the hero of a run through rooms: he looks into every one, and speaks to everybody, before he takes the lift.
/// </summary>
public sealed class RoomPilot(BattleSceneRL scene, float practice) : RunPilot(scene, practice)
{
    private const float EarShot = 4;

    private readonly HashSet<(int Floor, Cell Place, int Guest)> visited = [];

    private BattleGameDataRL Run => scene.BattleGameDataRoguelike;

    /// <summary>Whoever has still something to say to him.</summary>
    private IEnumerable<BattleObject> Waiting => scene.Objects.Where(guest =>
        guest is { IsGone: false, ExtraData: KTableNpc.Entry { NPCTypeReadable: var kind } npc }
        && kind is not (NPCTypeReadable.PORTAL_LAYER or NPCTypeReadable.PORTAL_CHAPTER or NPCTypeReadable.STORY_RADIO)
        && !visited.Contains(VisitTo(npc)));

    public override void MarkVisited()
    {
        // Everybody nearer than EarShot counts as visited, not just the one spoken to. ToList
        // settles who is near before the set that Waiting reads begins to change.
        foreach (var near in Waiting.Where(guest => Vector3.Distance(guest.Position, scene.Player!.Position) < EarShot).ToList())
            visited.Add(VisitTo((KTableNpc.Entry)near.ExtraData!));
    }

    protected override Vector2 WayOn()
    {
        // Weapons don't draw him here, and a thing without an icon has no node to walk to.
        var loot = scene.ThisLvObjectRoot.FindAll<AutoResponseEffect>()
            .Find(thing => thing is { FxIcon: not null, IsWeapon: false });
        if (loot != null)
            return WayTo(loot.FxIcon!.Node.Position);

        if (Waiting.FirstOrDefault() is { } guest)
            return WayTo(guest.Position);
        if (Run.GetCurrentRoom().Type == RoomType.REWARD && Run.GetCurrentRoomRecord().CompleteState == 0)
            return WayTo(scene.CenterOfMap);

        // Unreached rooms come before the portal or boss room, so he leaves the floor only when no
        // gate leads to anything new.
        var gate = FloorGuide.GateTo(Run, room => !Run.GetRoomRecord(room).IsReached);
        if (gate == BattleMap.GateOrientation.NONE)
            gate = FloorGuide.GateTo(Run, room => room.Type is RoomType.PORTAL or RoomType.BOSS);
        return gate == BattleMap.GateOrientation.NONE ? WayTo(scene.CenterOfMap) : WayThrough(gate);
    }

    /// <summary>
    /// Floor and room belong to the key, so guest 7 met on floor 1 is still waiting when he stands
    /// on floor 2.
    /// </summary>
    private (int Floor, Cell Place, int Guest) VisitTo(KTableNpc.Entry guest) =>
        (Run.CurrentLayerIndex, Run.GetCurrentRoom().Coordinate, guest.Id);
}
