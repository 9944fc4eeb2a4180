using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Input;
using Varrowmede.Platform;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Runtime.Events.GameEvents.ShowMenu.OnFinished;

namespace Varrowmede.Runtime;

/// <summary>Turns the wish to go somewhere into dialogs, and the back key into the closing of one.</summary>
public sealed class KGameLogic : KLogicBase
{
    private static StandInDialogs Dialogs => StandInDialogs.Instance;

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.GameAskForQuit>(AskForQuit);
        events.Listen<GameEvents.GameQuit>(KPlatformUtils.Exit);
        events.Listen<GameEvents.GameSetting>(() => Dialogs.Push(Dialog.Setting_Dialog));
        events.Listen<GameEvents.ShowFeedback>(() => Dialogs.Push(Dialog.Feedback_Dialog));
        events.Listen<GameEvents.ShowMenu>(ToMenu);
        events.Listen<GameEvents.ShowItemDetail>(ToItemDetail);
        events.Listen<GameEvents.ShowDismantle>(() => Dialogs.Push(Dialog.Main_Dismantle_Dialog));
        events.Listen<GameEvents.ShowWorkbench>(() => Dialogs.Push(Dialog.Main_Workbench_Dialog));
        events.Listen<GameEvents.ShowInbox>(() => Dialogs.Push(Dialog.Main_Inbox_Dialog));
        events.Listen<GameEvents.ShowNamed>(() => Dialogs.Push(Dialog.Main_Named_Dialog));
    }

    protected override void OnUpdate()
    {
        if (Host.Input.WentDown(Key.Back))
            Dialogs.OnBackKey();
    }

    private void AskForQuit() => Dialogs.Ask(
        "TID_UI_QUIT_CONFIRM",
        new("TID_UI_NO", () => { }),
        new("TID_UI_YES", () => GetEventComp().Send(GameEvents.GameQuit.Create())));

    private void ToMenu(GameEvents.ShowMenu wish)
    {
        if (ProjectConfig.IsBattleEditor)
            return;

        if (wish.clearDialog)
            Dialogs.ClearAllDialogs();
        Dialogs.Push(Dialog.Main_Dialog);
        OnMenuDialogPush(wish.onFinished);
    }

    private void OnMenuDialogPush(GameEvents.ShowMenu.OnFinished onFinished)
    {
        if (onFinished == HIDE_GAME_LOADING)
            GetEventComp().Send(GameEvents.HideGameLoading.CreatebyReason(nameof(HIDE_GAME_LOADING)));
        else if (onFinished == HIDE_APP_LOADIING)
            KGameRuntime.Instance.CleanLoading();

        GetEventComp().Send(GameEvents.ShowMenuFinish.Create());
        KAudio.Instance.PlayBGM("main_bgm", KTableUtil.GameConfig.MainBgmVolume);
    }

    private void ToItemDetail(GameEvents.ShowItemDetail wish)
    {
        switch (KTableManager.GetItemByID(wish.bagItem.ItemId)?.Type)
        {
            case ItemType.EQUIPMENT:
                Dialogs.Push(Dialog.Main_Equipment_Detail_Dialog);
                break;
            case ItemType.FRAGMENT or ItemType.ALLOY or ItemType.TOOLS:
                Dialogs.Push(Dialog.Main_Common_Detail_Dialog);
                break;
        }
    }
}
