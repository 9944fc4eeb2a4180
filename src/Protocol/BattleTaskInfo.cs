namespace Varrowmede.Protocol;

public enum BattleTaskState
{
    OFFERED,
    ACCEPTED,

    /// <summary>Everything is done, but nobody has taken the reward yet.</summary>
    COMPLETE,
    REWARDED,
}

/// <summary>The task of a run: who gave it stands in its row.</summary>
public sealed partial class BattleTaskInfo
{
    public BattleTaskState Stage
    {
        get => (BattleTaskState)State;
        set => State = (int)value;
    }
}
