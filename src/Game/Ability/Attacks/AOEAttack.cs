/*
 * Runs an area that hurts creatures or gives them states, with a projectile as its owner. The base
 * class knows who is inside and times the hits; it calls EnemyEnter, EnemyLeave and DoHurt, which
 * add effects, states and damage here. Before the area is first switched on, coming and going has
 * no such result. Once it is on, BattleUpdate counts its time, and End switches it off, begins the
 * follow-up attack and tells the projectile's plugins.
 */
using System.Numerics;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>What an area does to those who stand in it, until its time is over.</summary>
public sealed class AOEAttack(CfgAOE config) : AreaAttack
{
    private readonly Dictionary<Creature, FxEffect> hitEffects = [];
    /// <summary>
    /// Grows only while active, so zero together with being off means not begun; after the end it
    /// stays above zero.
    /// </summary>
    private float elapsed;

    protected override float Interval => config.AoeAtkInterval;

    private Projectile Area => (Projectile)Owner;

    /// <summary>It only shows itself, and does nothing yet.</summary>
    private bool IsWarning => !Active && elapsed == 0;

    /// <summary>
    /// Enters those inside once more, because EnemyEnter passed them over during the warning.
    /// Active is already true here.
    /// </summary>
    protected override void OnActive()
    {
        base.OnActive();

        // a state may end somebody at once
        foreach (var creature in Inside.ToArray())
            EnemyEnter(creature);
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        elapsed += BattleDeltaTime;
        // With a duration of 2 and ticks of 0.5, the fourth tick reaches 2 and goes on, and the
        // fifth ends it. At 0 or less, time never ends it.
        if (config.AoeDuration > 0 && elapsed > config.AoeDuration)
            End();
    }

    protected override void EnemyEnter(Creature creature)
    {
        base.EnemyEnter(creature);
        if (IsWarning)
            return;

        if (config.TargetEffect != "" && !hitEffects.ContainsKey(creature))
            hitEffects[creature] = Effect.LoadFx(config.TargetEffect)
                .To(creature, EffectRootType.ANCHOR, EffectPositionType.BODY);
        if (config.AddDebuffOnEnter)
            AddState(creature);
    }

    protected override void EnemyLeave(Creature creature)
    {
        // The base forgets how long the victim has waited, so one who comes back is hurt at once.
        base.EnemyLeave(creature);
        if (hitEffects.Remove(creature, out var shown))
            shown.LifeTime(config.EffectContinueTime);
        if (!config.AddDebuffOnEnter && !IsWarning)
            AddState(creature);
    }

    protected internal override void DestroyAbility()
    {
        foreach (var shown in hitEffects.Values)
            shown.LifeTime(config.EffectContinueTime);
        hitEffects.Clear();
        base.DestroyAbility();
    }

    protected override void DoHurt(Life victim)
    {
        // Leaves out the hit effect too.
        if (config.NoDamage)
            return;

        victim.Hurt(Area.SourceProperty, Area.Damage, Vector3.Zero);
        Effect.LoadFx(config.HitEffect).To(victim.Owner, EffectRootType.ANCHOR, EffectPositionType.BODY)
            .LifeTime(config.HitEffectTime);
    }

    private void End()
    {
        Active = false;
        PlayRandomSound(config.RemoveAudios);
        SkillConfig.AddSubAbility<Attack>(Owner, config.ExplodeSkill)?.BeginAt(Battle.AttackTarget(Owner, null));
        foreach (var plugin in Area.Plugins)
            plugin.OnProjectileReachTarget(Area);
    }

    private void AddState(Creature creature) =>
        ContinueEffectRunner.Add(config.AoeDebuff, creature, Area.SourceProperty);
}
