/*
 * Answers wishes sent on the event bus, typically by opening a dialog, so that a sender need not
 * know the dialog classes. registerEvents ties each wish to its handler through the component's
 * own event port. ShowMenu takes a longer path: ToMenu starts the routine OpenMenu, which clears
 * the dialogs if asked, opens the menu, removes what covered it, and ends with ShowMenuFinish and
 * the music. Apart from the events, OnUpdate polls the keys and passes back and confirm on to
 * KUIManager.
 */
using System.Collections;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Meta.Events;
using Varrowmede.Meta.Gear;
using Varrowmede.Meta.Guild;
using Varrowmede.Meta.Items;
using Varrowmede.Meta.Letters;
using Varrowmede.Meta.Popups;
using Varrowmede.Platform;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Settings;
using Varrowmede.Util;
using static Varrowmede.Runtime.Events.GameEvents.ShowMenu.OnFinished;

namespace Varrowmede.Runtime;

/// <summary>Turns the wish to go somewhere into dialogs, and the back key into the closing of one.</summary>
public sealed class KGameLogic : KLogicBase
{
    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.GameAskForQuit>(AskForQuit);
        events.Listen<GameEvents.GameQuit>(KPlatformUtils.Exit);
        events.Listen<GameEvents.GameSetting>(() => new SettingDialog().Open());
        events.Listen<GameEvents.ShowFeedback>(() => new MainFeedbackDialog().Open());
        events.Listen<GameEvents.ShowMenu>(ToMenu);
        events.Listen<GameEvents.ShowItemDetail>(ToItemDetail);
        events.Listen<GameEvents.ShowDismantle>(wish => new MainDismantleDialog(wish.bagItem).Open());
        events.Listen<GameEvents.ShowWorkbench>(() => new MainWorkbenchDialog().Open());
        events.Listen<GameEvents.ShowMonsterTowerDialog>(wish => new MainMonsterTowerDialog(wish.entry).Open());
        events.Listen<GameEvents.ShowNamed>(() => new MainNamedDialog().Open());
        Node.Add<SensitiveWordLogic>();
        events.Listen<GameEvents.ShowHelpResultDialog>(() => new GuildHelpResultDialog().Open());
        events.Listen<GameEvents.ShowInbox>(() => new MainInboxDialog().Open());
        events.Listen<GameEvents.ShowInboxDetial>(wish => new MainInboxDetailDialog(wish.mail).Open());
    }

    protected override void OnUpdate()
    {
        // While the waiting dialog is up, neither back nor confirm reaches the dialogs.
        if (KMainWaitingDialog.IsWaiting())
            return;

        if (Host.Input.WentDown(Key.Back))
            KUIManager.Instance.OnBackKey();
        if (Host.Input.WentDown(Key.Enter) || Host.Input.WentDown(Key.E) || Host.Input.WentDown(Key.Space))
            KUIManager.Instance.OnConfirmKey();
    }

    /// <summary>
    /// Green is No and red is Yes. Mask and back key are both shut off, so the player has to press
    /// one of the two buttons.
    /// </summary>
    private void AskForQuit() => KCommonMessageDialog.Create(
        null, "TID_UI_QUIT_CONFIRM", canCloseByMask: false, canCloseByBackKey: false, OnQuitAnswered, overlay: true,
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_NO"),
        ColoredButton.Create(ButtonName.BTN_RED, "TID_UI_YES"))?.IsGreenSafe = true;

    /// <summary>
    /// Quitting goes over the bus as GameQuit, whose listener above calls KPlatformUtils.Exit; the
    /// green answer only closes the box.
    /// </summary>
    private void OnQuitAnswered(ButtonName button, KCommonMessageDialog box)
    {
        if (button == ButtonName.BTN_RED)
            GetEventComp().Send(GameEvents.GameQuit.Create());
        box.CloseDialog();
    }

    private void ToMenu(GameEvents.ShowMenu wish)
    {
        if (ProjectConfig.IsBattleEditor)
        {
            GetEventComp().Send(GameEvents.ShowEditor.Create());
            return;
        }

        StartRoutine(OpenMenu(wish.clearDialog, wish.onFinished, wish.args));
    }

    /// <summary>
    /// The cases HIDE_APP_LOADIING and VIDEO_POP reach no yield, and KGameRuntime.ToMenu counts on
    /// that: right after its send it checks whether the menu is displayed. A yield added to these
    /// paths would make it ask the player to retry.
    /// </summary>
    private IEnumerator OpenMenu(bool clearDialog, GameEvents.ShowMenu.OnFinished onFinished, IToMenuInfo? args)
    {
        // the gate begins to shut in this tick, which is work enough
        if (onFinished == HIDE_GAME_LOADING)
            yield return null;
        // Clearing comes before opening, or the new menu would be cleared with the rest.
        if (clearDialog)
            KUIManager.Instance.ClearAllDialogs();
        // Without a menu the routine ends here, so the covering screen is not removed and
        // ShowMenuFinish is not sent.
        if (new MenuDialog().Open() is not { } menu)
            yield break;

        menu.Init();
        switch (onFinished)
        {
            case HIDE_GAME_LOADING:
                GetEventComp().Send(GameEvents.HideGameLoading.CreatebyReason(nameof(HIDE_GAME_LOADING)));

                // so is to build all pages
                yield return null;
                break;
            case HIDE_APP_LOADIING:
                KGameRuntime.Instance.CleanLoading();
                break;
            case SEND_VIDEO_FINISH:
                VideoDialog.OnBackgroundTaskFinished(skip: true);
                // The menu is shown only when the video dialog can no longer be found.
                yield return Wait.Until(() => KUIManager.Instance.FindDialog<VideoDialog>() == null);
                break;
            case VIDEO_POP:
                VideoDialog.Pop();
                break;
        }

        menu.Show(args);
        GetEventComp().Send(GameEvents.ShowMenuFinish.Create());
        KAudio.Instance.PlayBGM(KAudio.MainBGM, KTableUtil.GameConfig.MainBgmVolume);
    }

    private static void ToItemDetail(GameEvents.ShowItemDetail wish)
    {
        // An item whose id has no row in the table opens nothing.
        if (KTableManager.GetItemByID(wish.bagItem.ItemId) is not { } row)
            return;

        if (row.Type == ItemType.EQUIPMENT)
            new MainEquipmentDetailDialog(wish.mode, wish.bagItem).Open();
        else
            new MainCommonDetailDialog(wish.mode, wish.bagItem).Open();
    }
}
