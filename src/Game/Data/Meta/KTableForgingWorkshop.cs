using Varrowmede.Data.Battle;

namespace Varrowmede.Data.Meta;

/// <summary>The weapons that materials can be crafted into. The first one comes when nothing fits.</summary>
public sealed class KTableForgingWorkshop : KTable<int, KTableForgingWorkshop.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [RowOf<KTableItem>] public int WeaponId { get; init; }

        /// <summary>The materials that lead to this weapon, and how strongly.</summary>
        [RowOf<KTableItem>(IsDemand = true)] public int[] CreateItem { get; private set; } = new int[5];
        public int[] CreateWeight { get; private set; } = new int[5];

        /// <summary>How many of them must be put in.</summary>
        public int WakeItemNum { get; init; }

        /// <summary>What taking the weapon apart gives.</summary>
        [RowOf<KTableDropList>] public int RecycleItem { get; init; }
    }
}
