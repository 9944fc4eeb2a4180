/*
 * Fires a new volley from the spot where a projectile has struck an obstacle. OnHitObstacle has to
 * run before the attack's first blow, because it stores the place and the mirrored direction that
 * Hit reads for every shot. Hit hands both to an emitter, together with a far point to aim at, and
 * the emitter is given CastProjectile as the way to launch.
 */
using System.Numerics;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>New shots from the wall that a shot has struck, the first as a mirror would throw it.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgReboundShoot : CfgCastingAttack
{
    public CfgReboundShoot() => AttackAnim = "";

    public int Times { get; init; } = 1;

    /// <summary>Degrees by which the others may go astray.</summary>
    public float DirRandom { get; init; }

    /// <summary>So far from the wall they begin.</summary>
    public float BulletSize { get; init; } = 0.5f;

    public CfgBullet Bullet { get; init; } = new();

    public BulletEmitter[] Emitters { get; init; } = [new()];

    public override IProjectileCfg ProjectileConfig => Bullet;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new ReboundShoot(this));
}

public sealed class ReboundShoot(CfgReboundShoot config) : CastingAttack, IAttackTriggerByHitObstacle
{
    private const float AimDistance = 10;

    private Emitter? emitter;
    private Vector3 direction;
    private Vector3 place;

    public override CfgCastingAttack CastingConfig => config;

    public override bool HasPendingAttack => emitter is { CastingEmiter: > 0 };

    public void OnHitObstacle(Projectile projectile, Vector3 point, Vector3 normal)
    {
        // Without its height the normal cannot tilt the shot up or down: a direction of (1, 0, 0)
        // against a normal of (-1, 0.2, 0) comes back as (-1, 0, 0).
        var flat = (normal with { Y = 0 }).Normalized();
        direction = Vector3.Reflect(projectile.GetAbility<Move>()?.Direction ?? projectile.Forward, flat).Normalized();
        place = point + (flat * config.BulletSize);
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        // Null until the first blow, so an attack that ends before it has nothing to reset.
        emitter?.ResetEmitter();
    }

    protected override void Hit(int index, int point)
    {
        emitter ??= new Emitter(this, config.Emitters, CastProjectile);
        // A Times of zero or less still gives one shot.
        for (var shot = 0; shot < Math.Max(1, config.Times); shot++)
        {
            // With a DirRandom of 15, shot 0 keeps the mirrored direction and each later one turns
            // by its own draw between -15 and 15 degrees.
            var astray = shot == 0 ? 0 : BattleField.RandomRange(-config.DirRandom, config.DirRandom);
            var way = GameUtils.RotateDirection(direction, astray);
            emitter.Emit(place, way, place + (way * AimDistance));
        }
    }

    protected override Projectile CastProjectile(
        int emitter, Vector3 spawn, Vector3 target, Vector3 direction, int lineCount, int bulletCount) =>
        Launch(emitter, place, spawn, target, direction, lineCount, bulletCount);
}
