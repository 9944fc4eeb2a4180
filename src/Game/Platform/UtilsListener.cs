/*
 * Forwards the results of sharing, saving to the gallery, gallery permission and the GDPR prompt
 * to KSDKManager. Each callback wraps one manager call in a delegate, and Tell hands it to the
 * main thread runner.
 */
using Varrowmede.Runtime;

namespace Varrowmede.Platform;

/// <summary>Hears from any thread what became of a wish to the device, and passes it on in the game's own.</summary>
public sealed class UtilsListener
{
    /// <summary>
    /// Fetched when the listener is built, so callbacks on other threads need not look it up.
    /// </summary>
    private readonly KMainThreadRunner main = KMainThreadRunner.Instance;

    public void onShareResult(string shareRetParam) => Tell(game => game.KoraSDK_NativeShareDone(shareRetParam));

    /// <summary>
    /// The flag picks the delegate at once; only the chosen call is handed on.
    /// </summary>
    public void onSucceedInSavingToGallery(bool isImage) => Tell(isImage
        ? game => game.KoraSDK_SucceedInSavingImageToGallery()
        : game => game.KoraSDK_SucceedInSavingVideoToGallery());

    public void onFailedToSaveToGallery(bool isImage) => Tell(isImage
        ? game => game.KoraSDK_FailedToSaveImageToGallery()
        : game => game.KoraSDK_FailedToSaveVideoToGallery());

    public void onSucceedInGrantingPermissionToGallery() =>
        Tell(game => game.KoraSDK_SucceedInGrantingPermissionToGallery());

    public void onFailedToGrantPermissionToGallery() => Tell(game => game.KoraSDK_FailedToGrantPermissionToGallery());

    public void onFailedToShareFbm(string errorMessage) => Tell(game => game.KoraSDK_FailedToShareFbm(errorMessage));

    public void onSucceedInSharingFbm() => Tell(game => game.KoraSDK_SucceedInSharingFbm());

    public void onCancelShareFbm() => Tell(game => game.KoraSDK_CancelShareFbm());

    public void onGdprAgree() => Tell(game => game.KoraSDK_GdprAgree());

    public void onGdprCancel() => Tell(game => game.KoraSDK_GdprCancel());

    public void onOpenGdprUrl() => Tell(game => game.KoraSDK_OpenGdprUrl());

    /// <summary>
    /// The manager is looked up inside the delegate, hence when it runs and not when the callback
    /// arrives.
    /// </summary>
    private void Tell(Action<KSDKManager> callback) => main.CallInMainThread(() => callback(KSDKManager.Instance));
}
