using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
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

    /// <summary>The boss of a level, if one waits there.</summary>
    public static KTableMonster.Entry? BossOf(KTableChapterLevel.Entry level) =>
        BattleMap.GetPresentMonsters(level.Map[0], level, convertVirtual: false)
            .Select(KTableManager.GetMonsterByID).FirstOrDefault(monster => monster is { IsBoss: true });

    /// <summary>How many levels are won. Whoever gives up before the next gate keeps the one behind him.</summary>
    public int LevelsWon(bool success) => MapLevelId - (success || !(IsPrepareLevel || RepeatsLevel) ? 0 : 1);

    /// <summary>How it went, in a sentence.</summary>
    public virtual string Describe(bool success)
    {
        var done = LevelsWon(success);
        return GameUtils.Localization(done == Chapter.Levels.Count ? "TID_UI_DAILY_WON" : "TID_UI_DAILY_LOST", done + 1);
    }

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
