/*
 * Shows the latest guild messages as a button to the chat, and hints at requests for help. Events
 * drive it: a new message refills the lines from GuildLogic, a lost connection hides the button,
 * and opening the guild dialog clears the hint. OnMessage diverts another member's request to a
 * bubble unless the help bubble was already clicked that day.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>The two newest lines of the guild, which lead to its chat: layout <c>guild/ticker</c>.</summary>
public sealed class ChatInCitadelDialog : View
{
    /// <summary>The line before the newest, and the newest.</summary>
    public required List<Text> txtGuildChat;

    /// <summary>All of it.</summary>
    public required Button btnGuildChat;

    /// <summary>Somebody has just asked for help.</summary>
    public required Node newReqHint;

    private static IReadOnlyList<GuildChatInfo> Messages => KGameRuntime.Instance.GetLogic<GuildLogic>()?.Messages ?? [];

    protected override void OnCreate()
    {
        // Hidden until a message arrives, since there is nothing to show before.
        btnGuildChat.Node.SetActive(false);
        GameUtils.AddListener(btnGuildChat, () => new GuildDialog(GuildDialog.Tab.Chat).Open());
        var events = KGameEventComponent.Create(Node);
        events.Listen<KUIEvents.DialogWillPush>(push =>
        {
            if (push.dialog is GuildDialog)
                newReqHint.SetActive(false);
        });
        events.Listen<GameEvents.OnReceiveFreshHelpReqOutOfGuildDialog>(() => newReqHint.SetActive(true));
        events.Listen<GameEvents.OnChatServerDisconnected>(() => btnGuildChat.Node.SetActive(false));
        events.Listen<GameEvents.OnGuildChatMsgRecevied>(OnMessage);
    }

    /// <summary>
    /// Requests for help have no text here and give an empty line.
    /// </summary>
    private static string LineOf(GuildChatInfo said) => said.Type switch
    {
        GuildChatType.MSG_SELF or GuildChatType.MSG_OTHERS =>
            $"{GameUtils.Localization("TID_CODE_CHAT_PLAYER_TITLE", said.NickName)} {said.Content}",
        GuildChatType.SYSTEM => $"{GameUtils.Localization("TID_CODE_CHAT_SYSTEM_TITLE")} {said.SystemMsg}",
        _ => "",
    };

    private void OnMessage(GameEvents.OnGuildChatMsgRecevied sent)
    {
        // Old messages and the player's own request for help change nothing.
        if (!sent.IsNew || sent.NewestInfo?.Type == GuildChatType.REQ_SELF)
            return;

        var seen = KLocalStorage.GetLong(LSKey.GUILD_BUBBLE_CLICKED_TIME_HELP_REQUEST);
        // The stored time is compared with the server's day. Until the two match, a request raises
        // the bubble and the lines stay as they are.
        if (sent.NewestInfo?.Type == GuildChatType.REQ_OTHERS && !DateUtils.IsSameDay(seen, TimeUtils.ServerTimestamp))
        {
            KGameEventComponent.Create(Node).Send(new GameEvents.ShowGuildBubble(GameEvents.ShowGuildBubble.Reason.HELP_REQUEST));
            return;
        }

        for (var i = 0; i < txtGuildChat.Count; i++)
        {
            // Counts back from the end. With five messages and two texts, indexes 3 and 4 are
            // shown, the newest last. With one message the first index is -1, which gives null and
            // hides that text.
            var line = Messages.ElementAtOrDefault(Messages.Count - txtGuildChat.Count + i);
            txtGuildChat[i].Node.SetActive(line != null);
            txtGuildChat[i].ShowBeginning(line == null ? "" : LineOf(line));
        }

        btnGuildChat.Node.SetActive(Messages.Count > 0);
    }
}
