namespace Varrowmede.Runtime.Events;

/// <summary>Occasions on which dialogs may open by themselves.</summary>
public enum PopupCondition
{
    NONE,
    MAIN_DIALOG,
    COMPLETE_FIGHT,
    ENTER_GAME,
    SHOP_IN,
    EVENT_IN,
    BAG_IN,
    PREPARE_IN,
    TALENT_IN,
    WORKSHOP_IN,
}

public static partial class GameEvents
{
    /// <summary>Open the dialogs of an occasion, one after the other.</summary>
    public sealed class TriggerPopup : KGameEventBaseNoDefaultCreate<TriggerPopup>
    {
        public PopupCondition condition;
        public object? args;
        public Action? onFinish;

        public static TriggerPopup Create(PopupCondition condition, object? args, Action? onFinish = null) =>
            Create((condition, args, onFinish), static (made, v) => (made.condition, made.args, made.onFinish) = v);
    }

    /// <summary>
    /// Whoever opened by itself is done; the next may come. Dialogs need not send it: their closing is noticed.
    /// </summary>
    public sealed class PopupContinuePop : KGameEventBase<PopupContinuePop>
    {
        public string dialogName = "";

        public static PopupContinuePop Create(string dialogName) =>
            Create(dialogName, static (made, value) => made.dialogName = value);
    }

    /// <summary>
    /// Asks the owner of a dialog to open it if its time has come. Who does says so by <see cref="SetPopStatus"/> before he
    /// returns.
    /// </summary>
    public abstract class PopupEventBase : KGameEventWithoutPriority
    {
        private bool popup;

        public PopupCondition condition { get; set; }

        /// <summary>The dialog's key in <see cref="Meta.Popups.PopupConfig"/>.</summary>
        public string Dialog { get; set; } = "";

        /// <summary>What the occasion brought along, only while the event is sent.</summary>
        public object? PopupArgs { get; set; }

        public void SetPopStatus(bool isShown) => popup = isShown;

        public bool GetPopStatus() => popup;
    }

    public sealed class PopBeginner : PopupEventBase;

    public sealed class PopPackage : PopupEventBase;

    public sealed class PopBattleRestore : PopupEventBase;

    public sealed class PopMainUpdateDialog : PopupEventBase;

    public sealed class PopBindSocialReward : PopupEventBase;

    public sealed class PopBattlePassExpiredRwds : PopupEventBase;

    public sealed class PopBagFullWhenExitBattle : PopupEventBase;

    public sealed class PopIntro : PopupEventBase;

    /// <summary>A place in every row for trying out a dialog; nobody answers.</summary>
    public sealed class PopTestIntro : PopupEventBase;

    public sealed class PopShopRemindDialog : PopupEventBase;

    public sealed class PopUpdateAnnouncementDialog : PopupEventBase;

    public sealed class PopRatingFeelingDialog : PopupEventBase;

    public sealed class PopMainDailyChallengeOpenDialog : PopupEventBase;

    public sealed class PopMainMonsterTowerOpenDialog : PopupEventBase;

    public sealed class PopMainBossRushOpenDialog : PopupEventBase;

    public sealed class PopMainBeginnerLoginRewardDialog : PopupEventBase;

    public sealed class PopDailyMissionDialog : PopupEventBase;

    public sealed class PopWeaponPackage : PopupEventBase;

    public sealed class PopCompensateDialog : PopupEventBase;
}
