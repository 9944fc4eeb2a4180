using Varrowmede.Ability;
namespace Varrowmede.Battle.Projectiles;

/// <summary>Shots look different, and are the same.</summary>
[ClassName(ClassTag.PLUGIN)]
public sealed record CfgChangeBulletDisplay : ShotSkill
{
    /// <summary>The effect that shows them from now on.</summary>
    public string BulletFx { get; init; } = "";

    public override IProjectilePlugin CreateProjectilePlugin() => new ChangeBulletDisplay(BulletFx);
}

public sealed class ChangeBulletDisplay(string bulletFx) : IProjectilePlugin
{
    int IProjectilePlugin.Order => 2;

    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        if (projectile is Bullet && bulletFx != "")
            ((ProjectileView)projectile.View).Display(bulletFx);
    }
}
