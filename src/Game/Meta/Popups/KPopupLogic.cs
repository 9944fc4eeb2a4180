using Varrowmede.Data;
using Varrowmede.Engine.Storage;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Popups;

/// <summary>
/// Lets dialogs open by themselves when the player arrives somewhere: offers those of the occasion to their owners, one
/// after the other, and waits while one is open. The table <c>pop_dialog</c> lists them.
/// </summary>
public sealed class KPopupLogic : KLogicBase
{
    /// <summary>The version of the record whose players lost their progress.</summary>
    private const int CompensatedVersion = 4;

    /// <summary>Level of a dialog that ends the run when it opens.</summary>
    private const int Final = 1;

    /// <summary>Level of a dialog that is only offered while none has opened.</summary>
    private const int OnlyFirst = 2;

    private readonly Dictionary<PopupCondition, List<Define>> popups = [];
    private PopupCondition runningCondition;
    private Action? runningCallback;
    private object? currentArgs;
    private string currentPopedName = "";

    /// <summary>The place of the dialog that is offered or open.</summary>
    private int runningIndex = -1;

    /// <summary>The level of the last dialog that opened in this run; -1: none did.</summary>
    private int executedLevel = -1;

    /// <summary>The dialog on top when the run began. When it is on top again, the next one has its turn.</summary>
    private KGameDialogBase? ground;

    /// <summary>
    /// Whether the next one waits for the ground: the last one lies over it, or rewards still fly there. Others tell when they are
    /// done.
    /// </summary>
    private bool isCovered;

    private static bool RewardsFly => KUIManager.Instance.PromptLayer is { RewardsFly: true };

    protected override void registerEvents()
    {
        base.registerEvents();
        CollectPopups();
        var events = GetEventComp();
        events.Listen<GameEvents.TriggerPopup>(Begin);
        events.Listen<GameEvents.PopupContinuePop>(GoOn);
        events.Listen<GameEvents.PopMainUpdateDialog>(SuggestUpdate);
        events.Listen<GameEvents.PopUpdateAnnouncementDialog>(TellNews);
        events.Listen<GameEvents.PopCompensateDialog>(TellCompensation);
        events.Listen<GameEvents.PopShopRemindDialog>(RemindOfShop);

        // a battle and a login clear all dialogs away, so nothing would ever go on; another page has a run of its own
        events.Listen<GameEvents.SwitchMenuPage>(Reset);
        events.Listen<GameEvents.OnMenuPageWillChange>(Reset);
        events.Listen<GameEvents.EnterBattle>(Reset);
        events.Listen<UserDataEvents.UserDataLoaded>(Reset);
    }

    protected override void OnUpdate()
    {
        if (isCovered && KUIManager.Instance is { Interactable: true } dialogs && dialogs.GetTop() == ground && !RewardsFly)
            GoOn();
    }

    /// <summary>Tells of a newer version, but not again soon after the player has put it off.</summary>
    private void SuggestUpdate(GameEvents.PopMainUpdateDialog popup)
    {
        if (KRemoteConfigManager.CurrentSuggestUpdate is not { } news)
        {
            Host.Log.Info("suggest update", "no reply");
            return;
        }

        var now = TimeUtils.ServerTimestamp;
        var last = KLocalStorage.GetLong(LSKey.RECOMMEND_UPDATE_LAST_POP);
        if (last >= 0 && now - last <= KTableUtil.GameConfig.RefuseUpdateTimeCd)
        {
            Host.Log.Info("suggest update", "pop cd");
            return;
        }

        KLocalStorage.SetLong(LSKey.RECOMMEND_UPDATE_LAST_POP, now);
        MainUpdateDialog.Show(news, onLaterHandle: null);
        popup.SetPopStatus(true);
    }

    private static void TellNews(GameEvents.PopUpdateAnnouncementDialog popup)
    {
        List<GameItem> gifts = [];
        if (UserData.Current.TryTakeAnnouncementAwards(gifts) is not { } news)
            return;

        new UpdateAnnouncementDialog(news, gifts).Open();
        popup.SetPopStatus(true);
    }

    private void TellCompensation(GameEvents.PopCompensateDialog popup)
    {
        var stored = Host.Service<Preferences>();
        if (stored.GetInt(UserData.CompensateVersionKey) != CompensatedVersion)
            return;

        stored.Set(UserData.CompensateVersionKey, 0);
        stored.Save();
        new MainCompensateDialog().Open();
        popup.SetPopStatus(true);
    }

    private static void RemindOfShop(GameEvents.PopShopRemindDialog popup)
    {
        if (KLocalStorage.GetBool(LSKey.IS_SHOP_NONDELETABLE_TIP_SHOW))
            return;

        KLocalStorage.SetBool(LSKey.IS_SHOP_NONDELETABLE_TIP_SHOW, true);
        KCommonMessageDialog.Tell("TID_UI_SHOP_DESC", overlay: true);
        popup.SetPopStatus(true);
    }

    private void CollectPopups()
    {
        foreach (var row in KTableManager.GetPopDialog().Entries.OrderBy(row => row.DialogOrder))
        {
            if (!PopupConfig.PopupConditionMap.TryGetValue(row.Condition, out var condition))
                Host.Log.Error("popup", $"popup condition cond not found for {row.Condition}");
            else if (!PopupConfig.PopupEventMap.ContainsKey(row.Dialog))
                Host.Log.Error("popup", $"popup: dialog dialog not found for {row.Dialog}");
            else if (row.Eat is < 0 or > OnlyFirst)
                Host.Log.Error("popup", $"popup: config id:{row.Id}. eat is unknown value:{row.Eat}");
            else
                popups.AddToValueSafe(condition, new Define(row.Dialog, row.Eat));
        }
    }

    private void Begin(GameEvents.TriggerPopup trigger)
    {
        if (!popups.ContainsKey(trigger.condition))
            return;

        if (runningCondition != PopupCondition.NONE)
        {
            Host.Log.Error(
                "popup", $"check:runningCondition == {PopupCondition.NONE} error, running cond:{runningCondition}, "
                + $"level:{executedLevel}, index:{runningIndex}, name:{currentPopedName} tag:trigger");
        }

        Reset();
        runningCondition = trigger.condition;
        (currentArgs, runningCallback, ground) = (trigger.args, trigger.onFinish, KUIManager.Instance.GetTop());
        trigger.args = null;
        isCovered = RewardsFly;
        if (!isCovered)
            GoOn();
    }

    /// <summary>Whichever dialog has closed, the run goes on.</summary>
    private void GoOn()
    {
        if (runningCondition == PopupCondition.NONE)
            return;

        runningIndex++;
        OfferNext();
    }

    private void OfferNext()
    {
        isCovered = false;
        var row = popups[runningCondition];
        for (; runningIndex < row.Count; runningIndex++)
        {
            var (name, level) = row[runningIndex];
            if ((level == OnlyFirst && executedLevel >= 0) || !Offer(name))
                continue;

            executedLevel = level;
            isCovered = KUIManager.Instance.GetTop() != ground;
            if (level != Final)
                return;
            break;
        }

        var finished = runningCallback;
        Reset();
        finished?.Invoke();
    }

    /// <summary>Offers a dialog to its owner, and answers whether he has opened it.</summary>
    private bool Offer(string name)
    {
        currentPopedName = name;
        var popup = (GameEvents.PopupEventBase)KEventObjectPool.Instance.GetNew(PopupConfig.PopupEventMap[name]);
        (popup.condition, popup.Dialog, popup.PopupArgs) = (runningCondition, name, currentArgs);
        popup.SetPopStatus(false);
        GetEventComp().Send(popup);
        popup.PopupArgs = null;
        return popup.GetPopStatus();
    }

    private void Reset()
    {
        (runningCondition, runningIndex, executedLevel) = (PopupCondition.NONE, -1, -1);
        (runningCallback, currentArgs, currentPopedName) = (null, null, "");
        (ground, isCovered) = (null, false);
    }

    /// <param name="Level"><see cref="Final"/>, <see cref="OnlyFirst"/>, or 0: the next one has its turn too.</param>
    private sealed record Define(string Name, int Level);
}
