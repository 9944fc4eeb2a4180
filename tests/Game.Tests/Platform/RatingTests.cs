/*
 * Checks when a player is asked to rate the game, and what a letter to support contains. The
 * rating test sends a popup event and reads from it whether a handler took it up, while it moves
 * the player's progress, stored version and answer. The contact test swaps the mail address and
 * the link opener in the host, so that the finished link is caught instead of opened.
 */
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Platform;

public sealed class RatingTests
{
    [Fact]
    public void Who_has_come_far_enough_is_asked_once_in_a_version_and_again_only_if_he_liked_it()
    {
        using var game = GameFixture.Start();
        var player = UserData.Current;
        Assert.False(IsAsked());
        Assert.False(IsAsked());
        player.OnMainlineBattleFinished(true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));

        // let other news of the home screen come and go
        game.Tick(3);
        KUIManager.Instance.ClearDialogsTillLevel(1);
        game.Tick(1);
        Assert.True(IsAsked());
        OnScreen.Press("btnAccept");
        // Accepting stores the state 1, and a second ask in the same version is refused.
        Assert.Equal((1, false), (player.RateState, IsAsked()));

        // a later version waits for the end of a fight
        player.RateVersion--;
        Assert.False(IsAsked());
        // Lowering the stored version makes the running one look newer. It is lowered again before
        // the next ask, so the result doesn't depend on what the refused ask may have stored; what
        // is new is the finished battle.
        player.RateVersion--;
        KGameRuntime.Instance.GetEventComp().Send(BattleEvents.BeforeBattleExit.Create(
            new GameClearInfo(success: true, null!, MainPageType.BATTLE)));
        Assert.True(IsAsked());
        OnScreen.Press("btnClose");
        // Closing stores -1, and that outweighs a newer version: the player is not asked again.
        player.RateVersion--;
        Assert.Equal((-1, false), (player.RateState, IsAsked()));

        // A fresh event is sent for each ask, as the handlers write their answer into it.
        // GetPopStatus is read straight after Send, so the answer must be given during Send.
        static bool IsAsked()
        {
            var popup = new GameEvents.PopRatingFeelingDialog();
            KGameRuntime.Instance.GetEventComp().Send(popup);
            return popup.GetPopStatus();
        }
    }

    [Fact]
    public void A_letter_to_the_makers_tells_of_the_machine_and_opens_no_account()
    {
        using var game = GameFixture.Start();
        var opened = "";
        game.Host.SetService(game.Host.Service<BuildSettings>() with { SupportEmail = "help@example.org" });
        // The opener keeps the address unescaped, because a mail link carries its text
        // percent-encoded and the marks around the device fields could not be matched otherwise.
        // If no link is opened, the empty start value fails the first assertion.
        game.Host.Service<Links>().Opener = address => opened = Uri.UnescapeDataString(address.AbsoluteUri);
        KGameRuntime.Instance.GetEventComp().Send<GameEvents.GameSetting>();
        game.Tick(0.5);
        OnScreen.Press("OnContact");
        Assert.StartsWith("mailto:help@example.org?", opened, StringComparison.Ordinal);
        Assert.Contains($"#{KPlatformUtils.GetAndroidId()}#Android#", opened);
        // The letter may name the Android id but must not carry the UUID, so the two must not be
        // swapped when the text is changed.
        Assert.DoesNotContain(KPlatformUtils.GetUUID(), opened);
    }
}
