/*
 * Brings late answers of the device and of sharing onto the bus as pooled events. Each class takes
 * its object from KEventObjectPool through the Create of its base, and a class with data fills it
 * there before the object is handed to the sender. Listeners choose an event by its exact class,
 * and for SDKManagerCB they also have to look at cbType to know which call is answered.
 */
namespace Varrowmede.Runtime.Events;

/// <summary>What the device tells some time after it was asked.</summary>
public static class SDKManagerEvents
{
    public enum CBType
    {
        KoraSDK_RequestIosNotificationAuthorization,
        KoraSDK_GetNotificationSettings,
        KoraSDK_NativeShareDone,
        KoraSDK_MakeVideoDone,
        KoraSDK_ReadImageDone,
        KoraSDK_GMSIsAvailability,
    }

    /// <summary>
    /// The Create without arguments, inherited from KGameEventBase, fills nothing: a pooled object
    /// would still hold the cbType and cbStr of its last use.
    /// </summary>
    public sealed class SDKManagerCB : KGameEventBase<SDKManagerCB>
    {
        public CBType cbType;
        public string cbStr = "";

        public static SDKManagerCB Create(CBType cbType, string cbStr) =>
            Create((cbType, cbStr), static (made, v) => (made.cbType, made.cbStr) = v);
    }

    public sealed class SaveImageToGalleryDone : SaveToGalleryDone<SaveImageToGalleryDone>;

    public sealed class SaveVideoToGalleryDone : SaveToGalleryDone<SaveVideoToGalleryDone>;

    /// <summary>
    /// T is the final class itself, so images and videos have separate addresses on the bus and
    /// separate places in the pool.
    /// </summary>
    public abstract class SaveToGalleryDone<T> : KGameEventBase<T>
        where T : SaveToGalleryDone<T>, new()
    {
        public bool successful;

        public static T Create(bool successful) => Create(successful, static (made, value) => made.successful = value);
    }

    public sealed class SucceedInGrantingPermissionToGallery : KGameEventBase<SucceedInGrantingPermissionToGallery>;

    public sealed class FailedToGrantPermissionToGallery : KGameEventBase<FailedToGrantPermissionToGallery>;

    public sealed class FailedToShareFbm : KGameEventBase<FailedToShareFbm>
    {
        public string errorMessage = "";

        public static FailedToShareFbm Create(string errorMessage) =>
            Create(errorMessage, static (made, value) => made.errorMessage = value);
    }

    public sealed class SucceedInSharingFbm : KGameEventBase<SucceedInSharingFbm>;

    public sealed class CancelShareFbm : KGameEventBase<CancelShareFbm>;

    public sealed class GDPRAgreeEvent : KGameEventBase<GDPRAgreeEvent>;

    public sealed class GDPRCancelEvent : KGameEventBase<GDPRCancelEvent>;

    /// <summary>
    /// Its base keeps the empty Create protected, so outside callers must give a result.
    /// </summary>
    public sealed class MailSendResult : KGameEventBaseNoDefaultCreate<MailSendResult>
    {
        public int result;

        public static MailSendResult Create(int result) => Create(result, static (made, value) => made.result = value);
    }
}
