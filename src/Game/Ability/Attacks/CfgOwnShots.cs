using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Attacks;

/// <summary>A skill that shoots by itself, whatever attacks its owner has.</summary>
public abstract record CfgOwnShots : SkillConfig
{
    public DamageType DamageType { get; init; }

    public DamageCalType DamageCalc { get; init; } = DamageCalType.REGULAR;

    public DamageTextType DamageTextType { get; init; }

    public string BulletTemplate { get; init; } = "";

    public CfgBullet Bullet { get; init; } = new();

    public BulletEmitter[] Emitters { get; init; } = [new()];

    /// <summary>Makes a shot that is not sent off yet.</summary>
    internal Projectile CreateShot(BattleObject owner, int targetId, List<IProjectilePlugin> plugins)
    {
        var source = owner.Property!;
        var made = Bullet.CreateProjectile(owner.Battle, targetId, source, BulletTemplate);
        made.InitDamage(new Damage(DamageType, DamageCalc, source.GetFloat(PName.Damage), DamageTextType));
        made.SetPlugin(plugins);
        return made;
    }
}
