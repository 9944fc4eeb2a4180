using Varrowmede.Battle;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Server;
using static Varrowmede.Battle.Scene.BattleSnapshot;

namespace Varrowmede.Game.Tests.Battle.Scene;

public sealed class RunTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("run").FullName;
    private readonly GameServer server = new(new ServerOptions());

    public void Dispose()
    {
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_run_leads_from_room_to_room_and_goes_on_after_the_program_was_killed()
    {
        string floor, room;
        using (var game = Open())
        {
            var scene = Enter(game);
            ClearRoom(game, scene);
            Leave(game, scene);
            ClearRoom(game, scene);
            floor = scene.BattleGameDataRoguelike.RoomInfo.DumpRoomInfo();
            room = scene.BattleGameDataRoguelike.MapJsonId;
            Leave(game, scene);
        }

        using (var game = Open())
        {
            Assert.Equal(RestoreResult.OK, Restore(this, out var data));
            Assert.Equal(floor, ((BattleGameDataRL)data!).RoomInfo.DumpRoomInfo());
            Assert.Equal(room, data.MapJsonId);
            game.TickUntil(() => OnScreen.Question != null);
            OnScreen.Choose(1);
            var scene = SceneOf(game);
            PlayToTheEnd(game, scene);

            Assert.Equal(RestoreResult.FILE_NOT_FOUND, Restore(this, out _));
        }
    }

    private static BattleSceneRL Enter(GameFixture game)
    {
        game.Host.Service<KEventManager>().Send(GameEvents.StartBattle.Create(GameMode.Roguelike, 2001));
        return SceneOf(game);
    }

    private static BattleSceneRL SceneOf(GameFixture game)
    {
        game.TickUntil(() => game.Host.Root.Find<BattleSceneRL>() is { Phase: not BattlePhase.STARTING });
        return game.Host.Root.Find<BattleSceneRL>()!;
    }

    /// <summary>Takes the hero through every floor by the shortest way, and home.</summary>
    private static void PlayToTheEnd(GameFixture game, BattleSceneRL scene)
    {
        while (true)
        {
            ClearRoom(game, scene);
            if (scene.BattleGameData.IsLastMap)
                break;
            Leave(game, scene);
        }

        scene.FinishBattle(succ: true);
        game.TickUntil(() => !scene.IsAlive);
    }

    private static void ClearRoom(GameFixture game, BattleSceneRL scene)
    {
        game.TickUntil(() =>
        {
            scene.KillAll(Camp.MONSTER, monster => monster.BattleObjectState == BattleObject.State.NORMAL);
            return scene.Phase == BattlePhase.OPEN;
        });
    }

    private static void Leave(GameFixture game, BattleSceneRL scene)
    {
        var run = scene.BattleGameDataRoguelike;
        var here = run.MapRoomEntry;
        scene.PlayerEnterGate(here.RoomType == RoomType.PORTAL ? BattleMap.GateOrientation.TRANSPORT : WayOn(run));
        game.TickUntil(() => scene.Phase is BattlePhase.FIGHTING or BattlePhase.OPEN);
    }

    /// <summary>The first gate on the shortest way to the floor's last room.</summary>
    private static BattleMap.GateOrientation WayOn(BattleGameDataRL run)
    {
        var last = run.RoomInfo.Rooms.Single(room => room.Type is RoomType.PORTAL or RoomType.BOSS);
        var steps = new Dictionary<Cell, int> { [last.Coordinate] = 0 };
        var queue = new Queue<BattleRoomInfo.RoomInfo>([last]);
        while (queue.TryDequeue(out var room))
        {
            foreach (var next in run.RoomInfo.GetSiblingRooms(room))
            {
                if (steps.TryAdd(next.Coordinate, steps[room.Coordinate] + 1))
                    queue.Enqueue(next);
            }
        }

        return Enumerable.Range(0, 4).Select(BattleField.GateOrientationFromIdx)
            .Where(gate => run.CurrentRoomGateType.HasFlag(gate))
            .MinBy(gate => steps[run.CurrentRoomCoordinate + BattleGameDataRL.StepThrough(gate)]);
    }

    private GameFixture Open() => GameFixture.Start(new HostOptions { DataFolder = folder }, server.Address);
}
