/*
 * Shows the player's own guild with its members and lets him leave it. ShowDetail fills the view
 * and ties its buttons to the guild it is given; the dialogs it opens report back through
 * GetGuildInfo or OnMemberChanged, so that the list follows. Leaving goes from AskToLeave to
 * Leave, with IsLoading barring a second request in between. GuildAboutView and
 * GuildMemberItemView also serve GuildDetailDialog, which shows guilds the player isn't in, so a
 * change to them is seen in both places.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Player;
using Varrowmede.Protocol.Api;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <content>The player's guild and who is in it.</content>
public sealed partial class GuildDialog
{
    private void ShowDetail(GuildInfoSimple guild)
    {
        var detail = view.guildDetail;
        var isLeader = guild.IsLeader(Player.UserId);
        detail.about.Show(guild);
        detail.editButton.Node.SetActive(isLeader);
        detail.listButton.Node.SetActive(isLeader);
        // The handlers hold on to the guild passed in, so they have to be set again whenever
        // another guild object is shown.
        OnClick(detail.editButton, () => new GuildInfoDialog(guild, _ => GetGuildInfo(guild.GuildId)).Open());
        OnClick(detail.listButton, () => new GuildApplyListDialog(guild).Open());
        OnClick(detail.quitButton, () => AskToLeave(guild));
        GameUtils.CreateWithTemplate(InOrder(guild), detail.memberItem, detail.members, (member, row, _) =>
        {
            row.Show(guild, member);
            OnClick(row.actionButton, () => new GuildMemberInfoDialog(guild, member, gone => OnMemberChanged(guild, gone)).Open());
        });
    }

    /// <summary>The strongest first; of equals the one who has been away longest.</summary>
    private static IEnumerable<GuildMemberInfo> InOrder(GuildInfoSimple guild) =>
        guild.MemberInfo.OrderByDescending(member => member.GetPower()).ThenBy(member => member.GetLastLoginDuration());

    /// <param name="gone">Who has left; null when the guild has changed otherwise.</param>
    private void OnMemberChanged(GuildInfoSimple guild, GuildMemberInfo? gone)
    {
        // Without a name it isn't known what has changed, so CheckGuild takes over. A member who
        // has left is simply taken out of the guild object at hand, and the redraw needs no
        // request.
        if (gone == null)
        {
            CheckGuild();
            return;
        }

        guild.MemberInfo.Remove(gone);
        Redraw();
    }

    private void AskToLeave(GuildInfoSimple guild) => KCommonMessageDialog.Create(
        null, "TID_CODE_GUILD_QUIT_ENSURE", canCloseByMask: false, canCloseByBackKey: false,
        (answer, box) =>
        {
            // Green means staying here, and red means leaving. A leader can't go while others
            // remain, but as the last member he can. After that refusal, or while a request is
            // running, the box stays open.
            if (answer == ButtonName.BTN_GREEN)
                box.CloseDialog();
            else if (guild.MemberInfo.Count > 1 && guild.IsLeader(Player.UserId))
                GameUtils.Prompt("TID_TIPS_CAPTAIN_QUIT_DENY");
            else if (!IsLoading)
                Leave(box);
        },
        overlay: false, ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_GUILD_QUIT_NO"),
        ColoredButton.Create(ButtonName.BTN_RED, "TID_CODE_GUILD_QUIT_YES"));

    /// <summary>
    /// The box stays open until the reply comes and then closes whether or not the player has left.
    /// IsLoading must be set before the request and cleared in the reply, or AskToLeave would let a
    /// second one through or block every later one.
    /// </summary>
    private void Leave(KCommonMessageDialog box)
    {
        IsLoading = true;
        Logic.LeaveGuild(
            (hasLeft, _) =>
            {
                IsLoading = false;
                if (hasLeft)
                {
                    // he knows, so nobody has to tell him
                    SaveBrief(null, null);
                    // The guild is gone, so the dialog is marked for a refresh instead of being
                    // redrawn with the old data.
                    isShouldRefresh = true;
                }
                else
                {
                    GameUtils.Prompt("TID_TIPS_GUILD_SEVER_ERROR");
                }

                box.CloseDialog();
            },
            Player.UserId, this);
    }
}

public sealed class GuildDetailView : View
{
    public required GuildAboutView about;
    public required Button editButton;
    public required Button listButton;
    public required Button quitButton;
    public required Node members;
    public required GuildMemberItemView memberItem;
}

/// <summary>What a guild is: layout <c>guild/about</c>.</summary>
public sealed class GuildAboutView : View
{
    public required Image portrait;
    public required Text guildName;
    public required Text guildDesc;
    public required Text joinType;
    public required Text memberCount;
    public required Text leaderName;
    public required Text power;

    public void Show(GuildInfoSimple guild)
    {
        portrait.Address = guild.GetBadge();
        guildName.Value = guild.Name;
        guildDesc.Value = guild.Desp;
        joinType.Value = guild.GetJoinType();
        memberCount.Value = guild.GetMemberCount();
        // A guild without a leader in its data shows an empty name.
        leaderName.Value = guild.GetLeader()?.ShownName ?? "";
        power.Value = GameUtils.ToLocalizedString(guild.GetTotalPower(), "N0");
    }
}

/// <summary>A member in the list: layout <c>guild/member</c>.</summary>
public sealed class GuildMemberItemView : View
{
    /// <summary>
    /// Login durations run below zero, further the longer somebody is away, hence the minus sign
    /// where this is compared: -45 counts as here, -60 and -3600 as away. The same sign makes the
    /// ascending order in InOrder begin with the longest absence.
    /// </summary>
    private const int Here = 60;
    private static readonly Colour Present = Colour.Parse("#9BE070");
    private static readonly Colour Away = Colour.Parse("#B5B2B7");

    public required Image portrait;
    public required Node leaderText;
    public required Text memberName;
    public required Text lastLogin;
    public required Text power;
    public required Button actionButton;

    /// <summary>The frame and the word that show the player where he stands.</summary>
    public required Node self, you;

    public void Show(GuildInfoSimple guild, GuildMemberInfo member)
    {
        // Besides the frame and the word, this decides the login text, which must not call the
        // player himself absent.
        var isSelf = member.UserId == UserData.Current.UserId;
        portrait.Address = member.GetPortrait();
        leaderText.SetActive(guild.IsLeader(member));
        memberName.Value = member.ShownName;

        // the player himself is there, however long ago his record was saved
        var isHere = isSelf || member.GetLastLoginDuration() > -Here;
        // Text and colour follow the same flag, so that they can't contradict each other.
        lastLogin.Value = isHere ? GameUtils.Localization("TID_CODE_GUILD_LOGIN_TIME_MIN") : member.GetLastLogin();
        lastLogin.Colour = isHere ? Present : Away;
        power.Value = GameUtils.ToLocalizedString(member.GetPower(), "N0");
        self.SetActive(isSelf);
        you.SetActive(isSelf);
    }
}
