using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Platform;

/// <summary>Keeps the game's settings in step with whether the system lets it notify the player.</summary>
public sealed class KNotificationLogic : KLogicBase
{
    private static KGameSettings Settings => KGameSettings.Instance;

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<SDKManagerEvents.SDKManagerCB>(OnRequestAuthorizationResult);
        events.Listen<NotificationEvents.RequestAuthorization>(RequestAuthorization);
        KPlatformUtils.GetNotificationAuthorization();
    }

    /// <summary>The player may have changed it meanwhile.</summary>
    protected override void OnResume() => KPlatformUtils.GetNotificationAuthorization();

    private static void OnRequestAuthorizationResult(SDKManagerEvents.SDKManagerCB answer)
    {
        if (answer.cbType == SDKManagerEvents.CBType.KoraSDK_GetNotificationSettings)
            Settings.SysNotificaionAuthorization = KSDKManager.Instance.Authorization;
    }

    private void RequestAuthorization(NotificationEvents.RequestAuthorization wish)
    {
        var isAllowed = Settings.SysNotificaionAuthorization == NotificaionAuthorization.Authorized;
        if (wish.type == NotificationEvents.RequestAuthorization.Type.Setting && isAllowed)
            Settings.NotificationEnabled = true;

        KPlatformUtils.RequestNotificationAuthorization();
        if (wish.continuePopDialogName != "")
            GetEventComp().Send(GameEvents.PopupContinuePop.Create(wish.continuePopDialogName));
    }
}
