/*
 * Turns a strength, given as a number or read from a source as PName.Damage, into a Damage of the
 * configured kind, and then applies Scale to it.
 */
using Varrowmede.Ability;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Battle.Projectiles;

/// <summary>A share of somebody's strength as damage.</summary>
public record CfgDamage
{
    public float Scale { get; init; } = 1;

    public DamageType DamageType { get; init; }

    public DamageCalType DamageCalc { get; init; } = DamageCalType.REGULAR;

    public DamageTextType DamageTextType { get; init; }

    public Damage Create(BattleProperty source) => Create(source.GetFloat(PName.Damage));

    public Damage Create(float value) => new Damage(DamageType, DamageCalc, value, DamageTextType).Scale(Scale);
}
