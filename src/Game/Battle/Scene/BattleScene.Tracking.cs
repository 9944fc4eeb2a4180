/*
 * Reports a run's end to tracking: ToMenuTracking gathers rewards and counts, and ResultOf turns
 * the same info into the outcome.
 */
using Varrowmede.Platform;
using Varrowmede.Player;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Battle.Scene;

/// <content>What is counted of a run.</content>
public abstract partial class BattleScene
{
    protected virtual void ToMenuTracking(GameClearInfo info)
    {
        // Must precede reading RewardList, so the report shows it as merging leaves it.
        BattleGameData.MergeRewards();
        var found = BattleGameData.RewardList.Select(item => $"{item.ItemId} : {item.Count}").ToList();
        // Two items give "[7 : 2, 9 : 1]"; none give an empty text, not "[]".
        Tracking.ChapterClear(
            found.Count == 0 ? "" : $"[{string.Join(", ", found)}]",
            ResultOf(info),
            Statistics.ChapterMonsterTotalNum,
            Statistics.MonsterKilled,
            (int)Statistics.ChapterPlayTime,
            UserData.BattleUuid);
    }

    /// <summary>
    /// Order decides: a win counts whatever Result holds, and QUIT is matched before the range.
    /// </summary>
    private static ChapterClearResult ResultOf(GameClearInfo info) => info.Result switch
    {
        _ when info.IsWon => ChapterClearResult.SUCCESS,
        GameClearResult.QUIT => ChapterClearResult.FORCE_QUIT,
        <= GameClearResult.NEW_RECORD_CHAPTER_ALL => ChapterClearResult.FAILED_NEW_RECORD,
        _ => ChapterClearResult.FAILED,
    };
}
