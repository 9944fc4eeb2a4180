using Varrowmede.Data.Meta;

namespace Varrowmede.Player;

/// <summary>Which kinds of items a view of the bag lists: the bits are those of <see cref="ItemType"/>.</summary>
[Flags]
public enum BagFilter
{
    NONE = 0,
    TYPE_EQUIPMENT = ItemType.EQUIPMENT,
    TYPE_ALLOY = ItemType.ALLOY,
    TYPE_COMMON = ItemType.FRAGMENT | ItemType.TOOLS,
    TYPE_WORKSHOP = ItemType.BLUEPRINT | ItemType.MATERIAL,

    /// <summary>No kind: worn pieces too.</summary>
    INCLUDE_WEARED = 8192,
}

/// <summary>
/// Decides how much of an item a view of the bag lists; 0 leaves it out. The bag id is 0 for what stacks.
/// </summary>
public delegate int GetBagProcessor(KTableItem.Entry row, int bagId, int count);

public static class BagFilterExtensions
{
    public static bool Has(this BagFilter filter, ItemType type) => ((int)filter & (int)type) != 0;
}
