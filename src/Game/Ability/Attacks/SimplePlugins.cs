using System.Numerics;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Lets projectiles or blows begin other attacks, or lay states on whom they hit.</summary>
public sealed record SimplePluginConfig
{
    public enum PluginType
    {
        ATTACK,
        CONTINUE_EFFECT,
    }

    public enum ApplyMethod
    {
        ALL,

        /// <summary>One of them.</summary>
        RANDOM,
    }

    public PluginType Type { get; init; }

    public PluginTrigger Trigger { get; init; } = CfgExplodeWrapper.Anywhere;

    public ApplyMethod Method { get; init; }

    public int[] SkillIds { get; init; } = [];

    public IProjectilePlugin CreatePlugin() =>
        Type == PluginType.ATTACK ? new SimplePluginAttack(this) : new SimplePluginAddContinueEffect(this);

    public ICloseAttackPlugin CreateCloseAttackPlugin() =>
        Type == PluginType.ATTACK ? new SimplePluginAttack(this) : new SimplePluginAddContinueEffect(this);
}

/// <summary>Wants to know against what its projectile flew when it begins there.</summary>
public interface IAttackTriggerByHitObstacle
{
    void OnHitObstacle(Projectile projectile, Vector3 point, Vector3 normal);
}

/// <summary>Begins attacks in the name of a projectile or of the attacker.</summary>
public sealed class SimplePluginAttack(SimplePluginConfig config) : IProjectilePlugin, ICloseAttackPlugin
{
    private readonly Dictionary<BattleObject, Attack?[]> attacks = [];

    public void OnLoad(BattleObject source) => Load(source);

    public void OnStrike(BattleObject source, BattleObject? target) => Cast(PluginTrigger.STRIKE, source, target);

    public void OnCloseAttackStart(BattleObject source, Life? victim) =>
        Cast(PluginTrigger.CLOSE_ATTACK_START, source, victim?.Owner);

    public void OnCloseAttackHit(BattleObject source, Vector3 point, Life? victim) =>
        Cast(PluginTrigger.CLOSE_ATTACK_HIT, source, victim?.Owner);

    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) => Cast(PluginTrigger.BULLET_LAUNCH, projectile);

    public void OnProjectileReachTarget(Projectile projectile) => Cast(PluginTrigger.BULLET_REACH_TARGET, projectile);

    public void OnProjectileHit(Projectile projectile, Life victim)
    {
        if (config.Trigger.HasFlag(PluginTrigger.BULLET_HIT_ENEMY))
            Cast(PluginTrigger.BULLET_HIT_ENEMY, projectile);
        else if (config.Trigger.HasFlag(PluginTrigger.BULLET_HIT_FIRST_ENEMY) && Exploder.IsFirstHit(projectile))
            Cast(PluginTrigger.BULLET_HIT_FIRST_ENEMY, projectile);
    }

    public void OnProjectileHitObstacle(Projectile projectile, Collider obstacle, Vector3 point, Vector3 normal)
    {
        if (!config.Trigger.HasFlag(PluginTrigger.BULLET_HIT_OBSTACLE))
            return;

        foreach (var attack in Load(projectile).OfType<IAttackTriggerByHitObstacle>())
            attack.OnHitObstacle(projectile, point, normal);
        Cast(PluginTrigger.BULLET_HIT_OBSTACLE, projectile);
    }

    public void OnProjectileDestroyed(Projectile projectile) => attacks.Remove(projectile);

    private void Cast(PluginTrigger moment, Projectile projectile) =>
        Cast(moment, projectile, projectile.Battle.GetCreatureById(projectile.TargetId));

    private void Cast(PluginTrigger moment, BattleObject caster, BattleObject? target)
    {
        if (!config.Trigger.HasFlag(moment) || !caster.Battle.InMap(caster.Position))
            return;

        var known = Load(caster);
        if (config.Method == SimplePluginConfig.ApplyMethod.RANDOM && known.Length > 0)
            known = [known[GameUtils.Rng.Next(known.Length)]];
        foreach (var attack in known)
        {
            if (attack == null)
                continue;

            attack.TargetObject = target;
            attack.Option = Attack.AnimOption.NO_ANIM;
            attack.Active = true;
        }
    }

    private Attack?[] Load(BattleObject caster)
    {
        if (!attacks.TryGetValue(caster, out var known))
            attacks[caster] = known = [.. config.SkillIds.Select(id => SkillConfig.AddSubAbility<Attack>(caster, id))];
        return known;
    }
}

/// <summary>Lays states on whoever is hit.</summary>
public sealed class SimplePluginAddContinueEffect(SimplePluginConfig config) : IProjectilePlugin, ICloseAttackPlugin
{
    private readonly IContinueEffectCfg[] states = [.. config.SkillIds.Select(Res.LoadConfig).OfType<IContinueEffectCfg>()];

    public void OnProjectileHit(Projectile projectile, Life victim)
    {
        if (config.Trigger.HasFlag(PluginTrigger.BULLET_HIT_ENEMY)
            || (config.Trigger.HasFlag(PluginTrigger.BULLET_HIT_FIRST_ENEMY) && Exploder.IsFirstHit(projectile)))
            AddContinueEffect(victim.Owner, projectile.SourceProperty);
    }

    public void OnStrike(BattleObject source, BattleObject? target)
    {
        if (config.Trigger.HasFlag(PluginTrigger.STRIKE) && target != null)
            AddContinueEffect(target, source.Property);
    }

    public void OnCloseAttackHit(BattleObject source, Vector3 point, Life? victim)
    {
        if (config.Trigger.HasFlag(PluginTrigger.CLOSE_ATTACK_HIT) && victim != null)
            AddContinueEffect(victim.Owner, source.Property);
    }

    private void AddContinueEffect(BattleObject target, BattleProperty? source)
    {
        if (config.Method == SimplePluginConfig.ApplyMethod.RANDOM && states.Length > 0)
        {
            states[GameUtils.Rng.Next(states.Length)].CreateContinueEffect(target, source);
            return;
        }

        foreach (var state in states)
            state.CreateContinueEffect(target, source);
    }
}

/// <summary>Adds plug-ins to all attacks that its owner has.</summary>
public sealed record CfgApplyPlugin : SkillConfig
{
    public SimplePluginConfig[] SimplePlugins { get; init; } = [];

    public int[] Plugins { get; init; } = [];

    public override AbilityBase? Build(BattleObject owner)
    {
        var shots = owner.GetAbilities<CastingAttack>();
        foreach (var simple in SimplePlugins)
            shots.ForEach(shot => shot.AddProjectilePlugin(simple.CreatePlugin()));
        foreach (var config in Plugins.Select(Res.LoadConfig))
        {
            if (config is IProjectilePluginConfig shooting)
                shots.ForEach(shot => shot.AddProjectilePlugin(shooting.CreateProjectilePlugin()));
            else if (config is ICloseAttackPluginConfig striking)
                owner.GetAbilities<CloseAttackBase>().ForEach(blow => blow.AddPlugin(striking.CreateCloseAttackPlugin()));
        }

        return null;
    }
}
