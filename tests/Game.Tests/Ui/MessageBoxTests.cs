/*
 * Opens message boxes in a started game and answers them with keys, with a touch beside them or
 * through OnScreen. The answers that reach the callback are collected in a list, and an empty list
 * means that the box gave none. The later tests follow a purchase with gems through to the
 * player's stock and the dialog on top, and an offer whose price is changed by events.
 */
using System.Numerics;
using Varrowmede.Engine.Input;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Ui;

public sealed class MessageBoxTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();
    private readonly List<ButtonName> pressed = [];

    public MessageBoxTests() => game.Tick(1);

    private static UserData Player => UserData.Current;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Back closes only a box that allows it. Enter needs a single button, since with two it would
    /// be unclear which one is meant.
    /// </summary>
    [Theory]
    [InlineData(Key.Back, true, true, "BTN_CLOSE")]
    [InlineData(Key.Back, false, true, "")]
    [InlineData(Key.Enter, false, true, "BTN_GREEN")]
    [InlineData(Key.Enter, true, false, "")]
    public void Keys_answer_where_that_is_clear(Key key, bool canCloseByBackKey, bool hasOneButton, string answer)
    {
        var ok = ColoredButton.Create(ButtonName.BTN_GREEN, "Yes");
        var no = ColoredButton.Create(ButtonName.BTN_RED, "No");
        KCommonMessageDialog.Create(
            null, "Message", false, canCloseByBackKey, (button, _) => pressed.Add(button), false, hasOneButton ? [ok] : [no, ok]);
        // Gives the box time to open before the key comes.
        game.Tick(1);
        game.Host.Input.Press(key);
        game.Host.Input.Release(key);
        game.Tick(0.1);
        Assert.Equal(answer, string.Join(' ', pressed));
    }

    /// <summary>
    /// The touch gives BTN_CLOSE only with both flags set; either one alone leaves the box without
    /// an answer.
    /// </summary>
    [Theory]
    [InlineData(true, true, "BTN_CLOSE")]
    [InlineData(true, false, "")]
    [InlineData(false, true, "")]
    public void Touch_beside_counts_as_the_back_key_where_both_are_wanted(bool byMask, bool byBackKey, string answer)
    {
        KCommonMessageDialog.OneBtnStandard(null, "Message", byMask, byBackKey, (button, _) => pressed.Add(button), false);
        game.Tick(1);
        game.Host.Input.Press(new Vector2(20, 20));
        game.Host.Input.Release();
        game.Tick(0.1);
        Assert.Equal(answer, string.Join(' ', pressed));
    }

    /// <summary>
    /// With 1000 gems and a price of 10 the callback comes once. With no gems it does not come and
    /// the gem shop opens instead. A price of 0 brings neither the callback nor the shop.
    /// </summary>
    [Theory]
    [InlineData(1000, 10, 1, Dialog.Main_Dialog)]
    [InlineData(0, 10, 0, Dialog.Main_Shop_Gem_Dialog)]
    [InlineData(1000, 0, 0, Dialog.Main_Dialog)]
    public void Purchase_is_a_success_only_when_it_was_one(int gems, int price, int successes, Dialog top)
    {
        // Spends whatever the new player owns first, so that he then has exactly the gems of the
        // row.
        Player.CostItem(Currency.GEM, Player.GetGem(), "test");
        Player.AddItem(Currency.GEM, gems, "test");
        KCommonMessageDialog.ShowBuyCurrencyWithGem(
            "More iron?", new GameItem(Currency.IRON, 5), price, () => pressed.Add(ButtonName.BTN_GREEN));
        OnScreen.Choose(1);
        game.Tick(1);
        Assert.Equal(successes, pressed.Count);
        Assert.Equal(top, OnScreen.Dialogs.Last());
    }

    [Fact]
    public void Offer_to_finish_follows_its_price_and_goes_with_it()
    {
        // The number 7 ties the box to the price events that carry it. A price of 30 appears in
        // the text, an event for 8 changes nothing even with a price of 0, and 0 for 7 closes the
        // box within Send.
        KCommonMessageDialog.SpeedUpGemDialog("Ready now: {0}", Tracking.IapSlot.UNKNOW, _ => CostOperation.Ok, null, sync: 7);
        var events = KGameRuntime.Instance.GetEventComp();
        events.Send(GameEvents.SyncGemCost.Create(7, 30));
        Assert.Contains("30", OnScreen.Question);
        events.Send(GameEvents.SyncGemCost.Create(8, 0));
        Assert.NotNull(OnScreen.Question);
        events.Send(GameEvents.SyncGemCost.Create(7, 0));
        Assert.Null(OnScreen.Question);
    }
}
