namespace Varrowmede.Meta.Items;

/// <summary>What an item's icon shows.</summary>
[Flags]
public enum ItemIconCom
{
    NULL = 0,
    ICON = 1,

    /// <summary>The frame of its quality.</summary>
    BACK = 2,
    COUNT = 4,
    KIND_ICON = 8,
    LEVEL = 16,
    FRAME = 32,
    LINE = 64,
    ITEM_BG = 128,

    /// <summary>By itself: a lock in the place of everything else.</summary>
    LOCKED = 256,
    STANDARD_NO_FRAME = ICON | BACK | COUNT | LEVEL,
    STANDARD = STANDARD_NO_FRAME | FRAME,
}

/// <summary>What a tap on an item's icon does.</summary>
public enum ItemIconAction
{
    NULL,
    SHOW_DETAIL,
    SHOW_DETAIL_WEARED,
    SHOW_DETAIL_UNWEAR,
}
