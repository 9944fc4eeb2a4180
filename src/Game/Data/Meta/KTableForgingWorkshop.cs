using Varrowmede.Data.Battle;

namespace Varrowmede.Data.Meta;

/// <summary>The weapons that materials can be crafted into. The first one comes when nothing fits.</summary>
public sealed class KTableForgingWorkshop : KTable<int, KTableForgingWorkshop.Entry>
{
    /// <summary>The weapon that an item is or that its blueprint leads to; null for everything else.</summary>
    public Entry? WeaponOf(KTableItem.Entry item) => item.Type switch
    {
        ItemType.WEAPON => Entries.FirstOrDefault(weapon => weapon.WeaponId == item.Id),
        ItemType.BLUEPRINT => Entries.FirstOrDefault(weapon => weapon.CreateItem.Contains(item.Id)),
        _ => null,
    };

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [RowOf<KTableItem>] public int WeaponId { get; init; }

        /// <summary>The materials that lead to this weapon, and how strongly.</summary>
        [RowOf<KTableItem>(IsDemand = true)] public int[] CreateItem { get; private set; } = new int[5];
        public int[] CreateWeight { get; private set; } = new int[5];

        /// <summary>What leads to it besides its blueprint.</summary>
        public IEnumerable<int> Materials =>
            CreateItem.Where(id => KTableManager.GetItemByID(id) is { Type: ItemType.MATERIAL });

        /// <summary>How strongly an item leads to it; 0 for one that has nothing to do with it.</summary>
        public int WeightOf(int itemId) => CreateWeight.ElementAtOrDefault(Array.IndexOf(CreateItem, itemId));

        /// <summary>How many of them must be put in.</summary>
        public int WakeItemNum { get; init; }

        /// <summary>How many of its items are still missing among these; 0: they wake it.</summary>
        public int CountMissing(IReadOnlyCollection<int> itemIds) => Math.Max(0, WakeItemNum - itemIds.Count(CreateItem.Contains));

        /// <summary>What taking the weapon apart gives.</summary>
        [RowOf<KTableDropList>] public int RecycleItem { get; init; }
    }
}
