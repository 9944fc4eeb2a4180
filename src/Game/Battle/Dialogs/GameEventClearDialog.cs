using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>The end of an event's battle. What it means is the mode's business; here it is shown and handed over.</summary>
public sealed class GameEventClearDialog : KGameDialogBase<GameClearView>, IStandardClearDialogAnim
{
    private BattleSceneChapter scene = null!;
    private GameClearInfo clearInfo = null!;
    private bool isLeaving;

    public override ResBar ResBarMask => ResBar.ResNone;

    public string AnimStatus { get; private set; } = "";

    ClipPlayer IStandardClearDialogAnim.Anims => view.anims;

    KGameDialogBase IStandardClearDialogAnim.ClearDialog => this;

    RewardList IStandardClearDialogAnim.RewardList => view.rewardList;

    public static void Show(bool success, BattleSceneChapter battle) =>
        KUIManager.Instance.PushDialog<GameEventClearDialog>(Dialog.Game_Clear_Dialog)!.Init(success, battle);

    public void Init(bool success, BattleSceneChapter battle)
    {
        scene = battle;
        battle.Ui?.SetVisible(false);
        var data = (BattleGameDataEvent)battle.BattleGameData;
        clearInfo = KGameRuntime.Instance.UserData.WithFlyAnim(
            GameUtils.ScreenCentre, _ => data.Settle(success), manualPlay: true);

        AnimStatus = view.ShowOutcome(clearInfo);
        view.ShowDeeds(data);
        view.ShowFloors(data.Chapter.ChapterName, data.MapLevelId - (success ? 0 : 1), data.Chapter.Levels.Count);
        clearInfo.Rewards.DistinctItemsWithStack();
        view.ShowRewards([.. clearInfo.Rewards.Order(ItemComparerQuality.Comparer)]);
        StandardClearDialogAnimation.UpdateAnimClipAndOpenSound(this, success);
    }

    public override void OnConfirmKey() => OnClose();

    protected override void OnClose()
    {
        if (isLeaving)
            return;

        isLeaving = true;
        scene.ToMenu(clearInfo);
    }
}
