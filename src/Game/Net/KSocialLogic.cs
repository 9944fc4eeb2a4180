/*
 * Passes sign-in, sign-out and user-info events on to the Facebook and Apple providers and turns
 * their answers into credential types and results. registerEvents sets up the providers and makes
 * this object their listener before it listens for events. A sign-in keeps its callback in
 * runningActionCallback until OnLoginFinish takes it out, and other sign-ins are cancelled
 * meanwhile. Fetched names and ids go into the current player's data through the extension methods
 * at the end.
 */
using Varrowmede.Platform.Social;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;
using static Varrowmede.Platform.Social.KoraSocialWrapper;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Net;

/// <summary>Signs players in with their accounts at other services, and notes how they are called there.</summary>
public sealed class KSocialLogic : KLogicBase, ISocialListenerMulti
{
    /// <summary>Waits for the sign-in that is under way. There is one at a time.</summary>
    private Action<CredentialType, ActionResult>? runningActionCallback;

    private static SocialRegistry Services => SocialRegistry.Instance;

    /// <summary>
    /// Types other than Facebook and AppleSignIn, Device included, map to Douyin, so IsOffered asks
    /// about that platform for them.
    /// </summary>
    public static LoginPlatformType ToKoraSocialPlatform(CredentialType type) => type switch
    {
        CredentialType.Facebook => LoginPlatformType.LoginPlatformType_KORA_Facebook,
        CredentialType.AppleSignIn => LoginPlatformType.LoginPlatformType_KORA_Apple,
        _ => LoginPlatformType.LoginPlatformType_KORA_Douyin,
    };

    /// <summary>Whether players can sign in here with an account of this kind.</summary>
    public static bool IsOffered(CredentialType type) => IsSupportLogin(ToKoraSocialPlatform(type));

    /// <summary>
    /// Null means that the type has no provider, as with Device. SignIn answers that with a cancel,
    /// and ForAll skips it.
    /// </summary>
    public static SocialProvider? GetSocialProvider(CredentialType type) => type switch
    {
        CredentialType.Facebook => Services.GetProvider<SocialProviderFacebook>(),
        CredentialType.AppleSignIn => Services.GetProvider<SocialProviderApple>(),
        _ => null,
    };

    /// <summary>
    /// Reverses GetSocialProvider for its two providers; another one counts as Device.
    /// </summary>
    public static CredentialType GetCredentialType(SocialProvider provider) => provider switch
    {
        SocialProviderFacebook => CredentialType.Facebook,
        SocialProviderApple => CredentialType.AppleSignIn,
        _ => CredentialType.Device,
    };

    void ISocialListenerMulti.OnLoginFinish(SocialProvider provider, ActionResult result)
    {
        // The field is emptied before the call, so the callback can begin another sign-in without
        // being ignored. A finish that nobody waits for does nothing.
        var waiting = runningActionCallback;
        runningActionCallback = null;
        waiting?.Invoke(GetCredentialType(provider), result);
    }

    void ISocialListenerMulti.OnFetchUserInfoFinish(SocialProvider provider, ActionResult result)
    {
        Host.Log.Info("social", $"[Social] OnFetchUserInfoFinish {provider.GetType().Name} success:{result.Succ} {result.Error}");
        // The answer may come after a logout, and then it must not be written into the player's
        // data.
        if (result.Succ && KGlobalValues.IsLoggedIn)
            UserData.Current.UpdateSocialInfo(
                GetCredentialType(provider), result.Data.GetSocialName(), result.Data.GetSocialId());
    }

    protected override void registerEvents()
    {
        Init(ProjectConfig.IS_PRODUCTION);
        Services.Init<SocialProviderFacebook>();
        Services.Init<SocialProviderApple>();
        Services.ListenerMulti = this;

        var events = GetEventComp();
        events.Listen<SocialEvent.SocialLogin>(wish => SignIn(wish.type, wish.onFinished));
        events.Listen<SocialEvent.SocialLogout>(wish => ForAll(wish.types, provider => provider.Logout()));
        // The bound accounts are read when the event arrives, so it covers those bound since the
        // start.
        events.Listen<SocialEvent.SocialFetchUserInfo>(() =>
            ForAll(UserData.Current.GetAllBindSocial(), provider => provider.FetchUserInfo()));
    }

    /// <summary>Who can't sign in now hears so: he would wait for ever.</summary>
    private void SignIn(CredentialType type, Action<CredentialType, ActionResult> onFinished)
    {
        if (!GameUtils.IsNetValid())
        {
            GameUtils.Prompt("TID_CODE_NETWORK_ERROR");
            onFinished(type, ActionResult.CancelResult("no network"));
        }
        else if (runningActionCallback != null || GetSocialProvider(type) is not { } provider)
        {
            // A type without a provider ends here too. The sign-in under way keeps its callback.
            Host.Log.Warn("social", "[social] some social action is running, ignore login.");
            onFinished(type, ActionResult.CancelResult("ignored"));
        }
        else
        {
            // Stored before Login, since a provider that finishes within the call would otherwise
            // find no callback, and the one stored afterwards would block later sign-ins.
            runningActionCallback = onFinished;
            provider.Login();
        }
    }

    private static void ForAll(IEnumerable<CredentialType> types, Action<SocialProvider> act)
    {
        // OfType drops the nulls of types without a provider.
        foreach (var provider in types.Select(GetSocialProvider).OfType<SocialProvider>())
            act(provider);
    }
}

/// <summary>What a service tells of its user. What it doesn't tell is empty.</summary>
public static class SocialExt
{
    /// <summary>
    /// A missing dictionary, a missing key and a null value all give the same text, never null.
    /// Other values go through ToString, so a number 42 becomes "42".
    /// </summary>
    public static string GetSocialValue(this IReadOnlyDictionary<string, object>? info, string key) =>
        info?.GetValueOrDefault(key)?.ToString() ?? "";

    public static string GetSocialId(this IReadOnlyDictionary<string, object>? info) => info.GetSocialValue(SocialRegistry.KEY_ID);

    public static string GetSocialName(this IReadOnlyDictionary<string, object>? info) => info.GetSocialValue(SocialRegistry.KEY_NAME);

    public static string GetSocialPicture(this IReadOnlyDictionary<string, object>? info) =>
        info.GetSocialValue(SocialRegistry.KEY_PICTURE);
}
