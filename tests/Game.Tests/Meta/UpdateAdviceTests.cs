/*
 * Checks when pop-ups appear on entering the game and that they come one after another. A test
 * prepares what makes a pop-up due, such as a server reply, a stored value or a table row, and
 * then sends the TriggerPopup event. What follows is read from the dialogs on screen, along with
 * the gems and logged errors. The trigger has to be sent after the preparation, because dialogs
 * are expected right after it.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Storage;
using Varrowmede.Game.Tests.Net;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Popups;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta;

public sealed class UpdateAdviceTests : NetTest
{
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void A_newer_version_is_advised_again_once_the_player_has_had_his_rest(int secondsMore, bool isShown)
    {
        using var game = Play();
        game.Tick(1);
        // After the JSON is read the title is C:\q and the content still has a backslash and an n.
        // A second unescaping turns the latter into a line break but fails on \q, so the title
        // stays as it is and one error is logged.
        Line.Plan(new Trouble(Reply: """
            {"errCode":"OK","updateType":"SUGGEST_UPDATE","versionUpdateTitle":"C:\\q","versionUpdateContent":"One\\nTwo"}
            """));
        KRemoteConfigManager.CheckRecommendUpdate();
        game.TickUntil(() => KRemoteConfigManager.CurrentSuggestUpdate != null);
        var rest = KTableUtil.GameConfig.RefuseUpdateTimeCd + secondsMore;
        // Places the last advice exactly the rest time ago, or one second more. The boundary
        // itself still counts as rest, so 0 shows nothing and 1 shows the dialog.
        KLocalStorage.SetInt(LSKey.RECOMMEND_UPDATE_LAST_POP, (int)TimeUtils.ServerTimestamp - rest);

        game.Host.Service<KEventManager>().Send(GameEvents.TriggerPopup.Create(PopupCondition.ENTER_GAME, null));
        Assert.Equal(isShown, OnScreen.Dialogs.Last() == Dialog.Main_Update_Dialog);
        if (!isShown)
            return;

        var texts = OnScreen.TextsOf(KUIManager.Instance.GetTop()!.Node).ToList();
        Assert.Contains("One\nTwo", texts);
        Assert.Contains(@"C:\q", texts);
        Assert.Contains("Unrecognized escape", Assert.Single(game.Errors));
        OnScreen.Press("btnLaterUpdate");
        game.Tick(1);
        Assert.Equal(Dialog.Main_Dialog, OnScreen.Dialogs.Last());
    }

    [Fact]
    public void The_next_pop_up_waits_until_the_screen_is_free_again()
    {
        using var game = Play();
        game.Tick(1);
        game.Host.Service<Preferences>().Set(UserData.CompensateVersionKey, 4);
        KTableManager.Instance.LoadOneTable("update_announcement", "id\tshow\ttitle\n7\t1\tTID_UI_UPDATE");
        game.Host.Service<KEventManager>().Send(GameEvents.TriggerPopup.Create(PopupCondition.ENTER_GAME, null));
        // Lies on top of the announcement. When the announcement below it is removed, the
        // compensation dialog must keep waiting until this box is closed too.
        KCommonMessageDialog.OneBtnStandard(null, "TID_UI_UPDATE", true, true, (_, box) => box.CloseDialog(), overlay: false);
        game.Tick(1);
        KUIManager.Instance.PopDialog(KUIManager.Instance.FindDialog<UpdateAnnouncementDialog>());
        game.Tick(1);
        Assert.Equal([Dialog.Main_Dialog, Dialog.Common_Message_Text_Dialog], OnScreen.Dialogs);

        OnScreen.Choose(0);
        game.Tick(1);
        Assert.Equal([Dialog.Main_Dialog, Dialog.Main_Compensate_Dialog], OnScreen.Dialogs);
    }

    [Fact]
    public void News_are_told_once_and_bring_their_gift()
    {
        using var game = Play();
        game.Tick(1);
        KTableManager.Instance.LoadOneTable(
            "update_announcement", "id\tshow\ttitle\treward_id_1\treward_num_1\n7\t1\tTID_UI_UPDATE\t4\t20");
        var gems = Player.GetGem();
        // The second round sends the same trigger. No dialog may open then, and the gems must stay
        // at 20 above the start, not 40.
        for (var i = 0; i < 2; i++)
        {
            game.Host.Service<KEventManager>().Send(GameEvents.TriggerPopup.Create(PopupCondition.ENTER_GAME, null));
            Assert.Equal(i == 0, OnScreen.Dialogs.Last() == Dialog.Update_Announcement_Dialog);
            if (i == 0)
                OnScreen.Press("btnOk");
            game.Tick(2);
            Assert.Equal((gems + 20, Dialog.Main_Dialog), (Player.GetGem(), OnScreen.Dialogs.Last()));
        }
    }
}
