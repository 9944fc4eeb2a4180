using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>
/// Opens an area at a part of the attacker that hurts whoever comes into it, from one blow to the next. Until then the
/// ground shows it.
/// </summary>
[ClassName(ClassTag.ATTACK)]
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

/// <summary>An area that somebody carries along for a while, and that touches others for one of his abilities.</summary>
internal sealed class ExtraArea(AbilityBase listener)
{
    private ProjectileView? view;

    public ColliderBridge? Trigger => view?.Trigger;

    /// <param name="place">Where it begins; from then on it goes and turns with its owner.</param>
    public void Open(string effect, float radius, Vector3 place)
    {
        Close();
        var owner = listener.Owner;
        view = ProjectileView.Create(owner.Battle, effect, radius);
        view.Node.SetParent(owner.View.RotateRoot);
        view.Node.WorldPosition = place with { Y = 0 };
        BattleField.SetupProjectile(view.Node, owner.Camp);
        view.Trigger.Collider.Enabled = true; // the shot that had this view before has switched it off
        owner.AddColliderListener(listener, view.Trigger);
    }

    public void Close()
    {
        if (view == null)
            return;

        listener.Owner.RemoveColliderListener(listener, view.Trigger);
        listener.Owner.Battle.Pool.Recycle(view.Node);
        view = null;
    }
}

public sealed class ExtralColliderAttack : Attack
{
    private readonly CfgExtralColliderAttack config;
    private readonly HashSet<Creature> victims = [];
    private readonly ExtraArea area;

    public ExtralColliderAttack(CfgExtralColliderAttack config)
    {
        this.config = config;
        area = new ExtraArea(this);
    }

    public override AttackConfigBase Config => config;

    protected override void HitStart()
    {
        base.HitStart();
        if (Timeline != null)
            Warn(Effect.WarnDisc(config.Radius, Timeline.SecondsToBlow)
                .To(Owner, EffectRootType.SKIN, EffectPositionType.FEET)
                .To(Owner.GetAttackPoint(config.AttackAnim, 1, Owner.Position) with { Y = 0 }));
    }

    protected override void Hit(int index, int point)
    {
        if (area.Trigger == null)
            area.Open(config.Trigger, config.Radius, Owner.GetAttackPoint(config.AttackAnim, point, Owner.Position));
        else
            Close();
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
        if (bridge != area.Trigger || BattleObject.Of(other) is not Creature victim || !victims.Add(victim))
            return;

        var direction = ((victim.Position - bridge.Node.WorldPosition) with { Y = 0 }).Normalized();
        var damage = Damage.Direct(DamageType.RANGED, Owner.Property!.GetFloat(PName.Damage)).Scale(config.Scale);
        victim.Life?.Hurt(Owner, damage, direction);
        victim.Knockback(config.KnockbackTime, config.KnockbackDistance, config.KnockbackTime, direction);
    }

    protected override void TriggerExit(ColliderBridge bridge, Collider other)
    {
        if (bridge == area.Trigger && BattleObject.Of(other) is Creature victim)
            victims.Remove(victim);
    }

    private void Close()
    {
        area.Close();
        victims.Clear();
    }
}
