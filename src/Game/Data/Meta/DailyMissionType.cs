namespace Varrowmede.Data.Meta;

/// <summary>What the daily missions count.</summary>
public enum DailyMissionType
{
    NULL,
    LOG_IN,
    NORMAL_LEVEL,
    HARD_LEVEL,
    BUILD_EQUIP,
    UPGRADE_EQUIP,
    GACHA,
    IAP,
    BUY_COIN,
    VIDEO,
    EVENT,
}
