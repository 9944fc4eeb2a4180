using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

/// <summary>With what a projectile is sent off.</summary>
/// <param name="RawTarget">The point that was aimed at.</param>
public readonly record struct ProjectileParam(
    int EmitterIndex, Vector3 CasterPosition, Vector3 SpawnPosition, Vector3 Direction, Vector3 RawTarget)
{
    /// <summary>The aimed point, carried onto the way of the flight.</summary>
    public Vector3 TargetOnSpawnY =>
        SpawnPosition + (Direction * Vector3.Distance(RawTarget with { Y = SpawnPosition.Y }, SpawnPosition));
}

/// <summary>The place of a projectile in the pattern that it left with, to keep when it turns.</summary>
/// <param name="Side">To the right of the middle, in units.</param>
/// <param name="Back">Behind the foremost one.</param>
public readonly record struct Formation(float Side, float Back)
{
    public Vector3 OffsetFor(Vector3 direction) =>
        (GameUtils.RotateDirection(direction, 90) * Side) - (direction * Back);
}

/// <summary>What an attack lets go, and what then acts by itself: a shot, a fire on the ground.</summary>
public abstract class Projectile : BattleObject
{
    private List<IProjectilePlugin> plugins = [];

    /// <summary>The numbers of whoever fired it.</summary>
    public BattleProperty SourceProperty { get; private set; } = null!;

    public override BattleProperty? Property => null;

    public override Camp Camp => SourceProperty.Camp;

    public override bool IsPlayer => false;

    public Damage Damage { get; private set; } = null!;

    /// <summary>The share of its strength that is left to it, and to its blast, because others leave at its side.</summary>
    public float Share { get; set; }

    /// <summary>Whom it was aimed at; 0: nobody.</summary>
    public int TargetId { get; set; }

    public Vector3 TargetPosition { get; set; }

    public Formation Formation { get; set; }

    /// <summary>Counts the projectiles of one attack.</summary>
    public int CastOrder { get; set; }

    public List<IProjectilePlugin> Plugins => plugins;

    public override void Init(BattleScene battle, IBattleObjectView view, BattleProperty? property, object? extraData)
    {
        SourceProperty = property ?? throw new ArgumentNullException(nameof(property));
        Share = 1;
        base.Init(battle, view, null, extraData);
    }

    /// <summary>Gives it damage of its own, which nobody else scales.</summary>
    public virtual void InitDamage(Damage damage) => Damage = damage;

    /// <summary>The attack's own list: what it gains later, this has too.</summary>
    public void SetPlugin(List<IProjectilePlugin> list) => plugins = list;

    public virtual void Launch(in ProjectileParam launch)
    {
        TargetPosition = launch.TargetOnSpawnY;
        foreach (var plugin in plugins)
            plugin.OnProjectileLaunch(this, launch);
    }

    /// <summary>Lets it carry another effect along, which shows what it can do.</summary>
    public void Adorn(string effect) => ((ProjectileView)View).Adorn(effect);

    /// <summary>It flies another way from now on.</summary>
    public virtual void DispatchMoveDirectionChanged(Vector3 direction)
    {
        foreach (var plugin in plugins)
            plugin.OnProjectileMoveDirChanged(this, direction);
        TurnTo(direction);
    }

    /// <summary>Ends it.</summary>
    public virtual void OnRemove()
    {
        if (BattleObjectState == State.DEAD)
            return;

        foreach (var plugin in plugins)
            plugin.OnProjectileDestroyed(this);
        Battle.DestroyBattleObject(this, DestroyBattleObjectReason.DISAPPEAR);
    }

    protected override void SetupCollision()
    {
        BattleField.SetupProjectile(View.Root, Camp);
        if (View.Trigger != null)
            View.Trigger.Owner = this;
    }
}
