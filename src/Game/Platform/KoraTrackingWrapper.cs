/*
 * Sends the game's statistics to the native tracking class and reads the ids that class knows.
 * Whatever reports or sets something goes through Call, which logs it under the public method's
 * name; the id getters go through Ask, which leaves no log line. No state is kept here, and the
 * values in param travel as ready-made text that is not checked.
 */
using System.Runtime.CompilerServices;

namespace Varrowmede.Platform;

/// <summary>The module that takes the game's statistics.</summary>
public static class KoraTrackingWrapper
{
    public const string CLASS_NAME = "com.kora.tracking.wrapper.TKWrapper";

    public static void Init(bool isProduction) => Call("init", [NativeBridge.Activity, isProduction]);

    public static void SetUserId(string userId) => Call("setUserId", [userId]);

    /// <summary>
    /// Gives "" both when the module has no id and when nobody answers, so callers cannot tell the
    /// two apart.
    /// </summary>
    public static string GetUserId() => Ask("getUserId");

    /// <summary>The device as the service for attribution knows it.</summary>
    public static string GetAdjustId() => Ask("getAdjustId");

    /// <summary>The device as advertisers know it.</summary>
    public static string GetGpsAdid() => Ask("getGpsAdid");

    public static void SendUserActEventsByUserId(string userId) => Call("sendUserActEventsByUserId", [userId]);

    public static void ShowDebugView() => Call("showDebugView", []);

    /// <summary>Takes an event with its values, which are a JSON object.</summary>
    public static void TrackEvent(string name, string? param) => Call("trackEvent", [name, param]);

    /// <summary>As the other one, but each name counts only the first time on this device.</summary>
    public static void TrackEventOnlyOnce(string name, string? param) => Call("trackOnlyOnceEvent", [name, param]);

    /// <summary>
    /// Revenue travels as a boxed float, so the answering class has to take it out as a float, not
    /// a double or decimal. The order of the arguments is part of the contract with the module.
    /// </summary>
    public static void TrackStandardPurchase(float revenue, string currency, string? param) =>
        Call("trackStandardPurchase", [revenue, currency, param]);

    public static void TrackStandardLevelAchieved(int level, string? param) =>
        Call("trackStandardLevelAchieved", [level, param]);

    public static void TrackStandardAdImpression(string adType, string? param) =>
        Call("trackStandardAdImpression", [adType, param]);

    public static void TrackStandardAdClick(string adType, string? param) =>
        Call("trackStandardAdClick", [adType, param]);

    public static void TrackStandardTutorialBegin(string contentId, string? param) =>
        Call("trackStandardTutorialBegin", [contentId, param]);

    public static void TrackStandardTutorialComplete(string contentId, string? param) =>
        Call("trackStandardTutorialComplete", [contentId, param]);

    public static void TrackStandardUnlockAchievement(string achievementId, string? param) =>
        Call("trackStandardUnlockAchievement", [achievementId, param]);

    /// <summary>
    /// The bridge gives null for a missing class or an answer that is not a string; turning it into
    /// "" spares callers the null check.
    /// </summary>
    private static string Ask(string method) => NativeBridge.Call<string>(CLASS_NAME, method) ?? "";

    /// <summary>
    /// Results are thrown away, so a report that nobody took looks the same to the caller as one
    /// that arrived.
    /// </summary>
    private static void Call(string method, object?[] arguments, [CallerMemberName] string operation = "") =>
        NativeBridge.LogAndCall<object>(CLASS_NAME, method, arguments, operation);
}
