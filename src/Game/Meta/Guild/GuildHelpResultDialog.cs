/*
 * Lists who has sent the player energy and lets him collect it, from one helper or from all at
 * once. The dialog sends no request itself but works by events: LoadHelpResult asks for the list,
 * CollectHelp claims, and OnHelpResultLoaded brings the awards that are still open. Loading is
 * true from each of these requests until OnLoaded runs, and meanwhile neither a claim nor closing
 * gets through. OnLoaded refills allIds, from which Refresh tells open rows from claimed ones.
 */
using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>Who has sent the player energy today, and the energy that he has still to collect.</summary>
public sealed class GuildHelpResultDialog : KGameDialogBase<GuildHelpResultView>
{
    /// <summary>The helpers whose energy can be collected.</summary>
    private readonly List<GuildMemberInfoSimpleClient> allIds = [];

    public override ResBar ResBarMask => ResBar.ResBarEnergy;

    private bool Loading
    {
        get;
        set
        {
            field = value;
            view.loading.SetActive(value);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Listening comes before LoadHelpResult is sent, and Loading is set before it too, so that
        // an answer given during Send is neither missed nor overwritten.
        GetEventComp().Listen<GameEvents.OnHelpResultLoaded>(OnLoaded);
        GameUtils.AddListener(view.btnClaimAll, ClaimAll);
        GameUtils.AddListener(view.btnClaimAllGray, ClaimAll);
        Loading = true;
        GetEventComp().Send(new GameEvents.LoadHelpResult());
    }

    protected override void Refresh()
    {
        // Helpers from the player's record come first, then those still to be collected; a row
        // counts as claimed when its helper is not in allIds.
        List<GuildMemberInfoSimpleClient> helpers = [.. UserData.Current.Guild.GetGuildHelpInfos(), .. allIds];
        // While loading, an empty list proves nothing yet, so the mark waits for the answer.
        view.emptyMark.SetActive(helpers.Count == 0 && !Loading);
        view.btnClaimAll.Node.SetActive(allIds.Count > 0);
        view.btnClaimAllGray.Node.SetActive(allIds.Count == 0);
        GameUtils.CreateWithTemplate(helpers, view.template, view.parent, (helper, row, _) =>
        {
            row.Show(helper, isClaimed: !allIds.Contains(helper));
            GameUtils.SetListener(row.claim, () => Claim([helper]));
        });
    }

    /// <summary>What was claimed must be seen to first.</summary>
    protected override void OnClose()
    {
        if (!Loading)
            base.OnClose();
    }

    private void OnLoaded(GameEvents.OnHelpResultLoaded sent)
    {
        Loading = false;
        // Each answer replaces the open awards as a whole; without clearing, those already claimed
        // would stay collectable. Null Infos count as none.
        allIds.Clear();
        // A helper without a nickname appears under his user id. The avatar comes as text: "12"
        // gives portrait 12, and text that is no number gives 0.
        allIds.AddRange((sent.Infos ?? []).Select(award => new GuildMemberInfoSimpleClient
        {
            NickName = award.SupporterInfo.NickName == "" ? award.SupporterInfo.UserId : award.SupporterInfo.NickName,
            Portrait = int.TryParse(award.SupporterInfo.Avatar, CultureInfo.InvariantCulture, out var portrait) ? portrait : 0,
            CreateTime = award.CreateTime,
            NotPicked = true,
            AwardId = award.AwardId,
        }));
        Redraw();
    }

    private void ClaimAll()
    {
        if (Loading)
            return;

        // Claim gets a copy, because OnLoaded clears allIds while the receiver of the event may
        // still hold the list. The gray button ends here too and gets the prompt.
        if (allIds.Count > 0)
            Claim([.. allIds]);
        else
            GameUtils.Prompt("TID_TIPS_NO_HELP_CLAIM");
    }

    /// <summary>The answer brings the list anew.</summary>
    private void Claim(IReadOnlyList<GuildMemberInfoSimpleClient> helpers)
    {
        // The claim buttons of the rows come here directly, past the check in ClaimAll.
        if (Loading)
            return;

        Loading = true;
        GetEventComp().Send(new GameEvents.CollectHelp(helpers));
    }
}

[Layout("Main_Guild_Help_Dialog")]
public sealed class GuildHelpResultView : DialogViewBase
{
    public required GuildHelpResultItem template;
    public required Node parent;
    public required Node emptyMark;
    public required Button btnClaimAll;

    /// <summary>Stands in its place when there is nothing to collect.</summary>
    public required Button btnClaimAllGray;
    public required Button btnClose;
    public required Node loading;
}

/// <summary>Somebody who has helped: layout <c>guild/helper</c>.</summary>
public sealed class GuildHelpResultItem : View
{
    public required Image imgPortrait;
    public required Text txtContent;
    public required Button claim;
    public required Node claimed;

    public void Show(GuildMemberInfoSimpleClient helper, bool isClaimed)
    {
        Res.LoadPortrait(imgPortrait, helper.Portrait);
        // The amount is the configured energy per help, the same for each row, and is not read
        // from the award.
        txtContent.Value = GameUtils.Localization(
            "TID_CODE_GUILD_HELP_MESSAGE", helper.NickName, KTableUtil.GameConfig.GuildHelpUnitEnergy);
        claim.Node.SetActive(!isClaimed);
        claimed.SetActive(isClaimed);
    }
}
