/*
 * Follows one claim of 40 gems through two taps on the same icon, noting in a list what happens
 * and in which order.
 */
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta;

public sealed class ItemClaimTests
{
    [Fact]
    public void A_tap_on_the_open_dialog_goes_on_and_lets_the_rewards_fly()
    {
        using var game = GameFixture.Start();
        game.Tick(1);
        var (player, heard) = (UserData.Current, new List<string>());
        player.OnFlyItemAnim += (item, count, _, _) => heard.Add($"{item}x{count}");
        player.WithFlyAnim(GameUtils.ScreenCentre, record => record.AddItem(Currency.GEM, 40, "test"), manualPlay: true);
        var dialog = ItemClaimDialog.Show([new(Currency.GEM, 40)], "", "", playPendingAnim: true)!;
        dialog.onClose = () => heard.Add("closed");
        var gems = dialog.Node.FindAll<BagItemIcon>()[0].Node;

        // a row of rewards needs a second to be there
        game.Tick(1);
        game.Host.Input.Tap(gems);
        game.Tick(0.3);
        // The first tap may neither close the dialog nor release the rewards. The second closes
        // it, and only then do the held-back gems fly, noted as "4x40".
        Assert.Empty(heard);

        game.Host.Input.Tap(gems);
        game.Tick(0.4);
        Assert.Equal(["closed"], heard);
        game.Tick(0.5);
        Assert.Equal(["closed", "4x40"], heard);
    }
}
