/*
 * Lists those who apply to a guild and sends the leader's answer to the server, for one applicant
 * or for all. Accept and Refuse take a user id or Everybody, which also sets IsBatch. The list
 * changes only on a server reply: RemoveItem drops the answered ones and redraws, and
 * GetGuildApplyList fetches it anew.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>Who knocks at the guild's door. The leader lets them in or not, one by one or all at once.</summary>
public sealed class GuildApplyListDialog(GuildInfoSimple guild) : GuildDialogBase<GuildApplyListView>
{
    /// <summary>Stands for all applicants.</summary>
    private const string Everybody = "";

    /// <summary>So many leave room for the doorman, who has counted them.</summary>
    private const int SeenAtOnce = 3;

    /// <summary>
    /// The local copy of the server's list, from which Refresh builds the rows.
    /// </summary>
    private readonly List<GuildMemberInfo> applicants = [];

    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        OnClick(view.acceptAllButton, () => Accept(Everybody));
        OnClick(view.refuseAllButton, () => Refuse(Everybody));
        GetGuildApplyList();
    }

    protected override void Refresh()
    {
        var isAnybodyThere = applicants.Count > 0;
        // He waits for the end of loading, so that he does not report an empty list too early.
        view.doorman.SetActive(applicants.Count <= SeenAtOnce && !IsLoading);
        // The count is part of the text key: two applicants need TID_UI_GUILD_KNOCKS_2. Raising
        // SeenAtOnce therefore calls for texts for the higher counts.
        KLocalizeLabel.SetText(view.txtNoApply, $"TID_UI_GUILD_KNOCKS_{applicants.Count}");
        view.acceptAllButton.Node.SetActive(isAnybodyThere);
        view.refuseAllButton.Node.SetActive(isAnybodyThere);
        GameUtils.CreateWithTemplate(applicants, view.applyItem, view.contentTransform, (applicant, row, _) =>
        {
            row.Show(applicant);
            OnClick(row.acceptButton, () => Accept(applicant.UserId));
            OnClick(row.refuseButton, () => Refuse(applicant.UserId));
        });
    }

    private void GetGuildApplyList() =>
        Ask<GetGuildUserApplyListReply>(new GetGuildUserApplyListRequest { GuildId = guild.GuildId }, reply =>
        {
            // Cleared before the reply is checked, so a failed request leaves an empty list and
            // not an outdated one.
            applicants.Clear();
            if (reply is { ErrCode: ErrorCode.Ok })
                applicants.AddRange(reply.MemberInfo);
            Redraw();
        });

    private void Accept(string applier) => Ask<AcceptUserJoinApplyReply>(
        new AcceptUserJoinApplyRequest { GuildId = guild.GuildId, ApplierId = applier, IsBatch = applier == Everybody }, reply =>
        {
            // A missing reply gives null here and ends in the default branch with the general
            // error.
            switch (reply?.ErrCode)
            {
                case ErrorCode.Ok:
                    RemoveItem(applier);
                    OnGuildChanged(applier);
                    break;
                // Nobody is removed when the guild is full. After a batch the list is fetched
                // again, which shows who is still waiting.
                case ErrorCode.GuildMemberMax:
                    GameUtils.Prompt("TID_TIPS_GUILD_MEMBER_FULL");
                    OnGuildChanged(applier);
                    break;
                // The application no longer stands, so the row goes although nobody was let in.
                case ErrorCode.HasJoinGuild or ErrorCode.UserNotInGuildApplyList:
                    RemoveItem(applier);
                    GameUtils.Prompt("TID_TIPS_GUILD_MEMBER_WRONG");
                    break;
                default:
                    GameUtils.Prompt("TID_TIPS_GUILD_SEVER_ERROR");
                    break;
            }
        });

    /// <summary>
    /// Unlike Accept, this leaves the guild dialog alone, since refusing does not change the
    /// guild's members. On failure the rows stay, and the leader can try again.
    /// </summary>
    private void Refuse(string applier) => Ask<RefuseUserJoinApplyReply>(
        new RefuseUserJoinApplyRequest { GuildId = guild.GuildId, ApplierId = applier, IsBatch = applier == Everybody }, reply =>
        {
            if (reply is { ErrCode: ErrorCode.Ok })
                RemoveItem(applier);
            else
                GameUtils.Prompt("TID_TIPS_GUILD_SEVER_ERROR");
        });

    /// <summary>
    /// Has the guild dialog refresh, and after a batch also asks for the list again. After a single
    /// answer the local list is enough.
    /// </summary>
    private void OnGuildChanged(string applier)
    {
        GetEventComp().Send(new GameEvents.RefreshGuildDialog());
        if (applier == Everybody)
            GetGuildApplyList();
    }

    private void RemoveItem(string applier)
    {
        // Everybody matches each applicant and so empties the list.
        applicants.RemoveAll(applicant => applier == Everybody || applicant.UserId == applier);
        Redraw();
    }
}

[Layout("Main_Guild_Apply_List_Dialog")]
public sealed class GuildApplyListView : MainLoadingView
{
    public required Button btnClose;
    public required Node contentTransform;
    public required GuildApplyItemView applyItem;
    public required Node doorman;
    public required Text txtNoApply;
    public required Button acceptAllButton;
    public required Button refuseAllButton;
}

/// <summary>An applicant: layout <c>guild/applicant</c>.</summary>
public sealed class GuildApplyItemView : View
{
    public required Image portrait;
    public required Text applierName;
    public required Text power;
    public required Button acceptButton;
    public required Button refuseButton;

    public void Show(GuildMemberInfo applicant)
    {
        portrait.Address = applicant.GetPortrait();
        applierName.Value = applicant.ShownName;
        // N0 writes the number with group separators and no decimals.
        power.Value = GameUtils.ToLocalizedString(applicant.GetPower(), "N0");
    }
}
