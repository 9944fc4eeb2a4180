/*
 * Runs the list page that the guild dialog shows to a player who has no guild: recommended guilds,
 * a search by name, and the ways to found or join one. Recommendations and search results both end
 * in SetupList, which keeps the reply in guilds and redraws; the dialog's Refresh then calls
 * ShowList, which makes a row for each guild. Requests go through Ask, so the buttons set up with
 * OnClick do nothing until the reply is there. A failed recommendation opens the retry dialog,
 * while a failed or empty search only prompts and leaves the old list standing.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Protocol.Api;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <content>The guilds that the player may join, for as long as he has none.</content>
public sealed partial class GuildDialog
{
    private const int ShownGuilds = 10;

    /// <summary>Null until the server has sent some.</summary>
    private IReadOnlyList<GuildInfoSimple>? guilds;

    private void SetupNodeList()
    {
        var list = view.nodeGuildList;
        list.createButton.ShowPrice(KTableUtil.GameConfig.GuildCreateCost, canPay: true);
        OnClick(list.clearButton, ShowRecommended);
        OnClick(list.refreshButton, ShowRecommended);
        OnClick(list.searchButton, Search);
        // The null guild makes GuildInfoDialog found a new one, and on that path it hands over the
        // founded guild, so founded is not null here.
        OnClick(list.createButton.button, () => new GuildInfoDialog(null, founded =>
        {
            // the answer may come when everything is closed
            if (IsAlive && !IsClosing)
                Enter(founded!);
        }).Open());
    }

    private void ShowRecommended()
    {
        view.nodeGuildList.iptGuildName.Value = "";
        GetRecommendGuildList();
    }

    private void GetRecommendGuildList() =>
        Ask<RecommendGuildListReply>(new RecommendGuildListRequest { MaxGuildCount = ShownGuilds }, reply =>
        {
            // A missing reply is null and fails this pattern too, so it leads to the retry dialog
            // like an error code.
            if (reply is { ErrCode: ErrorCode.Ok })
                SetupList(reply.GuildInfo);
            else
                ShowRetryDialog();
        });

    private void Search()
    {
        var name = view.nodeGuildList.iptGuildName.Value;
        if (name == "")
        {
            GameUtils.Prompt("TID_TIPS_GUILD_SEARCH_EMPTY");
            return;
        }

        Ask<SearchGuildReply>(new SearchGuildRequest { Query = name, MaxGuildCount = ShownGuilds }, reply =>
        {
            if (reply is not { ErrCode: ErrorCode.Ok })
                GameUtils.Prompt("TID_TIPS_GUILD_SEVER_ERROR");
            else if (reply.GuildInfo.Count == 0)
                GameUtils.Prompt("TID_TIPS_GUILD_SEARCH_WRONG");
            else
                SetupList(reply.GuildInfo);
        });
    }

    private void SetupList(IReadOnlyList<GuildInfoSimple> found)
    {
        // Must be set before Redraw, because Refresh hides the whole list page while guilds is
        // null.
        guilds = found;
        Redraw();

        // one of them has let the player in meanwhile
        if (found.Any(guild => guild.GetMyMemberInfo() != null))
            Logic.CheckGuildState(AfterCheck, this);
    }

    private void ShowList()
    {
        // Null means that no list has come yet, so only a list that came back empty shows the
        // text.
        view.nodeGuildList.txtNoRecommend.SetActive(guilds is { Count: 0 });
        GameUtils.CreateWithTemplate(guilds ?? [], view.nodeGuildList.guildItem, view.nodeGuildList.listContent, (guild, row, _) =>
        {
            row.Show(guild);
            OnClick(row.checkButton, () => new GuildDetailDialog(guild, () => OnJoined(guild)).Open());
        });
    }

    /// <summary>
    /// Called by the detail dialog with the same guild object that the list holds. Any policy but
    /// AUTO and AUDIT changes nothing.
    /// </summary>
    private void OnJoined(GuildInfoSimple guild)
    {
        if (guild.AllowJoin == (int)GuildJoinType.AUTO)
        {
            // OnBecomeTop reads this flag and runs CheckGuild, which fetches the guild and enters
            // it.
            isShouldRefresh = true;
        }
        else if (guild.AllowJoin == (int)GuildJoinType.AUDIT)
        {
            // Marks the local copy only, without asking for the list again; on the redraw the row
            // swaps its check button for the applied mark.
            guild.HasSentApply = 1;
            Redraw();
        }
    }
}

public sealed class GuildListView : View
{
    public required GuildItemView guildItem;
    public required TextField iptGuildName;
    public required Node txtNoRecommend;
    public required Node listContent;
    public required Button clearButton;
    public required Button searchButton;
    public required Button refreshButton;
    public required ComplexButtonBinder createButton;
}

/// <summary>A guild in the list: layout <c>guild/row</c>.</summary>
public sealed class GuildItemView : View
{
    /// <summary>The player has knocked there already.</summary>
    public required Node nodeApplied;

    /// <summary>How one gets in: not at all, without asking, or on request.</summary>
    public required Node nodeForbidden, nodeNoAudit, nodeAudit;
    public required Image portrait;
    public required Text guildName;
    public required Text memberCount;
    public required Text power;
    public required Button checkButton;

    public void Show(GuildInfoSimple guild)
    {
        // At most one of the three shows; a policy outside the enum hides them all.
        nodeForbidden.SetActive(guild.AllowJoin == (int)GuildJoinType.FORBIDDEN);
        nodeNoAudit.SetActive(guild.AllowJoin == (int)GuildJoinType.AUTO);
        nodeAudit.SetActive(guild.AllowJoin == (int)GuildJoinType.AUDIT);
        nodeApplied.SetActive(guild.HasSentApply == 1);
        checkButton.Node.SetActive(guild.HasSentApply != 1);
        portrait.Address = guild.GetBadge();
        guildName.Value = guild.Name;
        memberCount.Value = guild.GetMemberCount();
        power.Value = GameUtils.ToLocalizedString(guild.GetTotalPower(), "N0");
    }
}
