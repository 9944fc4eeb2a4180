using Varrowmede.Data.Battle;

namespace Varrowmede.Data.Meta;

/// <summary>The levels of all seasons. The first one of a season needs no experience.</summary>
public sealed class KTableBattlepassLevel : KTable<int, KTableBattlepassLevel.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }

        /// <summary>The season.</summary>
        [RowOf<KTableBattlepass>] public int RoundId { get; init; }
        public int Level { get; init; }

        /// <summary>From this level to the next.</summary>
        public int Exp { get; init; }

        /// <summary>The first item that it rolls is the free reward.</summary>
        [RowOf<KTableDropMenu>] public int FreeDropId { get; init; }

        /// <summary>The first two items that it rolls are the rewards of the ticket.</summary>
        [RowOf<KTableDropMenu>] public int PaidDropId { get; init; }

        /// <summary>Gems for the way to the next level.</summary>
        public int SpeedupCost { get; init; }
    }
}
