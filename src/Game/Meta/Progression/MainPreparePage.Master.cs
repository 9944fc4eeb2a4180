/*
 * Decides what a run in the chosen chapter costs and keeps the play buttons, tries and mode switch
 * in step with it. GetPlayTicket turns the lock, the mode and the player's ticket into a
 * PlayTicketState, and ShowPrice paints that state. This happens when a chapter comes to rest in
 * the middle, and by night also when the ticket timer fires. A press on the play button reaches
 * EnterMasterMode through Play, which has checked the download and the energy by then. Switching
 * modes rebuilds the carousel before any unlock animation runs.
 */
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Progression;

// The master mode: the chapters by night, with a few free tries a day and more for gems. While the player's record has no
// ticket for it, nothing on the page leads there.
public sealed partial class MainPreparePage
{
    /// <summary>What it takes to play the chapter in the middle.</summary>
    public enum PlayTicketState
    {
        LOCKED = -2,

        /// <summary>By day: energy.</summary>
        NORMAL_UNLOCKED = -1,
        /// <summary>
        /// From here on the values are also positions in view.remainFree: ShowPrice shows the label
        /// whose index equals the state. Their numbers must therefore follow the order of the
        /// labels; the negative states match none.
        /// </summary>
        FREE = 0,
        NEED_BUY = 1,

        /// <summary>No try is left.</summary>
        DISABLE = 2,
    }

    /// <summary>
    /// Play compares the energy with EnterEnergy only when this holds. A free try by night costs
    /// energy too; one paid with gems does not.
    /// </summary>
    private bool CostsEnergy => CurrentMode == GameMode.Roguelike
        || (CurrentMode == GameMode.ChapterMaster && UserData.GetMasterModeTicketInfo() is { IsFree: true });

    /// <summary>Shows the play button, its price, and how many tries are left.</summary>
    public void ShowPrice(PlayTicketState state, BattleRecordEx? ticket)
    {
        var costsGems = ticket is { GemCost: > 0 };
        // A locked chapter shows neither button; without tries the grey one takes this one's
        // place.
        view.btnPlay.Node.SetActive(state is not (PlayTicketState.LOCKED or PlayTicketState.DISABLE));
        view.btnPlay.icon!.Address = costsGems ? "ui/icon-gem" : "ui/icon-energy";
        view.btnPlay.content!.Value = Currency.ShowCurrencyCount(costsGems ? ticket!.GemCost : EnterEnergy);
        view.btnPlayGrey.Node.SetActive(state == PlayTicketState.DISABLE);
        view.btnPlayGrey.content!.Value = Currency.ShowCurrencyCount(EnterEnergy);
        view.btnHelp.Node.SetActive(CurrentMode == GameMode.ChapterNormal || ticket is { IsFree: true });

        for (var i = 0; i < view.remainFree.Count; i++)
        {
            // At most one label stays on. By day and on a locked chapter the ticket is null, which
            // turns them all off.
            view.remainFree[i].Node.SetActive(ticket != null && (int)state == i);
            if (ticket != null)
                ShowTriesLeft(view.remainFree[i], ticket);
        }
    }

    /// <summary>Starts a run by night: free while there are free tries, then for gems if the player agrees.</summary>
    public void EnterMasterMode(BattleRecordEx ticket)
    {
        if (ticket.IsFree)
        {
            EnterBattle(useTicket: false);
            return;
        }

        // Having exactly the price is enough: 30 gems pay for a try at 30, while 29 lead to the
        // shop.
        if (Player.GetGem() < ticket.GemCost)
        {
            MainShopGemDialog.Show("", Tracking.IapSlot.BUY_ENERGY, GemShopStyle.None);
            return;
        }

        KCommonMessageDialog.Create(
            null, GameUtils.Localization("TID_CODE_CHALLENGE_PAID_ENSURE", ticket.GemCost),
            canCloseByMask: true, canCloseByBackKey: false, OnAnswered, overlay: true,
            ColoredButton.Create(ButtonName.BTN_BLUE, "TID_CODE_CHALLENGE_PAID_CANCEL"),
            ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_CHALLENGE_PAID_CONFIRM"));

        void OnAnswered(ButtonName answer, KCommonMessageDialog box)
        {
            if (answer != ButtonName.BTN_GREEN)
            {
                box.CloseDialog();
                return;
            }

            // The ticket is bought before the battle is entered, and useTicket tells that gems
            // stand in for the energy.
            Player.BuyBattleTicket(GameMode.ChapterMaster, ticket);
            EnterBattle(useTicket: true);
        }
    }

    private static void ShowTriesLeft(Text label, BattleRecordEx ticket)
    {
        // The order matters: free tries are named first, even if paid ones are left as well.
        var (text, tries) = ticket switch
        {
            { IsFree: true } => ("TID_CODE_CHALLENGE_TIMES_LEFT", ticket.LeftFreeTimes),
            { LeftPaidTimes: < 1 } => ("TID_UI_NO_CHALLENGE_TIMES", ticket.LeftPaidTimes),
            _ => ("TID_CODE_PAID_TIMES_LEFT", ticket.LeftPaidTimes),
        };
        KLocalizeLabel.SetText(label, text, tries);
    }

    /// <summary>
    /// The remembered chapter is clamped to the first and last of the mode. With chapters 101 to
    /// 105, a stored 0 gives 101 and a stored 200 gives 105.
    /// </summary>
    private static int GetTargetChapterOfMode(GameMode mode) => ValidChapterId(
        mode, KLocalStorage.GetInt(mode == GameMode.ChapterNormal ? LSKey.LAST_NORMAL_CHAPTER : LSKey.LAST_MASTER_CHAPTER));

    private void ListenToMasterButtons()
    {
        GameUtils.AddListener(view.toMasterBtn, () => Turn(GameMode.ChapterMaster, "elite_mode"), playDefaultSound: false);
        GameUtils.AddListener(view.toNormalBtn, () => Turn(GameMode.ChapterNormal, "normal_mode"), playDefaultSound: false);
        GameUtils.AddListener(view.btnPlayGrey.button, () => GameUtils.Prompt("TID_UI_NO_CHALLENGE_TIMES_TIPS"));
        GameUtils.AddListener(view.btnHelp, () => KCommonMessageDialog.OneBtnStandard(
            "TID_UI_CHAPTERS_BY_NIGHT", "TID_UI_CHAPTERS_BY_NIGHT_HELP", canCloseByMask: true, canCloseByBackKey: true,
            (_, box) => box.CloseDialog(), overlay: false));

        void Turn(GameMode mode, string sound)
        {
            KAudio.Instance.PlaySound(sound);
            // Must run before the routine below, which reads CurrentMode for its key and takes the
            // middle item from the list rebuilt here. The null there means that no dialogs are
            // triggered afterwards, unlike on arrival.
            SwitchMode(mode, GetTargetChapterOfMode(mode), withAnimation: true);
            StartRoutine(view.adapter.TryPlayUnlockAnim(null));
        }
    }

    /// <summary>
    /// The lock outranks the mode, and free tries outrank paid ones. By night a missing ticket
    /// gives DISABLE, so the grey button appears without a label. The ticket stays null by day and
    /// while the chapter is locked.
    /// </summary>
    private PlayTicketState GetPlayTicket(out BattleRecordEx? ticket)
    {
        ticket = null;
        if (IsLocked)
            return PlayTicketState.LOCKED;
        if (CurrentMode == GameMode.Roguelike)
            return PlayTicketState.NORMAL_UNLOCKED;

        ticket = UserData.GetMasterModeTicketInfo();
        return ticket switch
        {
            { IsFree: true } => PlayTicketState.FREE,
            { LeftPaidTimes: > 0 } => PlayTicketState.NEED_BUY,
            _ => PlayTicketState.DISABLE,
        };
    }

    private BattleRecordEx? UpdatePlayAndBuyTimeBtn()
    {
        // Arguments are evaluated from left to right, so the ticket is already filled in when it
        // is passed as the second one.
        ShowPrice(GetPlayTicket(out var ticket), ticket);
        return ticket;
    }

    /// <summary>Looks again a second after the tickets have been renewed. Without tickets there is nothing to wait for.</summary>
    private void ScheduleMasterModeTicket(KoraTimerRunner.ScheduleTimer timer)
    {
        var ticket = CurrentMode == GameMode.ChapterMaster ? UpdatePlayAndBuyTimeBtn() : UserData.GetMasterModeTicketInfo();
        // With 3600 seconds left the next look comes after 3601, when the renewal has passed.
        if (ticket == null)
            timer.Stop();
        else
            timer.UpdateInterval(ticket.RemainSeconds(UserData.ServerTs) + 1);
    }

    private void UpdateModeHints()
    {
        // Each dot points to the other mode, so it reads that mode's key. A value other than 0 is
        // the id of a chapter whose opening is still to be shown; TryPlayUnlockAnim sets it back
        // to 0.
        view.imgNormalDot.SetActive(CurrentMode == GameMode.ChapterNormal && UserData.MasterModeIsOpened
            && KLocalStorage.GetInt(LSKey.MASTER_CHAPTER_UNLOCKED_NEW) != 0);
        view.imgMasterDot.SetActive(CurrentMode == GameMode.ChapterMaster
            && KLocalStorage.GetInt(LSKey.NORMAL_CHAPTER_UNLOCKED_NEW) != 0);
    }

    private void UpdateSwitchButtonSprite(bool withAnimation)
    {
        // With animation only the clip is started, and the buttons are not switched here. The
        // plain way sets them directly, which OnEndDrag relies on to bring them back after a drag.
        if (withAnimation)
        {
            view.modeSwitchAnim.Play(
                CurrentMode == GameMode.ChapterNormal ? "ui_root_switch_normal" : "ui_root_switch_master");
            return;
        }

        view.toMasterBtn.Node.SetActive(UserData.MasterModeIsOpened && CurrentMode == GameMode.ChapterNormal);
        view.toNormalBtn.Node.SetActive(CurrentMode == GameMode.ChapterMaster);
    }

    private void ShowModeTips()
    {
        view.modeTipsAnim.Node.SetActive(UserData.MasterModeIsOpened);
        if (UserData.MasterModeIsOpened)
            view.modeTipsAnim.Play(CurrentMode == GameMode.ChapterNormal ? "mode_tips_normal_in" : "mode_tips_master_in");
    }

    /// <summary>
    /// Called as a drag begins, when no chapter is settled. OnSelectChapter brings back the grey
    /// button and the label that fit the new chapter, and OnEndDrag the switch buttons.
    /// </summary>
    private void HideMasterButtons()
    {
        view.toMasterBtn.Node.SetActive(false);
        view.toNormalBtn.Node.SetActive(false);
        view.btnPlayGrey.Node.SetActive(false);
        foreach (var label in view.remainFree)
            label.Node.SetActive(false);
    }
}
