using System.Runtime.CompilerServices;

namespace Varrowmede.Platform;

/// <summary>The module that takes the game's statistics.</summary>
public static class KoraTrackingWrapper
{
    public const string CLASS_NAME = "com.kora.tracking.wrapper.TKWrapper";

    public static void Init(bool isProduction) => Call("init", [NativeBridge.Activity, isProduction]);

    public static void SetUserId(string userId) => Call("setUserId", [userId]);

    /// <summary>Takes an event with its values, which are a JSON object.</summary>
    public static void TrackEvent(string name, string? param) => Call("trackEvent", [name, param]);

    /// <summary>As the other one, but each name counts only the first time on this device.</summary>
    public static void TrackEventOnlyOnce(string name, string? param) => Call("trackOnlyOnceEvent", [name, param]);

    public static void TrackStandardPurchase(float revenue, string currency, string? param) =>
        Call("trackStandardPurchase", [revenue, currency, param]);

    public static void TrackStandardLevelAchieved(int level, string? param) =>
        Call("trackStandardLevelAchieved", [level, param]);

    public static void TrackStandardTutorialBegin(string contentId, string? param) =>
        Call("trackStandardTutorialBegin", [contentId, param]);

    public static void TrackStandardTutorialComplete(string contentId, string? param) =>
        Call("trackStandardTutorialComplete", [contentId, param]);

    public static void TrackStandardUnlockAchievement(string achievementId, string? param) =>
        Call("trackStandardUnlockAchievement", [achievementId, param]);

    private static void Call(string method, object?[] arguments, [CallerMemberName] string operation = "") =>
        NativeBridge.LogAndCall<object>(CLASS_NAME, method, arguments, operation);
}
