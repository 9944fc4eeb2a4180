/*
 * Walks through the season pass, the daily missions, the chapter chests and the paid offers from
 * the buttons of the battle page. The constructor takes the daily gift and wins chapter 2001, so
 * the tests begin with an open page and a chapter that has rewards to give. Many buttons are
 * pressed twice to prove that a reward or a payment counts once. Seasons and days pass by moving
 * the server time forward with SyncTime, followed by ticks in which the screens react.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Progression;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>The pass, the missions, the chests and the offers, as a player finds them from the battle page.</summary>
public sealed class SeasonScreenTests : IDisposable
{
    private const int Day = 24 * 3600;

    private readonly GameFixture game = GameFixture.Start(open: OpenParts.Gear);

    public SeasonScreenTests()
    {
        // otherwise the gift of the day would open above the page
        Player.LoginReward.GetLoginReward([]);
        Player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));
        game.Tick(2);
    }

    private static UserData Player => UserData.Current;

    private static MainPrepareView Page => MenuDialog.GetCurrentPage<MainPreparePage>()!.View;

    public void Dispose() => game.Dispose();

    [Fact]
    public void An_errand_leads_to_a_level_whose_rewards_can_be_taken_once()
    {
        Player.BattlePass.UpdateBattleQuest(BattlePassQuestType.KILL_MONSTER, 100);
        OnScreen.Press(Page.btnBattlePass.button);
        // The second press comes before the first reward has been closed, and must not claim
        // anything more.
        OnScreen.Press("btnClaimAll", times: 2);
        Assert.Equal(Dialog.Common_Item_Claim_Dialog, OnScreen.Dialogs.Last());
        game.Tick(1);
        KUIManager.Instance.OnBackKey();
        game.Tick(1);

        // Turning the toggle on switches to the errands, where the collect button is found.
        KUIManager.Instance.GetTop()!.Node.FindAll<Toggle>().Single(tab => tab.Node.Name == "btnQuest").IsOn = true;
        OnScreen.Press("btnCollect1", times: 2);
        Assert.Equal(120, Player.BattlePass.BattlePassExp);
        // Nothing is left to pick up, although the experience has just been raised by the errand;
        // the level's rewards were claimed earlier.
        Assert.Empty(Player.BattlePass.GetCurrentBattlePassLevelDetail()!.pickable);
    }

    [Theory]
    [InlineData(GameMode.Roguelike, 2001, true, 60, "HARD_LEVEL LOG_IN NORMAL_LEVEL")]
    [InlineData(GameMode.Roguelike, 2001, false, 60, "LOG_IN NORMAL_LEVEL")]
    [InlineData(GameMode.TryEquipment, 0, true, 0, "LOG_IN")]
    public void A_battle_counts_as_soon_as_its_result_is_known(GameMode mode, int chapter, bool isWon, int sentHome, string missions)
    {
        // A normal run is described by its chapter, another mode by a battle record, so the
        // argument changes its type with the mode.
        var battle = BattleGameData.NewData(mode, mode == GameMode.Roguelike ? chapter : new BattleRecordEx(), Player);
        battle.Statistics.MonsterKilled = 60;
        battle.Settle(isWon);
        // Kills count for the pass even in a lost run, but not when equipment is only tried out:
        // 60 killed gives 60 or 0.
        Assert.Equal(sentHome, Player.BattlePass.GetBattlePassQuests().First(errand => errand.Row.FunctionType == BattlePassQuestType.KILL_MONSTER).Quest.Data);
        // LOG_IN is counted without any battle and so stands in each row. A lost run still adds
        // NORMAL_LEVEL, and only the won one adds HARD_LEVEL.
        var counted = Player.DailyMission.GetOpenMissions().Where(mission => mission.Count > 0).Select(mission => $"{mission.Row.Type}");
        Assert.Equal(missions, string.Join(' ', counted.Order()));
    }

    [Fact]
    public void The_pass_closes_with_its_season_and_the_next_one_can_be_opened()
    {
        OnScreen.Press(Page.btnBattlePass.button);
        Assert.Equal(Dialog.Main_Battlepass_Info_Dialog, OnScreen.Dialogs.Last());
        // Moves the clock 28 days on, past the end of the season, while the dialog of the pass is
        // still open.
        TimeUtils.SyncTime(TimeUtils.ServerTimestamp + (28 * Day));

        // the new day tells where the reward of the first level is, behind its gift
        Player.LoginReward.GetLoginReward([]);
        game.TickUntil(() => OnScreen.Question?.Contains("season is over") == true);
        Assert.DoesNotContain(Dialog.Main_Battlepass_Info_Dialog, OnScreen.Dialogs);
        OnScreen.Choose(0);
        OnScreen.Press(Page.btnBattlePass.button);
        // The new season starts with a single reward to pick up, so nothing of the old one is
        // carried over.
        Assert.Single(Player.BattlePass.GetCurrentBattlePassLevelDetail()!.pickable);
    }

    [Fact]
    public void A_new_day_waits_for_what_a_run_still_brings()
    {
        // The rewards are still awaited when the popup occasion and the change of day arrive; the
        // five seconds after that must pass without an error.
        KUIManager.Instance.PromptLayer!.ExpectRewards(3);
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.COMPLETE_FIGHT, null));
        TimeUtils.SyncTime(TimeUtils.ServerTimestamp + Day);
        game.Tick(5);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_mission_brings_points_once_and_they_open_a_chest_once()
    {
        for (var run = 0; run < 2; run++)
            Player.DailyMission.AddDailyMissionProgress(DailyMissionType.NORMAL_LEVEL);
        Player.DailyMission.AddDailyMissionProgress(DailyMissionType.VIDEO);
        OnScreen.Press(Page.btnDailyMission.button);

        // the next mission takes the place of the first; the points are just enough for the second chest
        OnScreen.Press("claimBtn", times: 3);
        Assert.Equal(40, Player.DailyMission.GetDailyMissionActivityPoint());
        // At 40 points two chests are ready, which shows that the second one opens at its exact
        // limit and not above it.
        Assert.Equal(2, KUIManager.Instance.GetTop()!.Node.FindAll<Image>().Count(mark => mark.Node.Name == "readyObj"));

        // Read after the missions are claimed, so the 5 gems below can only come from the chest,
        // and from one press of the two.
        var gems = Player.GetGem();
        OnScreen.Press("getBtn", times: 2);
        game.TickUntil(() => OnScreen.Dialogs.Last() == Dialog.Common_Item_Claim_Dialog);
        Assert.Equal(gems + 5, Player.GetGem());
    }

    [Fact]
    public void The_chests_of_a_chapter_open_once_and_stay_open()
    {
        // Taken before the first claim, so the 120 gems and one key cover the single claim and the
        // claim of the rest together. A doubled press would show up as a larger sum.
        var (gems, keys) = (Player.GetGem(), Player.GetItemCountByItemId(Currency.LOTTERY_KEY));
        OnScreen.Press(Page.btnChapterReward.button);
        OnScreen.Press("btnClaim", times: 2);
        game.Tick(1);
        KUIManager.Instance.OnBackKey();
        game.Tick(1);
        OnScreen.Press("btnClaimAll", times: 2);
        game.Tick(1);
        Assert.Equal((gems + 120, keys + 1), (Player.GetGem(), Player.GetItemCountByItemId(Currency.LOTTERY_KEY)));
        KUIManager.Instance.OnBackKey();
        game.Tick(1);
        Assert.Equal(Dialog.Main_Dialog, OnScreen.Dialogs.Last());
        // With no chest left the button itself disappears from the page.
        Assert.False(Page.btnChapterReward.button.Node.ActiveSelf);
    }

    [Fact]
    public void A_parcel_is_paid_and_given_once_and_makes_room_for_the_next_offer()
    {
        // he has saved up for it
        TimeUtils.SyncTime(TimeUtils.ServerTimestamp + (5 * Day));
        var gems = Player.GetGem();
        OnScreen.Press(Page.btnPackage.button);
        OnScreen.Press("buyButton", times: 2);
        // The payment button appears some time after the purchase is asked for, so it is looked
        // for on each tick until it exists.
        game.TickUntil(() => FindPay() != null);
        OnScreen.Press(FindPay()!, times: 2);
        game.TickUntil(() => OnScreen.Dialogs.Last() == Dialog.Common_Item_Claim_Dialog);
        game.Tick(2);
        Assert.Equal(gems + 200, Player.GetGem());
        // With the parcel gone, two weapon offers are what remains, and the package dialog has
        // closed by itself.
        Assert.Equal([IapItemType.WEAPON, IapItemType.WEAPON], Player.Offers.GetCurrentPackages().Select(offer => offer.Package.Type));
        Assert.DoesNotContain(Dialog.Main_Package_Dialog, OnScreen.Dialogs);

        // Searches from the root of the game, not only in the top dialog, and gives null while
        // there is no such button.
        Button? FindPay() => game.Host.Root.FindAll<Button>().Find(button => button.Node.Name == "btnPay");
    }
}
