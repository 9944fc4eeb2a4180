using Varrowmede.Data;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Battle.Scene;

/// <content>What a run leads to: progress in its chapter, and what the hero can use at home.</content>
public partial class BattleGameDataRL
{
    protected override GameClearInfo Record(bool success)
    {
        var result = Player.OnMainlineBattleFinished(success, RoomEntry);
        var rewards = FindRewards(success);
        Player.CollectBattleRewards(rewards, Tracking.ITEM_GAIN_REASON_LEVEL_REWARD);
        var info = new GameClearInfo(result, this, MainPageType.BATTLE) { Rewards = rewards, IsWon = success };
        var highest = Player.HighestChapterReached(GameMode)?.Id;
        info.OtherInfos[GameClearInfo.KEY_PLAY_LASTEST_CHAPTER] = highest == ChapterId || highest == ChapterId + 1 ? 1 : 0;
        return info;
    }

    /// <summary>What would come home now. All else stays in the valley.</summary>
    internal override List<GameItem> FindRewards(bool success) =>
        SumUpRewards().FindAll(item =>
            item.ItemId == Currency.GEM || KTableManager.GetItemByID(item.ItemId)?.IsKept == true);
}
