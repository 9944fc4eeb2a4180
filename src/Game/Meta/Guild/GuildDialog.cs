using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>
/// The guild hall. Who is in no guild finds those that he may join there; a member finds the chat, the others, the cellars
/// and the gifts. It asks the server each time that it is on top: the player may have been taken in or sent away meanwhile.
/// </summary>
/// <param name="currentTab">Shown first to a member; <see cref="Tab.None"/>: the chat.</param>
public sealed partial class GuildDialog(GuildDialog.Tab currentTab) : GuildDialogBase<GuildView>
{
    /// <summary>Many may come and go within so many seconds.</summary>
    private const float ChangeSeconds = 1;

    /// <summary>Ask again, with all that belongs to it, when the dialog is on top.</summary>
    private bool isShouldRefresh;

    /// <summary>The player has just been told, so the next time on top nobody asks.</summary>
    private bool isAvoidMuteCheck;

    /// <summary>The guild has changed, and the dialog waits whether it changes again before it asks.</summary>
    private bool isChanging;

    public enum Tab
    {
        None,
        Chat,
        Detail,
        Gift,
        Activity,
    }

    public override ResBar ResBarMask => ResBar.ResNone;

    /// <summary>The player's guild; null while he has none or nobody has told yet.</summary>
    public GuildInfoSimple? MyGuild
    {
        get;
        private set
        {
            field = value;
            if (value != null)
                Logic.UpdateMemberCache(value);
        }
    }

    /// <summary>Countdowns of the cellars.</summary>
    protected override float RefreshInterval => 1;

    private IEnumerable<(Tab Tab, GuildTabView Button, Node Page)> Tabs =>
    [
        (Tab.Chat, view.tabChat, view.guildChat.Node), (Tab.Detail, view.tabDetail, view.guildDetail.Node),
        (Tab.Activity, view.tabActivity, view.guildActivity.Node), (Tab.Gift, view.tabGift, view.guildGift),
    ];

    public override void OnBecomeTop()
    {
        if (isShouldRefresh)
            CheckGuild();
        else if (!isAvoidMuteCheck)
            Logic.CheckGuildState(AfterCheck, this);
        (isShouldRefresh, isAvoidMuteCheck) = (false, false);
    }

    public override void OnConfirmKey()
    {
        if (view.guildChat.Node.IsActive)
            view.guildChat.OnConfirmKey();
        else if (view.nodeGuildList.iptGuildName.HasFocus && !IsLoading)
            this.Delay(0, Search);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (currentTab == Tab.None)
            currentTab = Tab.Chat;
        foreach (var (tab, button, _) in Tabs)
            GameUtils.AddListener(button.actionButton, () => Select(tab));
        SetupNodeList();
        SetupCellars();
        GetEventComp().Listen<GameEvents.RefreshGuildDialog>(OnGuildChanged);
        StartRoutine(FollowWeeks());
        CheckGuild();
    }

    protected override void Refresh()
    {
        view.nodeGuild.SetActive(MyGuild != null);
        view.nodeGuildList.Node.SetActive(MyGuild == null && guilds != null);
        if (MyGuild == null)
        {
            view.title.Value = GameUtils.Localization("TID_UI_GUILD_LIST_TITLE");
            ShowList();
            return;
        }

        foreach (var (tab, button, page) in Tabs)
        {
            button.SetEnabled(tab == currentTab);
            page.SetActive(tab == currentTab);
        }

        ShowTitle();
        if (currentTab == Tab.Detail)
            ShowDetail(MyGuild);
        ShowCellars(MyGuild);
    }

    /// <summary>Notes the guild as the player has seen it now, so that he is told of changes.</summary>
    private static void SaveBrief(GuildInfoSimple? guild, GuildMemberInfo? me) => Logic.SaveGuildInfoBrief(
        isCheckGuild: false, guild?.GuildId ?? "", guild?.Name ?? "", me?.Role ?? "", me?.JoinTime ?? 0);

    private void Select(Tab tab)
    {
        currentTab = tab;
        Redraw();
        if (tab == Tab.Chat)
            view.guildChat.FillHistory(toBottom: true);
        else if (tab == Tab.Activity)
            GetGuildFile();
    }

    private void ShowTitle()
    {
        if (currentTab == Tab.Chat)
            view.title.Value = MyGuild!.Name;
        else
            view.title.Value = GameUtils.Localization(currentTab == Tab.Activity ? "TID_UI_CELLARS" : "TID_UI_GUILD_BASIC_TITLE");
    }

    /// <summary>Whoever looks at the guild sees at once what became of it, and goes on reading.</summary>
    private void OnGuildChanged()
    {
        if (isChanging)
            return;

        isChanging = true;
        this.Delay(ChangeSeconds, () =>
        {
            isChanging = false;
            if (KUIManager.Instance.GetTop() == this && !IsLoading)
                Logic.CheckGuildState(AfterCheck, this);
            else
                isShouldRefresh = true;
        });
    }

    private void CheckGuild()
    {
        IsLoading = true;
        Logic.CheckGuildState(
            (isAnswered, reply) =>
            {
                IsLoading = false;
                if (!isAnswered)
                    ShowRetryDialog();
                else if (reply!.GuildId != "")
                    GetGuildInfo(reply.GuildId);
                else if (!CheckAndShowLeaveDialog())
                    FindGuilds();
            },
            this);
    }

    private void FindGuilds()
    {
        MyGuild = null;
        SaveBrief(null, null);
        GetRecommendGuildList();
    }

    private void GetGuildInfo(string guildId) => Ask<GetGuildInfoReply>(new GetGuildInfoRequest { GuildId = guildId }, reply =>
    {
        if (reply is not { ErrCode: ErrorCode.Ok, GuildInfo: not null })
        {
            ShowRetryDialog();
            return;
        }

        var known = Logic.LoadLastBrief();
        var guild = GuildInfoSimple.From(reply.GuildInfo);
        if (guild.GetMyMemberInfo() is { } me)
        {
            if (known?.GuildId == guild.GuildId && known.Role == GuildInfoSimple.GUILD_ROLE_MEMBER && me.IsLeader)
                Tell("TID_CODE_CAPTAIN_TRANSFER_INFO", "TID_CODE_CAPTAIN_TRANSFER_BTN", () => isAvoidMuteCheck = true);
            SaveBrief(guild, me);
        }

        Enter(guild);
    });

    /// <summary>Shows a guild that the player is in.</summary>
    private void Enter(GuildInfoSimple guild)
    {
        var isOther = MyGuild?.GuildId != guild.GuildId;
        MyGuild = guild;
        if (isOther)
        {
            (Logic.currentActivity, Logic.guildFile) = (null, null);
            Select(currentTab);
        }

        Redraw();
        GetActivity();
    }

    /// <summary>What nobody waits for: whether the player has been taken in, promoted or sent away.</summary>
    private void AfterCheck(bool isAnswered, CheckGuildReply? reply)
    {
        if (!isAnswered)
            return;
        if (reply!.GuildId == "")
        {
            CheckAndShowLeaveDialog();
            return;
        }

        GuildRequest.Send<GetGuildInfoReply>(new GetGuildInfoRequest { GuildId = reply.GuildId }, this, info =>
        {
            if (info is { ErrCode: ErrorCode.Ok, GuildInfo: not null })
                Compare(GuildInfoSimple.From(info.GuildInfo));
        });
    }

    private void Compare(GuildInfoSimple fresh)
    {
        if (fresh.GetMyMemberInfo() is not { } me)
            return;

        if (MyGuild == null)
        {
            Tell(GameUtils.Localization("TID_CODE_GUILD_APPROVE_INFO", fresh.Name), "TID_CODE_GUILD_GOTO_BTN", () =>
            {
                isAvoidMuteCheck = true;
                SaveBrief(fresh, me);
                Enter(fresh);
            });
        }
        else if (MyGuild.GuildId == fresh.GuildId && me.IsLeader && !MyGuild.IsLeader(me))
        {
            Tell("TID_CODE_CAPTAIN_TRANSFER_INFO", "TID_CODE_CAPTAIN_TRANSFER_BTN", () => isShouldRefresh = true);
            SaveBrief(fresh, me);
            MyGuild = fresh;
            Redraw();
        }
        else if (MyGuild.GuildId == fresh.GuildId)
        {
            MyGuild = fresh;
            Redraw();
        }
    }

    /// <summary>Tells the player that he is in his guild no more. False when he knew.</summary>
    private bool CheckAndShowLeaveDialog()
    {
        if (string.IsNullOrEmpty(Logic.LoadLastBrief()?.GuildId))
            return false;

        Tell("TID_CODE_GUILD_BANISH_DESC", "TID_CODE_GUILD_BANISH_BTN", () =>
        {
            isShouldRefresh = true;
            MyGuild = null;
        });
        SaveBrief(null, null);
        return true;
    }

    private void ShowRetryDialog() => KCommonMessageDialog.Create(
        null, "TID_CODE_GUILD_ERROR_DESC", canCloseByMask: true, canCloseByBackKey: false,
        (answer, box) =>
        {
            if (answer == ButtonName.BTN_RED)
                CloseDialog();
            else
                isShouldRefresh = true;
            box.CloseDialog();
        },
        overlay: false, ColoredButton.Create(ButtonName.BTN_RED, "TID_CODE_GUILD_ERROR_CANCEL"),
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_GUILD_ERROR_BTN"));

    /// <summary>Tells the player something; he can only agree.</summary>
    private void Tell(string message, string button, Action agreed) => KCommonMessageDialog.Create(
        null, message, canCloseByMask: true, canCloseByBackKey: true,
        (_, box) =>
        {
            agreed();
            box.CloseDialog();
        },
        overlay: false, ColoredButton.Create(ButtonName.BTN_GREEN, button));
}

[Layout("Main_Guild_Dialog")]
public sealed class GuildView : MainLoadingView
{
    public required Button btnClose;
    public required Text title;
    public required GuildListView nodeGuildList;
    public required Node nodeGuild;
    public required GuildTabView tabChat, tabDetail, tabGift, tabActivity;
    public required GuildChatView guildChat;
    public required GuildDetailView guildDetail;
    public required Node guildGift;
    public required GuildActivityView guildActivity;

    /// <summary>Stands in its place while the cellars are shut.</summary>
    public required Node openTime;
}

/// <summary>One of the guild's tabs: layout <c>menu/tab</c>.</summary>
public sealed class GuildTabView : View
{
    private const float Width = 260;
    private const float ChosenWidth = 300;

    public required Node normalRoot;
    public required Node selectedRoot;

    /// <summary>The red dot.</summary>
    public required Node tabButtonsTips;

    public Button actionButton => Node.Get<Button>()!;

    public void SetEnabled(bool enable)
    {
        normalRoot.SetActive(!enable);
        selectedRoot.SetActive(enable);
        Node.Rect!.Size = Node.Rect.Size with { X = enable ? ChosenWidth : Width };
    }
}
