using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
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
        Record(success, data);

        AnimStatus = view.ShowOutcome(clearInfo.Result);
        view.ShowDeeds(data);
        var floors = KTableManager.GetMapTerrain().GroupByChapter[data.ChapterId].Count;
        view.ShowFloors(data.Chapter.ChapterName, data.TerrainEntry.Floor - (success ? 0 : 1), floors);

        var rewards = FindRewards(data);
        KGameRuntime.Instance.UserData.WithFlyAnim(
            GameUtils.ScreenCentre,
            player => player.CollectBattleRewards(rewards, Tracking.ITEM_GAIN_REASON_LEVEL_REWARD),
            manualPlay: true);
        view.ShowRewards(rewards);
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

    /// <summary>What the hero can use at home. Coins and all else stay in the valley.</summary>
    private static List<GameItem> FindRewards(BattleGameData data)
    {
        List<GameItem> all = [.. data.RewardList.Select(item => item.Clone())];
        all.DistinctItemsWithStack();
        all = [.. all.Order(ItemComparerQuality.Comparer)];
        all.GroupById();
        return all.FindAll(item => item.ItemId == Currency.GEM
            || KTableManager.GetItemByID(item.ItemId)?.Type is ItemType.BLUEPRINT or ItemType.MATERIAL);
    }

    private void Record(bool success, BattleGameData data)
    {
        var player = KGameRuntime.Instance.UserData;
        var result = player.OnMainlineBattleFinished(success, data.RoomEntry);
        clearInfo = new GameClearInfo(result, data, MainPageType.BATTLE);
        var highest = player.HighestChapterReached(data.GameMode)?.Id;
        var isNewest = highest == data.ChapterId || highest == data.ChapterId + 1;
        clearInfo.OtherInfos[GameClearInfo.KEY_PLAY_LASTEST_CHAPTER] = isNewest ? 1 : 0;
    }
}
