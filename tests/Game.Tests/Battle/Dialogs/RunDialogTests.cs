/*
 * Plays a whole game from the outside: the constructor starts a fixture, enters a run and lets one
 * tick pass, and every test then steers that run through the scene, the keys and the buttons on
 * screen. Nothing happens between ticks, so a test acts, ticks, and only then reads the top
 * dialog, the player's data or the pause state. Most tests end the run with FinishBattle or
 * FellHero and follow the dialogs until Main_Dialog alone is left. xUnit builds a new instance for
 * each case, so no run is shared between them.
 */
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Sharing;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Counters;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Battle.Dialogs;

/// <summary>The dialogs over a run, as the player meets them.</summary>
public sealed class RunDialogTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();
    private readonly BattleSceneRL scene;

    public RunDialogTests()
    {
        scene = game.StartRun();
        game.Tick(1);
    }

    /// <summary>
    /// Looked up anew at each use, so a test never holds on to user data that has since been
    /// replaced.
    /// </summary>
    private static UserData Player => UserData.Current;

    /// <summary>The headline of the picture that is offered, or null.</summary>
    private static string? Picture => KUIManager.Instance.GetTop()!.Node.Get<MainCommonShareView>() is { } view
        ? KTableManager.GetShare().Entries.First(row => GameUtils.Localization(row.Title) == view.txtHeadline.Value).Title
        : null;

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_result_hands_over_what_can_be_used_at_home_and_leads_there_once()
    {
        const int nails = 3001;
        const int blueprint = 4103;
        // The gem count is taken before the drops, because the check at the end is relative: 3 + 4
        // gems from two separate drops must arrive as 7.
        var (gems, exits) = (Player.GetGem(), 0);
        KGameEventComponent.Create(new Node("listener")).Listen<BattleEvents.BeforeBattleExit>(_ => exits++);
        scene.BattleGameData.CollectDrops(
            new GameItem(Currency.COIN_BATTLE, 40), new GameItem(Currency.GEM, 3), new GameItem(nails, 2),
            new GameItem(blueprint, 1), new GameItem(Currency.GEM, 4));

        scene.FinishBattle(succ: false);
        game.Tick(3);
        var result = KUIManager.Instance.GetTop()!;
        // Two confirms without a tick between them stand for an impatient player. The second must
        // not start another exit, which is why exactly one BeforeBattleExit is expected.
        result.OnConfirmKey();
        result.OnConfirmKey();
        game.TickUntil(() => OnScreen.Dialogs.SequenceEqual([Dialog.Main_Dialog]));

        Assert.Equal((1, gems + 7), (exits, Player.GetGem()));
        // The two nails and the blueprint come home, while the 40 battle coins count for nothing
        // outside the run and leave 0.
        Assert.Equal([2, 1, 0], new[] { nails, blueprint, Currency.COIN_BATTLE }.Select(Player.GetItemCountByItemId));
    }

    [Fact]
    public void A_floor_never_reached_before_can_be_shown_to_others_on_the_way_home()
    {
        scene.FinishBattle(succ: false);
        game.Tick(3);
        OnScreen.Press("btnShare");
        game.Tick(1);
        // Picture translates the headline back into its table key, so the comparison does not
        // depend on the language in use.
        Assert.Equal("TID_SHARE_NEW_RECORD", Picture);
        // Closing the picture is enough to get home; the result dialog needs no further
        // confirmation.
        OnScreen.Press("btnClose");
        game.TickUntil(() => OnScreen.Dialogs.SequenceEqual([Dialog.Main_Dialog]));
    }

    [Theory]
    [InlineData(1, "TID_SHARE_FULL_HP")]
    [InlineData(0.5f, null)]
    [InlineData(0.01f, "TID_SHARE_LOW_HP")]
    public void Who_wins_a_chapter_again_unhurt_or_by_a_whisker_sees_a_picture_of_it(float health, string? picture)
    {
        while (!scene.BattleGameData.IsLastMap)
            game.LeaveRoom(RoomType.PORTAL, RoomType.BOSS);
        // Records a win of this chapter beforehand, so that the win below is a repeated one.
        Player.OnMainlineBattleFinished(succ: true, scene.BattleGameData.RoomEntry);
        var life = scene.Player!.Life!;
        // The cast cuts off the fraction: with a share of 0.01, a MaxHp of 250 would give 2. The
        // lowest mark of the run is set to the same share, so that both figures tell the same
        // story.
        life.SetCurrentHpImmediately((int)(life.MaxHp * health));
        scene.BattleGameData.Statistics.LowestHpPercent = health;

        scene.FinishBattle(succ: true);
        game.Tick(3);
        // The first press comes before the picture is looked for. At half health no picture
        // follows, so Picture is null and the second press has to be left out.
        OnScreen.Press("btnClose");
        game.Tick(1);
        Assert.Equal(picture, Picture);
        if (picture != null)
            OnScreen.Press("btnClose");
        game.TickUntil(() => OnScreen.Dialogs.SequenceEqual([Dialog.Main_Dialog]));
    }

    [Theory]
    [InlineData(true, "TID_CODE_CLEAR_WIN")]
    [InlineData(false, "TID_CODE_CLEAR_WELL_DONE")]
    public void Who_falls_before_the_boss_has_not_won(bool isWon, string title)
    {
        // Both cases walk to the last map first, so the outcome passed to FinishBattle is the only
        // difference between them.
        while (!scene.BattleGameData.IsLastMap)
            game.LeaveRoom(RoomType.PORTAL, RoomType.BOSS);
        scene.FinishBattle(isWon);
        game.Tick(3);

        var view = KUIManager.Instance.GetTop()!.Node.Get<GameClearView>()!;
        Assert.All(view.titles, label => Assert.Equal(GameUtils.Localization(title), label.Value));
        // Exactly one of the two wings is shown: index 0 after a defeat, index 1 after a win.
        Assert.Equal((!isWon, isWon), (view.levelPassedWings[0].ActiveSelf, view.levelPassedWings[1].ActiveSelf));
        Assert.True(Player.IsChapterReached(2002));
        Assert.False(OnScreen.Offers("btnShare"));
    }

    [Fact]
    public void Gems_reach_their_counter_also_when_the_player_turns_to_another_page_at_once()
    {
        while (!scene.BattleGameData.IsLastMap)
            game.LeaveRoom(RoomType.PORTAL, RoomType.BOSS);
        scene.BattleGameData.CollectDrops(new GameItem(Currency.GEM, 7));
        scene.FinishBattle(succ: true);
        game.Tick(3);
        KUIManager.Instance.OnConfirmKey();
        game.TickUntil(() => OnScreen.Dialogs.SequenceEqual([Dialog.Main_Dialog]));
        var menu = MenuDialog.GetCurrent()!;
        // The condition does the tapping itself and repeats it on every check, so a tap that comes
        // before the menu can react does no harm.
        game.TickUntil(() =>
        {
            game.Host.Input.Tap(menu.view.tabButtons[(int)MainPageType.SHOP].Node);
            return menu.CurrentPage?.PageType == MainPageType.SHOP;
        });
        game.Tick(4);

        // Searches from the root of the whole game, since the counter belongs to no dialog known
        // here, and compares its text with the total the player really owns.
        var counter = game.Host.Root.FindAll<KResBar>().Find(bar => bar.barType == ResBar.ResBarGem)!;
        Assert.Contains($"{Player.GetGem()}", OnScreen.TextsOf(counter.Node));
    }

    [Fact]
    public void Whose_bag_is_full_hears_where_his_rewards_are()
    {
        const int nails = 3001;
        // A million pieces of a neighbouring item fill the bag, so the two nails dropped below
        // find no room.
        Player.AddItem(nails + 1, 1_000_000, "test");
        scene.BattleGameData.CollectDrops(new GameItem(nails, 2));
        scene.FinishBattle(succ: false);
        game.Tick(3);
        KUIManager.Instance.OnConfirmKey();
        // Home may greet the player with other dialogs first. The condition closes whatever lies
        // on top with the back key, but stops as soon as a question is up, which it would
        // otherwise dismiss.
        game.TickUntil(() =>
        {
            if (OnScreen.Question == null && OnScreen.Dialogs.Count() > 1)
                KUIManager.Instance.OnBackKey();
            return OnScreen.Question != null;
        });
        Assert.Contains(GameUtils.Localization("TID_CODE_BAG_FULL_TIPS"), OnScreen.Question);
    }

    [Fact]
    public void A_pause_is_one_and_leads_on_or_home()
    {
        PauseDialog.Pause(scene);
        // The second call must find the pause already there: two dialogs are the battle's own and
        // a single pause dialog, not three.
        PauseDialog.Pause(scene);
        Assert.Equal((2, true), (OnScreen.Dialogs.Count(), scene.PauseUpdate));
        game.Tick(0.5);
        KUIManager.Instance.OnBackKey();
        Assert.False(scene.PauseUpdate);
        game.Tick(0.5);

        PauseDialog.Pause(scene);
        game.Tick(0.5);
        OnScreen.Press("btnGoHome");
        game.Tick(0.5);
        // The back key must not answer the question about going home; it is still there afterwards
        // and takes an explicit choice.
        KUIManager.Instance.OnBackKey();
        Assert.NotNull(OnScreen.Question);
        OnScreen.Choose(0);
        // Called after the player has chosen to leave. Whatever it does now, no snapshot may
        // remain, or Restore below would find a run that was given up.
        scene.KeepDeal();
        game.TickUntil(() => OnScreen.Dialogs.SequenceEqual([Dialog.Main_Dialog]));
        Assert.Equal(BattleSnapshot.RestoreResult.FILE_NOT_FOUND, BattleSnapshot.Restore(this, out _));
    }

    [Fact]
    public void A_battle_stands_still_while_the_player_looks_away()
    {
        game.Host.Pause();
        game.Tick(0.5);
        // While the host is paused the back key must not set the battle going; only Resume lifts
        // the pause.
        KUIManager.Instance.OnBackKey();
        Assert.True(scene.PauseUpdate);
        game.Host.Resume();
        Assert.False(scene.PauseUpdate);
    }

    [Fact]
    public void The_hero_gets_up_for_one_payment_however_often_the_save_fails()
    {
        // Uses up the free revive, so that getting up below costs ReviveCostGem.
        Player.OnNoviceFreeRevive();
        var gems = Player.GetGem();
        FellHero();
        // Without a successful login the payment cannot be saved. Two presses and a long wait
        // therefore leave the hero dead.
        KGlobalValues.LoginState = default;
        OnScreen.Press("reviveBtn");
        OnScreen.Press("reviveBtn");
        game.Tick(20);
        Assert.True(scene.PlayerDead);

        KGlobalValues.LoginState = LoginState.LOGIN_SUCCESS;
        OnScreen.Press("reviveBtn");
        game.TickUntil(() => !scene.PlayerDead);
        // Three presses in all, two of them in vain, may take the price only once.
        Assert.Equal(gems - KTableUtil.GameConfig.ReviveCostGem, Player.GetGem());
        Assert.Equal((4, false), (scene.Statistics.LevelReviveType, scene.PauseUpdate));

        // Lets ReviveCoverTime run out before the hero is struck down again; this second fall
        // leads to the clear dialog.
        game.Tick(KTableUtil.GameConfig.ReviveCoverTime + 1);
        FellHero();
        Assert.Contains(Dialog.Game_Clear_Dialog, OnScreen.Dialogs);
        // One known message is tolerated and any other fails the test. An empty list passes too.
        Assert.All(game.Errors, error => Assert.Equal("access userdata before game start!", error));
    }

    [Fact]
    public void Who_has_paid_but_does_not_wait_for_the_server_finds_his_run_at_home()
    {
        Player.OnNoviceFreeRevive();
        var gems = Player.GetGem();
        FellHero();
        KGlobalValues.LoginState = default;
        OnScreen.Press("reviveBtn");
        // Leaves with the payment still unsaved. Once the login works again the game asks about
        // the run, and the run taken up by the second answer must have a living hero, paid for
        // once.
        OnScreen.Press("backBtn");
        KGlobalValues.LoginState = LoginState.LOGIN_SUCCESS;
        game.TickUntil(() => OnScreen.Question != null);
        OnScreen.Choose(1);
        Assert.True(game.AwaitRun().PlayerHp > 0);
        Assert.Equal(gems - KTableUtil.GameConfig.ReviveCostGem, Player.GetGem());
        Assert.All(game.Errors, error => Assert.Equal("access userdata before game start!", error));
    }

    [Fact]
    public void Who_stays_down_until_the_time_is_over_has_lost()
    {
        FellHero();
        game.Host.Pause();
        // Longer than the whole countdown, so the revive dialog would be gone if time ran on while
        // the host is paused.
        game.Tick(KTableUtil.GameConfig.ReviveTime + 1);
        game.Host.Resume();
        KUIManager.Instance.OnBackKey();
        // FellHero has already used about 0.5 of the countdown, so this leaves about 1. The next 2
        // then carry it safely past the end.
        game.Tick(KTableUtil.GameConfig.ReviveTime - 1.5);
        Assert.Contains(Dialog.Game_Revive_Dialog, OnScreen.Dialogs);
        game.Tick(2);
        Assert.Equal([Dialog.Game_DialogRL, Dialog.Game_Clear_Dialog], OnScreen.Dialogs);
    }

    [Fact]
    public void A_new_floor_teaches_the_one_skill_that_was_confirmed()
    {
        KLocalStorage.SetBool(LSKey.BEGINNER_PLAY_FIXED_SKILL, true);
        BattleSkillSelectDialog.Show(scene);
        game.Tick(0.5);
        var choice = KUIManager.Instance.GetTop()!;
        var cards = choice.Node.FindAll<SkillCard>();
        // Neither key may close the dialog while no card is chosen. Pressing the same card twice
        // takes the choice back, so the confirm after it teaches nothing either.
        choice.OnBackKey();
        choice.OnConfirmKey();
        OnScreen.Press(cards[0].Button);
        OnScreen.Press(cards[0].Button);
        choice.OnConfirmKey();
        Assert.Empty(scene.BattleGameData.AddedRawSkills);

        // The later card replaces the earlier one, and the doubled confirm must still teach a
        // single skill, recognised below by the name on the second card.
        OnScreen.Press(cards[0].Button);
        OnScreen.Press(cards[1].Button);
        choice.OnConfirmKey();
        choice.OnConfirmKey();
        var skill = KTableManager.GetSkillByID(Assert.Single(scene.BattleGameData.AddedRawSkills))!;
        Assert.Equal(GameUtils.Localization(skill.SkillName), cards[1].txtName.Value);
        Assert.False(KLocalStorage.GetBool(LSKey.BEGINNER_PLAY_FIXED_SKILL));
    }

    [Fact]
    public void Each_of_several_levels_teaches_a_skill_and_a_new_set_costs_a_chance()
    {
        var data = scene.BattleGameData;
        data.BasicSerializedData.ReselectChance = 1;
        var isFinished = false;
        BattleSkillDialog.Show(BattleSkillDialog.Reason.LV_UP, scene, count: 2, () => isFinished = true, level: 6);
        foreach (var level in (string[])["5", "6"])
        {
            game.Tick(0.5);
            var view = KUIManager.Instance.GetTop()!.Node.Get<BattleSkillView>()!;
            // Two levels ending at 6 are shown as 5, then 6. The only chance for a new set is
            // spent at 5, so the button is missing at 6.
            Assert.Equal((level, level == "5"), (view.txtLevelNum.Value, view.btnReselect.Node.ActiveSelf));
            if (view.btnReselect.Node.ActiveSelf)
                OnScreen.Press(view.btnReselect);
            OnScreen.Press(view.skillViews[0].Button);
            // A tap on a second card right after the first must not count: two levels give two
            // skills, not four.
            game.Host.Input.Tap(view.skillViews[1].Node);
        }

        game.Tick(0.5);
        Assert.Equal((true, 2, 0), (isFinished, data.AddedRawSkills.Count, data.ReselectSkillChance));
    }

    /// <summary>
    /// Kills the hero and waits for the dialog that follows, whether it offers a revive or ends the
    /// run. Only the battle's own dialog may be open before the call, otherwise the wait is over at
    /// once.
    /// </summary>
    private void FellHero()
    {
        scene.DestroyBattleObject(scene.Player!, DestroyBattleObjectReason.KILLED);
        game.TickUntil(() => OnScreen.Dialogs.Count() > 1);
        game.Tick(0.5);
    }
}
