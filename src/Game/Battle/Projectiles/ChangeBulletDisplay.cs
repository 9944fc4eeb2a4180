using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Battle.Projectiles;

/// <summary>Shots look different, and are the same.</summary>
public sealed record CfgChangeBulletDisplay : SkillConfig, IProjectilePluginConfig
{
    /// <summary>The effect that shows them from now on.</summary>
    public string BulletFx { get; init; } = "";

    public IProjectilePlugin CreateProjectilePlugin() => new ChangeBulletDisplay(BulletFx);

    public override AbilityBase? Build(BattleObject owner)
    {
        foreach (var attack in owner.GetAbilities<FixedCastingAttack>())
            attack.AddProjectilePlugin(CreateProjectilePlugin());
        return null;
    }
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
