/*
 * Lists a mode's chests and claims them, one by its row or all by the main button. Both ways run
 * through Claim, which lets the rows slide out, and then Collect, which books the rewards and
 * shows them. Refresh builds the rows from Shown, the same source that IsSomethingLeft asks, so
 * the list and the decision to close agree.
 */
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>The chests that the player can open, and those that still wait in a chapter. It closes when none is left.</summary>
public sealed class MainChapterRewardDialog(GameMode mode, int chapterId) : KGameDialogBase<MainChapterRewardView>
{
    public override ResBar ResBarMask => mode == GameMode.ChapterMaster
        ? ResBar.ResBarGem | ResBar.ResBarPoint
        : ResBar.ResBarGem | ResBar.ResBarEnergy;

    protected override Button? MainButton => view.btnClaimAll;

    /// <summary>
    /// The state is asked anew at each use, so rows that wait for a later chapter are left out of a
    /// claim. Each row must have been shown before, as its Level is read here.
    /// </summary>
    private IEnumerable<ChapterRewardItem> OpenRows => view.rewards.FindAll<ChapterRewardItem>()
        .Where(row => Chests.GetChapterRewardState(row.Level!) == RewardState.Receivable);

    private static ChapterChests Chests => UserData.Current.ChapterChests;

    /// <summary>Whether the dialog would show anything.</summary>
    public static bool IsSomethingLeft(GameMode mode, int chapterId) => Shown(mode, chapterId).Any();

    protected override void OnCreate()
    {
        base.OnCreate();
        view.panel.Add<ShrinkToList>();
        KLocalizeLabel.SetText(
            view.txtTitle, mode == GameMode.ChapterMaster ? "TID_UI_MASTER_REWARD_TITLE" : "TID_UI_CHAPTER_REWARD_TITLE");
        GameUtils.AddListener(view.btnClaimAll, () => Claim(OpenRows.ToList()));
    }

    protected override void Refresh()
    {
        GameUtils.CreateWithTemplate(
            Shown(mode, chapterId), view.rewardItem, view.rewards, (level, row, _) => row.Show(mode, level, () => Claim([row])));
        // This asks about the whole mode and not just this chapter, because the list holds
        // receivable chests of other chapters too.
        view.btnClaimAll.Interactable = Chests.HasReceivableChapterReward(mode);
    }

    /// <summary>First all that can be opened, then what lies ahead in the chapter.</summary>
    private static IEnumerable<IChestLevel> Shown(GameMode mode, int chapterId)
    {
        // A lookup gives an empty group for a state that no level has, so neither group needs a
        // check. Levels in other states are not read and so drop out.
        var levels = ChapterChests.LevelsOf(mode).ToLookup(Chests.GetChapterRewardState);
        // With chapter 3 open, a receivable chest of chapter 2 is listed, but an unreached one of
        // chapter 4 is not.
        return levels[RewardState.Receivable].Concat(levels[RewardState.Unreach].Where(level => level.ChapterId == chapterId));
    }

    /// <summary>The rows slide out, and then the player sees what was in the chests.</summary>
    private void Claim(List<ChapterRewardItem> rows)
    {
        // The levels are noted before the wait, so what is collected does not depend on the rows
        // still being there afterwards.
        var levels = rows.Select(row => row.Level!).ToList();
        // Held until the rows are gone, so that a second tap meanwhile does not claim the same
        // chests.
        var inputLock = new InputLock(this);
        // Leave starts a row's way out and returns how long it takes; the longest one sets the
        // wait. DefaultIfEmpty covers an empty list, for which Max has no value to pick.
        this.Delay(rows.Select(row => row.Leave()).DefaultIfEmpty().Max(), () =>
        {
            inputLock.Dispose();
            Collect(levels);
        });
    }

    private void Collect(List<IChestLevel> levels)
    {
        var items = new List<GameItem>();
        var result = UserData.Current.WithFlyAnim(
            GameUtils.ScreenCentre, player => player.ChapterChests.CollectChapterRewards(levels, items), manualPlay: true);
        // Without items there is nothing to show, and this dialog stays open.
        if (items.Count == 0)
            return;

        var claim = ItemClaimDialog.Show(
            result, items, "TID_CODE_FIRST_REWARD_CLAIM_TITLE", "TID_CODE_FIRST_REWARD_CLAIM_DESC", playPendingAnim: true);
        // The check waits until the player has closed the claim dialog. By then this dialog may be
        // gone itself, hence IsAlive.
        claim?.onClose = () =>
        {
            if (IsAlive && !IsSomethingLeft(mode, chapterId))
                CloseDialog();
        };
    }
}

[Layout("Main_Chapter_Reward_Dialog")]
public sealed class MainChapterRewardView : DialogViewBase
{
    public required Node panel;
    public required Text txtTitle;
    public required Node rewards;
    public required ChapterRewardItem rewardItem;
    public required Button btnClaimAll;
    public required Button btnClose;
}
