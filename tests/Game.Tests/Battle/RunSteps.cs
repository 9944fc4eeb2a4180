using Varrowmede.Battle;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools;

namespace Varrowmede.Game.Tests.Battle;

/// <summary>What a player does in a run, each in one call.</summary>
internal static class RunSteps
{
    public static BattleSceneRL StartRun(this GameFixture game)
    {
        game.Host.Service<KEventManager>().Send(GameEvents.StartBattle.Create(GameMode.Roguelike, 2001));
        return game.AwaitRun();
    }

    /// <summary>Waits until the hero stands in his room.</summary>
    public static BattleSceneRL AwaitRun(this GameFixture game)
    {
        game.TickUntil(() => game.Host.Root.Find<BattleSceneRL>() is { Phase: not BattlePhase.STARTING });
        return game.Host.Root.Find<BattleSceneRL>()!;
    }

    public static void ClearRoom(this GameFixture game, BattlePhase until = BattlePhase.OPEN)
    {
        var scene = game.AwaitRun();
        game.TickUntil(() =>
        {
            scene.KillAll(Camp.MONSTER, monster => monster.BattleObjectState == BattleObject.State.NORMAL);
            return scene.Phase == until;
        });
    }

    /// <summary>Clears the room and takes the hero one room nearer to the next one of these kinds, or out of it.</summary>
    public static void LeaveRoom(this GameFixture game, params RoomType[] aims) =>
        game.LeaveRoom(room => aims.Contains(room.Type));

    /// <summary>The same with wishes, the dearest first.</summary>
    public static void LeaveRoom(this GameFixture game, params Func<BattleRoomInfo.RoomInfo, bool>[] aims)
    {
        game.ClearRoom();
        var scene = game.AwaitRun();
        var gate = aims.Select(aim => FloorGuide.GateTo(scene.BattleGameDataRoguelike, aim))
            .FirstOrDefault(gate => gate != BattleMap.GateOrientation.NONE);
        scene.PlayerEnterGate(gate == BattleMap.GateOrientation.NONE ? BattleMap.GateOrientation.TRANSPORT : gate);
        game.TickUntil(() => scene.Phase is BattlePhase.FIGHTING or BattlePhase.OPEN);
    }
}
