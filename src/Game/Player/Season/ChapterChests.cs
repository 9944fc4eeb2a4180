using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player.Season;

/// <summary>The chests along the chapters. Each waits behind its floor, and opens once.</summary>
public sealed class ChapterChests(UserData player) : UserData.Topic(player)
{
    /// <summary>All levels of a mode that have a chest, in the order of the way.</summary>
    public static IEnumerable<IChestLevel> LevelsOf(GameMode mode) => KTableManager.GetChapter().GetChaptersByMode(mode)
        .SelectMany(chapter => mode == GameMode.Roguelike
            ? KTableManager.GetMapTerrain().GroupByChapter.GetValueOrDefault(chapter.Id) ?? []
            : chapter.Levels.AsEnumerable<IChestLevel>())
        .Where(level => level.RewardDropId != 0);

    /// <summary>What is in a chest. It is the same for everybody and every look.</summary>
    public static List<GameItem> CreateChapterRewardDrop(IChestLevel level)
    {
        var items = new List<GameItem>();
        KTableManager.GetDropMenu().RollDrop(level.RewardDropId, items, new SeededRandom(level.Id));
        return items;
    }

    public RewardState GetChapterRewardState(IChestLevel level)
    {
        if (Record.ChapterRewardData.TryGetValue(level.Id, out var state))
            return state;
        return Player.IsChapterLevelPassed(level.Id) ? RewardState.Receivable : RewardState.Unreach;
    }

    public bool HasReceivableChapterReward(GameMode mode) =>
        LevelsOf(mode).Any(level => GetChapterRewardState(level) == RewardState.Receivable);

    /// <summary>Opens those of some chests that can be opened.</summary>
    /// <param name="items">Gets all that was in them.</param>
    /// <returns>STORAGE_FULL: it went by mail.</returns>
    public PickRewardResultCode CollectChapterRewards(IEnumerable<IChestLevel> levels, List<GameItem> items)
    {
        foreach (var level in levels.Where(level => GetChapterRewardState(level) == RewardState.Receivable))
        {
            Record.ChapterRewardData[level.Id] = RewardState.Received;
            items.AddRange(CreateChapterRewardDrop(level));
        }

        MarkDirty();
        return Player.PickItemToBagOrMail(
            items, ITEM_GAIN_REASON_LEVEL_CHEST, fillBagFirst: false, SendMailType.CHAPTER_REWARD, NewGroup)
            ? PickRewardResultCode.OK
            : PickRewardResultCode.STORAGE_FULL;
    }
}
