namespace Varrowmede.Battle.Stats;

/// <summary>
/// What skills and status effects change. The first fourteen raise a <see cref="PName"/>, the others stand for
/// themselves.
/// </summary>
public enum PropertyAdjType
{
    BUFF_ATTACK_INTERVAL,
    BUFF_DAMAGE,
    BUFF_POTION_RECOVERY,
    BUFF_DODGE,
    BUFF_CRITICAL,
    BUFF_CRITICAL_DAMAGE,
    BUFF_MAX_HP,
    BUFF_EXP_ADD,
    BUFF_LV_MAX,
    BUFF_MOVE_SPEED,
    BUFF_DAMAGE_REDUCE,
    BUFF_LIFE_RECOVERY,
    TRACKING_BULLET_SPEED_PCT,
    EXPLODE_RANGE_SCALE,
    MONSTER_ATTACK_INTERVAL,
    LOCK_DISTANCE_CLOSE_SCALE,
    LOCK_DISTANCE_RANGED_SCALE,
    ATK_RANGE_CLOSE_SCALE,
    STRIKE_ATK_SCALE,
    CORROSION_DAMAGE_SCALE,
    CORROSION_SCALE,
    DAMAGE_SCALE_CLOSE,
    DAMAGE_SCALE_RANGED,
    FREEZE_ENHANCE,
    TOUGHNESS,
    WEAPON_SLOT_COUNT,
    THREAT,
    BULLET_DITHER_SCALE,
}

/// <summary>
/// The kinds that stand for themselves, and where they start for a hero. For everybody else they start at 0.
/// </summary>
public static class InhouseProperty
{
    public static readonly Dictionary<PropertyAdjType, int> iProperties = new()
    {
        [PropertyAdjType.FREEZE_ENHANCE] = 0,
        [PropertyAdjType.WEAPON_SLOT_COUNT] = 0,
        [PropertyAdjType.THREAT] = 0,
    };

    public static readonly Dictionary<PropertyAdjType, float> fProperties = new()
    {
        [PropertyAdjType.LOCK_DISTANCE_CLOSE_SCALE] = 1,
        [PropertyAdjType.LOCK_DISTANCE_RANGED_SCALE] = 1,
        [PropertyAdjType.ATK_RANGE_CLOSE_SCALE] = 1,
        [PropertyAdjType.STRIKE_ATK_SCALE] = 1,
        [PropertyAdjType.CORROSION_DAMAGE_SCALE] = 1,
        [PropertyAdjType.CORROSION_SCALE] = 1,
        [PropertyAdjType.DAMAGE_SCALE_CLOSE] = 1,
        [PropertyAdjType.DAMAGE_SCALE_RANGED] = 1,
        [PropertyAdjType.BULLET_DITHER_SCALE] = 1,
        [PropertyAdjType.MONSTER_ATTACK_INTERVAL] = 0,
        [PropertyAdjType.TOUGHNESS] = 0,
    };
}
