using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>Aims for a while, holds still, and only then shoots.</summary>
public record CfgControllableAttack : CfgFixedCasting
{
    /// <summary>Seconds in which it follows its target.</summary>
    public float AimTime { get; init; } = -1;

    /// <summary>Seconds in which the aim stands: time to step aside.</summary>
    public float AimWaitTime { get; init; }

    /// <summary>Seconds that it rests after the shot.</summary>
    public float AtkTime { get; init; } = -1;

    public CfgBullet Bullet { get; init; } = new();

    /// <summary>In place of a shot.</summary>
    public CfgAOE? Aoe { get; init; }

    public override IProjectileCfg ProjectileConfig => Aoe == null ? Bullet : Aoe;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new ControllableFixedCastingAttack(this));
}

public class ControllableFixedCastingAttack(CfgControllableAttack config) : FixedCastingAttack(config)
{
    private int holding;
    private bool isFrozen;

    public override bool HasPendingAttack => base.HasPendingAttack || holding > 0;

    public bool IsAiming => State == AttackState.AIM && holding > 0;

    protected override void OnActive()
    {
        (holding, isFrozen) = (0, false);
        base.OnActive();
    }

    protected override void OnAttackTriggerFired(int index, int point)
    {
        if (config.AimTime <= 0 || holding > 0)
        {
            Shoot(index, point);
            return;
        }

        holding++;
        DelayInvoke(config.AimTime, Freeze);

        void Freeze()
        {
            isFrozen = true;
            DelayInvoke(config.AimWaitTime, ShootAndRest);
        }

        void ShootAndRest()
        {
            Shoot(index, point);
            isFrozen = false;
            DelayInvoke(config.AtkTime, () => holding--);
        }
    }

    protected override void TurnToTarget(int point)
    {
        if (!isFrozen)
            base.TurnToTarget(point);
    }

    protected override Vector3 GetCastForward(int point, out Vector3 aim)
    {
        var direction = base.GetCastForward(point, out aim);
        return config.AimWaitTime > 0 ? Owner.Forward : direction;
    }

    private void Shoot(int index, int point) => base.OnAttackTriggerFired(index, point);
}
