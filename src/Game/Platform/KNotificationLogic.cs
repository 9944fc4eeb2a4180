using Varrowmede.Data;
using Varrowmede.Meta.Popups;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Platform;

/// <summary>
/// Plans what the system reminds the player of whenever he leaves the game, and knows whether he and the system allow it.
/// </summary>
public sealed class KNotificationLogic : KLogicBase
{
    /// <summary>A long work in town that has just begun. The player is asked about it when he sees the town again.</summary>
    private string longWork = "";

    private static KGameSettings Settings => KGameSettings.Instance;

    private static bool IsAllowed => Settings.SysNotificaionAuthorization == NotificaionAuthorization.Authorized;

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<SDKManagerEvents.SDKManagerCB>(OnRequestAuthorizationResult);
        events.Listen<NotificationEvents.RequestAuthorization>(RequestAuthorization);
        events.Listen<NotificationEvents.BuildingRelated>(work =>
            longWork = work.CostTime > KTableUtil.GameConfig.NotificationBuildingTime ? work.Timing : "");
        events.Listen<GameEvents.CitadelDialogOnBecomeTop>(() =>
        {
            if (longWork != "")
                TryAsk(longWork);
            longWork = "";
        });
        KPlatformUtils.GetNotificationAuthorization();
    }

    /// <summary>The plan is made anew each time: it says what is true now.</summary>
    protected override void OnPause()
    {
        KPlatformUtils.ClearNotifications(ProjectConfig.LOCAL_NOTIFICATION_RECEIVER_CLASS_NAME);
        if (!Settings.NotificationEnabled || !KGlobalValues.IsLoggedIn)
            return;

        var plan = new ReminderPlan(UserData.Current, Host.Time.UtcNow.LocalDateTime).Make();
        if (plan.Count > 0)
            KPlatformUtils.ScheduleNotifications(plan, ProjectConfig.LOCAL_NOTIFICATION_RECEIVER_CLASS_NAME);
    }

    /// <summary>He needs no reminders any more, and may have changed what the system allows.</summary>
    protected override void OnResume()
    {
        KPlatformUtils.ClearNotifications(ProjectConfig.LOCAL_NOTIFICATION_RECEIVER_CLASS_NAME);
        KPlatformUtils.GetNotificationAuthorization();
    }

    /// <summary>Whether the player has come far enough to be asked for reminders.</summary>
    public static bool CheckRequestNotificationAuthorizationByData() =>
        UserData.Current.IsChapterLevelReached(KTableUtil.GameConfig.NotificationChapterLevelId);

    /// <summary>
    /// Whether an occasion may ask now, and if so, notes that it does. The more often those of its group have asked, the longer
    /// they rest; between any two questions lies a shorter rest.
    /// </summary>
    public static bool CheckRequestNotificationAuthorizationByCd(string notificationId)
    {
        if (KTableManager.GetNotificationByID(notificationId) is not { } row)
            return false;

        var (config, now) = (KTableUtil.GameConfig, (int)TimeUtils.ServerTimestamp);
        var (all, group) = ("0", $"{row.Group}");
        var asked = Math.Clamp(KLocalStorage.GetInt(LSKey.NOTIF_CD_COUNTER, group), 0, config.NotificationGroupCd.Length - 1);
        if (now - KLocalStorage.GetInt(LSKey.NOTIF_CD_STAMP, group) <= config.NotificationGroupCd[asked]
            || now - KLocalStorage.GetInt(LSKey.NOTIF_CD_STAMP, all) <= config.NotificationPublicCd)
            return false;

        foreach (var key in (string[])[all, group])
        {
            KLocalStorage.SetInt(LSKey.NOTIF_CD_STAMP, key, now);
            KLocalStorage.SetInt(LSKey.NOTIF_CD_COUNTER, key, KLocalStorage.GetInt(LSKey.NOTIF_CD_COUNTER, key) + 1);
        }

        return true;
    }

    private static void OnRequestAuthorizationResult(SDKManagerEvents.SDKManagerCB answer)
    {
        if (answer.cbType == SDKManagerEvents.CBType.KoraSDK_GetNotificationSettings)
            Settings.SysNotificaionAuthorization = KSDKManager.Instance.Authorization;
    }

    /// <summary>Pop-ups that wait go on behind the question, or at once if there is none.</summary>
    private void RequestAuthorization(NotificationEvents.RequestAuthorization wish)
    {
        if (wish.type == NotificationEvents.RequestAuthorization.Type.Setting)
        {
            Settings.NotificationEnabled |= IsAllowed;
            KPlatformUtils.RequestNotificationAuthorization();
        }
        else if (!TryAsk(wish.requestId, wish.continuePopDialogName) && wish.continuePopDialogName != "")
        {
            GetEventComp().Send(GameEvents.PopupContinuePop.Create(wish.continuePopDialogName));
        }
    }

    /// <summary>Asks whoever gets no reminders whether he wants them, now and then.</summary>
    private static bool TryAsk(string occasion, string continuePopDialogName = "")
    {
        if ((IsAllowed && Settings.NotificationEnabled)
            || !CheckRequestNotificationAuthorizationByData()
            || !CheckRequestNotificationAuthorizationByCd(occasion))
            return false;

        new MainNotificationGameDialog(occasion, IsAllowed, continuePopDialogName).Open();
        return true;
    }
}
