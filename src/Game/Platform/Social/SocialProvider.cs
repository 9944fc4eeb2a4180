/*
 * Gives each sign-in service the same face, so that callers can log in, log out and fetch data
 * without knowing which one they have. ModuleProvider passes the calls to KoraSocialWrapper and
 * turns its answers into an ActionResult; the two services below it add the name of their token
 * and their own way to read the user's data. Results are not returned but handed to
 * SocialRegistry, which picks the listener. Some come at once, within the call, others later
 * through a callback in the main thread.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Util;
using static Varrowmede.Platform.Social.KoraSocialWrapper;

namespace Varrowmede.Platform.Social;

/// <summary>
/// A service with which players sign in. What becomes of a wish comes through <see cref="SocialRegistry"/>, also when it ends
/// at once.
/// </summary>
public abstract class SocialProvider
{
    protected const string NotSupported = "Not_Support";

    /// <summary>Proves to the game server who the player is. Empty when he is not signed in; never logged.</summary>
    public abstract string IdentityToken { get; }

    protected static SocialRegistry Registry => SocialRegistry.Instance;

    public virtual void Init() { }

    /// <summary>
    /// The defaults from Init to SendMessage do nothing and notify nobody; a provider overrides
    /// those it can answer.
    /// </summary>
    public virtual void Login() { }

    public virtual void Logout() { }

    public virtual bool IsLoggedIn() => false;

    public virtual void FetchUserInfo() { }

    public virtual void FetchFriendsInfo() { }

    public virtual void SendMessage(IReadOnlyDictionary<string, object> info) { }
}

/// <summary>One that the module knows.</summary>
public abstract class ModuleProvider(LoginPlatformType platform, string tokenKey) : SocialProvider
{
    /// <summary>
    /// Read anew from the module's login data at each access, so it follows a login or logout
    /// without being stored here. The warning names only the key, not the token.
    /// </summary>
    public override string IdentityToken
    {
        get
        {
            var data = GetLoginData(platform);
            if (!data.GetField(out string? token, tokenKey, ""))
                Host.Current.Log.Warn("social", $"{platform}: no {tokenKey} in {(data == null ? "no" : "the")} login data.");
            return token ?? "";
        }
    }

    /// <summary>
    /// Asks first whether the device supports the service at all. The class name is written out
    /// because this method hides the imported one of the same name.
    /// </summary>
    public override bool IsLoggedIn() => IsSupportLogin(platform) && KoraSocialWrapper.IsLoggedIn(platform);

    /// <summary>
    /// Returns before the player has signed in. The answer to a success is not passed on; the token
    /// is read later through IdentityToken.
    /// </summary>
    public override void Login() => KoraSocialWrapper.Login(
        platform,
        _ => Registry.NotifyLogin(this, ActionResult.SuccessResult()),
        answer => Registry.NotifyLogin(this, FailedLogin(answer)));

    /// <summary>
    /// Success is told right after the call, without waiting for word from the module.
    /// </summary>
    public override void Logout()
    {
        LogOut(platform);
        Registry.NotifyLogout(this, ActionResult.SuccessResult());
    }

    public override void SendMessage(IReadOnlyDictionary<string, object> info) =>
        Registry.NotifySendMessage(this, ActionResult.FailResult(NotSupported));

    /// <summary>
    /// Null values become empty text, so listeners find every key they were promised. A key given
    /// twice would throw.
    /// </summary>
    protected static ActionResult UserInfo(params (string Key, string? Value)[] values) => ActionResult.SuccessResult() with
    {
        Data = values.ToDictionary(value => value.Key, value => (object)(value.Value ?? "")),
    };

    /// <summary>Who closes the window has changed his mind: that is nothing to complain about.</summary>
    private static ActionResult FailedLogin(JsonNode? answer)
    {
        // Null stands for an answer that was empty or could not be read as JSON.
        if (answer == null)
            return ActionResult.FailResult("Unknown");

        answer.GetField(out string? error, "error", "");
        // The case of the letters counts: "login cancelled" is a cancel, while "timeout" or no
        // error text at all is a failure.
        return error!.Contains("cancelled", StringComparison.Ordinal)
            ? ActionResult.CancelResult(error)
            : ActionResult.FailResult(error);
    }
}

/// <summary>Knows players by their mail address.</summary>
public sealed class SocialProviderFacebook() : ModuleProvider(LoginPlatformType.LoginPlatformType_KORA_Facebook, "token")
{
    /// <summary>
    /// These serve both as the fields looked up in the service's answer and as the keys of the
    /// result, so changing a constant in SocialRegistry changes what is read here.
    /// </summary>
    private static readonly string[] socialKeys =
        [SocialRegistry.KEY_ID, SocialRegistry.KEY_NAME, SocialRegistry.KEY_MAIL, SocialRegistry.KEY_PICTURE];

    public override void FetchUserInfo()
    {
        // Without a login the failure is told at once, and the module is not asked.
        if (!IsLoggedIn())
            Registry.NotifyFetchUserInfo(this, ActionResult.FailResult("not login"));
        else
            GetUserInfo(LoginPlatformType.LoginPlatformType_KORA_Facebook, (isSuccess, answer) =>
                Registry.NotifyFetchUserInfo(this, isSuccess ? Read(answer) : ActionResult.FailResult(answer)));
    }

    /// <summary>
    /// Every way through ends in a result, so the listener hears something even when the answer is
    /// broken. An error field wins over data if both are there.
    /// </summary>
    private static ActionResult Read(string? answer)
    {
        if (string.IsNullOrEmpty(answer))
            return ActionResult.FailResult("json content is empty");

        try
        {
            var reply = JsonNode.Parse(answer);
            if (reply.GetField(out string? error, "error"))
                return ActionResult.FailResult(error);

            return reply.HasField("data")
                ? UserInfo([.. socialKeys.Select(key => (key, reply!["data"]![key].GetText()))])
                : ActionResult.FailResult("not data");
        }
        catch (JsonException mistake)
        {
            return ActionResult.FailResult(mistake.Message);
        }
    }
}

/// <summary>Knows players by a code.</summary>
public sealed class SocialProviderApple() : ModuleProvider(LoginPlatformType.LoginPlatformType_KORA_Apple, "identityToken")
{
    /// <summary>
    /// Asks no service: all of it comes from the stored login data, so the result is told before
    /// the method returns.
    /// </summary>
    public override void FetchUserInfo()
    {
        if (GetLoginData(LoginPlatformType.LoginPlatformType_KORA_Apple) is not { } data)
        {
            Registry.NotifyFetchUserInfo(this, ActionResult.FailResult("loginData is null"));
            return;
        }

        // The name may be missing as a whole or in part. A missing part prints as nothing, but the
        // blank between them stays.
        var name = data["fullName"];
        Registry.NotifyFetchUserInfo(this, UserInfo(
            (SocialRegistry.KEY_ID, data["userIdentifier"].GetText()),
            (SocialRegistry.KEY_MAIL, data["email"].GetText()),
            (SocialRegistry.KEY_NAME, $"{name?["givenName"]} {name?["familyName"]}"),
            (SocialRegistry.KEY_PICTURE, "")));
    }

    public override void FetchFriendsInfo() =>
        Registry.NotifyFetchFriendsInfo(this, ActionResult.FailResult(NotSupported));
}

/// <summary>For a device on which nobody can sign in.</summary>
public sealed class SocialProviderEmpty : SocialProvider
{
    /// <summary>
    /// Throws instead of giving empty text, so ask IsLoggedIn first, which is false here.
    /// </summary>
    public override string IdentityToken => throw new NotSupportedException("Nobody can sign in here.");
}
