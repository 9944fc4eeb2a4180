using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Pools;
using Varrowmede.Runtime.Events;
using Varrowmede.Util.Expressions;

namespace Varrowmede.Ability.Passives;

/// <summary>Lays a state on its owner whenever something happens to him.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgTriggeredContinueEffect : TriggeredConfig
{
    public EffectTrigger Trigger { get; init; }

    public int SkillId { get; init; }

    /// <summary>Shown at the hero's feet where it happens as a room begins.</summary>
    public string Effect { get; init; } = "";

    protected override TriggeredEffect CreateEffect() => new TriggeredContinueEffect(this);
}

public sealed class TriggeredContinueEffect(CfgTriggeredContinueEffect config) : TriggeredEffect
{
    public override EffectTrigger Trigger => config.Trigger;

    protected internal override void OnTrigger(KGameEvent? happened)
    {
        ContinueEffectRunner.Add(config.SkillId, Owner, Owner.Property);
        if (happened is BattleEvents.OnPlayerCanShoot start && config.Effect != "")
            start.initEffects.Add(config.Effect);
    }
}

/// <summary>Lays a state on the nearest enemies instead.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgTriggeredContinueEffectForEnemy : TriggeredConfig
{
    public EffectTrigger Trigger { get; init; }

    public int SkillId { get; init; }

    public int EnemyCount { get; init; } = 1;

    protected override TriggeredEffect CreateEffect() => new TriggeredContinueEffectForEnemy(this);
}

public sealed class TriggeredContinueEffectForEnemy(CfgTriggeredContinueEffectForEnemy config) : TriggeredEffect
{
    public override EffectTrigger Trigger => config.Trigger;

    protected internal override void OnTrigger(KGameEvent? happened)
    {
        using var lists = AutoReleaseListPool<Creature>.Create();
        var targets = lists.GetList();
        Owner.Battle.FindNearbyEnemies(Owner, config.EnemyCount, targets);
        foreach (var target in targets)
            ContinueEffectRunner.Add(config.SkillId, target, Owner.Property);
    }
}

/// <summary>Each dodge gives its owner a jacket.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgDodgeAddJacket : TriggeredConfig
{
    public float JacketPctOfLife { get; init; }

    /// <summary>Added to his chance to dodge, or whoever never does would gain nothing.</summary>
    public float Dodge { get; init; }

    protected override TriggeredEffect CreateEffect() => new DodgeAddJacketEffect(this);
}

public sealed class DodgeAddJacketEffect(CfgDodgeAddJacket config) : TriggeredEffect
{
    public override EffectTrigger Trigger => EffectTrigger.DODGE;

    protected internal override void OnTrigger(KGameEvent? happened) => Owner.Life?.AddJacketByMaxHp(config.JacketPctOfLife);

    protected internal override void OnAdd() =>
        PropertyAdjHelper.AdjustProperty(PropertyAdjType.BUFF_DODGE, config.Dodge, Owner, add: true);
}

/// <summary>Changes somebody's numbers as long as he carries harmful states.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgPropertyEffectByDebuff : TriggeredConfig
{
    public OneProperty[] Properties { get; init; } = [];

    /// <summary>It is the enemies' states that count, and their numbers that change.</summary>
    public bool AffectEnemy { get; init; }

    protected override TriggeredEffect CreateEffect() => new PropertyEffectByDebuff(this);
}

public sealed class PropertyEffectByDebuff(CfgPropertyEffectByDebuff config) : TriggeredEffect
{
    private readonly HashSet<int> changed = [];

    public override EffectTrigger Trigger => config.AffectEnemy ? EffectTrigger.ENEMY_DEBUFF : EffectTrigger.DEBUFF;

    protected internal override void OnTrigger(KGameEvent? happened)
    {
        if (happened is not BattleEvents.OnDebuffChanged { owner: var bearer, current: var states })
            return;

        if (states != DebuffType.NULL && changed.Add(bearer.BattleObjectId))
            PropertyAdjHelper.ApplyAdjustmentTo(config.Properties, bearer);
        else if (states == DebuffType.NULL && changed.Remove(bearer.BattleObjectId))
            PropertyAdjHelper.RemoveAdjustmentFrom(config.Properties, bearer);
    }
}

/// <summary>Changes a number of its owner by a formula of his health.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgPropertyEffectByLife : TriggeredConfig
{
    /// <summary>It may use <c>hp_total</c>, all the health that he can have, and <c>hp_loss</c>, what he lacks of it.</summary>
    public Expression Formula { get; init; } = new();

    public PropertyAdjType AdjType { get; init; }

    protected override TriggeredEffect CreateEffect() => new PropertyEffectByLife(AdjType, Formula);
}

public sealed class PropertyEffectByLife(PropertyAdjType adjType, Expression expression) : TriggeredEffect
{
    private float fValue;

    public override EffectTrigger Trigger => EffectTrigger.LIEF_CHANGED;

    protected internal override void OnTrigger(KGameEvent? happened)
    {
        if (Owner.Life is not { } life)
            return;

        expression.Set("hp_total", life.MaxHp);
        expression.Set("hp_loss", life.MaxHp - life.CurrentHp);
        PropertyAdjHelper.AdjustProperty(adjType, fValue, Owner, add: false);
        fValue = (float)expression.Value;
        PropertyAdjHelper.AdjustProperty(adjType, fValue, Owner, add: true);
    }

    protected internal override void OnAdd()
    {
        OnTrigger(null);
        Owner.Listen<BattleEvents.OnHpReset>(reset =>
        {
            if (reset.target == Owner.Life)
                OnTrigger(reset);
        });
    }
}
