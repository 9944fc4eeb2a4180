using Varrowmede.Data.Meta;

namespace Varrowmede.Player;

public enum ItemEntityChangedType
{
    UPDATE,
    ADD,
    COST,
}

/// <summary>How the count of an item changed.</summary>
/// <param name="reason">Why: a name, and what belongs to it behind '#'.</param>
public readonly record struct ItemChangedInfo(
    int bagId, int before, int after, ItemEntityChangedType change, KTableItem.Entry entry, string reason);
