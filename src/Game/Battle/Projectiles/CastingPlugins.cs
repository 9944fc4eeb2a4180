/*
 * Lets shots start attacks of their own or bring in a monster. Each config record creates a
 * plug-in, and the projectile's callbacks drive it: launch notes a time or sets everything up, and
 * move compares that time with the battle clock. The split keeps its time in the plug-in, while
 * the repeated casts keep theirs on the projectile, so that one shot does not disturb the count of
 * another. The summoner does its work at launch and uses the flight time to put off what belongs
 * to the landing.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Battle.Projectiles;

/// <summary>After a while in the air, a shot becomes a burst of others.</summary>
[ClassName(ClassTag.PLUGIN)]
public sealed record CfgBulletSplitAfterTime : CfgFixedBulletAttack, IProjectilePluginConfig
{
    public float FlyTime { get; init; } = 1;

    public IProjectilePlugin CreateProjectilePlugin() => new BulletSplitAttack(this);

    public override AbilityBase? Build(BattleObject owner) => PluginConfig.Refuse(this);
}

public sealed class BulletSplitAttack(CfgBulletSplitAfterTime config) : IProjectilePlugin
{
    private float launchTime;

    // all shots of an attack burst together, counted from the last one
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) => launchTime = projectile.Battle.Time;

    public void OnProjectileMove(Projectile projectile, Vector3 lastPosition)
    {
        var battle = projectile.Battle;
        // With FlyTime 1 and the last launch at 5, a move at 6 still does nothing, and the first
        // one after 6 bursts. A shot that is already dead does not burst.
        if (battle.Time - launchTime <= config.FlyTime || projectile.BattleObjectState == BattleObject.State.DEAD)
            return;

        // The attack is an ability of the shot itself, so it begins before the shot is destroyed.
        var attack = projectile.AddAbility(new FixedCastingAttack(config) { Option = Attack.AnimOption.NO_ANIM });
        attack.BeginAt(projectile.Camp == Camp.MONSTER ? battle.Player : battle.GetCreatureById(projectile.TargetId));
        battle.DestroyBattleObject(projectile, DestroyBattleObjectReason.DISAPPEAR);
    }
}

/// <summary>Shots attack by themselves while they fly.</summary>
[ClassName(ClassTag.PLUGIN)]
public sealed record CfgBulletMovePlugin : PluginConfig, IProjectilePluginConfig
{
    public float Interval { get; init; }

    public int[] AtkId { get; init; } = [];

    public IProjectilePlugin CreateProjectilePlugin() => new BulletMoveAttackPlugin(this);
}

public sealed class BulletMoveAttackPlugin(CfgBulletMovePlugin config) : SimpleCaster, IProjectilePlugin
{
    /// <summary>
    /// Counting starts at launch, so the first cast waits for the interval too.
    /// </summary>
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch) =>
        projectile.SetInfoFloat(TempInfoKey.LAST_CAST_TIME, projectile.Battle.Time);

    public void OnProjectileMove(Projectile projectile, Vector3 lastPosition)
    {
        var now = projectile.Battle.Time;
        if (now - projectile.GetInfoFloat(TempInfoKey.LAST_CAST_TIME) <= config.Interval)
            return;

        // Counts on from now, not from when the cast was due: with Interval 0.5, a cast at 10.6
        // puts the next one after 11.1, and a long frame brings one cast, not several.
        projectile.SetInfoFloat(TempInfoKey.LAST_CAST_TIME, now);
        CastSkill(projectile, projectile, SimplePluginConfig.ApplyMethod.ALL, config.AtkId);
    }

    public void OnProjectileDestroyed(Projectile projectile) => Remove(projectile);
}

/// <summary>Somebody appears where a thrown shot comes down.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCreatureSummonOnProjectileTarget : ShotSkill, IGetRelatedMonsterId
{
    public SingleSummom SummomCfg { get; init; } = new();

    public IEnumerable<int> GetRelatedMonsterId() => [SummomCfg.TargetId];

    public override IProjectilePlugin CreateProjectilePlugin() => new CreatureSummonOnProjectileTarget(SummomCfg);

    /// <param name="DelayTime">Seconds until he can be seen after that.</param>
    public sealed record SingleSummom(
        int TargetId = 0, string Effect = "spawn", float EffectContinueTime = 0, float DelayTime = 0);
}

public sealed class CreatureSummonOnProjectileTarget(CfgCreatureSummonOnProjectileTarget.SingleSummom config) : IProjectilePlugin
{
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        if (projectile is not Bullet bullet)
            return;

        var place = bullet.LandingPlace(launch) with { Y = 0 };
        // The monster is created at launch, not on landing; if there is none, the effect is left
        // out too.
        if (bullet.Battle.CreateMonster(place, config.TargetId) is not { } monster)
            return;

        var flight = bullet.FlightTime(launch);
        // At least one second is added to the flight: a flight of 2 with EffectContinueTime 0
        // gives a delay of 2 and a lifetime of 3.
        bullet.Battle.Effect.LoadFx(config.Effect).To(place).DelayTime(flight)
            .LifeTime(flight + MathF.Max(1, config.EffectContinueTime));
        monster.LaunchTime = flight;
        monster.PlayDummyCreateAnim(config.DelayTime + flight);
    }
}
