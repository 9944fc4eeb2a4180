using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player.Season;

/// <summary>
/// The missions of the day. Each brings activity points, which open rewards; everything begins anew with the game day.
/// </summary>
public sealed class DailyMission(UserData player) : UserData.Topic(player)
{
    /// <summary>In the order in which they are listed.</summary>
    public enum State
    {
        /// <summary>Its points can be had.</summary>
        Finish = 1,
        Inprogress = 2,
        Claimed = 3,
    }

    private DailyMissionRecord Today => Record.DailyMissionRecord;

    /// <summary>Whether the missions are those of the day that is now: after midnight they take a moment.</summary>
    public bool IsOfToday => IsDailyMissionActivityOpenedYet() && Player.NotReset(Today.StartTime);

    public bool IsDailyMissionActivityOpenedYet() => Today.StartTime != 0;

    public bool TryOpenDailyMissionActivity()
    {
        if (!ProjectConfig.IsOpen(OpenParts.Gear) || !Player.IsChapterLevelReached(KTableUtil.GameConfig.DailyMissionUnlockLevel))
            return false;

        ResetDailyMissionInfo();
        return true;
    }

    /// <summary>The missions of today. The first look opens them.</summary>
    public DailyMissionRecord GetDailyMissionRecord()
    {
        CheckDailyMissionDeadLine();
        return Today;
    }

    /// <summary>The missions that the player has come far enough for.</summary>
    public IEnumerable<Progress> GetOpenMissions() =>
        from mission in KTableManager.GetDailyMission().Entries
        where Player.IsChapterLevelReached(mission.OpenLevel) && Today.MissionProgress.ContainsKey(mission.Id)
        let state = Today.MissionClaimState.GetValueOrDefault(mission.Id) ? State.Claimed
            : IsDone(mission.Id) ? State.Finish
            : State.Inprogress
        select new Progress(mission, Math.Min(Today.MissionProgress[mission.Id], mission.TypeParam), state);

    /// <summary>Begins a new day when the last one is over. The first one begins when the player has come far enough.</summary>
    public bool UpdateDay()
    {
        if (!IsDailyMissionActivityOpenedYet())
            return TryOpenDailyMissionActivity();

        CheckDailyMissionDeadLine();
        return true;
    }

    /// <summary>Counts something that the player did.</summary>
    public void AddDailyMissionProgress(DailyMissionType missionType)
    {
        if (!UpdateDay())
            return;

        var mission = KTableManager.GetDailyMission().Entries.FirstOrDefault(row => row.Type == missionType);
        if (mission == null || !Player.IsChapterLevelReached(mission.OpenLevel)
            || !Today.MissionProgress.TryGetValue(mission.Id, out var progress))
            return;

        Today.MissionProgress[mission.Id] = progress + 1;
        MarkDirty();
    }

    /// <summary>Whether a mission or a reward waits to be claimed.</summary>
    public bool CanDailyMissionClaimReward()
    {
        foreach (var id in Today.MissionClaimState.Keys.Where(id => KTableManager.GetDailyMissionByID(id) == null).ToList())
        {
            Today.MissionProgress.Remove(id);
            Today.MissionClaimState.Remove(id);
        }

        var points = GetDailyMissionActivityPoint();
        return Today.MissionClaimState.Any(state => !state.Value && IsDone(state.Key))
            || KTableManager.GetDailyMissionReward().Entries.Any(
                row => Today.RewardClaimState.TryGetValue(row.Id, out var isClaimed) && !isClaimed && points >= row.DailyRewardPoint);
    }

    /// <summary>The points of all claimed missions.</summary>
    public int GetDailyMissionActivityPoint() => Today.MissionClaimState.Where(state => state.Value)
        .Sum(state => KTableManager.GetDailyMissionByID(state.Key)?.ActivityPoint ?? 0);

    /// <summary>Takes the points of a mission. False: it is not done, or they were taken before.</summary>
    public bool ClaimDailyMission(int missionId)
    {
        CheckDailyMissionDeadLine();
        if (!IsDone(missionId) || Today.MissionClaimState.GetValueOrDefault(missionId, true))
            return false;

        Today.MissionClaimState[missionId] = true;
        MarkDirty();
        return true;
    }

    public bool IsRewardClaimed(KTableDailyMissionReward.Entry reward) => Today.RewardClaimState.GetValueOrDefault(reward.Id);

    /// <summary>Gives a reward once a day, when there are points enough for it.</summary>
    /// <param name="list">Gets what it is.</param>
    public bool ClaimDailyMissionReward(KTableDailyMissionReward.Entry reward, List<GameItem> list)
    {
        CheckDailyMissionDeadLine();
        if (Today.RewardClaimState.GetValueOrDefault(reward.Id, true) || GetDailyMissionActivityPoint() < reward.DailyRewardPoint)
            return false;

        Today.RewardClaimState[reward.Id] = true;
        list.Clear();
        GameItem.AddItemsTo(list, reward.DailyReward, reward.DailyRewardNum, id => KTableManager.GetItem().Has(id));
        Player.AddItems(list, ITEM_GAIN_REASON_DAILY_MISSION, NewGroup);
        MarkDirty();
        return true;
    }

    private bool IsDone(int missionId) => KTableManager.GetDailyMissionByID(missionId) is { } mission
        && Today.MissionProgress.GetValueOrDefault(missionId) >= mission.TypeParam;

    private void CheckDailyMissionDeadLine()
    {
        if (!Player.NotReset(Today.StartTime))
            ResetDailyMissionInfo();
    }

    private void ResetDailyMissionInfo()
    {
        Today.StartTime = UserData.ServerTs;
        Today.MissionProgress.Clear();
        foreach (var mission in KTableManager.GetDailyMission().Entries)
            (Today.MissionProgress[mission.Id], Today.MissionClaimState[mission.Id]) = (0, false);
        foreach (var reward in KTableManager.GetDailyMissionReward().Entries)
            Today.RewardClaimState[reward.Id] = false;
        AddDailyMissionProgress(DailyMissionType.LOG_IN);
        MarkDirty();
    }

    /// <param name="Count">How often it was done, at most as often as it must be.</param>
    public sealed record Progress(KTableDailyMission.Entry Row, int Count, State State);
}
