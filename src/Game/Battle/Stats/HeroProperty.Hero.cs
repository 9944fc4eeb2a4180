/*
 * Computes a hero's battle numbers and his Power from table rows, worn items and extra properties.
 * CalcWith drives it: it resets, lays down the base values, gathers what items and extras add into
 * one sum per property, lets each stat apply those sums, and then derives healing from the
 * resulting health. Power comes last. The order matters, since later steps read what earlier ones
 * stored.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Stats;

public partial class HeroProperty
{
    /// <summary>
    /// Lower bound of the divisor in Spared. With 1000 health a share of 0.2 gives 200 / 0.8 = 250,
    /// and a share of 1 gives 1000 / 0.01 = 100000 instead of a division by zero.
    /// </summary>
    private const float LeastLoss = 0.01f;

    /// <summary>
    /// Works all numbers out anew from the hero, what he wears and what is added besides. Changes made until now are
    /// gone.
    /// </summary>
    public void CalcWith(IHeroDataSource source)
    {
        Reset();
        foreach (var (kind, value) in InhouseProperty.fProperties)
            SetFloat(kind, value);
        foreach (var (kind, value) in InhouseProperty.iProperties)
            SetInt(kind, value);

        // An unknown hero is logged and ends the work here: the in-house values stay, but no item
        // is counted and no new Power is computed.
        if (KTableManager.GetHeroByID(source.HeroId) is not { } hero)
        {
            Host.Current.Log.Error("player", $"there is no hero {source.HeroId}");
            return;
        }

        TakeHero(hero);
        var sums = SumUp(source);
        foreach (var stat in PName.All)
            Apply(stat, sums);
        // Has to wait for the loop, which settles MaxHp, and has to come before CalcPower, which
        // counts both kinds of healing.
        AddShareOfHealth(sums.GetValueOrDefault(HeroPropertyType.LVUP_RECOVER_MAXHP));
        Power = CalcPower(hero.CriticalMultiplier);
    }

    private static Dictionary<HeroPropertyType, float> SumUp(IHeroDataSource source)
    {
        var sums = new Dictionary<HeroPropertyType, float>();
        foreach (var (pos, item) in source.GetEquipments())
            AddPiece(pos, item, sums);
        // A source without extra properties may return null, which counts as an empty list.
        foreach (var (property, value, _) in source.GetExPropertiesEnhance() ?? [])
            Add(sums, property, value);
        return sums;
    }

    private static void AddPiece(EquipmentPos pos, GameItem item, Dictionary<HeroPropertyType, float> sums)
    {
        // An item without a table row adds nothing, and the other pieces still count.
        if (KTableManager.GetItemByID(item.ItemId) is not { } row)
            return;

        // SubId points into a different table for a weapon than for other gear, so the slot
        // decides where to look. Level and random seed matter only for the other gear; a weapon
        // adds just its base amounts.
        if (pos != EquipmentPos.WEAPON)
        {
            KTableManager.GetEquipmentByID(row.SubId)?
                .GetPropertyMerged(item.Lv, item.RefineDropId, item.RandomSeed, row, 0, sums);
            return;
        }

        if (KTableManager.GetWeaponTypeByID(row.SubId) is not { } weapon)
            return;

        // The two arrays run in parallel, so PropertyBase must be at least as long as
        // PropertyType.
        for (var i = 0; i < weapon.PropertyType.Length; i++)
            Add(sums, weapon.PropertyType[i], weapon.PropertyBase[i]);
    }

    private static void Add(Dictionary<HeroPropertyType, float> sums, HeroPropertyType property, float value)
    {
        // Amounts for the same property add up, starting from 0: 5 and then 3 gives 8. NULL
        // entries never become a key.
        if (property != HeroPropertyType.NULL)
            sums[property] = sums.GetValueOrDefault(property) + value;
    }

    /// <summary>
    /// Lays down the values that Apply later reads back and raises, so it must run before the loop
    /// over the stats.
    /// </summary>
    private void TakeHero(KTableHero.Entry hero)
    {
        Set(PName.DefAll, hero.Def);
        Set(PName.DefMelee, hero.DefTouch);
        Set(PName.DefRanged, hero.DefRange);
        Set(PName.MaxHp, hero.MaxHp);
        Set(PName.Damage, hero.Attack);
        Set(PName.MoveSpeed, hero.MoveSpeed);
        Set(PName.TurnSpeed, hero.TurnSpeed);
        Set(PName.Critical, hero.Critical);
        Set(PName.CriticalMultiplier, hero.CriticalMultiplier);
        Set(PName.Dodge, hero.Dodge);
        Set(PName.PotionLifeRecover, KTableUtil.BattleConfig.PotionHpRecoverBase);
        Set(PName.DamageReduceAll, hero.DamageReduceScale);
        Set(PName.DamageReduceMelee, hero.DamageReduceTouchScale);
        Set(PName.DamageReduceRanged, hero.DamageReduceRangeScale);
        Set(PName.DamageReduceStaticScale, hero.DamageReduceStaticScale);
    }

    private void Apply(PBase stat, IReadOnlyDictionary<HeroPropertyType, float> sums)
    {
        // The kind of the stat picks the matching getter and setter; the result replaces the value
        // it was computed from.
        if (stat is PInt whole)
            Set(whole, whole.ApplyEquipment(sums, GetInt(whole)));
        else if (stat is PFloat real)
            Set(real, real.ApplyEquipment(sums, GetFloat(real)));
    }

    /// <summary>Soup and level-ups heal a number and a share of the health that the hero has by now.</summary>
    private void AddShareOfHealth(float levelUpShare)
    {
        var health = GetInt(PName.MaxHp);
        // Holds only these two sums, because both stats have already been through Apply once and
        // the items' sums must not be handed to them again. With 1000 health, a level-up share of
        // 0.05 adds 50.
        var healing = new Dictionary<HeroPropertyType, float>
        {
            [HeroPropertyType.POTION_HP_RECOVER] = KTableUtil.BattleConfig.PotionHpRecoverPctMaxhp * health,
            [HeroPropertyType.LVUP_HP_RECOVER] = levelUpShare * health,
        };
        Apply(PName.PotionLifeRecover, healing);
        Apply(PName.LvUpLifeRecover, healing);
    }

    /// <summary>Health that is lost more slowly is worth more. A share of 1 would be worth everything.</summary>
    private static float Spared(float share, float health) => share * health / MathF.Max(1 - share, LeastLoss);

    /// <summary>
    /// Every part counts as a whole number, so that a small gain never hides in the rounding of another.
    /// </summary>
    private int CalcPower(float criticalOfHero)
    {
        var health = (float)GetInt(PName.MaxHp);
        var attack = GetFloat(PName.Damage) * 4;
        var critical = GetFloat(PName.Critical);
        // A third of the speed bonus is treated like a share of damage avoided: 0.3 becomes 0.1,
        // which is worth 111 at 1000 health.
        var speed = GetFloat(PName.MoveSpeedPct) / 3;
        var reduced = GetFloat(PName.DamageReduceAll);
        var ranged = GetFloat(PName.DamageReduceRanged);
        var melee = GetFloat(PName.DamageReduceMelee);
        var dodge = GetFloat(PName.Dodge);
        var soup = GetFloat(PName.PotionLifeRecover);
        var levelUp = GetFloat(PName.LvUpLifeRecover);
        var additions = GetFloat(PName.DamageToMeleeAddition) + GetFloat(PName.DamageToRangeAddition)
            + GetFloat(PName.DamageToBossAddition) + GetFloat(PName.DamageToNotBossAddition);
        var scales = GetFloat(PName.DamageToMeleeScale) + GetFloat(PName.DamageToRangeScale)
            + GetFloat(PName.DamageToBossScale) + GetFloat(PName.DamageToNotBossScale);

        // Critical hits count twice, once with the multiplier from the hero's row and once with
        // the one that the items have changed. With Damage 100 attack is 400, so a chance of 0.1
        // and a multiplier of 2 in both places give 80 + 80. Each cast cuts off the fraction of
        // its own part before the sum.
        return (int)health
            + (int)attack
            + (int)(attack * critical * criticalOfHero)
            + (int)Spared(speed, health)
            + (int)(attack * critical * GetFloat(PName.CriticalMultiplier))
            + (int)Spared(reduced, health)
            + (int)Spared((ranged + melee) / 2, health)
            + (GetInt(PName.DefAll) * 4)
            + ((GetInt(PName.DefMelee) + GetInt(PName.DefRanged)) * 2)
            + (int)soup
            + (int)levelUp
            + (int)Spared(dodge, health)
            + (int)(attack * GetFloat(PName.AttackSpeedPct))
            + (int)(additions * 2)
            + (int)(scales * 0.5 * GetFloat(PName.Damage))
            + (int)(GetFloat(PName.BattleRecoverScale) * (levelUp + soup));
    }
}
