/*
 * Casts areas in two ways. FixedPositionAOEAttack answers each blow with one projectile on the
 * ground: at the target, at the blow's own point or under its owner. ContinueAoeAttack leaves the
 * casting to its base and only decides when to stop: at a later moment of the action, or once the
 * target is gone.
 */
using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>Lays an area on the ground with every blow.</summary>
[ClassName(ClassTag.ATTACK)]
public record CfgFixedPositionAOEAttack : CfgCastingAttack
{
    public CfgAOE Aoe { get; init; } = new();

    public override IProjectileCfg ProjectileConfig => Aoe;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new FixedPositionAOEAttack(this));
}

/// <summary>The same without an action of its own.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgAOEDamage : CfgFixedPositionAOEAttack
{
    public CfgAOEDamage() => AttackAnim = "";
}

public sealed class FixedPositionAOEAttack(CfgFixedPositionAOEAttack config) : CastingAttack
{
    public override CfgCastingAttack CastingConfig => config;

    protected override void Hit(int index, int point)
    {
        // TARGET with nobody to aim at falls through to the last arm, so the area then lies under
        // the owner.
        var place = config.SpawnPosition switch
        {
            CfgCastingAttack.SpawnPlace.TARGET when TargetObject is { } enemy => enemy.Position,
            CfgCastingAttack.SpawnPlace.ATK_POINT => GetSpawnPosition(point),
            _ => Owner.Position,
        };
        place.Y = 0;
        // Start and target are one place and give no direction between them, so a fixed one is
        // passed.
        CastProjectile(0, place, place, Vector3.UnitZ, lineCount: 1, bulletCount: 1);
        PlayCastEffect(point);
    }
}

/// <summary>A beam or a stream that lasts from one moment of its action to the next.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgContinueAoeAttack : CfgFixedCasting
{
    public CfgAOE Aoe { get; init; } = new();

    public override IProjectileCfg ProjectileConfig => Aoe;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new ContinueAoeAttack(this));
}

public sealed class ContinueAoeAttack(CfgContinueAoeAttack config) : FixedCastingAttack(config)
{
    public override void ActionTimelineTrigger(int index, TriggerType type, int param)
    {
        // Moment 0 goes on to the base; a moment with another number ends the attack, whatever its
        // type.
        if (index == 0)
            base.ActionTimelineTrigger(index, type, param);
        else
            Active = false;
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        if (TargetObject == null)
            Active = false;
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        // Sent on every deactivation, whether a later moment or the loss of the target caused it.
        Send(BattleEvents.OnAttackEnd.Create(Owner));
    }
}
