using Varrowmede.Data.Meta;

namespace Varrowmede.Player;

public enum ItemEntityChangedType
{
    UPDATE,
    ADD,
    COST,
}

/// <summary>One change of what the player holds.</summary>
/// <param name="bagId">The piece of equipment, whose count goes from 0 to 1 or back; 0 for what stacks.</param>
/// <param name="reason">Words separated by #: the cause, and what belongs to it.</param>
public readonly record struct ItemChangedInfo(
    int bagId, int before, int after, ItemEntityChangedType change, KTableItem.Entry entry, string reason);
