/*
 * Shoots a fixed pattern of emitters at each blow of an action. The configs differ in the
 * projectile they name, and share one attack class except for the fan, which adds a warning on the
 * ground. Hit finds place and direction, announces the shot with its cost, and leaves the shooting
 * to an Emitter that is made at the first blow and kept. OnDeactive resets the emitter and the
 * count of blows, so each action starts afresh.
 */
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>An attack that takes shots from the magazine.</summary>
public interface ICostBulletAttack
{
    int CostBulletCount { get; }
}

/// <summary>Projectiles in a fixed pattern.</summary>
public abstract record CfgFixedCasting : CfgCastingAttack
{
    public int CostBulletCount { get; init; }

    /// <summary>Degrees by which shots may go astray.</summary>
    public float BulletDither { get; init; }

    public string[] Audios { get; init; } = [];

    public BulletEmitter[] Emitters { get; init; } = [new()];

    /// <summary>
    /// Inherited by the plain bullet and area configs: the attack asks ProjectileConfig what to
    /// shoot, so they need no class of their own.
    /// </summary>
    public override AbilityBase? Build(BattleObject owner) => Add(owner, new FixedCastingAttack(this));
}

[ClassName(ClassTag.ATTACK)]
public record CfgFixedBulletAttack : CfgFixedCasting
{
    public CfgBullet Bullet { get; init; } = new();

    public override IProjectileCfg ProjectileConfig => Bullet;
}

[ClassName(ClassTag.ATTACK)]
public sealed record CfgFixedAOEAttack : CfgFixedCasting
{
    public CfgAOE Aoe { get; init; } = new();

    public override IProjectileCfg ProjectileConfig => Aoe;
}

[ClassName(ClassTag.ATTACK)]
public sealed record CfgFanshapedAttack : CfgFixedCasting
{
    public CfgFanshapedAOE Aoe { get; init; } = new();

    public override IProjectileCfg ProjectileConfig => Aoe;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new FanshapedAttack(this));
}

/// <summary>Shoots its pattern at every moment of its action that strikes.</summary>
public class FixedCastingAttack(CfgFixedCasting config) : CastingAttack, ICostBulletAttack, IRepeatingAttack
{
    private Emitter? emitter;
    private int shootIndex;

    public override CfgCastingAttack CastingConfig => config;

    /// <summary>This attack's own directions; skills add more.</summary>
    public List<BulletEmitter> Emitters { get; } = [.. config.Emitters];

    public virtual int CostBulletCount => config.CostBulletCount;

    public Repetition Repetition { get; set; } = Repetition.Of(config);

    bool IRepeatingAttack.CanRepeatMore => !config.IgnoreCastingSkills.HasFlag(IgnoreFixedCastingSkill.MultiAttack);

    /// <summary>
    /// False before the first blow, when there is no emitter yet; afterwards true as long as the
    /// emitter still has shots under way.
    /// </summary>
    public override bool HasPendingAttack => emitter is { CastingEmiter: > 0 };

    protected override float DampingMultiAttack => Repetition.Damping;

    /// <summary>
    /// Can be changed by a subclass between blows, as the warm-up gun does; Hit reads it anew each
    /// time.
    /// </summary>
    protected float BulletDither { get; set; } = config.BulletDither;

    protected override void OnDeactive()
    {
        base.OnDeactive();
        // Makes the next action pay for its shots again.
        shootIndex = 0;
        emitter?.ResetEmitter();
    }

    protected override void Hit(int index, int point)
    {
        var spawn = GetSpawnPosition(point);
        var direction = GetCastForward(point, out var aim);
        // The first blow of an action pays for the whole of it: with a cost of 2 and three blows,
        // the events carry 2, 0 and 0.
        Send(BattleEvents.OnBattleObjectShoot.Create(Owner, TargetObject, shootIndex++ == 0 ? CostBulletCount : 0));
        emitter ??= new Emitter(this, Emitters, CastProjectile) { Audios = config.Audios };
        // Set at every blow and not just when the emitter is made, because Repetition and
        // BulletDither can change in between.
        emitter.Rhythm = new EmitRhythm(
            config.BulletInterval, Repetition.Interval, Repetition.Chance, Repetition.Times, BulletDither);
        emitter.Emit(spawn, direction, aim);
        PlayCastEffect(point);
    }
}

/// <summary>Sweeps the ground before its owner, and marks it as long as he winds up.</summary>
public sealed class FanshapedAttack(CfgFanshapedAttack config) : FixedCastingAttack(config)
{
    protected override void HitStart()
    {
        base.HitStart();
        // The sector takes distance and angle from the area's config and lies flat on the ground
        // at the spawn place of point 1, until the blow falls.
        if (Timeline != null)
            Warn(Effect.WarnSector(config.Aoe.Distance, config.Aoe.Angle, Timeline.SecondsToBlow)
                .To(Owner, EffectRootType.SKIN, EffectPositionType.FEET).To(GetSpawnPosition(1) with { Y = 0 }));
    }

    // a fan of steam does not grow with the reach of the weapon
    protected override float ApplyRangeScale(float raw) => raw;
}
