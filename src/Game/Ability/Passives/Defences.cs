using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;

namespace Varrowmede.Ability.Passives;

/// <summary>Every monster that is sent home heals the owner a little.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgBloodThirsty : SkillConfig
{
    /// <summary>The share of all his health.</summary>
    public float RecoverHpPercentage { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        var ability = owner.GetOrAddAbility<BloodThirsty>();
        ability.RecoverHpPercentage += RecoverHpPercentage;
        return ability.With(this);
    }
}

public sealed class BloodThirsty : OnDeathSkill<CfgBloodThirsty>
{
    /// <summary>That of all such skills together.</summary>
    public float RecoverHpPercentage { get; set; }

    protected override void OnEnemyDeath(Creature fallen)
    {
        if (Owner.Life is { } life)
            life.Heal((int)MathF.Ceiling(RecoverHpPercentage * life.MaxHp));
    }
}

/// <summary>Hits from behind count less.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgReduceDamageFromBack : SkillConfig
{
    public float Scale { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<ReduceDamageFromBack>().With(this);
}

public sealed class ReduceDamageFromBack : Passive<CfgReduceDamageFromBack>
{
    protected override void Awake()
    {
        // a shot that bounces may hit from the front next time
        ListenOwn<BattleEvents.TryGetDamageDirectReduce>(hit =>
            hit.damage.Scale(this, Vector3.Dot(hit.direction, Owner.Forward) > 0 ? Config.Scale : 1));
    }
}

/// <summary>Whoever hurts the owner is hurt too.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgReturnDamage : SkillConfig
{
    /// <summary>Times the health that the owner lost.</summary>
    public float DamagePct { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<ReturnDamage>().With(this);
}

public sealed class ReturnDamage : Passive<CfgReturnDamage>
{
    protected override void Awake() => ListenOwn<BattleEvents.DamageHappen>(OnHurt);

    private void OnHurt(BattleEvents.DamageHappen hit)
    {
        // two who both give back would never come to an end
        if (hit.tag.HasFlag(DamageTag.RETURNED)
            || hit.damage is { IsHitBlocked: true } or { IsHeadshot: true } or { HpChange: >= 0 }
            || Battle.GetCreatureById(hit.bp.OwnerBattleObjectId)?.Life is not { } attacker)
            return;

        var damage = Damage.Direct(DamageType.RANGED, Config.DamagePct * -hit.damage.HpChange);
        damage.Tag = DamageTag.RETURNED;
        attacker.Hurt(Owner, damage, Vector3.Zero);
    }
}

/// <summary>Fire, poison and the like do nothing to the owner.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgImmuneDamageFromDebuff : SkillConfig
{
    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<ImmuneDamageFromDebuff>(owner);
}

public sealed class ImmuneDamageFromDebuff : AbilityBase
{
    protected override void Awake() => ListenOwn<BattleEvents.ProcessDamage>(
        hit =>
        {
            if (hit.DamageTag.HasFlag(DamageTag.FROM_DEBUFF))
                hit.processes.Add(DamageProcess.INVINCIBILITY | DamageProcess.HIDE_PROMPT);
        },
        DamageProcessPriority.WHATEVER);
}

/// <summary>The owner is safe for longer after something.</summary>
public abstract record CfgLongerImmunity : SkillConfig
{
    /// <summary>Seconds at least.</summary>
    public float Time { get; init; } = 1;

    public string Effect { get; init; } = "";
}

/// <typeparam name="TQuestion">Asks for how long, when it has happened.</typeparam>
public abstract class LongerImmunity<TQuestion> : Passive<CfgLongerImmunity>
    where TQuestion : BattleEvents.ImmunityQuestion<TQuestion>, new()
{
    protected override void Awake() => ListenOwn<TQuestion>(window =>
    {
        if (window.time < Config.Time)
            (window.time, window.effect) = (Config.Time, Config.Effect);
    });
}

/// <summary>After a hit the owner is safe for longer.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgImmueTimeChanger : CfgLongerImmunity
{
    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<ImmueTimeChanger>().With(this);
}

public sealed class ImmueTimeChanger : LongerImmunity<BattleEvents.TryGetImmueTimeLength>;

/// <summary>After a dash the owner is safe for longer.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgChargeImmueTimeChanger : CfgLongerImmunity
{
    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<ChargeImmueTimeChanger>().With(this);
}

public sealed class ChargeImmueTimeChanger : LongerImmunity<BattleEvents.TryGetChargeImmueTimeLength>;

/// <summary>Passes through some of what stops others.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgIgnoreObstacle : SkillConfig
{
    public Obstacles Obstacle { get; init; } = Obstacles.WATER;

    public override AbilityBase? Build(BattleObject owner)
    {
        var ability = owner.GetOrAddAbility<IgnoreObstacle>();
        ability.Ignore(Obstacle);
        return ability;
    }
}

public sealed class IgnoreObstacle : AbilityBase
{
    private Obstacles obstacle;

    public void Ignore(Obstacles more)
    {
        obstacle |= more;
        UpdateCollision();
    }

    protected override void Start()
    {
        // every room has obstacles of its own
        Listen<BattleEvents.OnPlayerCanShoot>(_ => UpdateCollision());
    }

    private void UpdateCollision()
    {
        if (Owner.View.Body is { } body)
            Battle.SetupObstacleIgnore(body, Owner.Property!.MoveType, obstacle);
    }
}

/// <summary>Crates sometimes hold soup besides.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgBattlefieldScavenging : SkillConfig
{
    public float Rate { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.GetOrAddAbility<BattlefieldScavenging>().With(this);
}

/// <summary>The battle asks it when a crate breaks.</summary>
public sealed class BattlefieldScavenging : Passive<CfgBattlefieldScavenging>
{
    public float GetRate() => Config.Rate;
}
