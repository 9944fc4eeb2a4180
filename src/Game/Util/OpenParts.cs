namespace Varrowmede.Util;

/// <summary>Parts of the game that players don't see unless a start option opens them.</summary>
[Flags]
public enum OpenParts
{
    None = 0,
    Town = 1,
    Guild = 2,

    /// <summary>Seasons, offers, and what is worn besides the weapon.</summary>
    Gear = 4,
    All = Town | Guild | Gear,
}
