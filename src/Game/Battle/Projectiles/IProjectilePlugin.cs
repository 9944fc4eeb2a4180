using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Projectiles;

/// <summary>
/// Changes what the projectiles of an attack do. One plug-in serves them all, so what it remembers of one belongs on that
/// projectile.
/// </summary>
public interface IProjectilePlugin
{
    /// <summary>Higher ones hear first.</summary>
    int Order => 0;

    void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) { }

    void OnProjectileMove(Projectile projectile, Vector3 lastPosition) { }

    void OnProjectileMoveDirChanged(Projectile projectile, Vector3 direction) { }

    /// <summary>The victim is about to be hurt: changes of the damage still count.</summary>
    void OnProjectileWillHit(Projectile projectile, Life victim) { }

    void OnProjectileHit(Projectile projectile, Life victim) { }

    void OnProjectileHitObstacle(Projectile projectile, Collider obstacle, Vector3 point, Vector3 normal) { }

    void OnProjectileReachTarget(Projectile projectile) { }

    void OnProjectileDestroyed(Projectile projectile) { }
}
