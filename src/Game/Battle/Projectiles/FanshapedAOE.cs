/*
 * Does all its damage inside Launch: it places and turns itself, tests the enemies around it
 * against the sector, hurts and pushes those it reaches, and then merely stays for Duration until
 * it is removed.
 */
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Pools;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

/// <summary>Strikes once, at everybody in a sector before it.</summary>
public sealed class FanshapedAOE(CfgFanshapedAOE config) : Projectile
{
    public override void Launch(in ProjectileParam launch)
    {
        Position = launch.SpawnPosition;
        TurnTo(launch.Direction);
        var damage = Damage.Regular(DamageType.RANGED, SourceProperty.GetFloat(PName.Damage)).Scale(config.Scale);
        using var lists = AutoReleaseListPool<Creature>.Create();
        var enemies = lists.GetList();
        Battle.FindNearbyEnemies(this, int.MaxValue, enemies);
        foreach (var enemy in enemies)
        {
            var way = (enemy.Position - Position) with { Y = 0 };
            // An enemy closer than its own trigger radius is hit at whatever angle. Others must
            // pass both tests: with Distance 4 and Angle 30, one that is 3 away is hit at 29
            // degrees to the side, but not at 30.
            var isReached = way.Length() < enemy.GetRadius(RadiusType.TRIGGER)
                || (way.Length() < config.Distance && GameUtils.Angle(Forward, way) < config.Angle);
            if (!isReached)
                continue;

            // The hurt points from the sector's origin to the enemy, while the push goes along
            // Forward.
            enemy.Life?.Hurt(SourceProperty, damage, way.Normalized());
            enemy.Knockback(config.KnockbackTime, config.KnockbackDistance, config.KnockbackTime, Forward);
        }

        DelayInvoke(config.Duration, OnRemove);
    }
}
