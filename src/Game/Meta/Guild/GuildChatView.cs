using System.Collections;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>
/// What the guild says. The lines are those that <see cref="GuildLogic"/> keeps; who reads older ones is told how many have come
/// since, and where somebody waits for help.
/// </summary>
public sealed class GuildChatView : PartBase
{
    /// <summary>So near to the end the last line still counts as seen.</summary>
    private const float NearEnd = 31;
    private const float GlideSeconds = 0.2f;

    /// <summary>The lines that are shown, the oldest first.</summary>
    private readonly List<(GuildChatInfo Line, Node Row)> rows = [];

    private int unread;

    /// <summary>The request to which <see cref="canHelpHint"/> leads.</summary>
    private int canHelpIdx;

    public required ScrollView scrollRect;
    public required Node lines;
    public required GuildChatTalkItem templateSelf, templateOthers;
    public required GuildChatNotice templateSystem;
    public required TextField input;
    public required Button btnSend;
    public required Button btnReq;

    /// <summary>Counts new lines and leads to them.</summary>
    public required Button msgTips;
    public required Text txtUnread;
    public required Button canHelpHint;

    /// <summary>Goes down until the player may ask again.</summary>
    public required Image reqCd;

    /// <summary>How the button looks that asks for help, and how it does when there is no use in asking.</summary>
    public required List<Node> reqImg;
    public required Node noMsg;

    protected override float RefreshInterval => 0.3f;

    private static GuildLogic Logic => KGameRuntime.Instance.GetLogic<GuildLogic>()!;

    private static IReadOnlyList<GuildChatInfo> Messages => Logic.Messages;

    private static int HelpCd => KTableUtil.GameConfig.GuildHelpCd;

    private bool AtBottom => scrollRect.NormalisedPosition.Y * (lines.Rect!.Size.Y - scrollRect.Rect.Size.Y) < NearEnd;

    /// <summary>Shows the lines as they are now.</summary>
    public void FillHistory(bool toBottom)
    {
        ShowLines();
        if (toBottom)
            ForceToBottom();
    }

    /// <summary>Enter says what is typed, and the player types on.</summary>
    public void OnConfirmKey()
    {
        var isTyping = input.HasFocus;

        // the field still takes what was typed before the key, and ends with it
        this.Delay(0, () =>
        {
            if (isTyping && input.Value == "")
                return;

            if (isTyping)
                SendMsg();
            input.Focus();
        });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var events = GetEventComp();
        events.Listen<GameEvents.OnChatServerDisconnected>(() =>
        {
            Clear();
            Redraw();
        });
        events.Listen<GameEvents.OnGuildChatMsgRefused>(refused => input.Value = input.Value == "" ? refused.Msg : input.Value);
        events.Listen<GameEvents.OnGuildCapChanged>(() => FillAgain());
        events.Listen<GameEvents.OnGuildChatMsgRecevied>(OnMessage);
        input.MaxLength = KTableUtil.GameConfig.ChatWordNumLimit;
        input.Ended.Add(typed => input.Value = GameUtils.EmojiFormat(typed, isHideAll: false));
        GameUtils.AddListener(btnSend, SendMsg);
        GameUtils.AddListener(btnReq, SendReq);
        GameUtils.AddListener(msgTips, ForceToBottom);
        GameUtils.AddListener(canHelpHint, () => scrollRect.ScrollTo(rows[canHelpIdx].Row, GlideSeconds));
    }

    /// <summary>What follows the clock and the place in the list.</summary>
    protected override void Refresh()
    {
        var state = Logic.CanSendHelpRequest(out var passed);
        reqImg[0].SetActive(state is CanSendReq.OK or CanSendReq.IN_CD);
        reqImg[1].SetActive(state is not (CanSendReq.OK or CanSendReq.IN_CD));
        reqCd.Node.SetActive(state == CanSendReq.IN_CD);
        reqCd.Fill = 1 - (float)passed / Math.Max(1, HelpCd);

        canHelpIdx = rows.Count == Messages.Count && FirstSeen() is > 0 and var first ? Logic.GetSendableReqIndex(first - 1) : -1;
        canHelpHint.Node.SetActive(canHelpIdx >= 0);
        if (AtBottom)
            unread = 0;
        msgTips.Node.SetActive(unread > 0);
        KLocalizeLabel.SetText(txtUnread, "TID_CODE_NEW_MESSAGE", unread);
        noMsg.SetActive(rows.Count == 0);
    }

    private void OnMessage(GameEvents.OnGuildChatMsgRecevied sent)
    {
        var wasAtBottom = AtBottom;
        if (sent is { IsNew: true, Result: NewGuildChatMsgResult.OK })
            ShowLines();
        else
            FillAgain();
        var isLine = sent.Result == NewGuildChatMsgResult.OK;
        if (wasAtBottom || (isLine && (!sent.IsNew || sent.NewestInfo?.UserId == UserData.Current.UserId)))
            ForceToBottom();
        else if (isLine)
            unread++;
        Redraw();
    }

    /// <summary>Lines that are gone leave, new ones come to the end, and the others stay where the player reads them.</summary>
    private void ShowLines()
    {
        // lines that were loaded anew say the same, but only they hear of help from now on
        var sameObject = ReferenceEqualityComparer.Instance;
        var present = Messages.ToHashSet(sameObject);
        foreach (var (_, row) in rows.Where(row => !present.Contains(row.Line)))
            row.Destroy();
        rows.RemoveAll(row => !present.Contains(row.Line));

        if (!rows.Select(row => row.Line).SequenceEqual(Messages.Take(rows.Count), sameObject))
            Clear();
        rows.AddRange(Messages.Skip(rows.Count).Select(line => (line, MakeRow(line))).ToList());
    }

    private void FillAgain()
    {
        ShowLines();
        foreach (var (line, row) in rows)
            Fill(line, row);
    }

    private void Clear()
    {
        rows.ForEach(row => row.Row.Destroy());
        rows.Clear();
    }

    private Node MakeRow(GuildChatInfo line)
    {
        var template = line.Type switch
        {
            GuildChatType.MSG_SELF or GuildChatType.REQ_SELF => templateSelf.Node,
            GuildChatType.SYSTEM => templateSystem.Node,
            _ => templateOthers.Node,
        };
        var row = template.Template!.Build(lines);
        row.SetActive(true);
        Fill(line, row);
        return row;
    }

    private static void Fill(GuildChatInfo line, Node row)
    {
        row.Get<GuildChatNotice>()?.Show(line);
        row.Get<GuildChatTalkItem>()?.Show(line, isCap: line.UserId == Logic.CurrentGuildCap);
    }

    private void ForceToBottom()
    {
        unread = 0;
        StartRoutine(Glide());

        // the new lines get their height at the end of this tick
        IEnumerator Glide()
        {
            yield return null;
            if (rows.Count > 0)
                scrollRect.NormalisedPosition = default;
        }
    }

    /// <summary>The topmost line that is seen.</summary>
    private int FirstSeen()
    {
        var top = scrollRect.Rect.Local.Max.Y;
        return Math.Max(0, rows.FindIndex(row => scrollRect.Rect.ToLocal(row.Row.Rect!.GetCentre()).Y < top));
    }

    private void SendMsg()
    {
        var text = input.Value;
        if (!Wording.IsVisible(text))
        {
            GameUtils.Prompt("TID_TIPS_INPUT_EMPTY");
            return;
        }

        input.Value = "";
        GetEventComp().Send(GameEvents.SearchSensitiveWord.Create(text, found =>
        {
            if (found.Count > 0)
                GameUtils.Prompt("TID_TIPS_INPUT_BAD_WORDS");
            else
                GetEventComp().Send(new GameEvents.SendGuildChatMsg(text));
        }));
    }

    private void SendReq()
    {
        switch (Logic.CanSendHelpRequest(out _))
        {
            case CanSendReq.OK:
                GetEventComp().Send(new GameEvents.SendGuildHelpReq());
                break;
            case CanSendReq.CHANGE_GUILD:
                GameUtils.Prompt("TID_TIPS_GUILD_CHANGE_RESTRICT");
                break;
            case CanSendReq.FULL:
                GameUtils.Prompt("TID_TIPS_GUILD_ENERGY_MAX");
                break;
            default:
                GameUtils.Prompt("TID_TIPS_GUILD_HELP_CD");
                break;
        }
    }
}

/// <summary>What happened in the guild: layout <c>guild/chat_system</c>.</summary>
public sealed class GuildChatNotice : View
{
    private const float WidestText = 800;

    public required Text txtContent;

    public void Show(GuildChatInfo line) => txtContent.ShowWithin(WidestText, line.SystemMsg);
}

public static class GuildChatText
{
    private static readonly char[] Stops = [.. " .,:;"];

    /// <summary>Shows as many whole words as the label has room for.</summary>
    public static void ShowBeginning(this Text label, string text)
    {
        label.Value = text;
        var end = text.Length;
        while (end > 1 && label.PreferredSize.X > label.Rect.Size.X)
        {
            end = text.LastIndexOf(' ', end - 1) is > 0 and var space ? space : end - 1;
            label.Value = $"{text[..end].TrimEnd(Stops)}…";
        }
    }

    /// <summary>Makes a label as wide as its text, up to a width where that breaks, so that its bubble fits.</summary>
    public static void ShowWithin(this Text label, float widest, string text)
    {
        label.Value = text;
        label.Rect.Size = label.Rect.Size with { X = widest };
        label.Rect.Size = label.PreferredSize;
    }
}
