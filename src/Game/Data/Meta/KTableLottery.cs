using Varrowmede.Data.Battle;

namespace Varrowmede.Data.Meta;

/// <summary>The lottery as it stands for a player whose highest chapter has the row's id.</summary>
public sealed class KTableLottery : KTable<int, KTableLottery.Entry>
{
    public sealed class Entry : KTableEntry
    {
        [RowOf<KTableChapter>] public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>The second text takes the name of the lowest quality.</summary>
        [TextId] public string[] Desc { get; } = new string[3];
        public int ChapterId { get; init; }

        /// <summary>The quality that the guaranteed draw promises.</summary>
        [RowOf<KTableEquipmentQualityUp>] public int BasicQuality { get; init; }
        [RowOf<KTableEquipmentQualityUp>] public int MinimumQuality { get; init; }

        /// <summary>The first text takes the draws left until the guaranteed one, the second its quality.</summary>
        [TextId] public string[] BasicDesc { get; } = new string[3];

        /// <summary>What the free draw, a paid one and the guaranteed one give.</summary>
        [RowOf<KTableDropMenu>] public int RvDropId { get; init; }
        [RowOf<KTableDropMenu>] public int GemDropId { get; init; }
        [RowOf<KTableDropMenu>] public int SpecialDropId { get; init; }
        public int SingleCostGem { get; init; }

        /// <summary>The price of ten.</summary>
        public int MultipleCostGem { get; init; }
    }
}
