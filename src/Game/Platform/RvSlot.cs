namespace Varrowmede.Platform;

/// <summary>The places that offer a film for a reward.</summary>
public enum RvSlot
{
    DEFAULT,
    COIN,
    POWER,
    ENERGY,
    REVIVE,
    BAR,
    LOTTERY,
    NPC,
    DAILY_REWARD,
    COUNT,
}
