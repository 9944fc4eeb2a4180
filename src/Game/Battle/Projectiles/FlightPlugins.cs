using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Events;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;
using DestroyWhen = Varrowmede.Battle.Projectiles.Bullet.DestroyWhen;

namespace Varrowmede.Battle.Projectiles;

/// <summary>Shots go through whom they hit.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgPiercingAttack : ShotSkill
{
    /// <summary>Times the damage to everybody after the first.</summary>
    public float Scale { get; init; } = 0.2f;

    public override IProjectilePlugin CreateProjectilePlugin() => new PiercingAttack(this);
}

public sealed class PiercingAttack(CfgPiercingAttack config) : IProjectilePlugin
{
    public void OnProjectileHit(Projectile projectile, Life victim)
    {
        // a shot that flies on anyway, as one that comes back, pays nothing for it
        if (projectile is not Bullet bullet || !bullet.EndsBy(DestroyWhen.HIT_ENEMY))
            return;

        bullet.Survive(DestroyWhen.HIT_ENEMY);
        bullet.Damage.Scale(this, config.Scale);
    }
}

/// <summary>Shots bounce off walls.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgRebound : ShotSkill
{
    public int Times { get; init; } = 1;

    /// <summary>Times the damage with every bounce.</summary>
    public float Scale { get; init; } = 1;

    public override IProjectilePlugin CreateProjectilePlugin() => new BulletRebound(this);

    // a shot that two of them turned at a wall would fly into it
    protected override bool Changes(CastingAttack attack) =>
        base.Changes(attack) && !attack.ProjectilePlugins.OfType<BulletRebound>().Any();
}

public sealed class BulletRebound(CfgRebound config) : IProjectilePlugin
{
    // a shot that was turned at the wall before would bounce into it
    int IProjectilePlugin.Order => 1;

    /// <summary>How many bounces a shot has.</summary>
    public int Times => config.Times;

    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) =>
        (projectile as Bullet)?.Survive(DestroyWhen.HIT_OBSTACLE);

    public void OnProjectileHitObstacle(Projectile projectile, Collider obstacle, Vector3 point, Vector3 normal)
    {
        if (projectile is not Bullet bullet)
            return;

        var bounces = bullet.GetInfoInt(TempInfoKey.REBOUNCE_COUNT);
        if (bounces >= config.Times || bullet.MoveAbility is not IRedirectableMove move)
        {
            bullet.Destroy |= DestroyWhen.HIT_OBSTACLE;
            return;
        }

        bullet.SetInfoInt(TempInfoKey.REBOUNCE_COUNT, bounces + 1);
        bullet.Victims.Clear();
        bullet.Damage.Scale(config.Scale);
        bullet.Position = point;
        var direction = Vector3.Reflect(bullet.MoveAbility.Direction, (normal with { Y = 0 }).Normalized()).Normalized();
        bullet.DispatchMoveDirectionChanged(direction);
        move.Redirect(direction);
        if (bullet.GetInfoInt(TempInfoKey.BOUNCE_BETWEEN_OBJECT_COUNT) > 0)
            BounceBetweenObject.OnBounceOver(bullet);
    }
}

/// <summary>A hit sends the shot on to the next enemy.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgBounceBetweenObject : ShotSkill
{
    /// <summary>How many it hits in one flight.</summary>
    public int Count { get; init; }

    public float Range { get; init; }

    /// <summary>Times the damage to all but the first.</summary>
    public float Scale { get; init; } = 1;

    public override IProjectilePlugin CreateProjectilePlugin() => new BounceBetweenObject(this);
}

public sealed class BounceBetweenObject(CfgBounceBetweenObject config) : IProjectilePlugin
{
    /// <summary>More than any shot may have.</summary>
    private const int NoMoreHops = 10_000;

    int IProjectilePlugin.Order => 1;

    /// <summary>The next hit ends the shot again.</summary>
    public static void OnBounceOver(Bullet bullet)
    {
        bullet.SetInfoInt(TempInfoKey.BOUNCE_BETWEEN_OBJECT_COUNT, NoMoreHops);
        bullet.Destroy |= DestroyWhen.HIT_ENEMY;
    }

    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) =>
        (projectile as Bullet)?.Survive(DestroyWhen.HIT_ENEMY);

    public void OnProjectileHit(Projectile projectile, Life victim)
    {
        if (projectile is not Bullet bullet)
            return;

        var hits = bullet.GetInfoInt(TempInfoKey.BOUNCE_BETWEEN_OBJECT_COUNT) + 1;
        bullet.SetInfoInt(TempInfoKey.BOUNCE_BETWEEN_OBJECT_COUNT, hits);
        if (hits >= config.Count || !HopOn(bullet, victim))
            OnBounceOver(bullet);
    }

    private bool HopOn(Bullet bullet, Life victim)
    {
        var from = victim.Owner.Position with { Y = bullet.Position.Y };
        var next = bullet.Battle.FindNearestEnemy(bullet.Camp, victim.Owner, from, config.Range, bullet.Victims);
        if (next == null || bullet.MoveAbility is not IRedirectableMove move)
            return false;

        // two who stand on one place leave it no way to go
        var direction = ((next.PositionForAttackTarget - from) with { Y = 0 }).Normalized();
        if (direction == Vector3.Zero)
            return false;

        bullet.Damage.Scale(this, config.Scale);
        bullet.Position = from + bullet.Formation.OffsetFor(direction);
        bullet.DispatchMoveDirectionChanged(direction);
        move.Redirect(direction);
        return true;
    }
}

/// <summary>Shots fly through everybody, turn, and come back.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgBoomerang : ShotSkill
{
    public Tracking Tracking { get; init; } = new(AngleSpeed: 720, MaxAngle: 360);

    public override IProjectilePlugin CreateProjectilePlugin() => new Boomerang(this);

    protected override bool Changes(CastingAttack attack) =>
        base.Changes(attack) && !attack.ProjectilePlugins.OfType<Boomerang>().Any();
}

public sealed class Boomerang(CfgBoomerang config) : IProjectilePlugin
{
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        if (projectile is Bullet bullet)
            bullet.Destroy = DestroyWhen.NONE;
    }

    // one that hops as well would end with its last hop
    public void OnProjectileHit(Projectile projectile, Life victim) => (projectile as Bullet)?.Survive(DestroyWhen.HIT_ENEMY);

    public void OnProjectileReachTarget(Projectile projectile) => GoBack(projectile);

    public void OnProjectileHitObstacle(Projectile projectile, Collider obstacle, Vector3 point, Vector3 normal) =>
        GoBack(projectile);

    private void GoBack(Projectile projectile)
    {
        if (projectile is not Bullet bullet)
            return;

        var shooter = bullet.Battle.GetCreatureById(bullet.SourceProperty.OwnerBattleObjectId);
        if (shooter == null || bullet.IsLunch || bullet.MoveAbility is null or TrackingMove)
        {
            // it is back, or there is nobody to come back to
            bullet.Destroy |= DestroyWhen.HIT_ENEMY | DestroyWhen.HIT_OBSTACLE | DestroyWhen.REACH_TARGET;
            return;
        }

        var speed = bullet.Config.BulletSpeed;
        bullet.Victims.Clear();
        bullet.SetMove(
            new TrackingMove
            {
                Boomerang = true, TrackingParam = config.Tracking, TargetId = shooter.BattleObjectId,
                AccelerationParam = new Acceleration(speed, speed),
            },
            (shooter.Position - bullet.Position).Normalized());
    }
}

/// <summary>Shots fly on after a critical hit.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCritalPiercingAttack : ShotSkill
{
    public override IProjectilePlugin CreateProjectilePlugin() => new CritalPiercingAttackPlugin();

    protected override bool Changes(CastingAttack attack) => true;
}

public sealed class CritalPiercingAttackPlugin : IProjectilePlugin
{
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) =>
        projectile.AddAbility<CritalPiercingAttack>();
}

public sealed class CritalPiercingAttack : AbilityBase
{
    protected override void Awake() => ListenOwn<BattleEvents.OnBulletHurtTarget>(hit => hit.isRemove &= !hit.isCrital);
}

/// <summary>Nothing stops the shot but the end of its way.</summary>
public sealed class ThroughObstacleAndEnemyAttack : IProjectilePlugin
{
    public void OnProjectileHit(Projectile projectile, Life victim) => (projectile as Bullet)?.Survive(DestroyWhen.HIT_ENEMY);

    public void OnProjectileHitObstacle(Projectile projectile, Collider obstacle, Vector3 point, Vector3 normal) =>
        (projectile as Bullet)?.Survive(DestroyWhen.HIT_OBSTACLE);
}

/// <summary>Tells others where the shot is, so that they can go after it.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgFindableBullet : ShotSkill
{
    public override IProjectilePlugin CreateProjectilePlugin() => new FindAbleBullet();

    protected override bool Changes(CastingAttack attack) => true;
}

public sealed class FindAbleBullet : IProjectilePlugin
{
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) =>
        projectile.Send(BattleEvents.OnBulletLunch.Create(projectile));

    public void OnProjectileHit(Projectile projectile, Life victim) =>
        projectile.Send(BattleEvents.OnBulletHitTarget.Create(projectile));

    public void OnProjectileHitObstacle(Projectile projectile, Collider obstacle, Vector3 point, Vector3 normal) =>
        projectile.Send(BattleEvents.OnBulletHitObstacle.Create(projectile));
}
