/*
 * Casts volleys at random places, with ordinary and special shots mixed. Hit picks and shuffles
 * all places of a volley first, then shoots them one by one at the set interval. Before each shot
 * it sets IsCastingSpecial, which the config's CreateProjectile reads to choose the projectile. A
 * pause time makes bullets wait and halts the action meanwhile. The last attack here is separate:
 * it only replaces the point of each blow with one from a list.
 */
using System.Numerics;
using System.Text.Json.Serialization;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>A volley at random places around somebody.</summary>
public abstract record CfgRandomCasting : CfgCastingAttack
{
    /// <summary>
    /// POSITION draws places from a sector; TILE draws map tiles from a box and turns to the sector
    /// when there are too few.
    /// </summary>
    public enum RandomType
    {
        POSITION,
        TILE,
    }

    public RandomType RType { get; init; }

    /// <summary>The first goes for the target.</summary>
    public bool FixedToTarget { get; init; }

    /// <summary>Around the target in place of the attacker.</summary>
    public bool IsRandomTarget { get; init; }

    /// <summary>Degrees of the sector; 0 or 360: all around.</summary>
    [EnumConditionHide(nameof(SpawnPosition), SpawnPlace.TARGET)]
    public float Angle { get; init; } = 360;

    public float MinScope { get; init; }

    /// <summary>
    /// FarthestScope caps it at 20, so the default means 20. Tiles ignore both scopes and go by
    /// Range.
    /// </summary>
    public float MaxScope { get; init; } = 9999;

    public int BulletCount { get; init; }

    /// <summary>So many more are of the other kind.</summary>
    public int SpecialBulletCount { get; init; }

    public Obstacles IgnoreTerrain { get; init; }

    /// <summary>Seconds for which each shot waits unseen, and the attacker holds still.</summary>
    public float BulletPauseTime { get; init; }

    /// <summary>The muzzle flashes once at the end of that time, not with every shot.</summary>
    public bool ConsequentEmitEft { get; init; }

    /// <summary>
    /// Charged with the first blow after activation only: at 2, three blows cost 2, 0 and 0.
    /// </summary>
    public int CostBulletCount { get; init; }

    public string SpecialBulletTemplate { get; init; } = "";

    /// <summary>They look in all directions, wherever they lie.</summary>
    [JsonIgnore]
    public virtual bool RandomProjectileDir => false;

    protected abstract IProjectileCfg SpecialProjectile { get; }

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new RandomCastingAttack(this));

    public override Projectile CreateProjectile(CastingAttack caster)
    {
        // Only right while a shot is being cast, since the flag belongs to the latest shot and not
        // to the attack.
        var made = caster is RandomCastingAttack { IsCastingSpecial: true }
            ? CreateProjectile(caster, SpecialProjectile, SpecialBulletTemplate)
            : base.CreateProjectile(caster);
        // Only bullets wait unseen; an area is made without a delay.
        if (made is Bullet bullet)
            bullet.DelayTime = BulletPauseTime;
        return made;
    }
}

[ClassName(ClassTag.ATTACK)]
public record CfgRandomBulletAttack : CfgRandomCasting
{
    public CfgBullet Bullet { get; init; } = new();

    public CfgBullet SpecialBullet { get; init; } = new();

    public override IProjectileCfg ProjectileConfig => Bullet;

    protected override IProjectileCfg SpecialProjectile => SpecialBullet;
}

[ClassName(ClassTag.ATTACK)]
public sealed record CfgRandomAOEAttack : CfgRandomCasting
{
    public CfgAOE Aoe { get; init; } = new();

    public CfgAOE SpecialAoe { get; init; } = new();

    public bool RandomRotate { get; init; }

    public override bool RandomProjectileDir => RandomRotate;

    public override IProjectileCfg ProjectileConfig => Aoe;

    protected override IProjectileCfg SpecialProjectile => SpecialAoe;
}

public sealed class RandomCastingAttack(CfgRandomCasting config) : CastingAttack, ICostBulletAttack
{
    private const float FarthestScope = 20;

    /// <summary>
    /// Volleys still being shot. Blows can overlap, so a count is kept and not a flag.
    /// </summary>
    private int casting;
    private int shootIndex;

    public override CfgCastingAttack CastingConfig => config;

    public int CostBulletCount => config.CostBulletCount;

    public override bool HasPendingAttack => casting > 0;

    internal bool IsCastingSpecial { get; private set; }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        // HoldStill may have paused the action and its delay may not be over; without this the
        // action could stay paused.
        Timeline?.GoOn();
        (shootIndex, casting) = (0, 0);
    }

    protected override void Hit(int index, int point)
    {
        var spawn = GetSpawnPosition(point);
        var forward = GetCastForward(point, out var aim);
        // Only the origin moves to the enemy; the shots still leave from the spawn point and take
        // their direction from there.
        var shots = FindRandomPoints(config.IsRandomTarget && TargetObject is { } enemy ? enemy.Position : spawn, forward);
        // The list is already shuffled, so the shot at the target may be of either kind. It keeps
        // its kind and changes only its place. A target too far away leaves the random place as it
        // is.
        if (config.FixedToTarget && shots.Count > 0 && Vector3.Distance(aim, spawn) < MathF.Min(FarthestScope, config.Range))
            shots[0] = shots[0] with { Point = aim };

        Send(BattleEvents.OnBattleObjectShoot.Create(Owner, TargetObject, shootIndex++ == 0 ? CostBulletCount : 0));
        casting++;
        if (config.BulletPauseTime > 0)
            HoldStill(point);
        var i = 0;
        // The volley has its own counter and list, so overlapping blows do not take each other's
        // shots; the number of calls matches the list and keeps the counter within it.
        ScheduleTimes(config.MultiAttackInterval, shots.Count, _ => Shoot(shots[i++]), () => casting--, callOnInit: true);

        void Shoot((bool Special, Vector3 Point) shot)
        {
            if (!config.ConsequentEmitEft)
                PlayCastEffect(point);
            // Must come before CastProjectile, which would otherwise create the kind of the shot
            // before.
            IsCastingSpecial = shot.Special;
            // The height is dropped so that shots fly level even when the place lies lower than
            // the muzzle.
            var direction = config.RandomProjectileDir
                ? GameUtils.RotateDirection(Vector3.UnitZ, BattleField.RandomRange(0f, 360f))
                : ((shot.Point - spawn) with { Y = 0 }).Normalized();
            CastProjectile(0, spawn, shot.Point, direction, lineCount: 1, bulletCount: 1);
        }
    }

    private void HoldStill(int point)
    {
        Timeline?.Pause();
        DelayInvoke(config.BulletPauseTime, () =>
        {
            Timeline?.GoOn();
            if (config.ConsequentEmitEft)
                PlayCastEffect(point);
        });
    }

    private List<(bool Special, Vector3 Point)> FindRandomPoints(Vector3 origin, Vector3 forward)
    {
        var count = config.BulletCount + config.SpecialBulletCount;
        // Half of the sector to each side of forward: an Angle of 90 gives 45. Around a target
        // there is no front, so it is the full circle.
        var halfAngle = config.SpawnPosition == CfgCastingAttack.SpawnPlace.TARGET ? 180 : config.Angle / 2;
        var tiles = config.RType == CfgRandomCasting.RandomType.TILE
            ? Battle.PickRandomTileInBox(origin, config.Range, count, config.IgnoreTerrain)
            : [];
        List<(bool Special, Vector3 Point)> shots = [];
        for (var i = 0; i < count; i++)
        {
            // Five shots and three tiles: the first three take the tiles, the other two fall back
            // to the sector.
            var place = i < tiles.Count
                ? tiles[i]
                : Battle.FindCastTargetRandomInSector(
                    origin, forward, config.MinScope, MathF.Min(FarthestScope, config.MaxScope), halfAngle, config.IgnoreTerrain);
            // Special shots come last here: with a BulletCount of 4 and one special, only number
            // 4, counted from 0, is special. The shuffle below spreads them over the volley.
            shots.Add((i >= config.BulletCount, place));
        }

        GameUtils.Shuffle(shots);
        return shots;
    }
}

/// <summary>Shoots from places of its own choice, one for every blow of its action.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgRandomBulletAndAttackPointerAttack : CfgFixedBulletAttack
{
    /// <summary>Places of the action, counted from 1, in their order.</summary>
    public int[] AttackPointers { get; init; } = [];

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new RandomCastingAndAttackPointerAttack(this));
}

public sealed class RandomCastingAndAttackPointerAttack(CfgRandomBulletAndAttackPointerAttack cfg) : FixedCastingAttack(cfg)
{
    /// <summary>
    /// Blows since activation. With places 1 and 3 they take 1, 3, 1, 3; an empty list leaves each
    /// blow its own point.
    /// </summary>
    private int blows;

    protected override void OnActive()
    {
        // Each run starts at the first place of the list again.
        blows = 0;
        base.OnActive();
    }

    // more blows than places: they begin again
    protected override void OnAttackTriggerFired(int index, int point) => base.OnAttackTriggerFired(
        index, cfg.AttackPointers.Length == 0 ? point : cfg.AttackPointers[blows++ % cfg.AttackPointers.Length]);
}
