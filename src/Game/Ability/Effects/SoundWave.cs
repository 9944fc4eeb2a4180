/*
 * Sends a ring out from its owner at intervals, pushing back enemy creatures and ending enemy
 * bullets that it reaches. Building the skill only adds a continuing effect to the owner; each
 * OnSchedule then starts a ring, and a timer calls Grow, which widens it and lets Sweep act on
 * what it covers. One set of fields holds the current ring, so Stop has to end that one before the
 * next takes them over.
 */
using System.Numerics;
using Varrowmede.Battle;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Ability.Effects;

/// <summary>Now and then a ring runs out from its owner, pushes enemies before it and ends their shots.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgSoundWave : SkillConfig, IContinueEffectCfg
{
    public float Interval { get; init; }

    /// <summary>How far it runs.</summary>
    public float Range { get; init; }

    /// <summary>How fast the ring's width grows.</summary>
    public float ExpandSpeed { get; init; } = 1;

    public float KnockbackDistance { get; init; }

    public string FxPath { get; init; } = "";

    public string Audio { get; init; } = "";

    bool IContinueEffectCfg.IsDebuffWithDamage => false;

    public override AbilityBase? Build(BattleObject owner)
    {
        CreateContinueEffect(owner, owner.Property);
        return null;
    }

    public ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<ContinueEffectSoundWave>(target, source, this);
}

public sealed class ContinueEffectSoundWave : ContinueEffect<CfgSoundWave>
{
    private readonly List<GroundHit> hits = [];
    private FxEffect fx;
    /// <summary>
    /// Fixed when a ring starts, so the ring doesn't follow its owner.
    /// </summary>
    private Vector3 centre;
    /// <summary>
    /// The ring's width, not its radius: it starts at 1, Sweep halves it, and Grow ends the ring
    /// past twice the Range.
    /// </summary>
    private float scale;
    private int growth;

    public override float Duration => float.MaxValue;

    public override float Interval => Config.Interval;

    /// <summary>
    /// A push of 2 at an ExpandSpeed of 4 takes 0.5 seconds.
    /// </summary>
    private float PushTime => Config.KnockbackDistance / Config.ExpandSpeed;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time) { }

    protected internal override void OnSchedule(ContinueEffectRunner runner)
    {
        // The last ring may still be running: with Range 5 and ExpandSpeed 3 it needs (10 - 1) / 3
        // = 3 seconds, so an Interval of 2 cuts it short. Without this call its timer and effect
        // would be lost from the fields while still going on.
        Stop(runner);
        (centre, scale) = (runner.Owner.Position, 1);
        fx = runner.Owner.Battle.Effect.LoadFx(Config.FxPath).To(centre);
        KAudio.Instance.PlaySound(Config.Audio);
        growth = runner.Schedule(0, _ => Grow(runner), callOnInit: true);
    }

    protected internal override void OnRemove(ContinueEffectRunner runner, int times) => Stop(runner);

    /// <summary>A new room begins with a full wait.</summary>
    protected internal override void OnPlayerEnterGate(ContinueEffectRunner runner)
    {
        Stop(runner);
        IntervalTimer = 0;
    }

    private void Stop(ContinueEffectRunner runner)
    {
        fx.Remove();
        runner.Owner.Battle.StopTimer(growth);
    }

    private void Grow(ContinueEffectRunner runner)
    {
        fx.Scale(scale);
        scale += runner.Owner.Battle.DeltaTime * Config.ExpandSpeed;
        if (scale > 2 * Config.Range)
            Stop(runner);
        else
            Sweep(runner.Owner);
    }

    private void Sweep(BattleObject owner)
    {
        var creatures = owner.EnemyCamp == Camp.MONSTER ? BattleField.MonsterLayerMask : BattleField.PlayerLayerMask;
        owner.Battle.Host.Ground.Overlap(
            hits, centre, scale / 2, creatures | BattleField.ProjectileLayerMask(owner.EnemyCamp));
        // Whoever is still covered is pushed anew at each step, away from the centre.
        foreach (var hit in hits)
        {
            var found = BattleObject.Of(hit.Collider);
            if (found is Bullet bullet)
            {
                bullet.Destroy = Bullet.DestroyWhen.REACH_TARGET;
                bullet.OnReachTarget();
            }
            else
            {
                found?.Knockback(PushTime, Config.KnockbackDistance, PushTime, found.Position - centre, force: true);
            }
        }
    }
}
