using System.Collections;
using Varrowmede.Platform;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using static Varrowmede.Runtime.Events.GameEvents.ShowMenu.OnFinished;

namespace Varrowmede.Runtime;

/// <summary>Turns the wish to go somewhere into dialogs.</summary>
public sealed class KGameLogic : KLogicBase
{
    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.GameQuit>(KPlatformUtils.Exit);
        events.Listen<GameEvents.ShowMenu>(ToMenu);
    }

    private void ToMenu(GameEvents.ShowMenu wish)
    {
        if (wish.clearDialog)
            StandInDialogs.Instance.ClearAll();
        StandInDialogs.Instance.Push(Dialog.Main_Dialog);
        StartRoutine(OnMenuDialogPush(wish.onFinished));
    }

    private IEnumerator OnMenuDialogPush(GameEvents.ShowMenu.OnFinished onFinished)
    {
        if (onFinished == HIDE_GAME_LOADING)
            GetEventComp().Send(GameEvents.HideGameLoading.CreatebyReason(nameof(HIDE_GAME_LOADING)));
        else if (onFinished == HIDE_APP_LOADIING)
            KGameRuntime.Instance.CleanLoading();

        GetEventComp().Send(GameEvents.ShowMenuFinish.Create());
        yield break;
    }
}
