/*
 * Hurts and marks the enemies that its owner touches. AreaAttack decides who is touched and calls
 * DoHurt, no oftener for one victim than Interval allows; the configuration gives the strength,
 * the state and the effect on the owner's body.
 */
using System.Numerics;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Controllers;

/// <summary>Hurts whoever touches its owner.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgPlayerNearbyAttack : SkillConfig
{
    /// <summary>
    /// Share of the owner's Damage: 0.5 of 40 makes 20. At 0 the touch deals no damage.
    /// </summary>
    public float Scale { get; init; }

    public string Fx { get; init; } = "";

    /// <summary>Seconds between two hits of one enemy; by default each touch hurts once.</summary>
    public float AoeAtkInterval { get; init; } = float.MaxValue;

    /// <summary>A state for everybody who is hit; 0: none.</summary>
    public int AoeDebuff { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new PlayerNearbyAttack(this));
}

public sealed class PlayerNearbyAttack(CfgPlayerNearbyAttack config) : AreaAttack
{
    protected override float Interval => config.AoeAtkInterval;

    protected override void Start()
    {
        base.Start();
        Effect.LoadFx(config.Fx).To(Owner, EffectRootType.ANCHOR, EffectPositionType.BODY);
    }

    protected override void DoHurt(Life victim)
    {
        if (config.Scale > 0)
        {
            var damage = Damage.Direct(DamageType.MELEE, Owner.Property!.GetFloat(PName.Damage) * config.Scale);
            Hurt(victim, damage, victim.Owner.Position, Vector3.Zero);
        }

        // Stands outside the check above, so that a Scale of 0 still gives the state.
        ContinueEffectRunner.Add(config.AoeDebuff, victim.Owner, Owner.Property);
    }
}
