/*
 * Plays runs through many rooms and checks what the player keeps when he leaves, dies, changes
 * weapons or starts the program again. Most tests call Open, which starts a game on the folder and
 * server of this test, then StartRun, and then drive the scene with ClearRoom, LeaveRoom and Tick.
 * Restore reads the snapshot that the game has written, and Describe turns a run into text, so
 * that a saved run and a live one can be compared. A second Open in the same test finds the data
 * of the first, as after a restart.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Varrowmede.Ability;
using Varrowmede.Ability.Controllers;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Screen;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Server;
using Varrowmede.Tools;
using Varrowmede.Ui;
using static Varrowmede.Battle.Scene.BattleSnapshot;

namespace Varrowmede.Game.Tests.Battle.Scene;

public sealed class RunTests : IDisposable
{
    private const int Pistol = 5102;
    private const int AnyWeapon = 5200;
    private const int SomeSkill = 401;

    /// <summary>
    /// Every test gets a new instance of the class from xUnit, and with it an empty folder and a
    /// server of its own.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("run").FullName;
    private readonly GameServer server = new(new ServerOptions());

    public void Dispose()
    {
        // The tests dispose their games before this runs, so nobody uses the server or the folder
        // any more when they go.
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_run_goes_on_after_the_program_was_killed_and_gives_nothing_twice()
    {
        string atGate;
        using (var game = Open())
        {
            var scene = game.StartRun();
            while (scene.BattleGameDataRoguelike.GetCurrentRoom().Type != RoomType.REWARD)
                game.LeaveRoom(RoomType.REWARD);
            OpenChest(game, scene);
            scene.DropLoot(scene.CenterOfMap, Pistol, itemCount: 1, maxRange: 0, minRange: 0);
            // Taken before the gate, because that is the state to come back to. The skill added
            // behind the gate must be lost after the restart.
            atGate = Describe(scene.BattleGameDataRoguelike, scene.PlayerHp);
            game.LeaveRoom(RoomType.PORTAL);
            scene.AddSkill(SomeSkill, recordHistroy: true, isRestore: false);
        }

        using (var game = Open())
        {
            // The new program first asks a question, and answer 1 leads back into the old run.
            game.TickUntil(() => OnScreen.Question != null);
            OnScreen.Choose(1);
            var scene = game.AwaitRun();
            // This chest was emptied before the restart. Walking into it again must add nothing,
            // or the text would differ from atGate.
            OpenChest(game, scene);
            Assert.Equal(atGate, Describe(scene.BattleGameDataRoguelike, scene.PlayerHp));
            Assert.Contains(scene.ThisLvObjectRoot.FindAll<AutoResponseEffect>(), loot => loot.ItemEntry.Id == Pistol);

            // makes him anew just as he comes to the next floor
            new CfgLayerPortalExchangeWeapon { VirtualWeaponId = AnyWeapon }.Build(scene.Player!);
            while (!scene.BattleGameData.IsLastMap)
                game.LeaveRoom(RoomType.PORTAL, RoomType.BOSS);
            // Stops at CLEARING, before the gates open. The snapshot must know of the beaten boss
            // by then, or a restart at this moment would bring him back.
            game.ClearRoom(until: BattlePhase.CLEARING);
            Assert.Equal(RestoreResult.OK, Restore(this, out var won));
            Assert.True(won!.Map.AllMonsterIsDied, "the beaten boss is back");
            // A finished battle takes its snapshot along, so there is nothing left to restore and
            // the rewards cannot be had again.
            scene.FinishBattle(succ: true);
            Assert.Equal(RestoreResult.BATTLE_NOT_MATCH, Restore(this, out _));
        }
    }

    [Fact]
    public void Every_room_can_be_the_last_one_before_a_restart()
    {
        using var game = Open();
        var scene = game.StartRun();
        var run = scene.BattleGameDataRoguelike;
        // Holds what the snapshot should contain at each moment. It changes when a run starts,
        // when a monster room is cleared and when the hero passes a gate.
        var saved = Describe(run, scene.PlayerHp);
        while (run.CurrentLayerIndex < 2)
        {
            game.ClearRoom();
            // Only a cleared monster room writes a new snapshot here. In other rooms the one from
            // the last gate still counts.
            if (run.GetCurrentRoom().IsMonsterRoom)
                saved = Describe(run, scene.PlayerHp);
            // Chest, skill and lost health all come after the snapshot, so the restored run must
            // show none of them.
            OpenChest(game, scene);
            scene.AddSkill(SomeSkill, recordHistroy: true, isRestore: false);
            scene.Player!.Life!.SetCurrentHpImmediately(scene.PlayerHp - 1);
            Assert.Equal(RestoreResult.OK, Restore(this, out var data));
            Assert.Equal(saved, Describe((BattleGameDataRL)data!, data!.LastSavedHp));

            // what still flies to him would be his at the gate
            game.Tick(2);
            var floor = run.CurrentLayerIndex;
            var atGate = Describe(run, scene.PlayerHp);
            game.LeaveRoom(room => !run.GetRoomRecord(room).IsReached, room => room.Type == RoomType.PORTAL);
            // On the same floor the snapshot equals the run as it stood at the gate. A new floor
            // brings other rooms and another map, so there the run is described after the arrival.
            saved = floor == run.CurrentLayerIndex ? atGate : Describe(run, scene.PlayerHp);
        }
    }

    [Fact]
    public void A_hero_who_got_up_again_has_a_run_to_go_on_with()
    {
        using var game = Open();
        var scene = game.StartRun();
        scene.DestroyBattleObject(scene.Player!, DestroyBattleObjectReason.KILLED);
        // A dead hero leaves a snapshot that is refused as BATTLE_OVER, until Revive makes it good
        // again.
        Assert.Equal(RestoreResult.BATTLE_OVER, Restore(this, out _));
        scene.Revive();
        Assert.Equal(RestoreResult.OK, Restore(this, out var data));

        // With the snapshot gone, only OnPlayerRevive on the restored data can have written the
        // one that is found next.
        BattleSnapshot.ClearRestoreData();
        data!.OnPlayerRevive();
        Assert.Equal(RestoreResult.OK, Restore(this, out _));
    }

    [Fact]
    public void No_gate_opens_beside_a_fallen_hero()
    {
        using var game = Open();
        var scene = game.StartRun();
        while (!scene.BattleGameData.IsLastMap)
            game.LeaveRoom(RoomType.PORTAL, RoomType.BOSS);
        // The hero has to fall in the short time between the last monster and the open gates, so
        // the room is cleared only up to CLEARING.
        game.ClearRoom(until: BattlePhase.CLEARING);
        scene.DestroyBattleObject(scene.Player!, DestroyBattleObjectReason.KILLED);
        // Five seconds are not enough to open the gates while he lies there. After Revive the same
        // phase goes on to OPEN.
        game.Tick(5);
        Assert.Equal(BattlePhase.CLEARING, scene.Phase);
        Assert.Null(scene.BattleGameDataRoguelike.DoorsToEnd()); // nor does he read that the boss is left
        scene.Revive();
        game.TickUntil(() => scene.Phase == BattlePhase.OPEN);
    }

    [Fact]
    public void Nobody_falls_between_two_rooms()
    {
        using var game = Open();
        var scene = game.StartRun();
        game.ClearRoom();
        // The blow follows without a tick in between, so it meets him on his way. He must reach
        // the next fight alive although it takes a million health.
        scene.PlayerEnterGate(WayOn());
        Strike();
        game.TickUntil(() => scene.Phase == BattlePhase.FIGHTING);
        Assert.True(scene.PlayerHp > 0);

        // a last blow throws him into the open gate
        game.ClearRoom();
        Strike();
        scene.Player!.MoveTo(scene.Gates[BattleField.GateIndexFromOrientation(WayOn())].Gate.WorldPosition);
        game.Tick(2);
        // He lies in the gate, yet the scene stays OPEN. It leaves only after Revive, without his
        // having to walk in again.
        Assert.Equal((BattlePhase.OPEN, true), (scene.Phase, scene.PlayerDead));
        scene.Revive();
        game.TickUntil(() => scene.Phase == BattlePhase.LEAVING);

        // Asks the floor anew at each call, since the way to the portal depends on the room in
        // which he stands.
        BattleMap.GateOrientation WayOn() =>
            FloorGuide.GateTo(scene.BattleGameDataRoguelike, room => room.Type == RoomType.PORTAL);

        void Strike() => scene.Player!.Life!.Hurt(
            new GearProperty(BattleObjectCategory.TILE_SAW, strength: 1, spikeRelief: 0),
            Damage.Direct(DamageType.MELEE, 1000000), Vector3.UnitX);
    }

    [Fact]
    public void No_shot_of_a_monster_outlives_the_fight()
    {
        const int Spitbloom = 1103;
        using var game = Open();
        var scene = game.StartRun();
        game.LeaveRoom(RoomType.FIGHT);
        scene.CreateMonster(scene.Player!.Position + (5 * Vector3.UnitZ), Spitbloom);
        // Waits for a real shot in the air. Without it the room could be cleared before the
        // monster fires, and the last check would prove nothing.
        game.TickUntil(() => Shots().Any());
        game.ClearRoom();
        Assert.Empty(Shots());

        // The query runs afresh for each caller, and it leaves out shots that are gone but still
        // listed among the objects.
        IEnumerable<BattleObject> Shots() => scene.Objects.Where(shot => shot is Projectile { IsMonster: true, IsGone: false });
    }

    [Fact]
    public void No_parcel_has_the_weapon_with_which_everybody_begins()
    {
        const int ParcelWithWeapon = 5;
        using var game = Open();
        var run = game.StartRun().BattleGameDataRoguelike;
        // The same parcel a hundred times over: SelectMany draws its rewards anew for each, so a
        // weapon that turns up only now and then is likely to be caught.
        var parcels = Enumerable.Repeat(KTableManager.GetChestRlByID(ParcelWithWeapon)!, 100);
        Assert.DoesNotContain(run.GetWeapons()[0].ItemId, parcels.SelectMany(parcel => run.GetChestRewards(parcel)).Select(found => found.ItemId));
    }

    [Fact]
    public void Another_weapon_leaves_the_hero_as_he_was()
    {
        using var game = Open();
        var scene = game.StartRun();
        game.ClearRoom();
        scene.AddSkill(SomeSkill, recordHistroy: true, isRestore: false);
        scene.Player!.Life!.SetCurrentHpImmediately(100);
        scene.Player.Life.AddJacketByMaxHp(0.1f);
        // Read before the change of weapon, and compared both at once and half a second later, so
        // that a late reset of health or jacket shows as well.
        var (jacket, most) = (scene.PlayerJacket, scene.Player.Life.MaxHp);

        scene.PickWeapon(new GameItem { ItemId = Pistol, Count = 1 }, overrideCurrent: false, out _);
        Assert.Equal((100, jacket), (scene.PlayerHp, scene.PlayerJacket));
        game.Tick(0.5);
        Assert.Equal((100, jacket, most), (scene.PlayerHp, scene.PlayerJacket, scene.Player.Life!.MaxHp));
    }

    [Fact]
    public void Only_the_weapon_in_hand_is_charged()
    {
        const int WindUpDuck = 5117;
        const int LetterOpener = 465;
        using var game = Open();
        var scene = game.StartRun();
        game.ClearRoom();
        // The duck becomes the weapon in hand, and the exchange puts the first weapon back there.
        // That one needs no energy, and making the hero anew must not give him the need of the
        // duck.
        Pick(WindUpDuck, overrideCurrent: false);
        scene.ExchangeWeapon();
        scene.StartRoutine(scene.RecreatePlayer());
        Assert.Equal(0, NeededEnergy());

        scene.ExchangeWeapon();
        // The duck is in hand again and gives way to the pistol. From here on only the skill asks
        // for energy, 0.5 from either weapon.
        Pick(Pistol, overrideCurrent: true);
        scene.AddSkill(LetterOpener, recordHistroy: true, isRestore: false);
        Assert.Equal(0.5f, NeededEnergy());
        scene.ExchangeWeapon();
        Assert.Equal(0.5f, NeededEnergy());

        void Pick(int weapon, bool overrideCurrent)
        {
            scene.PickWeapon(new GameItem { ItemId = weapon, Count = 1 }, overrideCurrent, out _);
            game.Tick(0.5);
        }

        float NeededEnergy()
        {
            game.Tick(0.5);
            return ((SoulPlayer)scene.Player!.Soul!).CurrentWeapon!.NeededEnergy;
        }
    }

    [Fact]
    public void Another_weapon_in_the_hand_shoots_no_sooner()
    {
        const int LongTom = 5107;
        using var game = Open();
        var scene = FaceScarecrow(game, LongTom);
        var shots = 0;
        scene.Bus.Listen<BattleEvents.OnBattleObjectShoot>(_ => shots++, scene.Node);
        // The first shot starts the wait that the exchange must not cut short: the next one comes
        // later than 1 second after it, but within 1.3 seconds.
        game.TickUntil(() => shots == 1, seconds: 3);

        scene.ExchangeWeapon();
        game.Tick(1);
        Assert.Equal(1, shots);
        game.Tick(0.3);
        Assert.Equal(2, shots);
    }

    [Theory]
    [InlineData(5107, 180)]
    [InlineData(5108, 135)]
    public void A_shot_hits_as_hard_as_the_weapon_that_fired_it(int weapon, int least)
    {
        using var game = Open();
        var scene = FaceScarecrow(game, weapon);
        // Rules out critical hits, which could lift a shot that is too weak above the least loss.
        scene.Player!.Property!.Set(PName.Critical, -1);
        var (shots, loss) = (0, 0);
        scene.Bus.Listen<BattleEvents.OnBattleObjectShoot>(_ => shots++, scene.Node);
        scene.Bus.Listen<BattleEvents.OnHpLoss>(hit => loss = -hit.value, scene.Node);
        game.TickUntil(() => shots == 1, seconds: 3);
        // Exchanged right after the shot, so that the other weapon is in hand when it hits. The
        // loss must still reach what the first weapon does.
        scene.ExchangeWeapon();
        game.TickUntil(() => loss > 0, seconds: 2);
        Assert.True(loss >= least, $"{loss}");
    }

    [Fact]
    public void Who_leaves_takes_along_what_still_flies_to_him()
    {
        using var game = Open();
        var scene = game.StartRun();
        var run = scene.BattleGameDataRoguelike;
        game.ClearRoom();
        scene.DropLoot(scene.Player!.Position, Currency.GEM, itemCount: 2, maxRange: 2, minRange: 1);
        // Leaves without a tick after the drop, so the gems have had no time to reach him by
        // themselves.
        game.LeaveRoom(RoomType.FIGHT);
        Assert.Equal(2, Gems());

        game.ClearRoom();
        // Gives the loot of the fight time to arrive, so that the one gem dropped next makes the
        // whole difference when the battle ends.
        game.Tick(2);
        var before = Gems();
        scene.DropLoot(scene.Player.Position, Currency.GEM, itemCount: 1, maxRange: 2, minRange: 1);
        scene.FinishBattle(succ: true);
        Assert.Equal(before + 1, Gems());

        int Gems() => run.RewardList.Where(item => item.ItemId == Currency.GEM).Sum(item => item.Count);
    }

    [Fact]
    public void A_run_goes_on_neither_towards_a_room_that_is_gone_nor_with_a_forged_fortune()
    {
        using var game = Open();
        var saved = game.StartRun().BattleGameData.Serialize();
        // A changed room id does no harm as long as the path of the map is right. The two changes
        // below are refused, and each logs one error.
        Assert.Equal(RestoreResult.OK, RestoreWith(state => state.Layout[^1].MapRoomId = 1));
        Assert.Equal(RestoreResult.LOAD_FAILED, RestoreWith(state => state.Layout[^1].MapPath = "torn_down"));
        Assert.Equal(RestoreResult.LOAD_FAILED, RestoreWith(
            state => state.BasicData.Rewards.Add(new GameItem { ItemId = Currency.GEM, Count = int.MaxValue })));
        Assert.Equal(2, game.Errors.Count);

        RestoreResult RestoreWith(Action<BattleSerializedDataRL> change)
        {
            // Parsed afresh for each call, so no change carries over into the next one.
            var state = KProto.Parse<BattleSerializedDataRL>(saved);
            change(state);
            BattleSnapshot.Save(GameMode.Roguelike, KProto.FormatEnumAsInt(state));
            return Restore(this, out _);
        }
    }

    [Fact]
    public void A_gate_that_leads_nowhere_ends_the_run_with_its_rewards()
    {
        using var game = Open();
        var scene = game.StartRun();
        game.ClearRoom();
        // Spoils every room, so that it does not matter which one the gate leads to.
        foreach (var room in scene.BattleGameDataRoguelike.RoomInfo.Rooms)
            room.MapPath = "torn_down";
        scene.PlayerEnterGate(FloorGuide.GateTo(scene.BattleGameDataRoguelike, room => room.Type == RoomType.PORTAL));
        game.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Game_Clear_Dialog));
        Assert.Contains("there is no map 'torn_down'", Assert.Single(game.Errors));
    }

    [Fact]
    public void One_pointer_shows_the_way_to_each_gate_also_where_nobody_fights()
    {
        using var game = Open();
        var scene = game.StartRun();
        while (scene.BattleGameDataRoguelike.GetCurrentRoom().Type != RoomType.REWARD)
            game.LeaveRoom(RoomType.REWARD);
        game.Tick(0.5);
        var pointers = game.Host.Root.FindAll<DoorPointer>();
        // One pointer for each room linked to this one: fewer would hide a way, more would mean
        // that some were opened twice.
        Assert.Equal(scene.BattleGameDataRoguelike.GetCurrentRoom().LinkedRooms.Count, pointers.Count);

        // a wide window shows gates beside the picture
        game.Host.Display.Resize(new Vector2(1600, 900));
        var hero = scene.Player!.Node;
        // Seven units to the left is off to the side, and the pointer has to stay in the left
        // half, no further out than Side.
        var gate = new Node("gate", hero.Parent!) { Position = hero.Position - (7 * Vector3.UnitX) };
        pointers[0].Open(hero, gate, GameMode.Roguelike, openGateIndex: 3, isTempRoomReached: false);
        game.Tick();
        Assert.InRange(pointers[0].Node.WorldPosition.X, -game.Host.Display.Side, 0);
    }

    [Fact]
    public void Energy_grows_while_the_hero_is_out()
    {
        using var game = GameFixture.Start();
        game.StartRun();
        var player = game.Host.Service<UserData>();
        player.EnergyCost(5, "test");
        var held = player.GetItemCountByItemId(Currency.ENERGY);
        // Moves the server time on by exactly one recovery, so a single point of energy is due
        // without waiting for it.
        TimeUtils.SyncTime(TimeUtils.ServerTimestamp + UserData.GetEnergyRecoveryTime());
        game.Tick(seconds: 1.1);
        Assert.Equal(held + 1, player.GetItemCountByItemId(Currency.ENERGY));
    }

    [Fact]
    public void A_run_that_is_over_leaves_the_memory()
    {
        using var game = Open();
        var run = PlayShortly(game);
        // Works only because PlayShortly has returned and left nothing but a weak reference, which
        // does not keep the scene alive.
        GC.Collect();
        Assert.False(run.IsAlive);
    }

    [Fact]
    public void Things_fly_to_the_hero_and_a_weapon_waits_for_the_player()
    {
        const int Soup = 21;
        const int Nail = 3001;
        using var game = Open();
        var scene = game.StartRun();
        var run = scene.BattleGameDataRoguelike;
        scene.Player!.Soul!.Active = false;
        // With health at 1, the healing of the soup shows. It does not appear among the rewards.
        scene.Player.Life!.SetCurrentHpImmediately(1);
        (int Item, bool IsShown, float Distance) told = default;
        game.Host.Service<KEventManager>().Listen<BattleEvents.OnWeaponInfoVisibleChanged>(
            near => told = (near.effect.ItemEntry.Id, near.isShow, near.distance), scene.Node);

        scene.DropLoot(scene.Player.Position, Currency.GEM, itemCount: 3, maxRange: 2, minRange: 1);
        scene.DropLoot(scene.Player.Position, Nail, itemCount: 1, maxRange: 2, minRange: 1);
        scene.DropLoot(scene.Player.Position, Soup, itemCount: 1, maxRange: 2, minRange: 1);
        scene.DropLoot(scene.Player.Position, Pistol, itemCount: 1, maxRange: 0, minRange: 0);
        var loots = run.GetCurrentRoomRecord().Loots;
        // Three gems are three loots, and nail, soup and pistol make six, each with its own id.
        // The list is live and shrinks as things are collected.
        Assert.Equal(6, loots.Select(loot => loot.ItemUid).Distinct().Count());
        game.Tick(1);

        run.MergeRewards();
        Assert.Equal([(Currency.GEM, 3), (Nail, 1)], run.RewardList.Select(item => (item.ItemId, item.Count)).Order());
        Assert.True(scene.PlayerHp > 1);
        Assert.Equal(Pistol, Assert.Single(loots).ItemId);
        // The pistol fell with a range of 0, right at his feet, hence the distance of 0. Three
        // units away its notice must close again.
        Assert.Equal((Pistol, true, 0), told);

        scene.SetPlayerPositionAndRotation(scene.Player.Position + (3 * Vector3.UnitX), Quaternion.Identity, resetCamPos: false);
        game.Tick(0.2);
        Assert.False(told.IsShown);
        scene.ThisLvObjectRoot.Find<AutoResponseEffect>()!.OnCollectWeapon();
        game.Tick(1);
        Assert.Empty(loots);
    }

    /// <summary>
    /// If this were inlined, the local scene could stay alive in the frame of the test and the
    /// collection would spare it.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference PlayShortly(GameFixture game)
    {
        var scene = game.StartRun();
        game.LeaveRoom(RoomType.FIGHT);
        BattleSnapshot.ClearRestoreData();
        scene.ToMenu(new GameClearInfo(GameClearResult.QUIT, scene.BattleGameData, MainPageType.BATTLE));
        game.TickUntil(() => OnScreen.Dialogs.SequenceEqual([Dialog.Main_Dialog]));
        game.Tick(3);
        return new WeakReference(scene);
    }

    /// <summary>Puts a weapon into the hero's hand, and somebody before him who never falls.</summary>
    private static BattleSceneRL FaceScarecrow(GameFixture game, int weapon)
    {
        const int Scarecrow = 1001;
        var scene = game.StartRun();
        // Cleared first, so that the scarecrow is the only target.
        game.ClearRoom();
        scene.PickWeapon(new GameItem { ItemId = weapon, Count = 1 }, overrideCurrent: false, out _);
        game.Tick(0.5);
        scene.CreateMonster(scene.Player!.Position + (4 * Vector3.UnitZ), Scarecrow)!.Life!.DestroyWhenHpZero = false;
        return scene;
    }

    /// <summary>Walks into the chest of this room and lets everything fly to the hero.</summary>
    private static void OpenChest(GameFixture game, BattleSceneRL scene)
    {
        scene.SetPlayerPositionAndRotation(scene.CenterOfMap, Quaternion.Identity, resetCamPos: false);
        game.Tick(2);
        // Takes him back to where he came in, away from the middle where the chest and dropped
        // things lie.
        scene.InitPlayerPosition(restore: false);
    }

    /// <summary>All of a run that the player would miss.</summary>
    private static string Describe(BattleGameDataRL run, int hp)
    {
        // Merged first, so that what he has just collected is in RewardList when it is written
        // down.
        run.MergeRewards();
        return string.Join('\n',
            [
                $"floor {run.CurrentLayerIndex}, {run.MapJsonId}, health {hp}, skills {string.Join(' ', run.AddedRawSkills)}",
                $"weapons {string.Join(' ', run.GetWeapons())}, rewards {string.Join(' ', run.RewardList)}",
                .. run.RoomInfo.Rooms.Select(room => $"{room.Dump()} {run.GetRoomRecord(room)}"),
            ]);
    }

    private GameFixture Open() => GameFixture.Start(new HostOptions { DataFolder = folder }, server.Address);
}
