namespace Varrowmede.Util;

/// <summary>Currencies whose icons fly to their counter. The numbers are their item ids.</summary>
public enum Reusable
{
    NONE = 0,
    COIN = 1,
    IRON = 2,
    PART = 3,
    GEM = 4,
    ENERGY = 5,
    POINT = 8,
    DAILY_ACTIVITY_POINT = 14,
}
