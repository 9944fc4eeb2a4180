using Google.Protobuf;
using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Protocol.Api;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Guild.Logic;

/// <summary>Asks the server about guilds. A dialog hears the answer only as long as it is open.</summary>
public static class GuildRequest
{
    /// <summary>Seconds that the server has when a dialog asks.</summary>
    public const int DialogTimeout = 10;

    /// <param name="owner">The dialog that asks; null when the answer counts in any case.</param>
    /// <param name="onAnswer">
    /// Hears the reply, whatever its code says; null when none came. What an earlier login has asked for is none of this player's
    /// business: nobody hears it, and a dialog that is still open hears of no reply.
    /// </param>
    public static async void Send<TReply>(
        IMessage request, KGameDialogBase? owner, Action<TReply?> onAnswer, int timeout = DialogTimeout)
        where TReply : class, IMessage, new()
    {
        var dialogs = KUIManager.Instance;
        var (dialogId, login) = (owner?.DialogId, Network.SessionToken);
        var (reply, _) = await Network.DoRequest<TReply>(request, timeout);
        var isOurs = login == Network.SessionToken;
        if (dialogId is { } id ? dialogs.DialogExist(id) : isOurs)
            onAnswer(isOurs ? reply : null);
    }

    /// <summary>As <see cref="Send"/>, but a reply that is no success counts as none.</summary>
    /// <param name="callback">Hears whether it was one. If it fails over a reply, it is called again without one.</param>
    public static void RequestWithDialog<TReply>(
        IMessage request, KGameDialogBase? owner, Action<bool, TReply?> callback, int timeout)
        where TReply : class, IMessage, new()
    {
        Send<TReply>(request, owner, Answer, timeout);

        void Answer(TReply? reply)
        {
            if (reply == null || CodeOf(reply) != ErrorCode.Ok)
            {
                callback(false, null);
                return;
            }

            try
            {
                callback(true, reply);
            }
            catch (Exception error)
            {
                Host.Current.Log.Error("guild", error);
                callback(false, null);
            }
        }
    }

    /// <summary>Whether the server has decided; else it is worth asking again.</summary>
    public static bool IsHeard(IMessage? reply) =>
        reply != null && CodeOf(reply) is not (ErrorCode.TryAgain or ErrorCode.InvalidToken);

    private static ErrorCode CodeOf(IMessage reply) =>
        (ErrorCode)reply.Descriptor.FindFieldByName("err_code").Accessor.GetValue(reply);
}
