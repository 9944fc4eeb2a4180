
namespace Varrowmede.Battle.Projectiles;

/// <summary>Shows where a shot in an arc will land, in time to step aside.</summary>
public sealed class BulletDropWarning : IProjectilePlugin
{
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        if (projectile is not Bullet { Config: var config } bullet)
            return;

        var place = bullet.LandingPlace(launch) with { Y = 0 };
        var seconds = bullet.FlightTime(launch);
        var wait = MathF.Max(0, seconds - config.FallWaringFxTime);
        bullet.DelayInvoke(wait, () => bullet.Battle.Effect.LoadFx(config.FallWaringFx)
            .To(place).Scale(MathF.Max(1, config.ExplodeRadius)).LifeTime(seconds - wait).EndWith(bullet));
    }
}
