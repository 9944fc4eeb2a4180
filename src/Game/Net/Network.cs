using Google.Protobuf;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Net;

/// <summary>
/// Asks the game server. It retries nothing and judges no reply: callers test the reply's own code, for which only
/// <c>Ok</c> is a success.
/// </summary>
public static class Network
{
    /// <summary>Seconds that a server has for its answer.</summary>
    public const int DEFAULT_TIMEOUT = 10;

    /// <summary>Tells the server that a token has served. Nobody waits for the answer.</summary>
    public const string URL_LOGOUT = "/v2/login/logout";

    private const string KEY_SESSION_TOKEN = "kora.session";

    /// <summary>Opens the player's account. Empty when he is logged out.</summary>
    public static string SessionToken
    {
        get => Host.Current.Service<Secrets>().Get(KEY_SESSION_TOKEN);
        set => Host.Current.Service<Secrets>().Set(KEY_SESSION_TOKEN, value);
    }

    /// <summary>Sends a message to its path. Without a reply the request tells why.</summary>
    public static Task<(T? Reply, HttpRequest Request)> DoRequest<T>(IMessage message, bool withToken = true)
        where T : class, IMessage, new() => DoRequest<T>(RequestPath.Of(message), KProto.Format(message), withToken);

    /// <summary>Sends a player's message. One that has no fields goes without a body.</summary>
    /// <param name="timeout">Seconds that the server has.</param>
    public static Task<(T? Reply, HttpRequest Request)> DoRequest<T>(IMessage message, int timeout)
        where T : class, IMessage, new() => DoRequest<T>(
        RequestPath.Of(message), message.Descriptor.Fields.InFieldNumberOrder().Count == 0 ? "" : KProto.FormatEnumAsInt(message),
        timeout: timeout);

    public static async Task<(T? Reply, HttpRequest Request)> DoRequest<T>(
        string path, string param, bool withToken = true, int timeout = DEFAULT_TIMEOUT)
        where T : class, IMessage, new()
    {
        var request = new HttpRequest(ProjectConfig.COMMON_GAME_SERVER + path, param, timeout);
        if (withToken)
            AttachSessionToken(request);
        if (!await request.Send())
            return (null, request);

        try
        {
            return (KProto.Parse<T>(request.Text), request);
        }
        catch (Exception error)
        {
            Host.Current.Log.Error("net", $"{path}: reply does not parse, {error.GetType().Name}");
            request.UserErrCode = HttpRequest.USER_ERR_CODE_PARSE;
            request.Text = $"{typeof(T).FullName} Parse failed.";
            return (null, request);
        }
    }

    /// <summary>What the player can do about a failed request; null: nothing but wait.</summary>
    public static string? DiskTrouble(int code) => code == HttpRequest.USER_ERR_CODE_DISK
        ? GameUtils.Localization("TID_CODE_DISK_TROUBLE", Host.Current.Files.Folder ?? "")
        : null;

    public static void AttachSessionToken(HttpRequest request)
    {
        var token = SessionToken;
        if (token.Length == 0 && !ProjectConfig.IsBattleEditor)
            Host.Current.Log.Error("net", "session token is null");
        else
            request.SetHeader("authorization", $"bearer {token}");
    }
}
