using System.Runtime.CompilerServices;
using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Platform;

/// <summary>Hears the answers of the core module.</summary>
public interface IKoraCoreListener
{
    void OnCheckInChinaMainland(bool china);
}

/// <summary>The module with services of the store and the system: consent, reviews, where the player is.</summary>
public static class KoraCoreWrapper
{
    public const string CLASS_NAME = "com.kora.core.wrapper.CoreWrapper";

    /// <summary>Without one, answers are dropped.</summary>
    public static IKoraCoreListener? Listener
    {
        get => Host.Current.Service<Slot>().Listener;
        set => Host.Current.Service<Slot>().Listener = value;
    }

    /// <summary>The module decides whether there is anything to consent to. Nobody waits for it.</summary>
    public static void ShowUserConsentPrompt() => Call("promptUserConsent", [NativeBridge.Activity]);

    public static void ShowInAppReviews()
    {
        var log = Host.Current.Log;
        Call("showInAppReviews", [NativeBridge.Activity, () => log.Info("native", "showInAppReviews completed.")]);
    }

    public static bool HasNotchScreen() => Ask<bool>("hasNotchScreen", NativeBridge.Activity);

    public static int GetNotchHeight() => Ask<int>("getNotchHeight", NativeBridge.Activity);

    public static string GetSdkVersion() => Ask<string>("getSdkVersion") ?? "";

    /// <summary>The player has agreed to what stands at an address.</summary>
    public static void SetGotUserConsentWithUrl(string url) => Call("setGotUserConsentWithUrl", [url]);

    public static bool IsHTMLDialogShownInOnlyOnceMode(string url) =>
        Ask<bool>("isHTMLDialogShownInOnlyOnceMode", NativeBridge.Activity, url);

    /// <param name="onHTMLResult">Hears, in the game's own thread, the key of what the player chose.</param>
    public static void ShowHTMLDialog(string url, Action<string> onHTMLResult)
    {
        var main = KMainThreadRunner.Instance;
        Call("showHTMLDialog", [NativeBridge.Activity, url, (string key, Host _) =>
            main.CallInMainThread(() => onHTMLResult(key))]);
    }

    public static void FinishActivity() => Call("finishActivity", [NativeBridge.Activity]);

    public static void ShowDebugView() => Call("showDebugView", [NativeBridge.Activity]);

    /// <summary>The module has no such window: the log tells of the wish, and nobody hears an answer.</summary>
    public static void ShowAlertView(string title, string message, string[] buttons, Action<int>? onClose) =>
        Host.Current.Log.Info("native", $"ShowAlertView: {title} {message} {string.Join(',', buttons)} {onClose}");

    public static void ShowLogView() => Host.Current.Log.Info("native", "ShowLogView: Do nothing.");

    /// <summary>The answer comes to the <see cref="Listener"/>, from whatever thread the module has.</summary>
    public static void CheckIsInChinaMainland()
    {
        var main = KMainThreadRunner.Instance;
        Call("checkUserInChinaMainland", [NativeBridge.Activity, (bool isInChina) =>
            main.CallInMainThread(() => Listener?.OnCheckInChinaMainland(isInChina))]);
    }

    // The module has a single view for all of it, and a log that takes no lines of others.
    public static void ShowDebugViewForModule(string module) { }

    public static void LogError(string text) { }

    public static void LogInfo(string text) { }

    public static void LogWarn(string text) { }

    private static T? Ask<T>(string method, params object?[] arguments) =>
        NativeBridge.Call<T>(CLASS_NAME, method, arguments);

    private static void Call(string method, object?[] arguments, [CallerMemberName] string operation = "") =>
        NativeBridge.LogAndCall<object>(CLASS_NAME, method, arguments, operation);

    private sealed class Slot
    {
        public IKoraCoreListener? Listener { get; set; }
    }
}
