/*
 * Takes the answers of native modules by name and turns them into log lines, game events and, for
 * the consent window, direct callbacks. Receive picks the handler, and most handlers go through
 * Tell, which logs a line and then sends one event. The two notification answers go through
 * TakeAuthorization instead, which stores the new state before it sends, so a listener can read
 * Authorization and SysNotificationSwitch at once. SetGdprCallbacks has to run before a consent
 * answer arrives, or that answer reaches no callback.
 */
using System.Globalization;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Platform;

/// <summary>The place where late answers of the device come back into the game.</summary>
public sealed class KSDKManager : Singleton<KSDKManager>
{
    /// <summary>
    /// The three are set together by SetGdprCallbacks and kept after use, so a second answer calls
    /// the same one again. Null means that nobody waits: the answer then ends with its log line
    /// and, for agree and cancel, its event.
    /// </summary>
    private Action? onGdprAgree;
    private Action? onGdprCancel;
    private Action? onGdprOpenUrl;

    /// <summary>
    /// Holds the last answer taken; before the first one it is the enum's zero value, and the
    /// switch below is false.
    /// </summary>
    public NotificaionAuthorization Authorization { get; private set; }

    /// <summary>Whether the system lets the game notify the player, as far as it told.</summary>
    public bool SysNotificationSwitch { get; private set; }

    /// <summary>Takes a callback by its name, as modules send it. Anything but the callbacks below is refused.</summary>
    public void Receive(string callback, string param = "")
    {
        // The names come from nameof, so renaming a handler also changes the name that modules
        // must send. Case counts, and a handler without a parameter drops param. The switch only
        // picks an action and runs nothing yet, which lets an unknown name end in an error line:
        // "KoraSDK_MailDone" with "2" sends a mail result of 2, "koraSDK_MailDone" sends nothing.
        Action? known = callback switch
        {
            nameof(KoraSDK_RequestIosNotificationAuthorization) => () => KoraSDK_RequestIosNotificationAuthorization(param),
            nameof(KoraSDK_GetNotificationSettings) => () => KoraSDK_GetNotificationSettings(param),
            nameof(KoraSDK_NativeShareDone) => () => KoraSDK_NativeShareDone(param),
            nameof(KoraSDK_SucceedInSavingImageToGallery) => KoraSDK_SucceedInSavingImageToGallery,
            nameof(KoraSDK_FailedToSaveImageToGallery) => KoraSDK_FailedToSaveImageToGallery,
            nameof(KoraSDK_SucceedInSavingVideoToGallery) => KoraSDK_SucceedInSavingVideoToGallery,
            nameof(KoraSDK_FailedToSaveVideoToGallery) => KoraSDK_FailedToSaveVideoToGallery,
            nameof(KoraSDK_SucceedInGrantingPermissionToGallery) => KoraSDK_SucceedInGrantingPermissionToGallery,
            nameof(KoraSDK_FailedToGrantPermissionToGallery) => KoraSDK_FailedToGrantPermissionToGallery,
            nameof(KoraSDK_FailedToShareFbm) => () => KoraSDK_FailedToShareFbm(param),
            nameof(KoraSDK_SucceedInSharingFbm) => KoraSDK_SucceedInSharingFbm,
            nameof(KoraSDK_CancelShareFbm) => KoraSDK_CancelShareFbm,
            nameof(KoraSDK_GdprAgree) => KoraSDK_GdprAgree,
            nameof(KoraSDK_GdprCancel) => KoraSDK_GdprCancel,
            nameof(KoraSDK_OpenGdprUrl) => KoraSDK_OpenGdprUrl,
            nameof(KoraSDK_MailDone) => () => KoraSDK_MailDone(param),
            _ => null,
        };
        if (known == null)
            Host.Log.Error("native", $"unknown callback {callback}");
        else
            known();
    }

    public void KoraSDK_RequestIosNotificationAuthorization(string param)
    {
        Host.Log.Info("native", $"[IOS NOTIFY] request cb {param}");
        TakeAuthorization(SDKManagerEvents.CBType.KoraSDK_RequestIosNotificationAuthorization, param);
    }

    public void KoraSDK_GetNotificationSettings(string param)
    {
        Host.Log.Info("native", $"[IOS NOTIFY] get cb {param}");
        TakeAuthorization(SDKManagerEvents.CBType.KoraSDK_GetNotificationSettings, param);
    }

    public void KoraSDK_NativeShareDone(string param) => Tell(
        $"[NativeShare] get cb {param}",
        SDKManagerEvents.SDKManagerCB.Create(SDKManagerEvents.CBType.KoraSDK_NativeShareDone, param));

    public void KoraSDK_SucceedInSavingImageToGallery() => Tell(
        "KoraSDK_SucceedInSavingImageToGalleryDone", SDKManagerEvents.SaveImageToGalleryDone.Create(true));

    /// <summary>
    /// Shares its event type with the success above, so listeners must read the flag to tell them
    /// apart.
    /// </summary>
    public void KoraSDK_FailedToSaveImageToGallery() => Tell(
        "KoraSDK_FailedToSaveImageToGalleryDone", SDKManagerEvents.SaveImageToGalleryDone.Create(false));

    public void KoraSDK_SucceedInSavingVideoToGallery() => Tell(
        "KoraSDK_SucceedInSavingVideoToGalleryDone", SDKManagerEvents.SaveVideoToGalleryDone.Create(true));

    public void KoraSDK_FailedToSaveVideoToGallery() => Tell(
        "KoraSDK_FailedToSaveVideoToGalleryDone", SDKManagerEvents.SaveVideoToGalleryDone.Create(false));

    public void KoraSDK_SucceedInGrantingPermissionToGallery() => Tell(
        nameof(KoraSDK_SucceedInGrantingPermissionToGallery), SDKManagerEvents.SucceedInGrantingPermissionToGallery.Create());

    /// <summary>
    /// Unlike saving, permission has one event type for yes and another for no; whoever needs both
    /// outcomes listens to both.
    /// </summary>
    public void KoraSDK_FailedToGrantPermissionToGallery() => Tell(
        nameof(KoraSDK_FailedToGrantPermissionToGallery), SDKManagerEvents.FailedToGrantPermissionToGallery.Create());

    public void KoraSDK_FailedToShareFbm(string errorMessage) => Tell(
        $"KoraSDK_FailedToShareFbm(errorMessage: {errorMessage})", SDKManagerEvents.FailedToShareFbm.Create(errorMessage));

    public void KoraSDK_SucceedInSharingFbm() =>
        Tell(nameof(KoraSDK_SucceedInSharingFbm), SDKManagerEvents.SucceedInSharingFbm.Create());

    public void KoraSDK_CancelShareFbm() => Tell(nameof(KoraSDK_CancelShareFbm), SDKManagerEvents.CancelShareFbm.Create());

    public void KoraSDK_GdprAgree()
    {
        // The event is sent first and the callback follows, so an exception out of Send would keep
        // the callback from running.
        Tell(nameof(KoraSDK_GdprAgree), SDKManagerEvents.GDPRAgreeEvent.Create());
        onGdprAgree?.Invoke();
    }

    public void KoraSDK_GdprCancel()
    {
        Tell(nameof(KoraSDK_GdprCancel), SDKManagerEvents.GDPRCancelEvent.Create());
        onGdprCancel?.Invoke();
    }

    public void KoraSDK_OpenGdprUrl()
    {
        // No event goes out here; only the callback learns that the page is wanted.
        Host.Log.Info("native", nameof(KoraSDK_OpenGdprUrl));
        onGdprOpenUrl?.Invoke();
    }

    /// <param name="result">A whole number; anything else says nothing.</param>
    public void KoraSDK_MailDone(string result)
    {
        Host.Log.Info("native", $"KoraSDK_MailDone:{result}");
        // Only digits with an optional sign before them pass, whatever the language of the device:
        // "-1" sends -1, while "", " 1", "1.0" or a number too large for an int sends no event.
        if (int.TryParse(result, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number))
            GetEventComp().Send(SDKManagerEvents.MailSendResult.Create(number));
    }

    /// <summary>
    /// Replaces all three at once, so whoever wants to change one has to pass the other two again.
    /// </summary>
    public void SetGdprCallbacks(Action? agree, Action? cancel, Action? openUrl) =>
        (onGdprAgree, onGdprCancel, onGdprOpenUrl) = (agree, cancel, openUrl);

    public NotificaionAuthorization ParamToNotificaionAuthorization(string param)
    {
        switch (param)
        {
            case "authorized":
                return NotificaionAuthorization.Authorized;
            case "denied":
                return NotificaionAuthorization.Denied;
            case "notDetermined":
                return NotificaionAuthorization.NotDetermined;
            default:
                // The words above match exactly, case included. The rest, "" and "Authorized"
                // among them, counts as denied, so an answer that is not understood does not
                // switch notifications on.
                Host.Log.Error("native", $"unknown Authorization:{param}");
                return NotificaionAuthorization.Denied;
        }
    }

    private void TakeAuthorization(SDKManagerEvents.CBType type, string param)
    {
        Authorization = ParamToNotificaionAuthorization(param);
        SysNotificationSwitch = Authorization == NotificaionAuthorization.Authorized;
        // The event carries the raw text, not the enum: for "maybe" a listener gets "maybe" while
        // Authorization already says Denied.
        GetEventComp().Send(SDKManagerEvents.SDKManagerCB.Create(type, param));
    }

    private void Tell(string line, KGameEvent happened)
    {
        Host.Log.Info("native", line);
        GetEventComp().Send(happened);
    }
}
