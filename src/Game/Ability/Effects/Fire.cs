/*
 * Runs damage over time, and fires that a passive can strengthen and spread. The runner calls
 * OnSchedule at each Interval; it builds damage from the source's numbers, lets OnCreateDamage
 * change it and hurts the owner. A Fire being laid on sends WillAddFire; the FireEnhance of the
 * same source answers with its config and remembers the fire as its spark. Later its BattleUpdate
 * lays that spark on enemies near burning ones.
 */
using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Ability.Effects;

/// <summary>Hurts at intervals.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public record CfgIntervalHarmSelfBuff : StateConfig
{
    public CfgIntervalDamage Damage { get; init; } = new();

    /// <summary>So long nobody gets it again.</summary>
    public float Cd { get; init; }

    public override ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<ContinueEffectDot>(target, source, this);
}

public class ContinueEffectDot : HarmfulState<CfgIntervalHarmSelfBuff>
{
    public override float Interval => Config.Damage.Interval;

    public override float Duration => Lasting(Config.Damage.Time);

    public override float Cooldown => Math.Max(0, Config.Cd);

    protected internal override void OnSchedule(ContinueEffectRunner runner)
    {
        // Without a source there are no numbers to build damage from, so the tick passes without
        // harm.
        if (SourceProperty == null)
            return;

        var damage = Config.Damage.Create(SourceProperty);
        OnCreateDamage(damage);
        runner.Owner.Life?.Hurt(SourceProperty, damage, Vector3.Zero);
    }

    protected virtual void OnCreateDamage(Damage damage) { }
}

/// <summary>Sets somebody on fire.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgFire : CfgIntervalHarmSelfBuff
{
    public override ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<Fire>(target, source, this);
}

public sealed class Fire : ContinueEffectDot
{
    private CfgFireEnhance? enhance;

    public override DebuffType DebuffType => DebuffType.FIRE;

    /// <summary>
    /// With a base interval of 1 and an IntervalScale of 0.5 it ticks every half second.
    /// </summary>
    public override float Interval => base.Interval * (enhance?.IntervalScale ?? 1);

    /// <summary>
    /// Runs once for each Fire, as MaxCount stays 1 and laying it on again doesn't get this far; so
    /// enhance holds for as long as it burns. It is read after Send, because listeners fill it in.
    /// </summary>
    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        if (SourceProperty != null)
        {
            var question = BattleEvents.WillAddFire.Create(SourceProperty, (CfgFire)Config);
            runner.Owner.Send(question);
            enhance = question.enhance;
        }

        base.OnAdd(runner, time);
    }

    /// <summary>
    /// Scale returns the same damage, so the tag lands on the object that is about to hurt.
    /// </summary>
    protected override void OnCreateDamage(Damage damage) =>
        damage.Scale(enhance?.DamageScale ?? 1).Tag |= DamageTag.FROM_DEBUFF;
}

/// <summary>Fires that the owner lights burn fiercer, and jump to whoever stands near.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgFireEnhance : SkillConfig
{
    public float IntervalScale { get; init; } = 1;

    public float DamageScale { get; init; } = 1;

    public float InfectRadius { get; init; }

    /// <summary>Seconds between two jumps.</summary>
    public float Cd { get; init; }

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<FireEnhance>(owner).With(this);
}

public sealed class FireEnhance : Passive<CfgFireEnhance>
{
    private readonly List<Creature> burning = [];
    private readonly List<Creature> unfired = [];
    private CfgFire? spark;
    private float nextJump;

    protected override void Awake() => Listen<BattleEvents.WillAddFire>(question =>
    {
        if (question.source.OwnerBattleObjectId == Owner.BattleObjectId)
            (spark, question.enhance) = (question.fire, Config);
    });

    protected override void BattleUpdate()
    {
        if (Battle.Time < nextJump || spark == null)
            return;

        nextJump = Battle.Time + Config.Cd;
        burning.Clear();
        unfired.Clear();
        // Sorting ends before a fire is laid, so one lit in this pass passes nothing on yet: with
        // B near burning A and C near only B, B can catch now and C at a later jump.
        Battle.IterateCreature(Owner.EnemyCamp, Sort);
        foreach (var enemy in unfired)
        {
            if (burning.Exists(fire => GameUtils.DistanceXZ(fire.Position, enemy.Position) <= Config.InfectRadius))
                spark.CreateContinueEffect(enemy, Owner.Property);
        }
    }

    /// <summary>
    /// Debuffs is what the runner saw at its last turn, so a fire lit since then doesn't count as
    /// burning yet.
    /// </summary>
    private bool Sort(Creature enemy)
    {
        var isBurning = enemy.GetAbility<ContinueEffectRunner>()?.Debuffs.HasFlag(DebuffType.FIRE) == true;
        (isBurning ? burning : unfired).Add(enemy);
        return true;
    }
}
