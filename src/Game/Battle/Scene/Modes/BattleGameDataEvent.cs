using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>A battle of an event. It belongs to a season: when that is over, it can't go on any more.</summary>
public abstract class BattleGameDataEvent : BattleGameDataChapterlike
{
    private BattleSerializedDataSimpleEvents state = new();

    public override BattleSerializedDataChapter SerializedDataChapter => state.ChapterData;

    /// <summary>The player's record of the event as it was when the battle began.</summary>
    public BattleRecordEx EventData => state.EventData;

    public override MainPageType ReturnPage => MainPageType.EVENT;

    /// <summary>What statistics call its rewards.</summary>
    public abstract string RewardReason { get; }

    /// <summary>Stands for the event where there is room for a picture.</summary>
    public virtual string Picture => EventRow?.Icon ?? "";

    /// <summary>The furthest level that the player has ever won here.</summary>
    public int Best => Player.BestLevelOf(ChapterId);

    protected override float LevelDropCoinTotalCount => CommonExLevelDropCoinTotalCount();

    protected KTableEvent.Entry? EventRow => KTableManager.GetEventByID(EventData.SubId);

    public override bool VerifyRestore(object occasion) =>
        Player.CheckEventState(EventData.SubId)?.Season == EventData.Season;

    /// <summary>How it went, in a sentence.</summary>
    public virtual string Describe(bool success) =>
        GameUtils.Localization(success ? "TID_UI_DAILY_WON" : "TID_UI_DAILY_LOST", MapLevelId);

    public override string Serialize() => KProto.FormatEnumAsInt(state);

    internal override List<GameItem> FindRewards(bool success) => KeepsRewards(success) ? Gather(success) : [];

    /// <summary>All that the hero has found.</summary>
    protected virtual List<GameItem> Gather(bool success) => [.. RewardList.Select(item => item.Clone())];

    /// <summary>Whether it is really the player's, or only shown to him.</summary>
    protected virtual bool KeepsRewards(bool success) => true;

    protected override GameClearInfo Record(bool success)
    {
        var info = new GameClearInfo(success, this, ReturnPage) { Rewards = Gather(success), KeepsRewards = KeepsRewards(success) };
        if (info.KeepsRewards)
            Player.CollectBattleRewards(info.Rewards, RewardReason);
        return info;
    }

    protected override void DeserializeData(string text) => state = KProto.Parse<BattleSerializedDataSimpleEvents>(text);

    protected override int ParseArgs(object? args)
    {
        state.EventData = args as BattleRecordEx ?? new BattleRecordEx();
        return GetChapterId();
    }

    protected virtual int GetChapterId() => EventRow?.GetRelatedChapterEntry()?.Id
        ?? throw new InvalidOperationException($"the event {EventData.SubId} has no chapter.");
}
