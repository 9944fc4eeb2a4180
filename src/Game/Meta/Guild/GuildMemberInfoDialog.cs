using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Protocol.Api;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>A member of a guild. Its leader can send him away, or hand the guild over to him.</summary>
/// <param name="changed">
/// Hears who has gone, or null when the guild has a new leader. Without it there is nothing to decide here.
/// </param>
public sealed class GuildMemberInfoDialog(GuildInfoSimple guild, GuildMemberInfo member, Action<GuildMemberInfo?>? changed)
    : GuildDialogBase<GuildMemberInfoView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        var canDecide = changed != null && guild.IsLeader(Player.UserId) && member.UserId != Player.UserId;
        view.actions.SetActive(canDecide);
        if (!canDecide)
            view.panel.Size -= new Vector2(0, view.actions.Rect!.Size.Y);
        OnClick(view.removeButton, () => Confirm("TID_CODE_MEMBER_REMOVE", RemoveMember));
        OnClick(view.promoteButton, () => Confirm("TID_CODE_CAPTAIN_PROMOTE", PromoteLeader));
    }

    protected override void Refresh()
    {
        view.txtTitle.Value = member.ShownName;
        view.portrait.Address = member.GetPortrait();
        view.lastLogin.Value = member.GetLastLogin();
        view.power.Value = GameUtils.ToLocalizedString(member.GetPower(), "N0");
        view.mainBuildingLevel.Value = member.GetMainBuildingLevel();
        view.progress.Value = member.GetProgress();
    }

    /// <param name="question">Begins the ids of the question and its two answers.</param>
    private void Confirm(string question, Action confirmed) => KCommonMessageDialog.Create(
        null, GameUtils.Localization($"{question}_ENSURE", member.NickName), canCloseByMask: true, canCloseByBackKey: false,
        (answer, box) =>
        {
            box.CloseDialog();
            if (answer == ButtonName.BTN_RED)
                confirmed();
        },
        overlay: true, ColoredButton.Create(ButtonName.BTN_GREEN, $"{question}_NO"),
        ColoredButton.Create(ButtonName.BTN_RED, $"{question}_YES"));

    private void RemoveMember() => Ask<LeaveGuildReply>(
        new LeaveGuildRequest { GuildId = guild.GuildId, Forced = true, MemberId = member.UserId },
        reply => OnAnswered(reply?.ErrCode, hasGone: ErrorCode.CannotKickoutMember, member));

    private void PromoteLeader() => Ask<GrantGuildLeaderReply>(
        new GrantGuildLeaderRequest { GuildId = guild.GuildId, MemberId = member.UserId },
        reply => OnAnswered(reply?.ErrCode, hasGone: ErrorCode.MemberNotInGuild, null));

    /// <param name="hasGone">What the server says when the member has left by himself.</param>
    private void OnAnswered(ErrorCode? code, ErrorCode hasGone, GuildMemberInfo? removed)
    {
        if (code != ErrorCode.Ok && code != hasGone)
        {
            GameUtils.Prompt("TID_TIPS_GUILD_SEVER_ERROR");
            return;
        }

        CloseDialog();
        if (code == hasGone)
            GameUtils.Prompt("TID_TIPS_MEMBER_QUIT_ALREADY");
        changed!(removed);
    }
}

[Layout("Main_Guild_Member_Info_Dialog")]
public sealed class GuildMemberInfoView : MainLoadingView
{
    public required Button btnClose;

    /// <summary>His name.</summary>
    public required Text txtTitle;
    public required Image portrait;
    public required Text lastLogin;
    public required Text power;
    public required Text mainBuildingLevel;
    public required Text progress;
    public required Rect panel;

    /// <summary>The row of the two buttons.</summary>
    public required Node actions;
    public required Button removeButton;
    public required Button promoteButton;
}
