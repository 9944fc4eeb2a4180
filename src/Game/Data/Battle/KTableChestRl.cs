namespace Varrowmede.Data.Battle;

/// <summary>The chests of the room mode.</summary>
public sealed class KTableChestRl : KTable<int, KTableChestRl.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>0: opens when walked into; 1: a crate to be shot, which may hold soup; others: to be shot.</summary>
        public int Type { get; init; }

        /// <summary>Coins of the run: from the first number up to, but not including, the second.</summary>
        public int ChapterCoinMin { get; init; }
        public int ChapterCoinMax { get; init; }
        [RowOf<KTableDropMenu>] public int DropMenu { get; init; }
        public int ChestLootSpreadRadius { get; init; }

        /// <summary>From how near a chest can be aimed at.</summary>
        public int ChestLockRange { get; init; }

        /// <summary>How many hits it takes.</summary>
        public int ChestBreakTime { get; init; }
        [Asset("models/{0}")] public string ChestModel { get; init; } = "";
        [Sound] public string ChestHitSound { get; init; } = "";
        [Sound] public string ChestOpenSound { get; init; } = "";
        [Asset("effects/{0}")] public string ChestOpenEffect { get; init; } = "";
    }
}
