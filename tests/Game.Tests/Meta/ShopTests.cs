/*
 * Uses the lottery, the daily gift and the shop page through their buttons, and compares gems,
 * keys and the number of draws. The lottery is hidden from a new player, so tests that draw call
 * ReachChapter2 before OpenShop. Games come from Play; the first test opens two in a row and
 * expects the second to hold the same items as the first.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Net;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Gifts;
using Varrowmede.Meta.Shop;
using Varrowmede.Player;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>The shop, the lottery and the gift of the day, as a player uses them, and what is left of it the next time.</summary>
public sealed class ShopTests : NetTest
{
    /// <summary>
    /// Reads the page that is open now, so it works only after OpenShop has gone to the shop.
    /// </summary>
    private static MainShopView Shop => MenuDialog.GetCurrent()!.CurrentPage!.Node.Get<MainShopView>()!;

    private static MainShopLotteryView Prizes => KUIManager.Instance.FindDialog<MainShopLotteryDialog>()!.Node.Get<MainShopLotteryView>()!;

    [Fact]
    public void What_was_drawn_and_given_is_there_the_next_time()
    {
        Dictionary<int, int> held;
        using (var game = Play())
        {
            ReachChapter2();
            game.Tick(1);
            TakeGift(game);
            Player.AddItem(Currency.GEM, 400, "test");
            OpenShop(game);
            OnScreen.Press(Shop.lottery.turns.drawTen.Node.Get<Button>()!);
            Assert.Equal((160, 10), (Player.GetGem(), Player.Lottery.GetLotteryTotalTimes()));

            OnScreen.Press("btnSkip");
            // Two presses pay for one draw: 160 gems become 120 and 10 draws become 11.
            OnScreen.Press("drawOnce", times: 2);
            Assert.Equal((120, 11), (Player.GetGem(), Player.Lottery.GetLotteryTotalTimes()));
            // Taken after the last draw and before the game closes, as the measure for the second
            // game.
            held = Held();
            game.Tick(3);
        }

        using var later = Play();
        later.Tick(1);
        Assert.Equal(held, Held());
        // The gift counts as taken once and cannot be taken again, so a restart does not hand it
        // out a second time.
        Assert.Equal((11, 1, false), (
            Player.Lottery.GetLotteryTotalTimes(), Player.LoginReward.GetLoginRewardCount(), Player.LoginReward.CanGetLoginReward()));
    }

    [Fact]
    public void Lids_open_one_by_one_and_the_way_out_comes_last()
    {
        using var game = Play();
        ReachChapter2();
        // Takes the gift in advance, so that its dialog does not open above the page.
        Player.LoginReward.GetLoginReward([]);
        Player.AddItem(Currency.GEM, 400, "test");
        OpenShop(game);
        OnScreen.Press(Shop.lottery.turns.drawTen.Node.Get<Button>()!);
        game.Tick(0.5);
        // Half a second in, the lids are still opening: he can neither leave nor draw again. The
        // way out must come by itself within 15 seconds.
        Assert.False(Prizes.btnClose.Interactable);
        Assert.False(Prizes.turns.Node.ActiveSelf);
        game.TickUntil(() => Prizes.btnClose.Interactable, seconds: 15);
        OnScreen.Press("btnClose");
        game.Tick(1);
        Assert.Equal(Dialog.Main_Dialog, OnScreen.Dialogs.Last());
    }

    [Fact]
    public void Who_lacks_gems_loses_nothing_and_a_key_pays_before_gems()
    {
        using var game = Play();
        ReachChapter2();
        Player.LoginReward.GetLoginReward([]);
        // The press below has to fail for lack of gems, which it could not do if a free draw were
        // open.
        Player.Lottery.ResetFreeLotteryTimestamp();
        // Leaves 39 gems, one less than the 40 that a single draw costs.
        Player.CostItem(Currency.GEM, Player.GetGem() - 39, "test");
        OpenShop(game);
        OnScreen.Press(Shop.lottery.turns.drawOnce.Node.Get<Button>()!);
        Assert.Equal((39, 0), (Player.GetGem(), Player.Lottery.GetLotteryTotalTimes()));

        Player.AddItem(Currency.LOTTERY_KEY, 2, "test");
        game.Tick();
        OnScreen.Press(Shop.lottery.turns.drawKey.Node.Get<Button>()!);
        // One of the two keys is gone and the 39 gems are untouched.
        Assert.Equal((39, 1, 1), (
            Player.GetGem(), Player.GetItemCountByItemId(Currency.LOTTERY_KEY), Player.Lottery.GetLotteryTotalTimes()));
    }

    [Fact]
    public void A_new_player_sees_no_lottery_and_nobody_sees_home_coins()
    {
        using var game = Play();
        OpenShop(game);
        Assert.False(Shop.lottery.Node.ActiveSelf);
        Assert.False(Shop.coinItemsRoot.ActiveSelf);
        Assert.Equal(6, Shop.gemItemParent.FindAll<ShopItemGem>().Count);
    }

    /// <summary>
    /// Wins the last room of the first chapter, without playing it.
    /// </summary>
    private static void ReachChapter2() => Player.OnMainlineBattleFinished(
        succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));

    private static void TakeGift(GameFixture game)
    {
        new MainBeginnerLoginRewardDialog().Open();
        // The gift is given as the dialog opens, before any button is pressed; closing it only
        // leads on to the display of the items.
        Assert.Equal(1, Player.LoginReward.GetLoginRewardCount());
        OnScreen.Press("btnClose");
        game.TickUntil(() => OnScreen.Dialogs.Last() == Dialog.Common_Item_Claim_Dialog);
        game.Tick(1);
        KUIManager.Instance.OnBackKey();
        game.Tick(1);
    }

    private static void OpenShop(GameFixture game)
    {
        MenuDialog.GetCurrent()!.ToPage(MainPageType.SHOP);
        game.Tick(3);
    }

    /// <summary>
    /// Lists only items he has at least one of, so comparing two results also notices an item that
    /// was lost or added. Item ids must be unique, or ToDictionary throws.
    /// </summary>
    private static Dictionary<int, int> Held() => KTableManager.GetItem().Entries
        .Where(item => Player.GetItemCountByItemId(item.Id) > 0)
        .ToDictionary(item => item.Id, item => Player.GetItemCountByItemId(item.Id));
}
