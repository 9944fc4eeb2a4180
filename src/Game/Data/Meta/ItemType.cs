namespace Varrowmede.Data.Meta;

/// <summary>Kinds of items, as bits, so that a set of kinds is a mask.</summary>
[Flags]
public enum ItemType
{
    NULL = 0,
    CURRENCY = 1,
    POTION = 4,
    CONSUMABLE = 8,
    EQUIPMENT = 16,
    FRAGMENT = 32,
    BLUEPRINT = 64,
    ALLOY = 128,
    TOOLS = 256,
    WEAPON = 512,
    RANDOM_WEAPON = 1024,
    MATERIAL = 2048,
    NOTHING = 4096,
    COUNT = 8192,
}
