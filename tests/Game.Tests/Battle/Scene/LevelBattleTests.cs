/*
 * Drives chapter-like battles (daily challenge, tower, events) through their levels and checks
 * what is saved, paid out, met and offered on the way. Start picks a battle by its mode and hands
 * its data to Play, which attaches a scene and waits until the battle has begun; PassGate then
 * wins a level and enters the next. The tests share the scene field, so Start or Play must come
 * before anything that uses Data or PassGate. Restore reads the saved battle into a data object of
 * its own, which can be compared with the one still running.
 */
using System.Numerics;
using Varrowmede.Battle;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Battle.Scene.BattleSnapshot;

namespace Varrowmede.Game.Tests.Battle.Scene;

/// <summary>Battles that go from level to level.</summary>
public sealed class LevelBattleTests : IDisposable
{
    /// <summary>
    /// Start writes this into the record whatever the mode. The tower then stands at level 7, while
    /// the daily challenge still begins at level 1.
    /// </summary>
    private const int FloorOfTower = 7;

    private static readonly int[] EndsOfFirstChapters = [20010351, 20020451];

    /// <summary>
    /// The fixed seed makes the random draws repeat, so counts such as the rewards below stay the
    /// same from run to run.
    /// </summary>
    private readonly GameFixture game = GameFixture.Start(new HostOptions { Seed = 3 }, open: OpenParts.Gear);
    private BattleSceneChapter scene = null!;

    /// <summary>
    /// Field initialisers run before the constructor, so the game behind Player already exists
    /// here. xUnit builds a new instance for each case, so each one begins with just these two
    /// rooms won.
    /// </summary>
    public LevelBattleTests() => Array.ForEach(
        EndsOfFirstChapters, room => Player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoomByID(room)!));

    private UserData Player => game.Host.Service<UserData>();

    private BattleGameDataChapterlike Data => scene.BattleGameDataChapter;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// In the daily challenge the first gate only leaves the preparing level. With 0 or 1 gates the
    /// save is therefore the preparing level 1, with 2 it is the end of the fight in level 1, and
    /// with 3 the end of level 2.
    /// </summary>
    [Theory]
    [InlineData(GameMode.DailyChallenge, 0, 1, true)]
    [InlineData(GameMode.DailyChallenge, 1, 1, true)]
    [InlineData(GameMode.DailyChallenge, 2, 1, false)]
    [InlineData(GameMode.DailyChallenge, 3, 2, false)]
    [InlineData(GameMode.Tower, 1, 7, true)]
    public void Who_left_a_level_comes_back_to_the_end_of_the_one_before(
        GameMode mode, int gates, int level, bool isGettingReady)
    {
        Start(mode);
        for (var i = 0; i < gates; i++)
            PassGate();

        Assert.Equal(RestoreResult.OK, Restore(this, out var data));
        var restored = (BattleGameDataChapterlike)data!;
        Assert.Equal((level, isGettingReady, true), (restored.MapLevelId, restored.IsPrepareLevel, restored.Map.AllMonsterIsDied));
    }

    [Fact]
    public void The_first_fight_of_the_old_road_begins_again()
    {
        // This battle opens with a fight and has no finished level to fall back on, so the
        // restored map still has living monsters.
        const int OldRoad = 1;
        Play(RunBot.BattleOf(OldRoad).data);
        Assert.Equal(RestoreResult.OK, Restore(this, out var data));
        Assert.False(data!.Map.AllMonsterIsDied);
    }

    [Fact]
    public void A_level_gives_its_experience_and_what_its_monsters_carried_once()
    {
        Start(GameMode.DailyChallenge);
        PassGate();
        // Must be summed before the next gate, which replaces the map. Both indices, 0 and 1, are
        // asked for each cell, and a missing list of drops counts as zero.
        var carried = Data.Map.CellsByColumn().SelectMany(cell => Enumerable.Range(0, 2), Data.GetMonsterDrop)
            .Sum(drops => drops?.Where(item => item.ItemId == Currency.GEM).Sum(item => item.Count) ?? 0);
        PassGate();
        Assert.Equal(carried, Data.RewardList.Where(item => item.ItemId == Currency.GEM).Sum(item => item.Count));
        Assert.Equal(2, Data.PlayerLevel);
    }

    [Fact]
    public void A_battle_ends_with_its_season_and_brings_home_what_was_found()
    {
        Start(GameMode.DailyChallenge);
        PassGate();
        // Picked up during the first fight, so that the next gate, which wins it, takes the gems
        // into the saved end of that level.
        Data.CollectDrops(new GameItem(Currency.GEM, 2));
        PassGate();
        var found = Data.RewardList.Where(item => item.ItemId == Currency.GEM).Sum(item => item.Count);
        // Seven days, 604800 seconds, carry the clock past the season, and the save can no longer
        // be played on.
        TimeUtils.SyncTime(TimeUtils.ServerTimestamp + (7 * 86400));
        Assert.Equal(RestoreResult.LOAD_FAILED, Restore(this, out _));

        var gems = Player.GetGem();
        game.Host.Service<KEventManager>().Send<GameEvents.DebugRestore>();
        Assert.Equal(gems + found, Player.GetGem());
        Assert.NotNull(KUIManager.Instance.FindDialog<ItemClaimDialog>());
        Assert.NotEqual(RestoreResult.OK, Restore(this, out var again));
        Assert.Null(again);
    }

    [Theory]
    [InlineData(GameMode.DailyChallenge)]
    [InlineData(GameMode.Tower)]
    public void An_end_whose_result_got_lost_gives_the_same_once_more(GameMode mode)
    {
        Start(mode);
        PassGate();
        Data.CollectDrops(new GameItem(Currency.GEM, 2));
        Data.OnPlayerDied();
        // Taken before the running battle settles, so that two separate data objects settle the
        // same end and their rewards can be compared.
        Assert.Equal(RestoreResult.BATTLE_OVER, Restore(this, out var kept));
        Assert.Equal(Data.RoomEntry, kept!.RoomEntry);
        var rewards = Data.Settle(success: true).Rewards;
        Assert.NotEmpty(rewards);
        Assert.Equal(rewards, kept.Settle(success: true).Rewards);
    }

    [Theory]
    [InlineData(GameMode.DailyChallenge, true)]
    [InlineData(GameMode.Tower, false)]
    public void Who_left_the_game_as_his_hero_fell_hears_only_of_what_he_gets(GameMode mode, bool isKept)
    {
        Start(mode);
        Data.CollectDrops(new GameItem(Currency.GEM, 2));
        Data.OnPlayerDied();
        var gems = Player.GetGem();
        KGameRuntime.Instance.GetLogic<BattleLogic>()!.TryRestore(this);
        // The daily challenge pays out the 2 collected gems of a lost battle; a lost tower floor
        // pays nothing and so opens no claim dialog.
        Assert.Equal(isKept ? gems + 2 : gems, Player.GetGem());
        Assert.Equal(isKept, OnScreen.Dialogs.Last() == Dialog.Common_Item_Claim_Dialog);
    }

    [Fact]
    public void Whoever_wins_a_bet_meets_somebody_with_the_reward_once()
    {
        const int Hetty = 3;
        Start(GameMode.DailyChallenge);
        scene.OnGamblerTask(rounds: 2, rewarder: Hetty);
        PassGate();
        // The first gate leaves the preparing level and the second ends fight one of the two
        // rounds. Only the third gate ends fight two and brings Hetty.
        PassGate();
        Assert.DoesNotContain(Hetty, Data.Statistics.ChapterOccurredNpcs);
        PassGate();
        Assert.Single(Data.Statistics.ChapterOccurredNpcs, Hetty);
        Assert.Empty(Data.NpcEvents);
    }

    [Fact]
    public void What_a_free_turn_brings_counts_before_the_talk_that_may_end_the_battle_is_over()
    {
        const int pim = 17;
        Start(GameMode.DailyChallenge);
        var rewards = 0;
        // The callback notes the count at the moment the talk ends. A reward granted only after
        // that would leave it at 0.
        NpcTalkDialog.Show(KTableManager.GetNpcByID(pim)!, scene, () => rewards = Data.RewardList.Count);
        game.Tick(0.5);
        Assert.Empty(Data.RewardList);
        OnScreen.Press("tryBtn");
        game.Tick(6);
        Assert.Equal(1, rewards);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Lent_weapon_goes_back_in_time_to_somebody_who_sells_it_once(bool isBought)
    {
        const int Rusk = 12, BellHammer = 5114, ItsPackage = 103;
        Start(GameMode.DailyChallenge);
        if (isBought)
            Player.OnBuy(KTableManager.GetIapStoreByID(ItsPackage)!, productPrice: 1, Tracking.IapSlot.UNKNOW, "bought");
        // Read after the purchase and before the loan, so it is the weapon that must be back in
        // hand after the last turn.
        var own = Data.WeaponItem?.Id;
        scene.OnSelectEquipment(KTableManager.GetItemByID(BellHammer)!, level: 1, Rusk);
        PassGate();
        for (var fight = 0; fight < KTableUtil.BattleConfig.EquipmentTryOnTurns; fight++)
        {
            Assert.Equal(BellHammer, Data.WeaponItem?.Id);
            // Emptied before each gate, so the check after the loop sees only who came at the last
            // one, when the loan ran out.
            Data.Statistics.ChapterOccurredNpcs.Clear();
            PassGate();
        }

        Assert.Equal(own, Data.WeaponItem?.Id);
        Assert.Equal(!isBought, Data.Statistics.ChapterOccurredNpcs.Contains(Rusk));
        Assert.Empty(Data.NpcEvents);
    }

    [Fact]
    public void Skills_are_offered_only_to_who_can_use_them()
    {
        const int HotPepper = 410;
        const int DeepPockets = 420;
        const int RoadLegs = 449;
        const int DryStraw = 472;
        const int GiftOfAnySkill = 11;
        const int HotRoom = 31;
        // Asks for so many skills that a missing one is barred from the offer and not merely
        // unlucky in the draw.
        const int MoreThanAll = 80;
        Start(GameMode.DailyChallenge);
        var run = BattleGameData.NewData(GameMode.Roguelike, 2001, Player);
        Assert.False(IsOffered(Data, DeepPockets, GiftOfAnySkill));
        Assert.True(IsOffered(run, DeepPockets, GiftOfAnySkill));

        Assert.False(IsOffered(run, DryStraw, HotRoom));
        // Dry Straw is offered only once Hot Pepper has been learned; nothing else changes between
        // the two checks.
        run.AddedRawSkills.Add(HotPepper);
        Assert.True(IsOffered(run, DryStraw, HotRoom));

        // what waits for the next floor is no use on the last one
        foreach (var end in KTableManager.GetMapRoom().Entries.Where(room => room.IsBossLevel))
            Player.OnMainlineBattleFinished(succ: true, end);
        // Checked before the run moves on, so that the refusal below can only come from standing
        // on the final level.
        Assert.True(IsOffered(run, RoadLegs, GiftOfAnySkill));
        while (!run.RoomEntry.IsFinalLevel)
            run.ToNextMap(scene, BattleMap.GateOrientation.TRANSPORT);
        Assert.False(IsOffered(run, RoadLegs, GiftOfAnySkill));

        static bool IsOffered(BattleGameData battle, int skill, int pool)
        {
            List<KTableSkill.Entry> offer = [];
            battle.DropSkill(offer, DropSkillTiming.SKILL, pool, MoreThanAll);
            return offer.Exists(offered => offered.Id == skill);
        }
    }

    [Fact]
    public void The_hero_of_a_level_aims_at_the_nearest_however_far_he_is()
    {
        Start(GameMode.DailyChallenge);
        PassGate();
        scene.Player!.MoveTo(Vector3.UnitZ);
        var far = scene.CreateMonster(scene.Map.PositionOfCoordinate(scene.Map.Size - new Cell(1, 1)), id: 1101)!;
        far.LaunchTime = 0;
        // With everyone else gone, the monster in the far corner is the only possible target, and
        // only a limit of range could keep the hero from choosing it.
        scene.KillAll(Camp.MONSTER, monster => monster != far);
        game.Tick();
        Assert.Equal(far, scene.AttackTarget(scene.Player, current: null));
    }

    [Fact]
    public void A_single_map_can_be_tried_without_a_trace()
    {
        Play(BattleGameDataTester.New("long_f02"));
        Assert.Equal(("long_f02", true), (Data.MapJsonId, Data.IsLastMap));
        // A missing file shows that this battle never wrote a save.
        Assert.Equal(RestoreResult.FILE_NOT_FOUND, Restore(this, out _));
    }

    [Fact]
    public void A_won_floor_ends_once()
    {
        Start(GameMode.Tower);
        PassGate();
        var ends = 0;
        game.Host.Service<KEventManager>().Listen<BattleEvents.BeforeBattleExit>(_ => ends++, game.Host.Root);
        game.TickUntil(() =>
        {
            scene.KillAll(Camp.MONSTER, monster => monster.BattleObjectState == BattleObject.State.NORMAL);
            return ends > 0;
        });
        game.Tick(seconds: 1);
        // A second finish, even with the opposite outcome, must not send the exit event again.
        scene.FinishBattle(succ: false);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void Whoever_gives_up_behind_a_beaten_boss_has_beaten_him()
    {
        const int BossRush = 3201;
        Play(RunBot.BattleOf(BossRush).data);
        Assert.Equal("Old Bellows likes the door shut", Result());
        PassGate();
        Assert.Equal("Old Bellows likes the door shut", Result());
        // Wins without entering the next level: the boss counts as beaten as soon as the gate is
        // open.
        WinLevel();
        Assert.Equal("1 went home. The Foreman stayed.", Result());

        string Result() => ((BattleGameDataEvent)Data).Describe(success: false);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_Escape_leaves_a_result_before_it_can_be_read(bool isEscape)
    {
        Start(GameMode.Tower);
        var isLeft = false;
        game.Host.Service<KEventManager>().Listen<BattleEvents.BeforeBattleExit>(_ => isLeft = true, game.Host.Root);
        var result = new GameEventClearDialog(success: true, scene).Open()!;
        // No tick passes between opening the dialog and the key, so the confirm key comes too
        // early to leave, while the back key works at once.
        if (isEscape)
            result.OnBackKey();
        else
            result.OnConfirmKey();
        game.Tick(seconds: 1);
        Assert.Equal(isEscape, isLeft);
    }

    /// <summary>Begins a battle that nobody sees: it takes all choices by itself.</summary>
    private void Start(GameMode mode)
    {
        // Takes the first event of the mode that has a state for this player; First throws if
        // there is none.
        var today = KTableManager.GetEvent().FindByMode(mode).First(row => Player.CheckEventState(row.Id) != null);
        var record = Player.GetBattleRecordExById(today.Id);
        record.ProgressId = FloorOfTower;
        Play(GameEvents.StartBattle.SimpleEvent(mode, record).data);
    }

    private void Play(BattleGameData data)
    {
        scene = (BattleSceneChapter)data.AttachScene(new Node("battle"));
        scene.Init(data, null);
        scene.SetupMapAndStartBattle(BattleScene.BattleStartMode.NEW, restore: false);
        // Waits for the start to finish, so that callers can use the map and the hero right away.
        game.TickUntil(() => scene.Phase != BattlePhase.STARTING);
    }

    /// <summary>Wins the level, meets whoever comes, and enters the next one.</summary>
    private void PassGate()
    {
        WinLevel();
        scene.PlayerEnterGate(BattleMap.GateOrientation.UP);
        game.TickUntil(() => scene.Phase is BattlePhase.FIGHTING or BattlePhase.OPEN);
    }

    private void WinLevel() =>
        game.TickUntil(() =>
        {
            // Repeated on each check, since monsters not yet in the NORMAL state are passed over
            // and have to be caught later.
            scene.KillAll(Camp.MONSTER, monster => monster.BattleObjectState == BattleObject.State.NORMAL);
            // Somebody who came after the fight is known by the npc row in ExtraData; the hero is
            // put on his spot so that they meet before the gate is used.
            if (scene.Objects.FirstOrDefault(met => met.ExtraData is KTableNpc.Entry) is { } somebody)
                scene.Player!.MoveTo(somebody.Position);
            return scene.Phase == BattlePhase.OPEN;
        });
}
