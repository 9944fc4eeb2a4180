using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>The end of a run: records how far it went, hands over what the hero brings home, and leads there.</summary>
public sealed class GameRLClearDialog : KGameDialogBase<GameClearView>, IStandardClearDialogAnim
{
    private BattleSceneRL battle = null!;
    private GameClearInfo clearInfo = null!;
    private bool isLeaving;

    public override ResBar ResBarMask => ResBar.ResNone;

    public string AnimStatus { get; private set; } = "";

    ClipPlayer IStandardClearDialogAnim.Anims => view.anims;

    KGameDialogBase IStandardClearDialogAnim.ClearDialog => this;

    RewardList IStandardClearDialogAnim.RewardList => view.rewardList;

    public static void Show(bool success, BattleSceneRL bt) =>
        KUIManager.Instance.PushDialog<GameRLClearDialog>(Dialog.Game_Clear_Dialog)!.Init(success, bt);

    public void Init(bool success, BattleSceneRL bt)
    {
        battle = bt;
        bt.Ui?.SetVisible(false);
        var data = bt.BattleGameDataRoguelike;
        clearInfo = KGameRuntime.Instance.UserData.WithFlyAnim(
            GameUtils.ScreenCentre, _ => data.Settle(success), manualPlay: true);

        AnimStatus = view.ShowOutcome(clearInfo);
        view.ShowDeeds(data);
        var floors = KTableManager.GetMapTerrain().GroupByChapter[data.ChapterId].Count;
        view.ShowFloors(data.Chapter.ChapterName, data.TerrainEntry.Floor - (success ? 0 : 1), floors);

        view.ShowRewards(clearInfo.Rewards);
        StandardClearDialogAnimation.UpdateAnimClipAndOpenSound(this, success);
    }

    public override void OnConfirmKey() => OnClose();

    protected override void OnClose()
    {
        if (isLeaving)
            return;

        isLeaving = true;
        battle.ToMenu(clearInfo);
    }
}
