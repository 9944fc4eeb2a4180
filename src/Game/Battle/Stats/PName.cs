using Varrowmede.Data.Meta;
using static Varrowmede.Data.Meta.HeroPropertyType;

namespace Varrowmede.Battle.Stats;

/// <summary>
/// A number of a creature: the property that equipment raises it by, and the one that raises it by a share (NULL where
/// there is none).
/// </summary>
public abstract record PBase(float Start, HeroPropertyType Value, HeroPropertyType Percentage)
{
    /// <summary>A number with the sums of everything that is worn applied to it.</summary>
    internal float Raise(IReadOnlyDictionary<HeroPropertyType, float> sums, float origin) =>
        (origin + sums.GetValueOrDefault(Value)) * (1 + sums.GetValueOrDefault(Percentage));
}

/// <summary>A whole number: always rounded down.</summary>
public sealed record PInt(int Default, HeroPropertyType Value, HeroPropertyType Percentage = NULL)
    : PBase(Default, Value, Percentage)
{
    public int ApplyEquipment(IReadOnlyDictionary<HeroPropertyType, float> sums, int origin) =>
        (int)MathF.Floor(Raise(sums, origin));
}

public sealed record PFloat(float Default, HeroPropertyType Value, HeroPropertyType Percentage = NULL)
    : PBase(Default, Value, Percentage)
{
    public float ApplyEquipment(IReadOnlyDictionary<HeroPropertyType, float> sums, float origin) => Raise(sums, origin);
}

/// <summary>The numbers that every creature of a battle has.</summary>
public static class PName
{
    public static readonly PInt MaxHp = new(1, MAX_HP, MAX_HP_PCT);
    public static readonly PInt DefAll = new(0, DEF, DEF_PCT);
    public static readonly PInt DefMelee = new(0, DEF_TOUCH, DEF_TOUCH_PCT);
    public static readonly PInt DefRanged = new(0, DEF_RANGE, DEF_RANGE_PCT);
    public static readonly PFloat Damage = new(0, ATTACK, ATTACK_PCT);
    public static readonly PFloat MoveSpeed = new(1, MOVE_SPEED, MOVE_SPEED_PCT);

    /// <summary>What soup heals.</summary>
    public static readonly PFloat PotionLifeRecover = new(0, POTION_HP_RECOVER, POTION_HP_RECOVER_PCT);
    public static readonly PFloat LvUpLifeRecover = new(0, LVUP_HP_RECOVER, LVUP_HP_RECOVER_PCT);
    public static readonly PFloat MoveSpeedPct = new(0, MOVE_SPEED_PCT);

    /// <summary>Degrees a second; 0 or less: it does not turn.</summary>
    public static readonly PInt TurnSpeed = new(650, TURN_SPEED);

    /// <summary>Levels beyond the highest one of the battle.</summary>
    public static readonly PInt LevelMaxAddition = new(0, EXTRA_LEVEL_NUM);
    public static readonly PFloat DamageReduceAll = new(0, DAMAGE_REDUCE_SCALE);
    public static readonly PFloat DamageReduceMelee = new(0, DAMAGE_REDUCE_TOUCH_SCALE);
    public static readonly PFloat DamageReduceRanged = new(0, DAMAGE_REDUCE_RANGE_SCALE);
    public static readonly PFloat CriticalMultiplier = new(0, CRITICAL_MULTIPLIER);
    public static readonly PFloat Critical = new(0, CRITICAL);
    public static readonly PFloat Dodge = new(0, DODGE);
    public static readonly PFloat AttackSpeedPct = new(0, ATTACK_SPEED_PCT);
    public static readonly PFloat ExplodeRangeScale = new(1, EXPLODE_RANGE_PCT);
    public static readonly PFloat WeaponTrackingBulletSpeedPct = new(1, WEAPON_TRACKING_BULLET_SPEED_PCT);
    public static readonly PFloat DamageToMeleeAddition = new(0, ATTACK_TO_MELEE);
    public static readonly PFloat DamageToMeleeScale = new(0, DAMAGE_INCREASE_TO_MELEE_SCALE);
    public static readonly PFloat DamageToRangeAddition = new(0, ATTACK_TO_RANGE);
    public static readonly PFloat DamageToRangeScale = new(0, DAMAGE_INCREASE_TO_RANGE_SCALE);
    public static readonly PFloat DamageToNotBossAddition = new(0, ATTACK_TO_NOT_BOSS);
    public static readonly PFloat DamageToNotBossScale = new(0, DAMAGE_INCREASE_TO_NOT_BOSS_SCALE);
    public static readonly PFloat DamageToBossAddition = new(0, ATTACK_TO_BOSS);
    public static readonly PFloat DamageToBossScale = new(0, DAMAGE_INCREASE_TO_BOSS_SCALE);
    public static readonly PFloat BattleMoneyDropScale = new(0, BATTLE_MONEY_DROP_PCT);
    public static readonly PFloat BattleRecoverScale = new(0, HP_RECOVER_INCREASE_SCALE);
    public static readonly PFloat DamageReduceStaticScale = new(0, DAMAGE_REDUCE_STATIC_SCALE);
    public static readonly PFloat RareItemAppearScale = new(0, RARE_ITEM_APPEAR_PCT);

    /// <summary>All of the above in their order.</summary>
    public static readonly IReadOnlyList<PBase> All =
    [
        MaxHp, DefAll, DefMelee, DefRanged, Damage, MoveSpeed, PotionLifeRecover, LvUpLifeRecover, MoveSpeedPct,
        TurnSpeed, LevelMaxAddition, DamageReduceAll, DamageReduceMelee, DamageReduceRanged, CriticalMultiplier,
        Critical, Dodge, AttackSpeedPct, ExplodeRangeScale, WeaponTrackingBulletSpeedPct, DamageToMeleeAddition,
        DamageToMeleeScale, DamageToRangeAddition, DamageToRangeScale, DamageToNotBossAddition, DamageToNotBossScale,
        DamageToBossAddition, DamageToBossScale, BattleMoneyDropScale, BattleRecoverScale, DamageReduceStaticScale,
        RareItemAppearScale,
    ];

    /// <summary>The number that a property raises by an amount. Those that only raise by a share have none.</summary>
    public static readonly IReadOnlyDictionary<HeroPropertyType, PBase> ValueMap = All.ToDictionary(stat => stat.Value);
}
