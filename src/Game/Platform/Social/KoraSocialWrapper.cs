using System.Text.Json;
using System.Text.Json.Nodes;
using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Platform.Social;

/// <summary>
/// The module for accounts at other services and for sharing. Its answers come from any thread and are heard in the game's own.
/// </summary>
public static class KoraSocialWrapper
{
    public const string CLASS_NAME = "com.kora.social.global.wrapper.VantorWrapper";

    /// <summary>Where a picture can be shared. Here, the player's own pictures take all of it.</summary>
    public enum SharePlatformType
    {
        SharePlatformType_Sina = 0,
        SharePlatformType_WechatSession = 1,
        SharePlatformType_WechatTimeLine = 2,
        SharePlatformType_WechatFavorite = 3,
        SharePlatformType_QQ = 4,
        SharePlatform_Facebook = 2001,
        SharePlatform_FacebookMessenger = 2002,
        SharePlatform_Twitter = 2003,
        SharePlatform_Instagram = 2004,
        SharePlatform_Whatsapp = 2005,
        SharePlatform_Discord = 2006,
        SharePlatform_All = 2099,
    }

    public enum LoginPlatformType
    {
        LoginPlatformType_KORA_Apple = 1001,
        LoginPlatformType_KORA_Douyin = 1002,
        LoginPlatformType_KORA_Facebook = 1003,
    }

    private static ShareListener Sharing => Host.Current.Service<ShareListener>();

    public static void Init(bool isProduction)
    {
        Host.Current.Log.Info("native", $"VANTOR_ANDROID, Init isProduction: {isProduction}");
        Call<object>("init", NativeBridge.Activity, isProduction, Sharing);
    }

    public static bool IsInstall(SharePlatformType platform) => Call<bool>("isInstall", (int)platform);

    public static bool IsSupport(SharePlatformType platform) => Call<bool>("isSupport", (int)platform);

    /// <summary>The latest share is the one whose end is told.</summary>
    public static void ShareToPlatform(
        SharePlatformType platform, string content, string imagePath, Action? onSuccess, Action? onFailed)
    {
        (Sharing.Succeeded, Sharing.Failed) = (onSuccess, onFailed);
        NativeBridge.LogAndCall<object>(CLASS_NAME, "shareToPlatform", [(int)platform, content, imagePath]);
    }

    public static void ShareToAll(
        string title, string content, string url, string imagePath, Action? onSuccess, Action? onFailed)
    {
        (Sharing.Succeeded, Sharing.Failed) = (onSuccess, onFailed);
        NativeBridge.LogAndCall<object>(CLASS_NAME, "shareToAll", [title, content, url, imagePath]);
    }

    public static bool IsSupportLogin(LoginPlatformType platform) => Call<bool>("isSupportLogin", (int)platform);

    /// <summary>Lets the player sign in. One of both hears how it ended, with what the service says about it.</summary>
    public static bool Login(LoginPlatformType platform, Action<JsonNode?> onSuccess, Action<JsonNode?> onFailed)
    {
        NativeBridge.LogAndCall<object>(CLASS_NAME, "login", [(int)platform, new SocialCallback((isSuccess, answer) =>
        {
            // what it says proves who the player is, so the log hears only that it came
            Host.Current.Log.Info("social", $"VANTOR_ANDROID, Login {(isSuccess ? "Success" : "Failed")} Callback");
            (isSuccess ? onSuccess : onFailed)(Parse(answer));
        })]);
        return true;
    }

    public static bool IsLoggedIn(LoginPlatformType platform) => Call<bool>("isLoggedIn", (int)platform);

    public static void LogOut(LoginPlatformType platform) => Call<object>("logout", (int)platform);

    public static string GetUserID(LoginPlatformType platform) => Call<string>("getUserId", (int)platform) ?? "";

    /// <summary>What the service said at the last login, as long as the player is signed in there.</summary>
    public static JsonNode? GetLoginData(LoginPlatformType platform) => Parse(Call<string>("getLoginData", (int)platform));

    public static void GetUserInfo(LoginPlatformType platform, Action<bool, string?> callback) =>
        Call<object>("getUserInfo", (int)platform, new SocialCallback(callback));

    public static void GetFriendsInfo(LoginPlatformType platform, Action<bool, string?> callback) =>
        Call<object>("getFriendsInfo", (int)platform, new SocialCallback(callback));

    public static void ShowDebugView() => NativeBridge.LogAndCall<object>(CLASS_NAME, "showDebugView", []);

    private static T? Call<T>(string method, params object?[] arguments) =>
        NativeBridge.Call<T>(CLASS_NAME, method, arguments);

    private static JsonNode? Parse(string? answer)
    {
        try
        {
            return string.IsNullOrEmpty(answer) ? null : JsonNode.Parse(answer);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}

/// <summary>Hears once how a wish to the module ended.</summary>
public sealed class SocialCallback(Action<bool, string?> finished)
{
    private readonly KMainThreadRunner main = KMainThreadRunner.Instance;

    public void onOperationFinished(bool isSuccess, string? retJson) =>
        main.CallInMainThread(() => finished(isSuccess, retJson));
}

/// <summary>Hears how sharing ended.</summary>
public sealed class ShareListener
{
    private readonly KMainThreadRunner main = KMainThreadRunner.Instance;

    internal Action? Succeeded { get; set; }

    internal Action? Failed { get; set; }

    public void shareSuccessCallback() => main.CallInMainThread(() => Succeeded?.Invoke());

    public void shareFailedCallback() => main.CallInMainThread(() => Failed?.Invoke());
}
