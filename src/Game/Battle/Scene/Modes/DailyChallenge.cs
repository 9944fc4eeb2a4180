/*
 * Runs the daily challenge as an event battle and reports how it ended. The data class supplies
 * mode, reward reason and scene. On the way to the menu the scene lets the chapter's tracking run
 * first, then sends its own report.
 */
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>The room of the day: all levels of its chapter.</summary>
public sealed class BattleGameDataDailyChallenge : BattleGameDataEvent
{
    public override GameMode GameMode => GameMode.DailyChallenge;

    public override string RewardReason => "daily_challenge";

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneDailyChallenge>();
}

public sealed class BattleSceneDailyChallenge : BattleSceneChapter
{
    protected override void ToMenuTracking(GameClearInfo info)
    {
        base.ToMenuTracking(info);
        var begun = ((BattleGameDataDailyChallenge)BattleGameData).EventData;
        // The state is looked up again by SubId; if there is none, both counts go out as 0.
        var now = UserData.CheckEventState(begun.SubId);
        Tracking.DailyChallenge(
            UserData.BattleUuid,
            ResultOf(info.Result),
            begun.Season,
            (int)Statistics.TotalGameTime,
            begun.SubId,
            now?.ChallengeTimes ?? 0,
            now?.LeftPaidTimes ?? 0);
    }

    /// <summary>
    /// NEW_RECORD_LEVEL still counts as FAIL. Anything without an arm here becomes SUCCESS, so a
    /// new kind of defeat needs its own.
    /// </summary>
    private static Tracking.DailyChallengeResult ResultOf(GameClearResult result) => result switch
    {
        GameClearResult.NEW_RECORD_LEVEL or GameClearResult.JUST_FINISHED => Tracking.DailyChallengeResult.FAIL,
        GameClearResult.QUIT => Tracking.DailyChallengeResult.EXIT,
        _ => Tracking.DailyChallengeResult.SUCCESS,
    };
}
