using System.Collections;
using Google.Protobuf.WellKnownTypes;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Util;
using ProjectConfig = Varrowmede.Util.ProjectConfig;

namespace Varrowmede.Meta.Guild.Logic;

/// <summary>What became of a line that came in.</summary>
public enum NewGuildChatMsgResult
{
    OK,

    /// <summary>Somebody has helped: the request says so now.</summary>
    UPDATE_REQ_INFO,

    /// <summary>The request has all its help and is gone.</summary>
    REMOVE,

    /// <summary>It is of no interest.</summary>
    SKIP,
}

/// <content>What the guild says: the latest lines, as they are shown.</content>
public sealed partial class GuildLogic : IChatListener
{
    /// <summary>The card that doubles the points of the whole guild for a while.</summary>
    private const int PointCard = 9;

    private const float LoopInterval = 0.1f;

    private readonly ChatConnection chat;
    private readonly List<GuildChatInfo> messages = [];

    /// <summary>Lines that came while the earlier ones were still on their way.</summary>
    private readonly List<GuildChatInfo> msgWhileLoadingHistory = [];

    /// <summary>The latest line of each request for help.</summary>
    private readonly Dictionary<long, GuildChatInfo> helpInfos = [];

    private long lastLoadChatTs;

    /// <summary>How often the line was opened: what was asked for over an earlier one does not count.</summary>
    private int openings;

    public GuildLogic() => chat = new ChatConnection(this, ProjectConfig.CHAT_PASSWORD);

    public ConnectState State => chat.State;

    /// <summary>Whether <see cref="Messages"/> has everything that was said.</summary>
    public bool IsHistoryLoaded { get; private set; }

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<GuildChatInfo> Messages => messages;

    GrpcChatLoginRequest IChatListener.Introduce()
    {
        UpdateSelfMemberInfo();
        return new GrpcChatLoginRequest
        {
            UserId = Player.UserId,
            Extra = new Struct
            {
                Fields = { ["nick_name"] = Value.ForString(Player.UserNameOrUserId), ["avatar"] = Value.ForString(Avatar) },
            },
        };
    }

    void IChatListener.OnStateChanged(ConnectState state)
    {
        if (state == ConnectState.DISCONNECTED)
            GetEventComp().Send(new GameEvents.OnChatServerDisconnected());
    }

    void IChatListener.OnOpened()
    {
        msgWhileLoadingHistory.Clear();
        IsHistoryLoaded = false;
        var opening = ++openings;
        LoadHelpInfos(statuses => LoadChatHistory(statuses, opening));
        LoadHelpResult();
    }

    void IChatListener.OnEvent(GrpcChatStreamResponse said)
    {
        switch (said.EventCase)
        {
            case GrpcChatStreamResponse.EventOneofCase.ClientLogin:
                var extra = said.ClientLogin.Extra?.Fields;
                Remember(
                    said.ClientLogin.UserId, extra?.GetValueOrDefault("nick_name")?.StringValue ?? "",
                    extra?.GetValueOrDefault("avatar")?.StringValue ?? "");
                break;
            case GrpcChatStreamResponse.EventOneofCase.ClientMessage when said.ClientMessage.Refusal != ErrorCode.None:
                chat.Strike(said.ClientMessage.Content);
                TakeBack(said.ClientMessage.Content, said.ClientMessage.Refusal == ErrorCode.TryAgain
                    ? "TID_TIPS_INPUT_TOO_FAST"
                    : "TID_TIPS_INPUT_BAD_WORDS");
                break;
            case GrpcChatStreamResponse.EventOneofCase.ClientMessage when IsHistoryLoaded:
                Receive(said.ClientMessage);
                break;
            case GrpcChatStreamResponse.EventOneofCase.ClientMessage:
                msgWhileLoadingHistory.Add(said.ClientMessage);
                break;
        }
    }

    /// <summary>He may have been sent away: the server tells, and the chat and the dialog follow.</summary>
    void IChatListener.OnRefused() => CheckGuildState((_, reply) =>
    {
        if (reply != null)
            GetEventComp().Send(new GameEvents.RefreshGuildDialog());
    }, null);

    [DebugToolFunc("chat/udid")]
    private void ShowUdid() => Host.Log.Info("chat", KPlatformUtils.GetAndroidId());

    /// <summary>Nobody hears it, so its author gets it back and a word why.</summary>
    private void TakeBack(string text, string reason)
    {
        GameUtils.Prompt(reason);
        GetEventComp().Send(new GameEvents.OnGuildChatMsgRefused(text));
    }

    /// <summary>Nobody reads on what a guild says in which he is no more.</summary>
    private void TurnChatTo(string guildId)
    {
        if (guildId == GuildId)
            return;

        messages.Clear();
        helpInfos.Clear();
        IsHistoryLoaded = false;
        openings++;
        chat.Connect(guildId);
        GetEventComp().Send(new GameEvents.OnGuildChatMsgRecevied(IsNew: false, null, NewGuildChatMsgResult.OK));
    }

    /// <summary>Keeps the line, and begins anew each game day, because yesterday's requests are over.</summary>
    private IEnumerator KeepChat()
    {
        while (true)
        {
            yield return Wait.Seconds(LoopInterval);
            if (chat.State == ConnectState.CONNECTED && IsHistoryLoaded && !Player.NotReset(lastLoadChatTs))
            {
                lastLoadChatTs = TimeUtils.ServerTimestamp;
                chat.Reconnect();
            }

            chat.Advance(LoopInterval);
        }
    }

    /// <param name="statuses">The open requests for help; null when nobody told.</param>
    private void LoadChatHistory(Dictionary<long, GuildSupportStatus>? statuses, int opening)
    {
        if (opening != openings)
            return;

        GuildRequest.RequestWithDialog<GetChatListReply>(new GetChatListRequest { GuildId = GuildId }, null, (_, reply) =>
        {
            if (opening != openings)
                return;

            if (reply == null)
                chat.Disconnect();
            else
                ShowHistory(reply.NewChatInfos, statuses);
        }, Timeout);
    }

    private void ShowHistory(IEnumerable<GuildChatInfo> lines, Dictionary<long, GuildSupportStatus>? statuses)
    {
        IsHistoryLoaded = true;
        lastLoadChatTs = TimeUtils.ServerTimestamp;
        messages.Clear();
        helpInfos.Clear();
        foreach (var line in lines)
            AddMessage(line, isNew: false, statuses);
        foreach (var line in msgWhileLoadingHistory)
            AddMessage(line, isNew: true);
        msgWhileLoadingHistory.Clear();
        chat.GoOn();
        GetEventComp().Send(new GameEvents.OnGuildChatMsgRecevied(IsNew: false, null, NewGuildChatMsgResult.OK));
    }

    private void Receive(GuildChatInfo line)
    {
        var result = AddMessage(line, isNew: true);
        if (result == NewGuildChatMsgResult.SKIP)
            return;

        GetEventComp().Send(new GameEvents.OnGuildChatMsgRecevied(IsNew: true, line, result));
        if (line.Type == GuildChatType.REQ_OTHERS && !KUIManager.Instance.DialogExist(Dialog.Main_Guild_Dialog)
            && line.GetHelpId(out var helpId) && helpId == line.GlobalSeqId)
            GetEventComp().Send(new GameEvents.OnReceiveFreshHelpReqOutOfGuildDialog());
    }

    /// <summary>Takes a line into the list, or lets it change what is there.</summary>
    /// <param name="isNew">It has just been said; otherwise it is one of the earlier lines.</param>
    /// <param name="statuses">The open requests for help, where they are known.</param>
    private NewGuildChatMsgResult AddMessage(
        GuildChatInfo line, bool isNew, Dictionary<long, GuildSupportStatus>? statuses = null)
    {
        var isMine = line.UserId == Player.UserId;
        if (isMine && line.MsgType == (int)GuildChatMsgType.ChatMsgChat)
            chat.Hear(line);
        if (TimeUtils.ServerTimestamp - line.CreateTime > KTableUtil.GameConfig.GuildChatCacheTime * TimeSpan.SecondsPerDay)
            return NewGuildChatMsgResult.SKIP;

        switch ((GuildChatMsgType)line.MsgType)
        {
            case GuildChatMsgType.ChatMsgChat:
                line.Type = isMine ? GuildChatType.MSG_SELF : GuildChatType.MSG_OTHERS;
                break;
            case GuildChatMsgType.ChatMsgSupport:
                line.Type = isMine ? GuildChatType.REQ_SELF : GuildChatType.REQ_OTHERS;
                if (AddHelp(line, isMine, isNew, statuses) is { } result and not NewGuildChatMsgResult.OK)
                    return result;
                break;
            default:
                line.Type = GuildChatType.SYSTEM;
                if (isNew)
                    HearNotice(line);
                break;
        }

        // what is said while the earlier lines are on their way may come among them and once more by itself
        if (messages.Exists(shown => shown.GlobalSeqId == line.GlobalSeqId))
            return NewGuildChatMsgResult.SKIP;

        messages.Add(line);
        if (line.IsNotice && messages.Where(shown => shown.IsNotice).SkipLast(GuildChatInfo.MostNotices).FirstOrDefault() is { } oldest)
            messages.Remove(oldest);
        messages.RemoveRange(0, Math.Max(0, messages.Count - KTableUtil.GameConfig.GuildChatCacheNum));
        return NewGuildChatMsgResult.OK;
    }

    private void HearNotice(GuildChatInfo line)
    {
        // all others tell who came, went or leads
        if (line.GetBuffId() == 0)
            GetEventComp().Send(new GameEvents.RefreshGuildDialog());
        if (line.IsNewGuildLeader())
        {
            CurrentGuildCap = line.UserId;
            GetEventComp().Send(new GameEvents.OnGuildCapChanged(line.UserId));
        }
        else if (line.GetBuffId() == PointCard)
        {
            GetEventComp().Send(new GameEvents.OnGuildBuffChanged());
        }
    }
}
