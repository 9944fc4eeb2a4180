using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

/// <summary>What somebody leaves on his way.</summary>
public sealed record TrailConfig
{
    /// <summary>Shows the way on the ground. Let its sparks live as long as the trail hurts.</summary>
    public string Template { get; init; } = "";

    /// <summary>Shows every straight piece.</summary>
    public string AoeTemplate { get; init; } = "";

    /// <summary>How the trail hurts; its radius is half its width.</summary>
    public CfgAOE Aoe { get; init; } = new();
}

/// <summary>
/// Lays straight areas along the ways of others, one for each stretch without a corner. One trail serves many at once.
/// </summary>
public class Trail(TrailConfig config)
{
    private readonly Dictionary<int, (AOE Piece, Vector3 From)> trails = [];
    private readonly Dictionary<int, FxEffect> fxs = [];

    private float SecondsLeft => config.Aoe.AoeDuration + config.Aoe.DelayRemove;

    public AOE? GetTrailAOE(BattleObject owner) => trails.TryGetValue(owner.BattleObjectId, out var trail) ? trail.Piece : null;

    public FxEffect GetTrailFx(BattleObject owner) => fxs.GetValueOrDefault(owner.BattleObjectId);

    /// <summary>Begins a piece behind a creature.</summary>
    public AOE CreateTrail(BattleObject owner, Damage damage, Vector3 direction, Vector3 target) =>
        Lay(owner, owner.Property!, targetId: 0, damage.Clone().Scale(config.Aoe.Scale), direction, target);

    /// <summary>Begins a piece behind a shot.</summary>
    public AOE CreateTrail(Projectile projectile, Vector3 direction) => Lay(
        projectile, projectile.SourceProperty, projectile.TargetId, projectile.Damage.Clone(), direction,
        projectile.TargetPosition);

    /// <summary>Shows the way below its owner.</summary>
    public void CreateTailFx(BattleObject owner) => fxs[owner.BattleObjectId] = owner.Battle.Effect.LoadFx(config.Template)
        .To(owner, EffectRootType.ANCHOR, EffectPositionType.FEET).To(owner.Position with { Y = 0 });

    public void OnOwnerMove(BattleObject owner)
    {
        if (trails.TryGetValue(owner.BattleObjectId, out var trail) && !trail.Piece.IsGone)
            trail.Piece.Span(trail.From, owner.Position);
    }

    public void OnDirChanged(Projectile projectile, Vector3 direction)
    {
        if (trails.ContainsKey(projectile.BattleObjectId))
            CreateTrail(projectile, direction);
    }

    public void OnDirChanged(BattleObject owner, Damage damage, Vector3 direction, Vector3 target)
    {
        if (trails.ContainsKey(owner.BattleObjectId))
            CreateTrail(owner, damage, direction, target);
    }

    /// <summary>What lies there stays for its time.</summary>
    public void OnOwnerStop(BattleObject owner)
    {
        trails.Remove(owner.BattleObjectId);
        if (fxs.Remove(owner.BattleObjectId, out var tail))
            tail.Drop().LifeTime(SecondsLeft);
    }

    private AOE Lay(BattleObject owner, BattleProperty source, int targetId, Damage damage, Vector3 direction, Vector3 target)
    {
        var place = owner.Position with { Y = 0 };
        var piece = (AOE)config.Aoe.CreateProjectile(owner.Battle, targetId, source, config.AoeTemplate);
        piece.InitDamage(damage);
        piece.Launch(new ProjectileParam(EmitterIndex: 0, place, place, direction.Normalized(), target));
        trails[owner.BattleObjectId] = (piece, place);
        return piece;
    }
}

/// <summary>Shots leave a trail.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgBulletTrail : ShotSkill
{
    public TrailConfig TrailConfig { get; init; } = new();

    public override IProjectilePlugin CreateProjectilePlugin() => new BulletTrail(TrailConfig);
}

public sealed class BulletTrail(TrailConfig config) : Trail(config), IProjectilePlugin
{
    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        CreateTrail(projectile, launch.Direction);
        CreateTailFx(projectile);
    }

    public void OnProjectileMove(Projectile projectile, Vector3 lastPosition) => OnOwnerMove(projectile);

    public void OnProjectileMoveDirChanged(Projectile projectile, Vector3 direction) => OnDirChanged(projectile, direction);

    public void OnProjectileDestroyed(Projectile projectile) => OnOwnerStop(projectile);
}

/// <summary>What somebody drops now and then while he walks.</summary>
public sealed record SeederConfig
{
    public float Interval { get; init; } = 0.4f;

    /// <summary>Nothing lies nearer to the one before.</summary>
    public float MinDistance { get; init; } = 0.4f;

    public string AoeTemplate { get; init; } = "";

    public CfgAOE Aoe { get; init; } = new();
}

/// <summary>Drops areas behind a creature; whoever has one tells it where the creature is.</summary>
public sealed class Seeder(SeederConfig config, BattleScene battle, BattleProperty sourceProperty, Damage damage)
{
    private Vector3? last;
    private float timer;
    private bool enabled;

    public void Open() => enabled = true;

    public void Close() => enabled = false;

    public void Update(float seconds, Vector3 position, Vector3 direction)
    {
        timer += seconds;
        if (timer < config.Interval)
            return;

        timer = 0;
        if (enabled)
            CreateSeed(position, direction, position);
    }

    public void CreateSeed(Vector3 position, Vector3 direction, Vector3 target)
    {
        if (last is { } before && Vector3.Distance(position, before) < config.MinDistance)
            return;

        last = position;
        var seed = config.Aoe.CreateProjectile(battle, targetId: 0, sourceProperty, config.AoeTemplate);
        seed.InitDamage(damage.Clone());
        seed.Launch(new ProjectileParam(EmitterIndex: 0, position, position, direction, target));
    }
}
