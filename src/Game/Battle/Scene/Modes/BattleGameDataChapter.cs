using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>A battle of the old road: a chapter from its first level to its last, by day or by night.</summary>
public sealed class BattleGameDataChapter(GameMode mode) : BattleGameDataChapterlike
{
    private BattleSerializedDataChapter state = new();

    public override GameMode GameMode => mode;

    public override BattleSerializedDataChapter SerializedDataChapter => state;

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneChapter>();

    public override string Serialize() => KProto.FormatEnumAsInt(state);

    /// <summary>Who clears a chapter for the first time finds something on top.</summary>
    protected override GameClearInfo Record(bool success)
    {
        var result = Player.OnMainlineBattleFinished(success, RoomEntry);
        List<GameItem> first = [];
        if (result == GameClearResult.NEW_RECORD_CHAPTER)
            KTableManager.GetDropMenu().RollDrop(LevelConfig.LevelFinishReward, first, GetRandom(RandomKey.ENDING));
        List<GameItem> rewards = [.. first, .. SumUpRewards()];
        Player.CollectBattleRewards(rewards, Tracking.ITEM_GAIN_REASON_LEVEL_REWARD);
        return new GameClearInfo(result, this, ReturnPage) { Rewards = rewards, FirstClearRewards = first.Count, IsWon = success };
    }

    protected override void DeserializeData(string text) => state = KProto.Parse<BattleSerializedDataChapter>(text);
}
