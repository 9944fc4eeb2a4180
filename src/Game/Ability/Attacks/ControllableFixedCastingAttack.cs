using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>Aims for a while, holds still, and only then shoots.</summary>
[ClassName(ClassTag.ATTACK)]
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
    private readonly HashSet<int> aimed = [];
    private int holding;
    private int frozen;

    public override bool HasPendingAttack => base.HasPendingAttack || holding > 0;

    public override bool IsAiming => base.IsAiming && holding > 0;

    protected override void OnActive()
    {
        (holding, frozen) = (0, 0);
        aimed.Clear();
        base.OnActive();
    }

    /// <summary>Every place of the action takes aim once; what else it shoots from there follows at once.</summary>
    protected override void OnAttackTriggerFired(int index, int point)
    {
        holding++;
        if (config.AimTime > 0 && aimed.Add(point))
            DelayInvoke(config.AimTime, Freeze);
        else
            ShootAndRest();

        void Freeze()
        {
            frozen++;
            DelayInvoke(config.AimWaitTime, ShootFrozen);
        }

        void ShootFrozen()
        {
            ShootAndRest();
            frozen--;
        }

        void ShootAndRest()
        {
            Shoot(index, point);
            DelayInvoke(config.AtkTime, () => holding--);
        }
    }

    protected override void TurnToTarget(int point)
    {
        if (frozen == 0)
            base.TurnToTarget(point);
    }

    protected override Vector3 GetCastForward(int point, out Vector3 aim)
    {
        var direction = base.GetCastForward(point, out aim);
        return config.AimWaitTime > 0 ? Owner.Forward : direction;
    }

    private void Shoot(int index, int point) => base.OnAttackTriggerFired(index, point);
}
