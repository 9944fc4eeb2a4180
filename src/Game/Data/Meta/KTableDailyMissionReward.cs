namespace Varrowmede.Data.Meta;

public enum DailyMissionRewardType
{
    NULL,
    DAILY_REWARD,
}

/// <summary>What the activity points of a day are good for, the fewest first.</summary>
public sealed class KTableDailyMissionReward : KTable<int, KTableDailyMissionReward.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public DailyMissionRewardType RewardType { get; init; }
        public int DailyRewardPoint { get; init; }
        [RowOf<KTableItem>] public int[] DailyReward { get; } = new int[2];
        public int[] DailyRewardNum { get; } = new int[2];
    }
}
