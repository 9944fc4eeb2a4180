using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Opens an area at a part of the attacker that hurts whoever comes into it, from one blow to the next.</summary>
public sealed record CfgExtralColliderAttack : CfgAttackWithDamage
{
    public float Scale { get; init; } = 1;

    public float Radius { get; init; } = 0.5f;

    public float KnockbackDistance { get; init; } = 0.5f;

    public float KnockbackTime { get; init; } = 0.1f;

    /// <summary>The effect that shows the area.</summary>
    public string Trigger { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new ExtralColliderAttack(this));
}

public sealed class ExtralColliderAttack(CfgExtralColliderAttack config) : Attack
{
    private readonly HashSet<Creature> victims = [];
    private ProjectileView? area;
    private int place;

    public override AttackConfigBase Config => config;

    protected override void Hit(int index, int point)
    {
        if (area == null)
            Open(point);
        else
            Close();
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        Follow();
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        Close();
    }

    protected internal override void DestroyAbility()
    {
        Close();
        base.DestroyAbility();
    }

    protected override void TriggerEnter(ColliderBridge bridge, Collider other)
    {
        if (area == null || bridge != area.Trigger || BattleObject.Of(other) is not Creature victim || !victims.Add(victim))
            return;

        var direction = ((victim.Position - area.Node.Position) with { Y = 0 }).Normalized();
        var damage = Damage.Direct(DamageType.RANGED, Owner.Property!.GetFloat(PName.Damage)).Scale(config.Scale);
        victim.Life?.Hurt(Owner, damage, direction);
        victim.Knockback(config.KnockbackTime, config.KnockbackDistance, config.KnockbackTime, direction);
    }

    protected override void TriggerExit(ColliderBridge bridge, Collider other)
    {
        if (bridge == area?.Trigger && BattleObject.Of(other) is Creature victim)
            victims.Remove(victim);
    }

    private void Open(int point)
    {
        place = point;
        area = ProjectileView.Create(Battle, config.Trigger, config.Radius);
        BattleScene.SetupProjectile(area.Node, Owner.Camp);
        Owner.AddColliderListener(this, area.Trigger);
        Follow();
    }

    private void Follow()
    {
        if (area != null)
            area.Node.Position = Owner.GetAttackPoint(config.AttackAnim, place, Owner.Position) with { Y = 0 };
    }

    private void Close()
    {
        if (area == null)
            return;

        Owner.RemoveColliderListener(this, area.Trigger);
        Battle.Pool.Recycle(area.Node);
        area = null;
        victims.Clear();
    }
}
