using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Attacks;

/// <summary>An attack with damage of its own, which may come several times.</summary>
public abstract record CfgAttackWithDamage : AttackConfigBase
{
    public DamageType DamageType { get; init; }

    public DamageCalType DamageCalc { get; init; } = DamageCalType.REGULAR;

    public DamageTextType DamageTextType { get; init; }

    public float MultiAttackInterval { get; init; } = 0.05f;

    public float MultiAttackChance { get; init; } = 1;

    /// <summary>How much weaker each is for every one more.</summary>
    public float DmgDampingMultiAttack { get; init; }

    public int MultiAttackTimes { get; init; }

    public Damage CreateDamage(BattleProperty source) =>
        new(DamageType, DamageCalc, source.GetFloat(PName.Damage), DamageTextType) { Weapon = source.Weapon };
}

/// <summary>How an attack comes again.</summary>
/// <param name="Damping">How much weaker it is for every one more.</param>
public readonly record struct Repetition(float Chance, int Times, float Interval, float Damping)
{
    public static Repetition Of(CfgAttackWithDamage config) => new(
        config.MultiAttackChance, config.MultiAttackTimes, config.MultiAttackInterval, config.DmgDampingMultiAttack);
}

/// <summary>An attack that skills can let come again.</summary>
public interface IRepeatingAttack
{
    Repetition Repetition { get; set; }

    /// <summary>False for an attack that such skills leave as it is.</summary>
    bool CanRepeatMore => true;
}
