using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol.Api;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>A guild that the player isn't in: what it is, who is there, and the way in.</summary>
/// <param name="joined">Hears that the guild has taken the player in, or his request.</param>
public sealed class GuildDetailDialog(GuildInfoSimple guild, Action? joined) : GuildDialogBase<GuildDetailDialogView>
{
    /// <summary>Why a guild says no. After these the dialog has nothing more to offer.</summary>
    private static readonly Dictionary<ErrorCode, string> Refusals = new()
    {
        [ErrorCode.HasJoinGuild] = "",
        [ErrorCode.CannotJoinGuild] = "TID_TIPS_GUILD_DENY",
        [ErrorCode.HasBeenKickoutRecent] = "TID_TIPS_GUILD_APPLY_CD",
        [ErrorCode.GuildMemberMax] = "TID_TIPS_APPLY_MEMBER_FULL",
        [ErrorCode.GuildApplyListFull] = "TID_TIPS_GUILD_APPLY_LIMIT",
    };

    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        OnClick(view.joinButton, JoinGuild);
        if (guild.HasSentApply != 1)
            return;

        // who has knocked already sees more members in place of the button
        view.footer.SetActive(false);
        GameUtils.SetBottom(view.scrollTransform, 0);
    }

    protected override void Refresh()
    {
        view.about.Show(guild);
        GameUtils.CreateWithTemplate(guild.MemberInfo, view.memberItem, view.contentTransform, (member, row, _) =>
        {
            row.Show(guild, member);
            OnClick(row.actionButton, () => new GuildMemberInfoDialog(guild, member, changed: null).Open());
        });
    }

    private void JoinGuild() => Ask<JoinGuildReply>(
        new JoinGuildRequest { JoinGuildId = guild.GuildId, Info = Self(GuildInfoSimple.GUILD_ROLE_MEMBER) }, reply =>
        {
            if (reply is { ErrCode: ErrorCode.Ok })
            {
                joined?.Invoke();
                CloseDialog();
            }
            else if (reply != null && Refusals.TryGetValue(reply.ErrCode, out var reason))
            {
                if (reason != "")
                    GameUtils.Prompt(reason);
                CloseDialog();
            }
            else
            {
                GameUtils.Prompt("TID_TIPS_GUILD_SEVER_ERROR");
            }
        });
}

[Layout("Main_Guild_Detail_Dialog")]
public sealed class GuildDetailDialogView : MainLoadingView
{
    public required Button btnClose;
    public required GuildAboutView about;
    public required Rect scrollTransform;
    public required Node contentTransform;
    public required GuildMemberItemView memberItem;
    public required Node footer;
    public required Button joinButton;
}
