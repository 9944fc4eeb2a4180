using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

/// <summary>What a finished task may give, by its stars.</summary>
public sealed class KTableMapTaskReward : KTable<int, KTableMapTaskReward.Entry>
{
    public sealed class Entry : KTableEntry, IWithWeight
    {
        public int Id { get; init; }
        public int Star { get; init; }
        public string Name { get; init; } = "";

        /// <summary>1: gems, 2: coins of the run, 3: a weapon.</summary>
        public int RewardType { get; init; }

        /// <summary>The count, or the item of the weapon.</summary>
        public int Reward { get; init; }
        public int Weight { get; init; }
    }
}
