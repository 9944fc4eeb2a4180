/*
 * Passes the game's advert requests to the native advert class and brings its reports back as C#
 * events. Requests go through Call, which logs them and hands them to NativeBridge under
 * CLASS_NAME; HasRewardedVideo asks the bridge directly. Init gives the module one listener for
 * interstitials, one for rewarded films and a callback for the banner's height, so it has to run
 * before reports can reach the events. The object keeps no advert state of its own: each question
 * about a slot or banner goes to the module anew.
 */
using System.Runtime.CompilerServices;
using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Platform;

/// <summary>The module that shows adverts. The game uses only its films for a reward.</summary>
public sealed class KoraAdWrapper
{
    /// <summary>
    /// NativeBridge finds the answering class by this exact text. With no entry under it nothing is
    /// thrown: calls do nothing and questions get their type's default.
    /// </summary>
    public const string CLASS_NAME = "com.kora.ad.global.compact.wrapper.AdWrapper";
    public const string ADTYPE_INTER = "interstitial";
    public const string ADTYPE_RV = "rewardedVideo";
    public const string ADTYPE_BANNER = "banner";
    public const string ADTYPE_APPOPEN = "appOpen";

    public event Action<AdOpenedWithCustomParamsEventArgs>? OnRewardedVideoAdOpenedWithCustomParams;

    /// <summary>
    /// Has the same arguments type as the opened event, so only the event that fires tells success
    /// from failure.
    /// </summary>
    public event Action<AdOpenedWithCustomParamsEventArgs>? OnRewardedVideoAdOpenFailedWithCustomParams;

    public event Action<AdClosedWithCustomParamsEventArgs>? OnRewardedVideoAdClosedWithCustomParams;

    public event Action<AdOpenedWithCustomParamsEventArgs>? OnInterAdOpenedWithCustomParams;

    public event Action<AdOpenedWithCustomParamsEventArgs>? OnInterAdOpenFailedWithCustomParams;

    public event Action<AdClosedWithCustomParamsEventArgs>? OnInterAdClosedWithCustomParams;

    public event Action<int>? OnBannerAdHeightChanged;

    /// <summary>
    /// Looks the service up in the current host at each use instead of keeping it in a static
    /// field, so it follows a change of Host.Current.
    /// </summary>
    public static KoraAdWrapper Instance => Host.Current.Service<KoraAdWrapper>();

    public void Init(bool isProduction)
    {
        // Both are fetched now and captured, so the banner callback below need not look them up
        // when the module calls it.
        var log = Host.Current.Log;
        var main = KMainThreadRunner.Instance;
        // The lambdas read the events only when a report comes, so handlers added after Init are
        // heard too; passing the events' present delegates would fix the handlers at this moment.
        // Arguments go by position, and the last one is an Action<int>, the type the answering
        // class has to expect.
        Call<object>("init", [
            NativeBridge.Activity,
            isProduction,
            new AdListener(
                "InterAd",
                advert => OnInterAdOpenedWithCustomParams?.Invoke(advert),
                advert => OnInterAdOpenFailedWithCustomParams?.Invoke(advert),
                advert => OnInterAdClosedWithCustomParams?.Invoke(advert)),
            new AdListener(
                "RewardVideo",
                film => OnRewardedVideoAdOpenedWithCustomParams?.Invoke(film),
                film => OnRewardedVideoAdOpenFailedWithCustomParams?.Invoke(film),
                film => OnRewardedVideoAdClosedWithCustomParams?.Invoke(film)),
            (int height) =>
            {
                log.Info("native", $"Banner Ad onAdHeightChanged: {height}");
                // The log line above is written on the module's thread, but the event is put over
                // to the main thread, where its handlers can touch the game.
                main.CallInMainThread(() => TriggerBannerAdHeightChanged(height));
            },
        ]);
    }

    public void SetUserId(string userId) => Call<object>("setUserId", [userId]);

    public void SetAdjustId(string adjustId) => Call<object>("setAdjustId", [adjustId]);

    public void SetAdTypeEnabled(string adType, bool enabled) => Call<object>("setAdTypeEnabled", [adType, enabled]);

    public bool IsAdTypeEnabled(string adType) => Call<bool>("isAdTypeEnabled", [adType]);

    public void SetRewardedVideoEnabled(string slot, bool enabled) =>
        Call<object>("setRewardedVideoEnabled", [slot, enabled]);

    public bool IsRewardedVideoEnabled(string slot) => Call<bool>("isRewardedVideoEnabled", [slot]);

    /// <summary>Screens ask every second, so the log does not tell.</summary>
    public bool HasRewardedVideo(string slot) => NativeBridge.Call<bool>(CLASS_NAME, "hasRewardedVideo", slot);

    /// <summary>
    /// Null customParams still reach the module as the second argument; only the log line leaves
    /// them out.
    /// </summary>
    public void ShowRewardedVideo(string slot, string? customParams = null) =>
        Call<object>("showRewardedVideo", [slot, customParams]);

    public void SetInterstitialEnabled(string slot, bool enabled) =>
        Call<object>("setInterstitialEnabled", [slot, enabled]);

    public bool IsInterstitialEnabled(string slot) => Call<bool>("isInterstitialEnabled", [slot]);

    /// <summary>
    /// Writes a log line at each call, unlike HasRewardedVideo, so asking in a loop fills the log.
    /// </summary>
    public bool HasInterstitial(string slot) => Call<bool>("hasInterstitial", [slot]);

    public void ShowInterstitial(string slot, string? customParams = null) =>
        Call<object>("showInterstitial", [slot, customParams]);

    /// <summary>
    /// The bridge accepts only a boxed float here: an answer of 3 as an int or 3.0 as a double
    /// comes out as 0, the same as no answer.
    /// </summary>
    public float GetRewardedVideoEcpm(string slot) => Call<float>("getRewardedVideoEcpm", [slot]);

    public float GetInterstitialEcpm(string slot) => Call<float>("getInterstitialEcpm", [slot]);

    public void SetAppOpenEnabled(string slot, bool enabled) => Call<object>("setAppOpenEnabled", [slot, enabled]);

    public bool IsAppOpenEnabled(string slot) => Call<bool>("isAppOpenEnabled", [slot]);

    public bool HasAppOpen(string slot) => Call<bool>("hasAppOpen", [slot]);

    public void ShowAppOpen(string slot, string? customParams = null) =>
        Call<object>("showAppOpen", [slot, customParams]);

    public void ShowAppOpenWithTimeout(string slot, string? customParams, float second) =>
        Call<object>("showAppOpenWithTimeout", [slot, customParams, second]);

    public float GetAppOpenEcpm(string slot) => Call<float>("getAppOpenEcpm", [slot]);

    public void ShowBanner() => Call<object>("showBanner", []);

    /// <summary>
    /// Uses the same native method as the overload without an offset; the number of arguments tells
    /// them apart. An offset outside the int range wraps round instead of throwing: 4294967297
    /// becomes 1.
    /// </summary>
    public void ShowBanner(long offset) => Call<object>("showBanner", [unchecked((int)offset)]);

    public void HideBanner() => Call<object>("hideBanner", []);

    public bool IsBannerShown() => Call<bool>("isBannerShown", []);

    public bool IsBannerShowing() => Call<bool>("isBannerShowing", []);

    public float GetBannerHeight() => Call<float>("getBannerHeight", []);

    public float GetBannerHeightInPixels() => Call<float>("getBannerHeightInPixels", []);

    /// <summary>How high a banner will be, before there is one.</summary>
    public float GetPredefinedBannerHeightInPixels() => Call<float>("getPredefinedBannerHeightInPixels", []);

    /// <summary>
    /// Raises the event on the caller's own thread; the change to the main thread happens in Init.
    /// </summary>
    public void TriggerBannerAdHeightChanged(int height) => OnBannerAdHeightChanged?.Invoke(height);

    public string GetAdInfo() => Call<string>("getAdInfo", []) ?? "";

    public void ShowDebugView() => Call<object>("showDebugView", []);

    /// <summary>For systems where adverts may take the sound away from the game; here it is switched by the game.</summary>
    public void ProtectAudioSessionCategory() { }

    /// <summary>The module writes into the game's log, so there is no other to share.</summary>
    public void ShareLog() { }

    /// <summary>
    /// CallerMemberName fills in the public method's name, and it has to be passed on: left out,
    /// the log would name each operation "Call". Only strings and value types are logged, so Init
    /// shows just its flag.
    /// </summary>
    private static T? Call<T>(string method, object?[] arguments, [CallerMemberName] string operation = "") =>
        NativeBridge.LogAndCall<T>(CLASS_NAME, method, arguments, operation);
}
