using Varrowmede.Data.Battle;

namespace Varrowmede.Data.Meta;

/// <summary>A gift for each of a new player's first days. The ids are the days, from 1 on without a gap.</summary>
public sealed class KTableBeginnerLoginReward : KTable<int, KTableBeginnerLoginReward.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>Rolled for the kind of the gift; 0: it is <see cref="RewardItemId"/>.</summary>
        [RowOf<KTableDropMenu>] public int RewardDropId { get; init; }
        [RowOf<KTableItem>] public int RewardItemId { get; init; }
        public int RewardNum { get; init; }
        [Asset] public string RewardIcon { get; init; } = "";
    }
}
