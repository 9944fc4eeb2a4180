/*
 * Settles a finished run or chapter and chooses the way back to the menu. Show pushes the dialog
 * and calls Init, which settles the battle, fills the view from the result and starts the opening
 * animation. Closing then takes one of three ways: a share offer, the ending video or the menu
 * directly. Each way carries ToMenu along as its last step, and isLeaving keeps OnClose from
 * starting a second one.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Meta.Sharing;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>The end of a run or of a chapter: records how far it went, hands over what the hero brings home, and leads there.</summary>
public sealed class GameRLClearDialog : KGameDialogBase<GameClearView>, IStandardClearDialogAnim
{
    private const string Ending = "Video/video_02";

    /// <summary>
    /// Filled by Init and not by a constructor, since PushDialog creates the dialog; Init must run
    /// before anything else uses it.
    /// </summary>
    private BattleScene battle = null!;
    private GameClearInfo clearInfo = null!;
    private bool isLeaving;

    public override ResBar ResBarMask => ResBar.ResNone;

    public string AnimStatus { get; private set; } = "";

    ClipPlayer IStandardClearDialogAnim.Anims => view.anims;

    KGameDialogBase IStandardClearDialogAnim.ClearDialog => this;

    RewardList IStandardClearDialogAnim.RewardList => view.rewardList;

    public static void Show(bool success, BattleScene bt) =>
        KUIManager.Instance.PushDialog<GameRLClearDialog>(Dialog.Game_Clear_Dialog)!.Init(success, bt);

    public void Init(bool success, BattleScene bt)
    {
        battle = bt;
        bt.Ui?.SetVisible(false);
        var data = bt.BattleGameData;
        clearInfo = UserData.Current.WithFlyAnim(
            GameUtils.ScreenCentre, _ => data.Settle(success), manualPlay: true);

        // Must be set before UpdateAnimClipAndOpenSound gets this dialog, because AnimStatus names
        // the family of clips and is empty until then.
        AnimStatus = view.ShowOutcome(clearInfo);
        view.ShowDeeds(data, isPraised: success || clearInfo.Result == GameClearResult.NEW_RECORD_LEVEL);
        if (!success)
            view.ShowWhatIsNear(data);
        // Counts the floors in the terrain table, or the chapter's levels where the table has no
        // group for it.
        var floors = KTableManager.GetMapTerrain().GroupByChapter.GetValueOrDefault(data.ChapterId)?.Count ?? data.Chapter.Levels.Count;
        // A lost floor doesn't count as done: at progress 4 a defeat shows 3 floors behind the
        // hero, a victory 4.
        view.ShowFloors(data.Chapter.ChapterName, data.RoomEntry.LevelProgress - (success ? 0 : 1), floors);

        if (data.GameMode is GameMode.ChapterNormal or GameMode.ChapterMaster)
            view.ShowRank(data.ChapterId, data.RoomEntry.Id);

        view.btnShare.Node.SetActive(clearInfo.Result == GameClearResult.NEW_RECORD_LEVEL);
        GameUtils.AddListener(view.btnShare, ShareRecord);
        view.ShowRewards(clearInfo.Rewards, clearInfo.FirstClearRewards);
        // Has to follow ShowRewards, which sets the usual heading on the same label.
        if (data is BattleGameDataRL run && run.GetBattleCoin() > 0)
            KLocalizeLabel.SetText(view.trophyText, "TID_UI_LOOT_BUT_COINS");
        StandardClearDialogAnimation.UpdateAnimClipAndOpenSound(this, success);
    }

    protected override void OnClose()
    {
        if (isLeaving)
            return;

        isLeaving = true;
        // A share offer goes first, so the ending is shown only when Find returns null.
        if (Share.Find(battle, clearInfo, ToMenu) is { } share)
        {
            clearInfo.OtherInfos[GameClearInfo.SHOW_SHARE] = 1;
            StandardClearDialogAnimation.PlayCloseAnim(this, () => CloseDialog(share));
        }
        else if (clearInfo is { IsWon: true, Result: GameClearResult.NEW_RECORD_CHAPTER_ALL })
        {
            ShowEnding();
        }
        else
        {
            ToMenu();
        }
    }

    private void ToMenu() => battle.ToMenu(clearInfo);

    private void ShareRecord()
    {
        // Makes later calls of OnClose return at once, so only the share's callback leads to the
        // menu.
        isLeaving = true;
        var data = battle.BattleGameData;
        CloseDialog(() => Share.NewRecord(data.ChapterId, data.RoomEntry.LevelProgress, ToMenu));
    }

    /// <summary>Who wins the last chapter for the first time sees how the story ends.</summary>
    private void ShowEnding()
    {
        // nothing sounds dull now, however weak the hero was
        KAudio.Instance.SetPlayerHpValue(100);
        VideoDialog.Show(Ending, () =>
        {
            VideoDialog.Pop();
            ToMenu();
        });
        VideoDialog.OnBackgroundTaskFinished(skip: true);
    }
}
