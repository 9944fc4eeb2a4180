using System.Numerics;
using Varrowmede.Battle;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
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

    [Fact]
    public void Things_fly_to_the_hero_and_a_weapon_waits_for_the_player()
    {
        const int Soup = 21;
        const int Nail = 3001;
        const int Pistol = 5102;
        using var game = Open();
        var scene = Enter(game);
        var run = scene.BattleGameDataRoguelike;
        scene.Player!.Soul!.Active = false;
        scene.Player.Life!.SetCurrentHpImmediately(1);
        (int Item, bool IsShown, float Distance) told = default;
        game.Host.Service<KEventManager>().Listen<BattleEvents.OnWeaponInfoVisibleChanged>(
            near => told = (near.effect.ItemEntry.Id, near.isShow, near.distance), scene.Node);

        scene.DropLoot(scene.Player.Position, Currency.GEM, itemCount: 3, maxRange: 2, minRange: 1);
        scene.DropLoot(scene.Player.Position, Nail, itemCount: 1, maxRange: 2, minRange: 1);
        scene.DropLoot(scene.Player.Position, Soup, itemCount: 1, maxRange: 2, minRange: 1);
        scene.DropLoot(scene.Player.Position, Pistol, itemCount: 1, maxRange: 0, minRange: 0);
        var loots = run.GetCurrentRoomRecord().Loots;
        Assert.Equal(6, loots.Select(loot => loot.ItemUid).Distinct().Count());
        game.Tick(1);

        run.MergeRewards();
        Assert.Equal([(Currency.GEM, 3), (Nail, 1)], run.RewardList.Select(item => (item.ItemId, item.Count)).Order());
        Assert.True(scene.PlayerHp > 1);
        Assert.Equal(Pistol, Assert.Single(loots).ItemId);
        Assert.Equal((Pistol, true, 0), told);

        scene.SetPlayerPositionAndRotation(scene.Player.Position + (3 * Vector3.UnitX), Quaternion.Identity, resetCamPos: false);
        game.Tick(0.2);
        Assert.False(told.IsShown);
        scene.ThisLvObjectRoot.Find<AutoResponseEffect>()!.OnCollectWeapon();
        game.Tick(1);
        Assert.Empty(loots);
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
