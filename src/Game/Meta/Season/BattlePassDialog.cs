/*
 * Shows the running season on two tabs, the ladder of rewards and the errands, and hands out what
 * is claimed. Refresh reads the level detail anew and fills header, ladder and errands from it, so
 * the chosen tab is the only state the dialog keeps. OnStart and a tab change redraw first and
 * scroll afterwards. Claims from the buttons here and from the icons in the ladder meet in the
 * static Claim. The dialog closes itself when the season changes.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>The pass of the season: its ladder of rewards, and the errands that lead up.</summary>
public sealed class BattlePassDialog(BattlePassDialog.Tab tab) : KGameDialogBase<BattlePassView>
{
    public enum Tab
    {
        REWARD,
        QUEST,
    }

    public override ResBar ResBarMask => ResBar.ResNone;

    /// <summary>
    /// Time left runs down and errands move on without a tap, so the dialog is redrawn at
    /// intervals.
    /// </summary>
    protected override float RefreshInterval => 1;

    /// <summary>What is there to be taken comes before what is for sale.</summary>
    protected override Button? MainButton => view.btnClaimAll.Node.IsActive ? view.btnClaimAll : base.MainButton;

    private static BattlePass Pass => UserData.Current.BattlePass;

    /// <summary>Gives what can be taken of some levels, and shows it.</summary>
    public static void Claim(IEnumerable<BattlePassLevelDetail.Item> items)
    {
        // Filled by CollectBattlePassRewards inside the callback, and read right after WithFlyAnim
        // returns. If it is still empty, nothing was taken and no dialog appears.
        var loots = new List<GameItem>();
        var result = UserData.Current.WithFlyAnim(
            GameUtils.ScreenCentre, player => player.BattlePass.CollectBattlePassRewards(items, loots), manualPlay: true);
        if (loots.Count == 0)
            return;

        loots.GroupById();
        ItemClaimDialog.Show(result, loots, "TID_UI_ITEM_CLAIM_TITLE", "TID_CODE_ITEM_CLAIM_DESC", playPendingAnim: true);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Brings the errands up to date before they are drawn for the first time.
        Pass.UpdateBattlePassQuests();
        var events = GetEventComp();
        events.Listen<UserDataEvents.OnBattlePassIdChanged>(() => CloseDialog());
        // Both the buy button below and a locked reward icon send this event, so the purchase
        // dialog is opened in one place.
        events.Listen<GameEvents.OnBuyBattlePass>(() => new BattlePassPurchaseDialog().Open());
        events.Listen<GameEvents.IAPSuccess>(() => GameUtils.Prompt("TID_UI_SHOP_SUCCESS_TITLE"));
        StoreAnswers.Listen(this, isSelling: () => true, popup: "");
        GameUtils.AddListener(view.btnBuy, events.Send<GameEvents.OnBuyBattlePass>);
        GameUtils.AddListener(view.btnClaimAll, ClaimAll);
        // The grey button calls ClaimAll as well, which then tells the player that there is no
        // prize.
        GameUtils.AddListener(view.btnClaimAllGray, ClaimAll);
        view.btnQuest.Show(tab == Tab.QUEST);
        view.btnReward.Show(tab == Tab.REWARD);
        // Added after both toggles are set, so that the opening state does not come through here.
        // One listener is enough: btnQuest going off means the reward tab.
        view.btnQuest.Changed.Add(isQuest =>
        {
            tab = isQuest ? Tab.QUEST : Tab.REWARD;
            Redraw();
            ShowFirstDone();
        });
    }

    /// <summary>Shows the level that the player has reached.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        // The rows must exist and have their places before ScrollTo can aim at one.
        Redraw();
        Host.Display.Refresh();
        var levels = view.lvItemParent.FindAll<BattlePassLevelItem>();
        // The highest level is the first of the level rows, so lvs[k] is found at Count - 1 - k,
        // and this aims one row above the reached level. With 12 rows and highest at 3 it takes
        // index 7, which is lvs[4]. The clamp keeps the index inside the list.
        if (Pass.GetCurrentBattlePassLevelDetail() is { } detail && levels.Count > 0)
            view.scroll.ScrollTo(levels[Math.Clamp(levels.Count - 2 - detail.highest, 0, levels.Count - 1)].Node);
        ShowFirstDone();
    }

    protected override void Refresh()
    {
        // between two seasons the dialog is about to close
        if (Pass.GetCurrentBattlePassLevelDetail() is not { } detail)
            return;

        ShowSeason(detail);
        // Both tabs are filled at each redraw; these lines decide which one is seen.
        view.rewardTabKit.SetActive(tab == Tab.REWARD);
        view.questTabKit.SetActive(tab == Tab.QUEST);
        view.rewardHint.SetActive(detail.pickable.Count > 0);
        view.btnClaimAll.Node.SetActive(detail.pickable.Count > 0);
        view.btnClaimAllGray.Node.SetActive(detail.pickable.Count == 0);
        view.questHint.SetActive(Pass.IsSomeQuestCompleted());
        view.btnBuy.Node.SetActive(!detail.paid);
        view.ticketBought.SetActive(detail.paid);
        // Empty when the store has no entry for the pass.
        view.txtPrice.Value = KTableManager.GetIapStore().BattlePassEntry?.GetPriceTexts().Now ?? "";

        // the highest level stands on top, as on a ladder
        GameUtils.CreateWithTemplate(
            detail.lvs.Append(detail.loopRewards).Reverse(), view.lvItemTemplate, view.lvItemParent,
            (item, row, _) => row.Show(detail, item));
        ShowErrands();
    }

    /// <summary>Moves the first errand that can be handed in into sight.</summary>
    private void ShowFirstDone()
    {
        // The rows may have just been made or shown, so they are laid out before one is looked up.
        // Without an errand to hand in, the list stays where it is.
        Host.Display.Refresh();
        if (view.questTabKit.FindAll<BattlePassQuestNode>().FirstOrDefault(errand => errand.btnCollect1.Node.IsActive) is { } done)
            view.questTabKit.Get<ScrollView>()!.ScrollTo(done.Node);
    }

    private void ShowSeason(BattlePassLevelDetail detail)
    {
        // detail.highest is an index into lvs, not the number of the level.
        var (season, level) = (detail.entry, detail.lvs[detail.highest].entry!);
        // Past the last level the points count towards the repeating reward, so the bar is
        // measured against CircleExp.
        var total = detail.inLoop ? season.CircleExp : level.Exp;
        view.txtDesc.Value = GameUtils.Localization(season.Desc);
        view.txtStory.Value = GameUtils.Localization(season.PurchaseDesc);
        view.imgDesc.Address = season.Image;
        view.txtLevelNumber.Value = $"{level.Level}";
        view.txtLv.Value = detail.inLoop
            ? GameUtils.Localization("TID_CODE_BATTLEPASS_MAX_LEVEL")
            : GameUtils.Localization("TID_CODE_BATTLEPASS_LEVEL", level.Level);
        // The cast keeps the fraction: 30 of 120 gives 0.25 where whole numbers would give 0. A
        // total of 0 shows a full bar instead of dividing by it.
        view.progress.Value = total > 0 ? (float)detail.got / total : 1;
        view.txtProgress.Value = $"{detail.got}/{total}";
        // Counted from the server's time, so the clock of the device has no say in it.
        view.txtTime.Value = DateUtils.FormatFixedDuration(
            (long)season.LeftTime(UserData.ServerTs, KTableUtil.GameConfig.ResetTime).TotalSeconds);
        view.dailyQuestRefreshTime.Value = GameUtils.Localization("TID_CODE_RESET_TIME_DESC", KTableUtil.GameConfig.ResetTime);
    }

    private void ShowErrands()
    {
        // A lookup answers a type that nobody holds with an empty list, so the loops below need no
        // check.
        var errands = Pass.GetBattlePassQuests().ToLookup(held => held.Row.BattlepassQuestType);
        // There is one fixed node for this type: without such an errand it keeps what it showed,
        // and of several the last would stand.
        foreach (var (quest, row) in errands[KTableBattlepassQuest.Type.BASIC])
            view.basicBattleQuest.Show(quest, row);
        ShowRows(KTableBattlepassQuest.Type.SPECIAL, view.specialBattleQuestTemplate, view.specialBattleQuestParent);
        ShowRows(KTableBattlepassQuest.Type.DAILY, view.dailyQuestTemplate, view.dailyQuestParent);

        void ShowRows(KTableBattlepassQuest.Type type, BattlePassQuestNode template, Node parent) =>
            GameUtils.CreateWithTemplate(
                errands[type], template, parent, (errand, node, _) => node.Show(errand.Quest, errand.Row));
    }

    private void ClaimAll()
    {
        // Asks for the detail again instead of using the one last drawn. No season and nothing to
        // pick both end in the same prompt.
        if (Pass.GetCurrentBattlePassLevelDetail() is { pickable.Count: > 0 } detail)
            Claim(detail.pickable);
        else
            GameUtils.Prompt("TID_TIPS_BATTLEPASS_NO_PRIZE");
    }
}

[Layout("Main_Battlepass_Info_Dialog")]
public sealed class BattlePassView : DialogViewBase
{
    public required Text txtDesc;

    /// <summary>What there is to say about the season.</summary>
    public required Text txtStory;
    public required Image imgDesc;
    public required Text txtLevelNumber;
    public required Text txtLv;
    public required Slider progress;
    public required Text txtProgress;
    public required Text txtTime;
    public required Button btnClose;
    public required Toggle btnReward;
    public required Toggle btnQuest;
    public required Node rewardHint;
    public required Node questHint;

    public required Node rewardTabKit;
    public required Button btnBuy;
    public required Text txtPrice;

    /// <summary>Stands in the place of <see cref="btnBuy"/>.</summary>
    public required Node ticketBought;
    public required ScrollView scroll;
    public required Node lvItemParent;
    /// <summary>
    /// Copied for each level and once more for the repeating reward.
    /// </summary>
    public required BattlePassLevelItem lvItemTemplate;
    public required Button btnClaimAll;

    /// <summary>Stands in its place when there is nothing to claim.</summary>
    public required Button btnClaimAllGray;

    public required Node questTabKit;
    /// <summary>
    /// Filled directly, unlike the two lists below, which are made from templates.
    /// </summary>
    public required BattlePassQuestNode basicBattleQuest;
    public required Node specialBattleQuestParent;
    public required BattlePassQuestNode specialBattleQuestTemplate;
    public required Node dailyQuestParent;
    public required BattlePassQuestNode dailyQuestTemplate;
    public required Text dailyQuestRefreshTime;
}
