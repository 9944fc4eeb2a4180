/*
 * Pairs a config record with the plug-in it creates, which reacts when a shot leaves or lands, or
 * when a blow strikes. A ShotSkill puts one new plug-in on each attack that its Changes accepts at
 * the moment the owner gains the skill. The PluginConfig records refuse to be gained that way and
 * only hand out their plug-in through the factory method. One plug-in serves many projectiles, so
 * the classes here hold nothing but settings, and what belongs to a single shot is stored on that
 * shot.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;

namespace Varrowmede.Battle.Projectiles;

/// <summary>Every hit lays a state on the victim: a fire, a chill.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgElementBullet : ShotSkill
{
    public int BuffId { get; init; }

    /// <summary>An effect that the shots carry along.</summary>
    public string BulletFx { get; init; } = "";

    public override IProjectilePlugin CreateProjectilePlugin() => new AddBuffOnTarget(this);

    /// <summary>
    /// Widens the inherited test, which accepts only a FixedCastingAttack, to every CastingAttack
    /// of the owner.
    /// </summary>
    protected override bool Changes(CastingAttack attack) => true;
}

public sealed class AddBuffOnTarget(CfgElementBullet config) : IProjectilePlugin
{
    /// <summary>
    /// An empty BulletFx adds nothing, since the view returns early on an empty name.
    /// </summary>
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) => projectile.Adorn(config.BulletFx);

    public void OnProjectileHit(Projectile projectile, Life victim) =>
        ContinueEffectRunner.Add(config.BuffId, victim.Owner, projectile.SourceProperty);
}

/// <summary>Every hit lets lightning go from the victim to others.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgElectricOnHitFirstTarget : ShotSkill
{
    public CfgExploreElectric CfgExploreElectric { get; init; } = new();

    public string BulletFx { get; init; } = "";

    public override IProjectilePlugin CreateProjectilePlugin() => new ElectricOnHitTarget(this);
}

public sealed class ElectricOnHitTarget(CfgElectricOnHitFirstTarget config) : IProjectilePlugin
{
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) => projectile.Adorn(config.BulletFx);

    public void OnProjectileHit(Projectile projectile, Life victim)
    {
        // Other kinds of projectile still carry the effect from launch, but let no lightning go.
        if (projectile is Bullet)
            Bomb.Electric(projectile.Battle, projectile.SourceProperty, victim.Owner, config.CfgExploreElectric);
    }
}

/// <summary>Shots are larger, or smaller, and as much stronger as that is worth.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgScaleBullet : ShotSkill
{
    public float Size { get; init; } = 1;

    /// <summary>
    /// Set independently of Size, not derived from it: Size 2 with the default 1 here gives a
    /// larger shot whose damage is scaled by 1.
    /// </summary>
    public float ScaleDamage { get; init; } = 1;

    /// <summary>Attacks whose shots stay as they are.</summary>
    public int[] BlackList { get; init; } = [];

    public override IProjectilePlugin CreateProjectilePlugin() => new ScaleBullet(this);

    /// <summary>
    /// Replaces the inherited test, so attacks other than FixedCastingAttack are changed too unless
    /// their id is listed.
    /// </summary>
    protected override bool Changes(CastingAttack attack) => !BlackList.Contains(attack.Config.Id);
}

public sealed class ScaleBullet(CfgScaleBullet config) : IProjectilePlugin
{
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        if (projectile is not Bullet)
            return;

        projectile.Node.Scale = new Vector3(config.Size);
        // Needs InitDamage to have run before Launch, because Damage is null until then.
        projectile.Damage.Scale(config.ScaleDamage);
    }
}

/// <summary>Damage depends on how long the shot has flown.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgTimeChangeDamage : ShotSkill
{
    /// <summary>
    /// Factor for a hit right at launch. Set above MaxScale, it makes shots weaken in flight.
    /// </summary>
    public float MinScale { get; init; } = 1;

    public float MaxScale { get; init; } = 1;

    /// <summary>Seconds from one to the other.</summary>
    public float MaxTime { get; init; } = 2;

    public override IProjectilePlugin CreateProjectilePlugin() => new TimeChangeDamage(this);
}

public sealed class TimeChangeDamage(CfgTimeChangeDamage config) : IProjectilePlugin
{
    /// <summary>
    /// The start time is kept on the projectile, as shots in the air together share this plug-in.
    /// </summary>
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) =>
        projectile.SetInfoFloat(TempInfoKey.LAUNCH_TIME, projectile.Battle.Time);

    /// <summary>
    /// Runs before the victim is hurt; in OnProjectileHit the new factor would come too late for
    /// this hit.
    /// </summary>
    public void OnProjectileWillHit(Projectile projectile, Life victim)
    {
        var flown = projectile.Battle.Time - projectile.GetInfoFloat(TempInfoKey.LAUNCH_TIME);
        // Capped at 1, so longer flights stay at MaxScale. With scales 1 and 3 and MaxTime 2, a
        // hit after 0.5 seconds has share 0.25 and factor 1.5. A MaxTime of 0 or less gives
        // MaxScale at once.
        var share = config.MaxTime > 0 ? MathF.Min(1, flown / config.MaxTime) : 1;
        projectile.Damage.Scale(this, float.Lerp(config.MinScale, config.MaxScale, share));
    }
}

/// <summary>No two shots are equally strong.</summary>
[ClassName(ClassTag.PLUGIN)]
public sealed record CfgProjectileRandomDamageWrapper : PluginConfig, IProjectilePluginConfig
{
    public float MinScale { get; init; } = 1;

    public float MaxScale { get; init; } = 1;

    public IProjectilePlugin CreateProjectilePlugin() => new ProjectileRandomDamagePlugin(MinScale, MaxScale);
}

public sealed class ProjectileRandomDamagePlugin(float one, float other) : IProjectilePlugin
{
    /// <summary>
    /// Rolled once at launch, not per victim. The bounds are sorted first, so 1.2 and 0.8 give the
    /// range 0.8 to 1.2.
    /// </summary>
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) =>
        projectile.Damage.Scale(BattleField.RandomRange(MathF.Min(one, other), MathF.Max(one, other)));
}

/// <summary>For a moment after a blow, the blade wipes hostile shots away.</summary>
[ClassName(ClassTag.PLUGIN)]
public sealed record CfgEraseBulletPlugin : PluginConfig, ICloseAttackPluginConfig
{
    public float ValidTime { get; init; } = 0.1f;

    public ICloseAttackPlugin CreateCloseAttackPlugin() => new EraseBulletPlugin(this);
}

public sealed class EraseBulletPlugin(CfgEraseBulletPlugin config) : ICloseAttackPlugin
{
    /// <summary>
    /// The victim plays no part, so a call with null erases shots as well; a source without a
    /// CloseAttackBase erases none.
    /// </summary>
    public void OnCloseAttackHit(BattleObject source, Vector3 point, Life? victim)
    {
        if (source.GetAbility<CloseAttackBase>() is { } blade)
            source.Battle.EraseBullets(blade, config.ValidTime);
    }
}
