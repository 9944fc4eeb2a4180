/*
 * Keeps season, missions and offers up to date on a timer, and turns finished errands into a tip.
 * OnGameStart subscribes to the pass and starts Watch, which then plans its own next round.
 * Remember notes finished errands in local storage, where they wait until TryPopTips finds a
 * fitting moment, shows them and clears the note. The remaining events open the pass dialog or
 * tell of rewards that went to the mail.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>Lets seasons, days and offers begin and end, and tells the player what came of his errands.</summary>
public sealed class BattlePassLogic : KLogicBase
{
    private const float Interval = 1;

    private static BattlePass Pass => UserData.Current.BattlePass;

    public override void OnGameStart()
    {
        // Subscribed before Watch starts, so that what its first round brings about is heard.
        Pass.OnBattlePassQuestFinished += Remember;
        Pass.OnBattlePassIdChanged += GetEventComp().Send<UserDataEvents.OnBattlePassIdChanged>;
        Watch();
    }

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.ShowBattlePass>(wish => ShowBattlePass(wish.tab));
        events.Listen<GameEvents.OnPromptTextClicked>(prompt =>
        {
            // A tap on any prompt but a plain tip leads to the errands, and so does one on the
            // prompt that TryPopTips sends.
            if (prompt.type != GameEvents.PromptShowText.Type.TIPS)
                ShowBattlePass(BattlePassDialog.Tab.QUEST);
        });
        events.Listen<GameEvents.PopBattlePassExpiredRwds>(TellOfMail);
        events.Listen<GameEvents.OnMenuPageDidChange>(TellAtHome);
        events.Listen<GameEvents.CitadelDialogOnBecomeTop>(TryPopTips);
    }

    private static void ShowBattlePass(BattlePassDialog.Tab tab)
    {
        // Between two seasons the wish is dropped without a word.
        if (Pass.CurrentBattlePass != null)
            new BattlePassDialog(tab).Open();
    }

    private static void TellOfMail(GameEvents.PopBattlePassExpiredRwds popup)
    {
        if (!KLocalStorage.GetBool(LSKey.EXPIRED_BATTLE_PASS_RWDS))
            return;

        // Cleared before the message opens, so that it is told once. The popup's status is set
        // only if there was something to tell.
        KLocalStorage.SetBool(LSKey.EXPIRED_BATTLE_PASS_RWDS, false);
        KCommonMessageDialog.Create(
            null, "TID_CODE_BATTLEPASS_MAIL_DESC", canCloseByMask: true, canCloseByBackKey: true,
            (_, box) => box.CloseDialog(), overlay: false, ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_BATTLEPASS_MAIL_BTN"));
        popup.SetPopStatus(true);
    }

    /// <summary>They do so whatever the player does meanwhile.</summary>
    private void Watch()
    {
        // Until the player is logged in, a round does nothing but plan the next.
        if (KGlobalValues.IsLoggedIn)
        {
            Pass.UpdateBattlePassQuests();
            UserData.Current.DailyMission.UpdateDay();
            UserData.Current.Offers.UpdateOffers();
            TellAtHome();
        }

        this.Delay(Interval, Watch);
    }

    /// <summary>Errands are done on the road; the player hears of them at home.</summary>
    private static void Remember(KTableBattlepassQuest.Entry errand)
    {
        // The text of the first errand is kept and the count goes up for each: after three, the
        // note holds the first text and 3.
        if (KLocalStorage.GetString(LSKey.SHOW_BATTLE_PASS_QUEST_TIPS) == "")
            KLocalStorage.SetString(LSKey.SHOW_BATTLE_PASS_QUEST_TIPS, GameUtils.Localization(errand.Desc, errand.Target));
        KLocalStorage.SetInt(
            LSKey.SHOW_BATTLE_PASS_QUEST_TIPS_COUNT, KLocalStorage.GetInt(LSKey.SHOW_BATTLE_PASS_QUEST_TIPS_COUNT) + 1);
    }

    /// <summary>Other pages have something to read where the news stand, and so have dialogs that open by themselves.</summary>
    private void TellAtHome()
    {
        if (MenuDialog.GetCurrent() is { IsTopDialog: true, currentPageType: MainPageType.BATTLE })
            TryPopTips();
    }

    private void TryPopTips()
    {
        // An empty text means that there is no news; Remember relies on the same sign.
        var first = KLocalStorage.GetString(LSKey.SHOW_BATTLE_PASS_QUEST_TIPS);
        if (first == "")
            return;

        var count = KLocalStorage.GetInt(LSKey.SHOW_BATTLE_PASS_QUEST_TIPS_COUNT);
        // Both are read before they are deleted, and deleted before the prompt is sent, so the
        // next round of Watch does not repeat the news and the count starts again from nothing.
        KLocalStorage.Delete(LSKey.SHOW_BATTLE_PASS_QUEST_TIPS);
        KLocalStorage.Delete(LSKey.SHOW_BATTLE_PASS_QUEST_TIPS_COUNT);
        GetEventComp().Send(GameEvents.PromptShowText.Create(
            count > 1
                ? GameUtils.Localization("TID_CODE_SEVERAL_QUEST_FINISHED", first, count)
                : GameUtils.Localization("TID_CODE_QUEST_FINISHED", first),
            GameEvents.PromptShowText.Type.QUEST_COMPLETED));
    }
}
