using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

public enum BattleTaskTypeReadable
{
    EXPLORE_FIGHT_ROOM = 1,
    KILL_MONSTER = 2,
}

/// <summary>The handicap of a task while it runs.</summary>
public enum BattleTaskExtraLimit
{
    FORBID_HEAL = 1,
    DIE_ON_HERT = 2,
    HALF_ATTACK = 3,
    HALF_HP = 4,
}

/// <summary>The tasks that a character may offer at the start of a floor.</summary>
public sealed class KTableMapTaskPool : KTable<int, KTableMapTaskPool.Entry>
{
    public sealed class Entry : KTableEntry, IWithWeight
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [RowOf<KTableNpc>] public int StartNpc { get; init; }
        [Asset] public string NpcPicture { get; init; } = "";

        /// <summary>How hard the task is, 1 to 3; its reward has as many stars.</summary>
        public int Star { get; init; }
        public int TaskType { get; init; }
        public int ExtraLimit { get; init; }
        [Asset] public string ExtraIcon { get; init; } = "";
        [Asset] public string ExtraBuffIcon { get; init; } = "";
        [TextId] public string ExtraDesc { get; init; } = "";

        /// <summary>The line of the goal, with {0} done of {1}.</summary>
        [TextId] public string TaskTarget { get; init; } = "";
        public int TargetNum { get; init; }
        public int Weight { get; init; }
        [TextId] public string TaskName { get; init; } = "";
        [TextId] public string TaskDesc { get; init; } = "";

        public BattleTaskTypeReadable TaskTypeReadable => (BattleTaskTypeReadable)TaskType;

        public BattleTaskExtraLimit ExtraLimitReadable => (BattleTaskExtraLimit)ExtraLimit;
    }
}
