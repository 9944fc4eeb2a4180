/*
 * Turns a hit or a heal into numbers that go into the caller's result object. Hurt first lets the
 * flags block the hit or make it a head shot. Otherwise the damage passes through Strike,
 * TryCritical if the flags ask for it, and SpareTheWeak, and ends as a negative whole number. The
 * flags are read as they stand, so whoever wants to change them must do so before the call. Dodges
 * and critical blows are drawn by chance, so equal input may give different results.
 */
using Varrowmede.Ability;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Util;

namespace Varrowmede.Battle.Entity;

/// <summary>Reckons what a hit or a heal does to somebody's health. It changes nobody.</summary>
public static class HPChangeProcesser
{
    /// <summary>
    /// Can be negated without overflow, which int.MinValue cannot.
    /// </summary>
    private const int AllHealth = -int.MaxValue;

    public static void Hurt(
        BattleProperty source, BattleObject victim, Damage damage, DamageProcessWrapper process, HPChangeProcessResult result)
    {
        result.Reset();
        result.HidePrompt = process.Contain(DamageProcess.HIDE_PROMPT);
        // Comes before the head shot, so a blocked one does nothing either: HpChange stays 0.
        if (IsBlocked(victim, process, result))
            return;

        if (process.Contain(DamageProcess.HEAD_SHOT))
        {
            result.IsHeadshot = true;
            // Passes by defences, luck and the cap of SpareTheWeak. As this number says nothing of
            // the victim, the health that was there is noted separately.
            result.HpChange = AllHealth;
            result.HeadshotCriticalHpChange = -victim.Life!.CurrentHp;
            return;
        }

        var v = Strike(source, victim, damage, process.Contain(DamageProcess.REDUCE));
        if (process.Contain(DamageProcess.CRITICAL))
            v = TryCritical(source, victim, v, process.Contain(DamageProcess.CRITICALCERTAINLY), result);
        // Comes after the critical blow so that the cap holds for it too. HeadshotCriticalHpChange
        // keeps the weight from before the cap.
        v = SpareTheWeak(victim, v);
        result.DamageTextType = damage.DmgTextType;
        // A hit that gets this far costs at least 1: whether defences leave 0.3 or -12, the change
        // is -1.
        result.HpChange = -Math.Max(1, (int)MathF.Round(v));
    }

    public static void Heal(BattleProperty target, float amount, HPChangeProcessResult result)
    {
        result.Reset();
        // Rounded down: a scale of 0.25 turns 10 into 12.5, which heals 12.
        result.HpChange = (int)MathF.Floor((1 + target.GetFloat(PName.BattleRecoverScale)) * amount);
    }

    /// <summary>
    /// The first flag that applies wins, so a result carries one reason at most. GM counts only
    /// together with DODGE, and then no number is drawn.
    /// </summary>
    private static bool IsBlocked(BattleObject victim, DamageProcessWrapper process, HPChangeProcessResult result)
    {
        if (process.Contain(DamageProcess.INVINCIBILITY))
            result.IsInvincibility = true;
        else if (process.Contain(DamageProcess.ABSORT))
            result.IsAbsorb = true;
        else if (process.Contain(DamageProcess.DODGE))
            result.IsDodge = process.Contain(DamageProcess.GM) || GameUtils.RangeE0I1() <= victim.Property!.GetFloat(PName.Dodge);

        return result.IsHitBlocked;
    }

    /// <summary>The blow before luck has a say. Sums come first, then shares, each in its order.</summary>
    private static float Strike(BattleProperty source, BattleObject victim, Damage damage, bool reduce)
    {
        var v = damage.Value;
        // Weapon id 0 skips the close and ranged scales, but SkillAttackScale below still counts.
        var weapon = damage.Weapon ?? source.Weapon;
        var monster = (victim.Property as MonsterProperty)?.ConfigEntry;
        if (weapon.Id != 0)
            v *= source.GetFloat(weapon.Type == WeaponType.MELEE
                ? PropertyAdjType.DAMAGE_SCALE_CLOSE : PropertyAdjType.DAMAGE_SCALE_RANGED);
        if (monster != null)
        {
            // Added before the defences, which therefore cut into it; the shares further down
            // multiply what is left.
            v += source.GetFloat(monster.IsBoss ? PName.DamageToBossAddition : PName.DamageToNotBossAddition)
                + source.GetFloat(monster.IsMelee ? PName.DamageToMeleeAddition : PName.DamageToRangeAddition);
        }

        if (reduce)
            v = Reduce(victim, v, damage.DmgType == DamageType.MELEE);
        if (monster != null)
        {
            v *= 1 + source.GetFloat(monster.IsBoss ? PName.DamageToBossScale : PName.DamageToNotBossScale);
            v *= 1 + source.GetFloat(monster.IsMelee ? PName.DamageToMeleeScale : PName.DamageToRangeScale);
        }

        if (damage.CalType != DamageCalType.DIRECT)
            v *= weapon.SkillAttackScale;
        return v * damage.ScaleValue;
    }

    private static float Reduce(BattleObject victim, float v, bool isMelee)
    {
        var stats = victim.Property!;
        var defence = stats.GetInt(isMelee ? PName.DefMelee : PName.DefRanged);
        var reduction = stats.GetFloat(isMelee ? PName.DamageReduceMelee : PName.DamageReduceRanged);
        // With 100 damage, defences of 15 and 5 and a reduction of 0.25 this is 0.75 * 80 = 60,
        // before the last two shares. Strong defences can push it below 0; Hurt lifts the final
        // loss to 1.
        return (1 - reduction) * (v - defence - stats.GetInt(PName.DefAll))
            * (1 - stats.GetFloat(PName.DamageReduceAll)) * (1 - victim.StaticDamageReduce);
    }

    private static float TryCritical(
        BattleProperty source, BattleObject victim, float v, bool certainly, HPChangeProcessResult result)
    {
        var chance = source.GetFloat(PName.Critical) - victim.Property!.GetFloat(PropertyAdjType.TOUGHNESS);
        // drawn in any case, so that a certain one does not shift the luck of those after it
        if (GameUtils.RangeE0I1() > chance && !certainly)
            return Math.Max(v, 1);

        // 40 with a multiplier of 0.5 becomes 60. A negative multiplier cannot make the blow
        // weaker than it was.
        v = Math.Max(Math.Max(v * (1 + source.GetFloat(PName.CriticalMultiplier)), v), 1);
        result.IsCritical = true;
        result.HeadshotCriticalHpChange = -(int)v;
        return v;
    }

    /// <summary>No single hit may end a hero who has little health left.</summary>
    private static float SpareTheWeak(BattleObject victim, float v)
    {
        if (!victim.IsPlayer)
            return v;

        var config = KTableUtil.BattleConfig;
        var health = victim.Life!.CurrentHpPercentage;
        // Both ends of the range count. The cap is a share of full health, not of what is left: a
        // ratio of 0.2 and 500 MaxHp let at most 100 through.
        return health >= config.InjuryReduceHpMinRatio && health <= config.InjuryReduceHpMaxRatio
            ? Math.Min(v, config.InjuryReduceMonsterAttackRatio * victim.Property!.GetInt(PName.MaxHp))
            : v;
    }
}
