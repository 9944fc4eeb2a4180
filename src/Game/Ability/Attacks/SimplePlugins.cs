/*
 * Ties moments of an attack, such as a launch, a hit or a strike, to further attacks or states.
 * SimplePluginConfig creates one of two plug-ins, and both serve projectiles as well as close
 * attacks, acting only at moments that the configured trigger allows. The one for attacks builds
 * on SimpleCaster, which keeps the attacks it has made for each caster until Remove is called. The
 * one for states draws a roll at launch and applies it on the hit. CfgApplyPlugin hands plug-ins
 * to the attacks its owner already has.
 */
using System.Numerics;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle;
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

    /// <summary>What a shot carries along for each of the states, when one is drawn by lot.</summary>
    public string[] BulletFx { get; init; } = [];

    /// <summary>
    /// Each call makes a new plug-in, because it holds state of its own: the attacks of its
    /// casters, or the last roll.
    /// </summary>
    public IProjectilePlugin CreatePlugin() =>
        Type == PluginType.ATTACK ? new SimplePluginAttack(this) : new SimplePluginAddContinueEffect(this);

    public ICloseAttackPlugin CreateCloseAttackPlugin() =>
        Type == PluginType.ATTACK ? new SimplePluginAttack(this) : new SimplePluginAddContinueEffect(this);
}

/// <summary>Wants to know against what its projectile flew when it begins there.</summary>
public interface IAttackTriggerByHitObstacle
{
    /// <summary>
    /// SimplePluginAttack calls this before the attack begins, so whatever is stored here is ready
    /// for the first blow.
    /// </summary>
    void OnHitObstacle(Projectile projectile, Vector3 point, Vector3 normal);
}

/// <summary>Begins attacks in the name of whoever it is told. Each caster gets them once, and keeps them.</summary>
public class SimpleCaster
{
    private readonly Dictionary<int, Attack?[]> attacks = [];

    /// <summary>The caster's attacks of these skills, with a gap for each that is none.</summary>
    public IReadOnlyList<Attack?> LoadSkill(BattleObject caster, IReadOnlyList<int> skillIds)
    {
        // The first call for a caster decides the array. Later calls return it whatever ids they
        // bring, so one SimpleCaster has to be used with one list of skills.
        if (!attacks.TryGetValue(caster.BattleObjectId, out var known))
            attacks[caster.BattleObjectId] = known = [.. skillIds.Select(id => SkillConfig.AddSubAbility<Attack>(caster, id))];
        return known;
    }

    public void CastSkill(
        BattleObject caster, BattleObject? target, SimplePluginConfig.ApplyMethod method, IReadOnlyList<int> skillIds,
        Action<Attack>? prepare = null, bool checkInMap = true)
    {
        // It is the caster who must be within the map; the target is not looked at.
        if (checkInMap && !caster.Battle.InMap(caster.Position))
            return;

        var known = LoadSkill(caster, skillIds);
        if (known.Count == 0)
            return;

        // The draw is made among the gaps too, so it may fall on a skill that is no attack, and
        // then nothing begins.
        if (method == SimplePluginConfig.ApplyMethod.RANDOM)
            known = [GameUtils.RandomElement(known)];
        foreach (var attack in known)
        {
            if (attack == null)
                continue;

            prepare?.Invoke(attack);
            // The attacks are kept and used again, so the option is set anew before each start.
            attack.Option = Attack.AnimOption.NO_ANIM;
            attack.BeginAt(target);
        }
    }

    /// <summary>Forgets a caster who is gone.</summary>
    public void Remove(BattleObject caster) => attacks.Remove(caster.BattleObjectId);
}

/// <summary>Begins attacks in the name of a projectile or of the attacker.</summary>
public sealed class SimplePluginAttack(SimplePluginConfig config) : SimpleCaster, IProjectilePlugin, ICloseAttackPlugin
{
    /// <summary>
    /// Builds the attacks ahead, so that the first cast for this source finds them ready. A
    /// projectile that casts is a caster of its own and gets its attacks when it first needs them.
    /// </summary>
    public void OnLoad(BattleObject source) => LoadSkill(source, config.SkillIds);

    public void OnStrike(BattleObject source, BattleObject? target) => Cast(PluginTrigger.STRIKE, source, target);

    public void OnCloseAttackStart(BattleObject source, Life? victim) =>
        Cast(PluginTrigger.CLOSE_ATTACK_START, source, victim?.Owner);

    public void OnCloseAttackHit(BattleObject source, Vector3 point, Life? victim) =>
        Cast(PluginTrigger.CLOSE_ATTACK_HIT, source, victim?.Owner);

    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) =>
        Cast(PluginTrigger.BULLET_LAUNCH, projectile, TargetOf(projectile));

    public void OnProjectileReachTarget(Projectile projectile) =>
        Cast(PluginTrigger.BULLET_REACH_TARGET, projectile, TargetOf(projectile));

    public void OnProjectileHit(Projectile projectile, Life victim)
    {
        // A hit is judged together with the projectile, not by the flag alone. The new attack goes
        // at the projectile's own target, who need not be the victim just hit.
        if (Exploder.IsTriggeredByHit(config.Trigger, projectile))
            CastSkill(projectile, TargetOf(projectile), config.Method, config.SkillIds);
    }

    public void OnProjectileHitObstacle(Projectile projectile, Collider obstacle, Vector3 point, Vector3 normal)
    {
        if (!config.Trigger.HasFlag(PluginTrigger.BULLET_HIT_OBSTACLE))
            return;

        // The check of the map is left out here, so a projectile that strikes an obstacle beyond
        // the edge still begins its attacks.
        CastSkill(projectile, TargetOf(projectile), config.Method, config.SkillIds, TellWall, checkInMap: false);

        // Attacks that do not ask about the obstacle begin all the same, just without being told.
        void TellWall(Attack attack) => (attack as IAttackTriggerByHitObstacle)?.OnHitObstacle(projectile, point, normal);
    }

    /// <summary>
    /// Casting projectiles each have an entry under their own id; if it stayed, the dictionary
    /// would grow with the shots.
    /// </summary>
    public void OnProjectileDestroyed(Projectile projectile) => Remove(projectile);

    private static BattleObject? TargetOf(Projectile projectile) => projectile.Battle.GetCreatureById(projectile.TargetId);

    private void Cast(PluginTrigger moment, BattleObject caster, BattleObject? target)
    {
        // The trigger is a set of flags, so one plug-in can cast at several moments.
        if (config.Trigger.HasFlag(moment))
            CastSkill(caster, target, config.Method, config.SkillIds);
    }
}

/// <summary>Lays states on whoever is hit. Where one is drawn by lot, the shot shows from the start which it is.</summary>
public sealed class SimplePluginAddContinueEffect(SimplePluginConfig config) : IProjectilePlugin, ICloseAttackPlugin
{
    private int lastRoll;

    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        if (config.SkillIds.Length == 0)
            return;

        lastRoll = GameUtils.Rng.Next(config.SkillIds.Length);
        // The projectile carries its own roll because the next launch overwrites lastRoll while
        // this one may still be flying. Its hit must lay the state whose effect it has been
        // showing.
        projectile.SetInfoInt(TempInfoKey.STATE_ROLL, lastRoll);
        // There may be fewer effects than states: with three states and two effects, a roll of 2
        // leaves the shot without one.
        if (lastRoll < config.BulletFx.Length)
            projectile.Adorn(config.BulletFx[lastRoll]);
    }

    public void OnProjectileHit(Projectile projectile, Life victim)
    {
        if (Exploder.IsTriggeredByHit(config.Trigger, projectile))
            AddContinueEffect(victim.Owner, projectile.SourceProperty, projectile.GetInfoInt(TempInfoKey.STATE_ROLL));
    }

    public void OnStrike(BattleObject source, BattleObject? target)
    {
        // There is no projectile to ask at this moment, so the roll comes from the plug-in itself.
        if (config.Trigger.HasFlag(PluginTrigger.STRIKE) && target != null)
            AddContinueEffect(target, source.Property, lastRoll);
    }

    public void OnCloseAttackHit(BattleObject source, Vector3 point, Life? victim)
    {
        if (config.Trigger.HasFlag(PluginTrigger.CLOSE_ATTACK_HIT) && victim != null)
            AddContinueEffect(victim.Owner, source.Property, lastRoll);
    }

    private void AddContinueEffect(BattleObject target, BattleProperty? source, int roll)
    {
        for (var i = 0; i < config.SkillIds.Length; i++)
        {
            // With three states and a roll of 1, ALL lays all three and ignores the roll, while
            // RANDOM lays only the second.
            if (config.Method == SimplePluginConfig.ApplyMethod.ALL || i == roll)
                ContinueEffectRunner.Add(config.SkillIds[i], target, source);
        }
    }
}

/// <summary>Adds plug-ins to all attacks that its owner has.</summary>
public sealed record CfgApplyPlugin : SkillConfig
{
    public SimplePluginConfig[] SimplePlugins { get; init; } = [];

    public int[] Plugins { get; init; } = [];

    public override AbilityBase? Build(BattleObject owner)
    {
        // The attacks are looked up during this call, so one that the owner gets later receives no
        // plug-ins from here. Skills that add attacks have to be built first.
        var shots = owner.GetAbilities<CastingAttack>();
        // The plug-in is created inside the inner step, so every attack gets its own and none
        // shares casters or rolls with another.
        foreach (var simple in SimplePlugins)
            shots.ForEach(shot => shot.AddProjectilePlugin(simple.CreatePlugin()));
        foreach (var config in Plugins.Select(Res.LoadConfig))
        {
            // A config that fits both kinds is used for projectiles only, since the second test is
            // reached when the first fails.
            if (config is IProjectilePluginConfig shooting)
                shots.ForEach(shot => shot.AddProjectilePlugin(shooting.CreateProjectilePlugin()));
            else if (config is ICloseAttackPluginConfig striking)
                owner.GetAbilities<CloseAttackBase>().ForEach(blow => blow.AddPlugin(striking.CreateCloseAttackPlugin()));
        }

        // The work is done by now, and no ability remains on the owner for it.
        return null;
    }
}
