/*
 * Shows the gifts that a guild's points unlock in one activity and lets the player collect them
 * singly or all at once. OnCreate fixes the list of gifts from the player's reward record, and
 * Refresh draws each of them from the record as it then stands. Player.Guild decides and books
 * what is collected; the dialog only pops up the items that result. Each tile shows one of three
 * states, which MainDungeonRewardItem derives from whether the gift is reached and whether it is
 * taken.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>
/// What the points of the whole guild unlock for each of its members. Gifts that the player had before he came are left out.
/// </summary>
public sealed class MainDungeonRewardDialog(string guildId, GuildActivityInfo activity, int points)
    : KGameDialogBase<MainDungeonRewardView>
{
    /// <summary>What the player had not taken when he came in.</summary>
    private readonly List<KTableGuildDungeonReward.Entry> gifts = [];

    public override ResBar ResBarMask => ResBar.ResNone;

    private static UserData Player => UserData.Current;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Stays ahead of the reads below: they name only the activity, while this call is the one
        // that passes the guild and the season.
        Player.Guild.TryDeclareActivityInfo(guildId, activity.Id, activity.Period);
        KLocalizeLabel.SetText(view.txtGuildPoint, "TID_CODE_GUILD_POINT_CURRENT", GameUtils.ToLocalizedString(points, "N0"));
        var taken = Player.Guild.GetDungeonRewardRecord(activity.Id);
        // Evaluated once, here. A gift collected while the dialog is open therefore stays in the
        // list and is drawn as taken instead of vanishing.
        gifts.AddRange(KTableManager.GetGuildDungeonReward().Entries.Where(row => !taken.Get(row.Id)));
        GameUtils.AddListener(view.btnCollectAll, CollectAll);
        GameUtils.AddListener(view.btnCollectAllGray, () => GameUtils.Prompt("TID_UI_NO_DUNGEON_REWARD_TIPS"));
    }

    protected override void Refresh()
    {
        // Fetched again on each refresh, since collecting changes what is taken; the list of gifts
        // itself stays as OnCreate made it.
        var taken = Player.Guild.GetDungeonRewardRecord(activity.Id);
        // Only the out value matters here, so the returned one is dropped.
        Player.Guild.AllDungeonRewardIsCollected(activity.Id, points, out var isCollectable);
        // One flag drives both buttons, so exactly one of them is visible: the real one, or the
        // grey one that only prompts.
        view.btnCollectAll.Node.SetActive(isCollectable);
        view.btnCollectAllGray.Node.SetActive(!isCollectable);
        GameUtils.CreateWithTemplate(gifts, view.rewardTemplate, view.rewardsRoot, (gift, item, _) =>
        {
            // Determined once per tile and captured by the click handler, so the popup lists the
            // same items that the tile shows.
            var items = Player.Guild.ContentOf(activity.Id, gift);
            // Reaching the score exactly is enough: with 500 points a gift at 500 is reached, one
            // at 501 is not.
            item.Show(gift, items, isReached: points >= gift.Score, isTaken: taken.Get(gift.Id));
            GameUtils.SetListener(item.btnEnabled, () => Collect(gift, items));
            GameUtils.SetListener(item.btnUnabled, () => GameUtils.Prompt("TID_CODE_DUNGEON_REWARD_UNLOCK_TIPS"));
        });
    }

    private static void PopRewards(IEnumerable<GameItem> rewards) => ItemClaimDialog.Show(
        rewards, "TID_CODE_GUILD_REWARD_TITLE", "TID_CODE_GUILD_REWARD_DESC", playPendingAnim: true);

    /// <summary>
    /// The popup depends on the result of the booking: when Player.Guild refuses, nothing is shown.
    /// </summary>
    private void Collect(KTableGuildDungeonReward.Entry row, List<GameItem> items)
    {
        if (Player.Guild.CollectDungeonScoreReward(activity.Id, row))
            PopRewards(items);
    }

    private void CollectAll()
    {
        // Filled by the call below; if it stays empty, no popup opens.
        List<GameItem> rewards = [];
        Player.Guild.CollectAllDungeonScoreReward(activity.Id, points, rewards);
        if (rewards.Count > 0)
            PopRewards(rewards);
    }
}

[Layout("Main_Dungeon_Reward_Dialog")]
public sealed class MainDungeonRewardView : DialogViewBase
{
    public required Button btnClose;
    public required Text txtGuildPoint;
    public required Button btnCollectAll;

    /// <summary>Stands in its place when there is nothing to collect.</summary>
    public required Button btnCollectAllGray;
    public required Node rewardsRoot;
    public required MainDungeonRewardItem rewardTemplate;
}

/// <summary>A gift and the points that it takes: layout <c>guild/gift</c>.</summary>
public sealed class MainDungeonRewardItem : View
{
    public required Text txtPointGoal;

    /// <summary>Taken, still out of reach, or to be taken.</summary>
    public required Node btnCompleted;
    public required Button btnUnabled, btnEnabled;
    public required Node itemsRoot;
    public required BagItemIcon itemTemplate;

    /// <summary>
    /// A taken gift shows as completed whatever the points say. Otherwise reached decides: with 500
    /// points, an untaken gift at 300 can be collected and one at 800 shows the locked button.
    /// </summary>
    public void Show(KTableGuildDungeonReward.Entry row, IEnumerable<GameItem> items, bool isReached, bool isTaken)
    {
        KLocalizeLabel.SetText(txtPointGoal, "TID_CODE_DUNGEON_POINT_REWARD_REQUEST", GameUtils.ToLocalizedString(row.Score, "N0"));
        btnCompleted.SetActive(isTaken);
        btnEnabled.Node.SetActive(isReached && !isTaken);
        btnUnabled.Node.SetActive(!isReached && !isTaken);
        ItemIcon.ShowAll(items, itemTemplate, itemsRoot);
    }
}
