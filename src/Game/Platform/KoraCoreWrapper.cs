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

    public static void ShowDebugView() => Call("showDebugView", [NativeBridge.Activity]);

    /// <summary>The answer comes to the <see cref="Listener"/>, from whatever thread the module has.</summary>
    public static void CheckIsInChinaMainland()
    {
        var main = KMainThreadRunner.Instance;
        Call("checkUserInChinaMainland", [NativeBridge.Activity, (bool isInChina) =>
            main.CallInMainThread(() => Listener?.OnCheckInChinaMainland(isInChina))]);
    }

    private static void Call(string method, object?[] arguments, [CallerMemberName] string operation = "") =>
        NativeBridge.LogAndCall<object>(CLASS_NAME, method, arguments, operation);

    private sealed class Slot
    {
        public IKoraCoreListener? Listener { get; set; }
    }
}
