/*
 * Settles an event battle as soon as the dialog opens, shows the result and returns to the menu
 * once the closing animation is over. OnCreate gets clearInfo from the mode's Settle, and the same
 * object later goes to ToMenu. The view turns levels won into a row of boss frames or a single
 * picture, plus the counts beside them. StandardClearDialogAnimation drives the opening and
 * closing clips through the explicitly implemented interface members.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>The end of an event's battle. What it means is the mode's business; here it is shown and handed over.</summary>
public sealed class GameEventClearDialog(bool success, BattleSceneChapter scene)
    : KGameDialogBase<GameEventClearView>, IStandardClearDialogAnim
{
    private GameClearInfo clearInfo = null!;
    /// <summary>
    /// Set by the first close and not reset, so more presses during the animation can't call ToMenu
    /// again.
    /// </summary>
    private bool isLeaving;

    public override ResBar ResBarMask => ResBar.ResNone;

    string IStandardClearDialogAnim.AnimStatus => success ? "victory" : "well_done";

    ClipPlayer IStandardClearDialogAnim.Anims => view.anims;

    KGameDialogBase IStandardClearDialogAnim.ClearDialog => this;

    RewardList IStandardClearDialogAnim.RewardList => view.rewardList;

    protected override void OnCreate()
    {
        base.OnCreate();
        scene.Ui?.SetVisible(false);
        var data = (BattleGameDataEvent)scene.BattleGameData;
        // Settling comes before the display because the rewards shown below are part of its
        // result.
        clearInfo = UserData.Current.WithFlyAnim(
            GameUtils.ScreenCentre, _ => data.Settle(success), manualPlay: true);

        KLocalizeLabel.SetText(view.txtTitle, data.Chapter.ChapterName);
        view.ShowTime(data);
        view.ShowProgress(data, success);
        clearInfo.Rewards.DistinctItemsWithStack();
        // Only the view gets the list sorted by quality; clearInfo.Rewards keeps its own order for
        // ToMenu.
        view.ShowRewards([.. clearInfo.Rewards.Order(ItemComparerQuality.Comparer)]);
        StandardClearDialogAnimation.UpdateAnimClipAndOpenSound(this, success);
    }

    protected override void OnClose()
    {
        if (isLeaving)
            return;

        isLeaving = true;
        StandardClearDialogAnimation.PlayCloseAnim(this, () => scene.ToMenu(clearInfo));
    }
}

[Layout("Game_Event_Clear_Dialog")]
public sealed class GameEventClearView : ClearView
{
    public required Text txtTitle;

    /// <summary>Where one meets nobody but bosses, they stand in its place.</summary>
    public required Image imgEvent;
    public required BossFrame boss;
    public required Text txtSummary;
    public required ValueCell level, best;

    /// <summary>Shows how far the hero came. Where he did not get through, the battle ended.</summary>
    public void ShowProgress(BattleGameDataEvent data, bool success)
    {
        var levels = data.Chapter.Levels;
        var done = data.LevelsWon(success);
        // Levels without a boss yield null, which OfType drops. The counts therefore match only if
        // each level has one: four bosses in five levels still show the event's picture.
        var bosses = levels.Select(BattleGameDataEvent.BossOf).OfType<KTableMonster.Entry>().ToList();
        var isRush = bosses.Count == levels.Count;
        imgEvent.Node.SetActive(!isRush);
        imgEvent.Address = data.Picture;
        // Levels before done are beaten, the one at done is where the hero fell, and later ones
        // are unseen. With done at 2 of 5, frames 0 and 1 get true, 2 gets false, 3 and 4 get
        // null. Without a rush the empty list asks for no frames.
        GameUtils.CreateWithTemplate(isRush ? bosses : [], boss, boss.Node.Parent!, (monster, frame, index) =>
            frame.Show(monster, index < done ? true : index == done ? false : null));

        txtSummary.Value = data.Describe(success);
        KLocalizeLabel.SetText(level.txtName, done == 0 ? "TID_CODE_DIE_IN_FIRST_ROOM" : data.LevelCaption);
        level.txtValue.Value = GameUtils.Localization("TID_UI_N_OF", done, levels.Count);
        best.txtValue.Value = GameUtils.Localization("TID_UI_N_OF", data.Best, levels.Count);
    }
}

/// <summary>A boss in the frame of how it ended with him.</summary>
public sealed class BossFrame : View
{
    private static readonly Colour Unknown = new(0x1B, 0x1F, 0x3B);

    public required Image imgBoss;
    public required Image imgMark;

    /// <param name="isBeaten">Null for one whom nobody has seen this time.</param>
    public void Show(KTableMonster.Entry monster, bool? isBeaten)
    {
        Node.Get<Image>()!.Address = isBeaten switch { true => "ui/field-2", false => "ui/field-6", null => "ui/field-1" };
        imgBoss.Address = monster.Avatar;
        // An unseen boss is tinted dark and, below, gets no mark, so he differs from one who won.
        imgBoss.Colour = isBeaten == null ? Unknown : Colour.White;
        imgMark.Node.SetActive(isBeaten != null);
        imgMark.Address = isBeaten == true ? "ui/icon-check" : "ui/icon-cross";
    }
}
