/*
 * Checks rewarded films: the names of their places, the events around one showing, and the daily
 * limit. The tests ask for a film by sending ShowRv, or count one directly on the player. They
 * then tick the game and compare what the listeners heard with the player's record.
 */
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Platform;

public sealed class FilmTests
{
    [Theory]
    [InlineData("coin", RvSlot.COIN)]
    [InlineData("hp", RvSlot.POWER)]
    [InlineData("dailyReward", RvSlot.DAILY_REWARD)]
    [InlineData("Coin", RvSlot.DEFAULT)]
    [InlineData("default", RvSlot.DEFAULT)]
    public void Places_have_names(string name, RvSlot slot)
    {
        Assert.Equal(slot, KAdLogic.ToRvSlot(name));
        // Unknown names also lead to DEFAULT, so "Coin" can't be won back from the slot.
        if (slot != RvSlot.DEFAULT)
            Assert.Equal(name, KAdLogic.SlotName(slot));
        Assert.Equal("default", KAdLogic.SlotName(RvSlot.COUNT));
    }

    [Theory]
    [InlineData("btnReward", true)]
    [InlineData("btnClose2", false)]
    public void Only_who_sees_the_film_to_its_end_is_rewarded(string button, bool isRewarded)
    {
        using var game = GameFixture.Start();
        var player = UserData.Current;
        // Spends the whole stock, so the count at the end is the reward alone: 10 or 0.
        player.EnergyCost(60, "test");
        var heard = new List<string>();
        var events = KGameRuntime.Instance.GetEventComp();
        events.Listen<GameEvents.UpdateAudioByAd>(sound => heard.Add($"sound {sound.on}"));
        events.Listen<GameEvents.OnRewardedVideoAdClosed>(film => heard.Add($"{film.slot} {film.isRewarded} {film.watchCount}"));

        events.Send(GameEvents.ShowRv.Create(RvSlot.ENERGY, closeCallBack: answer => heard.Add($"closed {answer}")));
        Assert.Equal(Dialog.FAKE_AD, OnScreen.Dialogs.Last());
        // Ten seconds take the film to its end, while after one it is broken off.
        game.Tick(isRewarded ? 10 : 1);
        OnScreen.Press(button);
        game.Tick(1);

        // The order matters: sound comes back first, then the event tells of the closing, and the
        // caller's own callback is last.
        Assert.Equal(
            ["sound False", "sound True", $"ENERGY {isRewarded} {(isRewarded ? 1 : 0)}", $"closed {isRewarded}"], heard);
        Assert.Equal(isRewarded ? 10 : 0, player.GetItemCountByItemId(Currency.ENERGY));
    }

    [Fact]
    public void A_new_day_brings_films_and_the_first_price_again()
    {
        using var game = GameFixture.Start();
        game.Tick(1);
        var player = UserData.Current;
        player.AddItem(Currency.GEM, 1000, "test");
        while (player.IsEnergyRvAvailable())
            player.RvCountPlus(RvSlot.ENERGY);
        // Two purchases move the price to step 2, which the dialog must show.
        for (var i = 0; i < 2; i++)
            player.BuyEnergyWithGems(TimeUtils.ServerTimestamp, price: 1);
        MainBuyEnergyDialog.ShowBuyEnergyDialog();
        // Kept from the open dialog, which has to renew its price by itself when the day changes.
        var price = KUIManager.Instance.GetTop()!.Node.Get<MainBuyEnergyView>()!.btnBuy.content!;
        Assert.Equal(Currency.ShowCurrencyCount(UserData.GetEnergyBuyPrice(2)), price.Value);

        TimeUtils.SyncTime(TimeUtils.ServerTimestamp + 24 * 3600);
        player.RvCountPlus(RvSlot.ENERGY); // it began the day before
        // Gives the game time to notice the new day, which puts the price back to step 0.
        game.Tick(1.5);
        Assert.Equal(Currency.ShowCurrencyCount(UserData.GetEnergyBuyPrice(0)), price.Value);
        Assert.True(player.IsEnergyRvAvailable());
    }

    [Fact]
    public void A_film_that_is_swept_away_still_ends()
    {
        using var game = GameFixture.Start();
        // Stays null if the callback never runs, and Assert.False fails on null, so silence isn't
        // taken for a refusal.
        bool? answer = null;
        KGameRuntime.Instance.GetEventComp().Send(
            GameEvents.ShowRv.Create(RvSlot.REVIVE, closeCallBack: isRewarded => answer = isRewarded));
        KUIManager.Instance.ClearAllDialogs();
        game.Tick(1);
        Assert.False(answer);
    }
}
