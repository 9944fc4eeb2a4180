/*
 * Forwards device requests to two native classes by name, without logging them. Neither name is in
 * the table that NativeBridge starts with, so until an entry is added the calls do nothing and
 * GetReferrer gives "".
 */
namespace Varrowmede.Platform;

/// <summary>Further wishes to the device, of which a desktop fulfils none.</summary>
public static class MyPlatformUtils
{
    public const string CLASS_NAME = "com.korasdk.core.MyUtils";
    public const string REFERRER_CLASS_NAME = "com.korasdk.core.ReferrerReceiver";

    public enum VibrateStyle
    {
        LIGHT,
        MEDIUM,
        HEAVY,
    }

    public static void Vibrate(int ms, VibrateStyle style)
    {
        // Permission is asked for before each vibration, and its answer is not waited for.
        RequestVibratePermission();
        Call("vibrate", ms);
    }

    public static void RequestVibratePermission() => Call("requestVibratePermission");

    public static void StopNotificationTopping() => Call("stopNotificationTopping");

    public static void Exit() => Call("exit");

    public static void SwitchAppIcon(string? iconName)
    {
        // Null or empty sends no request, so the icon stays as it is. Invariant lowering keeps
        // names equal in every language: "ICON" gives "icon" even under Turkish rules.
        if (!string.IsNullOrEmpty(iconName))
            Call("switchAppIcon", iconName.ToLowerInvariant());
    }

    public static void LineShare(string title, string content, string imgUrl, string urlShare) =>
        Call("lineShare", title, content, imgUrl, urlShare);

    /// <summary>What led the player to install the game.</summary>
    public static string GetReferrer() => NativeBridge.Call<string>(REFERRER_CLASS_NAME, "get") ?? "";

    public static void GetNotificationAuthorization() => Call("getNotificationAuthorization", "authorized");

    public static bool gmsAPIAvailability() => false;

    private static void Call(string method, params object?[] arguments) =>
        NativeBridge.Call<object>(CLASS_NAME, method, arguments);
}
