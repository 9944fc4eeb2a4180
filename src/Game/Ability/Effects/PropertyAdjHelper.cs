/*
 * Adds changes to a battle object's numbers, and takes them back by running nearly the same path
 * with the sign turned. AdjustProperty first offers a change to TryAdjustEquipmentProperty; what
 * that declines goes to the float or the integer table of InhouseProperty. Nothing here remembers
 * what was added, so callers must take off the same list as often as they applied it.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Ability.Effects;

/// <summary>One change of a creature's numbers.</summary>
public sealed record OneProperty(PropertyAdjType Type, float Value);

/// <summary>Changes creatures' numbers, and takes the changes back.</summary>
public static class PropertyAdjHelper
{
    public static void ApplyAdjustmentTo(IReadOnlyList<OneProperty> adjustments, BattleObject owner)
    {
        foreach (var (type, value) in adjustments)
            AdjustProperty(type, value, owner, add: true);
    }

    public static void RemoveAdjustmentFrom(IReadOnlyList<OneProperty> adjustments, BattleObject owner)
    {
        foreach (var (type, value) in adjustments)
            AdjustProperty(type, value, owner, add: false);
    }

    /// <summary>
    /// A value that is nearly 0 changes nothing and sends no event. Otherwise the event goes out
    /// after the change, so listeners find the new number.
    /// </summary>
    public static void AdjustProperty(PropertyAdjType type, float value, BattleObject owner, bool add)
    {
        if (GameUtils.FloatEqual(value, 0))
            return;

        var property = owner.Property!;
        var isDone = TryAdjustEquipmentProperty(type, value, owner, add);
        // Integers are rounded before the sign is put on: 1.6 adds 2 and later takes 2 away, so
        // the pair cancels out.
        if (!isDone && InhouseProperty.fProperties.ContainsKey(type))
            property.SetFloat(type, property.GetFloat(type) + (add ? value : -value));
        else if (!isDone && InhouseProperty.iProperties.ContainsKey(type))
            property.SetInt(type, property.GetInt(type) + ((add ? 1 : -1) * (int)MathF.Round(value)));

        owner.Send(BattleEvents.OnCreaturePropertyChanged.Create(type));
    }

    /// <summary>Changes what equipment can change too. False for the kinds that only battles know.</summary>
    public static bool TryAdjustEquipmentProperty(PropertyAdjType type, float value, BattleObject owner, bool add)
    {
        var change = add ? value : -value;
        switch (type)
        {
            case PropertyAdjType.BUFF_MAX_HP:
                owner.Life!.ModifyMaxHp(change);
                return true;
            case PropertyAdjType.BUFF_EXP_ADD:
                return true;
            // Only a rise sends PlayerLevelMaxUp. Taking it back fails the guard and goes on to
            // AmountOf, which lowers the same LevelMaxAddition without that event.
            case PropertyAdjType.BUFF_LV_MAX when add:
                owner.Property!.AdjustByValue(PName.LevelMaxAddition, value);
                owner.Send(BattleEvents.PlayerLevelMaxUp.Create((int)value));
                return true;
        }

        // A kind is looked up as a plain amount first, and as a percentage only if that finds
        // nothing; no kind is in both tables.
        if (AmountOf(type) is { } amount)
            owner.Property!.AdjustByValue(amount, change);
        else if (ShareOf(type) is { } share)
            owner.Property!.AdjustByPencentage(share, change);
        else
            return false;

        return true;
    }

    private static PBase? AmountOf(PropertyAdjType type) => type switch
    {
        PropertyAdjType.BUFF_ATTACK_INTERVAL => PName.AttackSpeedPct,
        PropertyAdjType.BUFF_DODGE => PName.Dodge,
        PropertyAdjType.BUFF_CRITICAL => PName.Critical,
        PropertyAdjType.BUFF_LV_MAX => PName.LevelMaxAddition,
        PropertyAdjType.BUFF_DAMAGE_REDUCE => PName.DamageReduceAll,
        PropertyAdjType.BUFF_LIFE_RECOVERY => PName.BattleRecoverScale,
        PropertyAdjType.TRACKING_BULLET_SPEED_PCT => PName.WeaponTrackingBulletSpeedPct,
        PropertyAdjType.EXPLODE_RANGE_SCALE => PName.ExplodeRangeScale,
        _ => null,
    };

    private static PBase? ShareOf(PropertyAdjType type) => type switch
    {
        PropertyAdjType.BUFF_DAMAGE => PName.Damage,
        PropertyAdjType.BUFF_POTION_RECOVERY => PName.PotionLifeRecover,
        PropertyAdjType.BUFF_CRITICAL_DAMAGE => PName.CriticalMultiplier,
        PropertyAdjType.BUFF_MOVE_SPEED => PName.MoveSpeed,
        _ => null,
    };
}
