/*
 * Signs players in and shares pictures, choosing by method name and argument types. A login opens
 * SignInWindow, whose answer goes to SignIn; that keeps a small JSON record in Secrets under the
 * platform's key. The queries about the player only read this record, and logout blanks it.
 * Sharing copies a picture among the player's own, and its outcome is reported only to a listener
 * that init has supplied.
 */
using System.Text.Json.Nodes;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Platform.Social;
using Varrowmede.Util;
using static Varrowmede.Platform.Social.KoraSocialWrapper;

namespace Varrowmede.Platform.Desktop;

/// <summary>
/// The services with which players sign in here are played by the game's own server, and the window that asks for them says so.
/// </summary>
internal sealed class DesktopSocial
{
    /// <summary>
    /// Constants of type int, because the cases below match boxed integers and accept only
    /// constants.
    /// </summary>
    private const int Mail = (int)LoginPlatformType.LoginPlatformType_KORA_Facebook;
    private const int Code = (int)LoginPlatformType.LoginPlatformType_KORA_Apple;

    private readonly Secrets secrets = Host.Current.Service<Secrets>();
    private ShareListener? sharing;

    public object? Answer(string method, object?[] arguments)
    {
        switch (method, arguments)
        {
            case ("isSupportLogin", [Mail or Code]):
                return true;
            case ("isSupport" or "isInstall", [(int)SharePlatformType.SharePlatform_All]):
                return true;
            case ("init", [.., ShareListener listener]):
                sharing = listener;
                break;
            case ("shareToAll", [.., string picture]):
                KeepAndShow(picture);
                break;
            case ("login", [int platform, SocialCallback callback]):
                // Only the code platform gets the window with a code; any other number gets the
                // one with mail address and password.
                SignInWindow.Open(platform == Code, identity => SignIn(platform, identity, callback));
                break;
            case ("isLoggedIn", [int platform]):
                return secrets.Get(KeyOf(platform)) != "";
            case ("logout", [int platform]):
                secrets.Set(KeyOf(platform), "");
                break;
            case ("getLoginData", [int platform]):
                return secrets.Get(KeyOf(platform));
            case ("getUserId", [int platform]):
                // Nobody signed in gives null, without trying to parse a record.
                return secrets.Get(KeyOf(platform)) is { Length: > 0 } known ? JsonNode.Parse(known)!["id"].GetText() : null;
            case ("getUserInfo", [int platform, SocialCallback callback]):
                var data = secrets.Get(KeyOf(platform));
                // The record is JSON already, so it goes in without quotes, as an object inside
                // "data".
                callback.onOperationFinished(data != "", $$"""{"data":{{data}}}""");
                break;
        }

        return null;
    }

    private static string KeyOf(int platform) => $"k.social.{platform}";

    /// <summary>
    /// Whom he shows it to is the player's business: it lies among his pictures, and its path waits to be pasted.
    /// </summary>
    private void KeepAndShow(string picture)
    {
        // Null means that the copy failed: clipboard and viewer are left alone, and the listener
        // hears of the failure.
        if (Pictures.Keep("Varrowmede", picture, $"{Host.Current.Time.UtcNow.ToLocalTime():yyyy-MM-dd HH.mm.ss}") is not { } kept)
        {
            sharing?.shareFailedCallback();
            return;
        }

        Clipboard.Copy(kept);
        Links.OpenPicture(kept);
        sharing?.shareSuccessCallback();
    }

    /// <summary>Each kind of service calls the same things by names of its own.</summary>
    private void SignIn(int platform, (string Name, string Token)? identity, SocialCallback callback)
    {
        // No identity means that the player left the window. A record from an earlier login stays
        // as it was.
        if (identity is not var (name, token))
        {
            callback.onOperationFinished(false, """{"error":"cancelled"}""");
            return;
        }

        // Name and token are each written under the field names of both services, so no reader
        // depends on which one was used.
        var data = new JsonObject
        {
            ["id"] = name, ["name"] = name, ["token"] = token, ["userIdentifier"] = name, ["identityToken"] = token,
        }.ToJsonString();
        // Stored before the callback runs, so that a callback asking at once for the login finds
        // it.
        secrets.Set(KeyOf(platform), data);
        callback.onOperationFinished(true, data);
    }
}
