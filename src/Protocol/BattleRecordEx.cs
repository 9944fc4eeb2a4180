namespace Varrowmede.Protocol;

public sealed partial class BattleRecordEx
{
    /// <summary>The key under which the chapters' master mode keeps its record; events use their own id.</summary>
    public const int MASTER_MODE_ID = -1;

    /// <summary>Worked out when an event is looked at, like the two below. Never stored.</summary>
    public int LeftFreeTimes { get; set; }

    public int LeftPaidTimes { get; set; }

    public int GemCost { get; set; }

    public bool IsFree => LeftFreeTimes > 0;

    public long RemainSeconds(long now) => Math.Max(0, EndTime - now);

    public void UpdateSeason(long season, long end)
    {
        ProgressId = 1;
        Season = season;
        EndTime = end;
        ChallengeTimes = 0;
    }

    public void ResetRuntimeInfo() => LeftFreeTimes = LeftPaidTimes = GemCost = 0;
}
