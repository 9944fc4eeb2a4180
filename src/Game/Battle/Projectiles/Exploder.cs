using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Projectiles;

/// <summary>Moments of a projectile or a blow at which a plug-in acts.</summary>
[Flags]
public enum PluginTrigger
{
    BULLET_HIT_ENEMY = 1,
    BULLET_HIT_OBSTACLE = 2,
    BULLET_REACH_TARGET = 4,
    BULLET_HIT_FIRST_ENEMY = 8,
    BULLET_LAUNCH = 16,
    CLOSE_ATTACK_HIT = 32,
    CLOSE_ATTACK_START = 64,
    STRIKE = 128,
}

/// <summary>Sets off a blast when a projectile or a blow lands. Who was hit himself is spared by it.</summary>
public class Exploder(PluginTrigger trigger, CfgExplode config) : IProjectilePlugin, ICloseAttackPlugin
{
    /// <summary>Decides in place of the usual, which hurts everybody.</summary>
    public Func<BattleObject, BattleObject?, Vector3, Vector3, bool>? CustomChecker { get; init; }

    /// <summary>Hears whom a blast has caught.</summary>
    public ExplodeFinished? Finished { get; init; }

    /// <summary>Lightning that one of those in reach lets go.</summary>
    public CfgExploreElectric? Electric
    {
        init => Finished = value == null ? null : value.ExplodeElectric;
    }

    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        if (trigger.HasFlag(PluginTrigger.BULLET_LAUNCH))
            ExplodeAt(projectile, null);
    }

    public virtual void OnProjectileHit(Projectile projectile, Life victim)
    {
        if (IsTriggeredByHit(trigger, projectile))
            ExplodeAt(projectile, victim.Owner);
    }

    public void OnProjectileHitObstacle(Projectile projectile, Collider obstacle, Vector3 point, Vector3 normal)
    {
        if (trigger.HasFlag(PluginTrigger.BULLET_HIT_OBSTACLE))
            ExplodeAt(projectile, null);
    }

    public void OnProjectileReachTarget(Projectile projectile)
    {
        if (trigger.HasFlag(PluginTrigger.BULLET_REACH_TARGET))
            ExplodeAt(projectile, null);
    }

    public virtual void OnCloseAttackHit(BattleObject source, Vector3 point, Life? victim)
    {
        if (trigger.HasFlag(PluginTrigger.CLOSE_ATTACK_HIT))
            Explode(source.Battle, source.Property!, point, victim?.Owner);
    }

    /// <summary>Sets it off somewhere, whatever the trigger is.</summary>
    /// <param name="spared">Feels the states of the blast, but is not hurt.</param>
    public void Explode(BattleScene battle, BattleProperty source, Vector3 centre, params BattleObject?[] spared) =>
        Explode(battle, source, centre, share: 1, weapon: null, spared);

    /// <summary>Whether a plug-in acts on this hit. Those that wait for the first one share it: only one of them acts.</summary>
    internal static bool IsTriggeredByHit(PluginTrigger trigger, Projectile projectile)
    {
        if (trigger.HasFlag(PluginTrigger.BULLET_HIT_ENEMY))
            return true;
        if (!trigger.HasFlag(PluginTrigger.BULLET_HIT_FIRST_ENEMY) || projectile.GetInfoInt(TempInfoKey.EXPLODED) != 0)
            return false;

        projectile.SetInfoInt(TempInfoKey.EXPLODED, 1);
        return true;
    }

    private void Explode(
        BattleScene battle, BattleProperty source, Vector3 centre, float share, IWeapon? weapon, BattleObject?[] spared)
    {
        Bomb.Explode(config, battle, source, centre, Hurts, Finished, weapon);

        bool Hurts(BattleObject enemy, Vector3 direction, Damage damage)
        {
            foreach (var state in config.ContinueEffects)
                ContinueEffectRunner.Add(state, enemy, source);
            if (share != 1)
                damage.Scale(this, share);
            return !spared.Contains(enemy)
                && (CustomChecker == null || CustomChecker(enemy, spared.FirstOrDefault(), centre, direction));
        }
    }

    private void ExplodeAt(Projectile projectile, BattleObject? victim) => Explode(
        projectile.Battle, projectile.SourceProperty, projectile.Position with { Y = 0 }, projectile.Share,
        projectile.Damage.Weapon, [victim]);
}
