using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

/// <summary>
/// A shot. After every step it looks along the way that it has come for somebody to hurt and for walls; it hurts nobody
/// twice. Shots in an arc pass over everything and touch only where they come down.
/// </summary>
public sealed class Bullet : Projectile, IMoveOwner
{
    /// <summary>A shot shows itself only when it has left the muzzle.</summary>
    private const int TicksInMuzzle = 3;

    /// <summary>So far outside the room.</summary>
    private const float OutOfSight = 8;

    private readonly HashSet<int> victims = [];
    private readonly List<GroundHit> hits = [];
    private readonly MoveRay ray = new();
    private readonly Action leaveMuzzle;
    private CfgBullet config = null!;
    private List<Collider> touched = [];
    private List<Collider> touchedBefore = [];
    private Vector3 stepPosition;
    private Vector3 casterPosition;
    private bool isCurved;
    private bool isTurned;

    /// <summary>It has hit somebody and ends with this step. A wall that it reaches in the same step still counts.</summary>
    private bool isSpent;

    public Bullet() => leaveMuzzle = LeaveMuzzle;

    /// <summary>What ends it. Plug-ins take away what must not.</summary>
    [Flags]
    public enum DestroyWhen
    {
        NONE = 0,
        HIT_ENEMY = 1,
        HIT_OBSTACLE = 2,
        REACH_TARGET = 4,
        ERASE_BY_CLOSE_ATTACK = 8,
        ANYTHING = 15,
    }

    public CfgBullet Config => config;

    public DestroyWhen Destroy { get; set; } = DestroyWhen.ANYTHING;

    /// <summary>Its flight. Set by a plug-in at the launch, it replaces the one that its kind describes.</summary>
    public Move? MoveAbility { get; private set; }

    /// <summary>Whom it has hurt. A plug-in that sends it back empties this.</summary>
    public HashSet<int> Victims => victims;

    /// <summary>Seconds for which it waits, unseen, where it will start.</summary>
    public float DelayTime { get; set; }

    /// <summary>It has not left yet.</summary>
    public bool IsLunch { get; private set; }

    private int EnemyLayers => Camp == Camp.PLAYER ? BattleField.MonsterLayerMask : BattleField.PlayerLayerMask;

    /// <summary>Makes it a shot of some kind. There are so many that each lives again and again.</summary>
    public Bullet As(CfgBullet config, int targetId)
    {
        (this.config, TargetId) = (config, targetId);
        (Destroy, MoveAbility, DelayTime) = (DestroyWhen.ANYTHING, null, 0);
        (IsLunch, isSpent) = (true, false);
        victims.Clear();
        touched.Clear();
        touchedBefore.Clear();
        return this;
    }

    public override float GetRadius(RadiusType type) => ((ProjectileView)View).Radius * Node.Scale.X;

    public override void InitDamage(Damage damage) => base.InitDamage(damage.Scale(config.Scale));

    public override void Launch(in ProjectileParam launch)
    {
        Position = launch.SpawnPosition;
        TurnTo(launch.Direction);
        base.Launch(launch);
        if (MoveAbility == null)
            SetMove(LoadMove(config.MoveType, launch), launch.Direction);

        View.VisibilityRoot.SetActive(false);
        stepPosition = Position;
        casterPosition = launch.CasterPosition with { Y = Position.Y };
        DelayInvokeFrame(Math.Max(TicksInMuzzle, (int)(DelayTime / Battle.DeltaTime)), leaveMuzzle);
    }

    // HasFlag makes garbage until it has run for a while, and every shot asks in every tick
    public bool EndsBy(DestroyWhen what) => (Destroy & what) != 0;

    /// <summary>This does not end it any more.</summary>
    public void Survive(DestroyWhen what) => Destroy &= ~what;

    /// <summary>Sends it off on another way.</summary>
    public void SetMove(Move move, Vector3 direction)
    {
        if (MoveAbility != null)
            MoveAbility.Active = false;
        isCurved = move is ParabolicMove or BezierMove or Drop;
        SetTriggerEnable(isCurved);
        move.SetCustomSpeed(config.BulletSpeed);
        move.Direction = direction;
        MoveAbility = AddAbility(move);
        move.Active = !IsLunch;
    }

    /// <summary>A flight of some kind with the numbers of this shot.</summary>
    public Move LoadMove(BattleMoveType type, in ProjectileParam launch) => type switch
    {
        BattleMoveType.Parabolic => new ParabolicMove
        {
            Height = config.BezierHeight, EndHeight = config.EndHeight, Target = LandingPlace(launch),
        },
        BattleMoveType.Drop => new Drop { Target = launch.RawTarget },
        BattleMoveType.Bezier => new BezierMove { Height = config.BezierHeight, Target = launch.TargetOnSpawnY },
        BattleMoveType.Tracking => new TrackingMove
        {
            SpeedScale = SourceProperty.GetFloat(PName.WeaponTrackingBulletSpeedPct) is > 0 and var scale ? scale : 1,
            AccelerationParam = config.AccelerationParam ?? new Acceleration(config.BulletSpeed, config.BulletSpeed),
            TrackingParam = config.TrackingParam, TargetId = TargetId, Target = launch.TargetOnSpawnY,
            MoveDistance = config.MoveDistance,
        },
        BattleMoveType.Sine => new MoveSine
        {
            Amplitude = config.CurveParam.Amplitude, WaveLength = config.CurveParam.WaveLength, Target = launch.TargetOnSpawnY,
        },
        BattleMoveType.Round => new RoundMove
        {
            Radius = config.RoundParam.Radius, AngularSpeed = config.RoundParam.AngularSpeed, Target = launch.TargetOnSpawnY,
        },
        _ => LoadRay(launch),
    };

    /// <summary>Where an arc comes down.</summary>
    public Vector3 LandingPlace(in ProjectileParam launch) => config.FlyLength > 0
        ? (launch.SpawnPosition + (launch.Direction * config.FlyLength)) with { Y = config.EndHeight }
        : launch.RawTarget;

    /// <summary>Seconds from a launch until it comes down or arrives.</summary>
    public float FlightTime(in ProjectileParam launch)
    {
        var seconds = Vector3.Distance(launch.SpawnPosition, LandingPlace(launch)) / config.BulletSpeed;
        if (config.MoveType == BattleMoveType.Parabolic)
            seconds = MathF.Max(ParabolicMove.ShortestFlight, seconds);
        return DelayTime + seconds;
    }

    public void OnReachTarget()
    {
        if (config.DelayDestoryTime > 0)
            DelayInvoke(config.DelayDestoryTime, Arrive);
        else
            Arrive();
    }

    void IMoveOwner.OnDirectionChanged(Vector3 direction) => DispatchMoveDirectionChanged(direction);

    public override void DispatchMoveDirectionChanged(Vector3 direction)
    {
        isTurned = true;
        base.DispatchMoveDirectionChanged(direction);
    }

    /// <summary>Its turn after the flight has moved it.</summary>
    public override void FixedStep()
    {
        base.FixedStep();
        if (BattleObjectState == State.DEAD || IsLunch || Position == stepPosition)
            return;

        foreach (var plugin in Plugins)
            plugin.OnProjectileMove(this, stepPosition);
        if (isCurved)
            SetTriggerEnable(Position.Y < BattleDefines.IGNORE_COLLISION_HEIGHT);
        else
            HitCheck(stepPosition, Position);
        stepPosition = Position;
        if (EndsBy(DestroyWhen.ERASE_BY_CLOSE_ATTACK) && Battle.IsErased(this))
            OnRemove();

        // some go through walls; nobody sees or hears how they end
        if (!Battle.InMap(Position, OutOfSight))
            base.OnRemove();
    }

    /// <summary>Where an arc comes down, whoever stands there is hurt.</summary>
    public override void OnBridgeTriggerEnter(ColliderBridge bridge, Collider other)
    {
        Touch(other, Forward);
        if (isSpent)
            OnRemove();
    }

    public override void OnBridgeTriggerStay(ColliderBridge bridge, Collider other) => OnBridgeTriggerEnter(bridge, other);

    public override void OnRemove()
    {
        if (BattleObjectState == State.DEAD)
            return;

        if (!FxInCd(TempInfoKey.FX_CD_BLOOD_OR_BULLET_DIE))
            Battle.Effect.LoadFx(config.DamageFx).To(Position).LifeTime(0.5f);
        KAudio.Instance.PlayRandomSound(config.DamageSounds);
        base.OnRemove();
    }

    private MoveRay LoadRay(in ProjectileParam launch)
    {
        ray.MoveDistance = config.MoveDistance;
        ray.AccelerationParam = config.AccelerationParam;
        ray.Target = launch.TargetOnSpawnY;
        return ray;
    }

    private void LeaveMuzzle()
    {
        IsLunch = false;
        View.VisibilityRoot.SetActive(true);

        // nobody is too near to be hit: the way begins at the one who fired
        if (!isCurved)
            HitCheck(casterPosition, Position);
        if (BattleObjectState != State.DEAD)
            MoveAbility!.Active = true;
    }

    private void Arrive()
    {
        if (BattleObjectState == State.DEAD)
            return;

        foreach (var plugin in Plugins)
            plugin.OnProjectileReachTarget(this);
        if (EndsBy(DestroyWhen.REACH_TARGET))
            OnRemove();
    }

    private void HitCheck(Vector3 from, Vector3 to)
    {
        var way = (to - from) with { Y = 0 };
        if (way == Vector3.Zero)
            return;

        var layers = EnemyLayers | (MoveAbility is PathMove ? 0 : BattleField.ObstacleLayerMask);
        Battle.Host.Ground.Cast(hits, from, Vector3.Normalize(way), way.Length(), layers, GetRadius(RadiusType.TRIGGER));
        (touched, touchedBefore) = (touchedBefore, touched);
        touched.Clear();
        foreach (var hit in hits)
            touched.Add(hit.Collider);
        isTurned = false;
        foreach (var hit in hits)
        {
            // whoever it still touches was dealt with when it met him
            if (!touchedBefore.Contains(hit.Collider) && Meet(hit, Vector3.Normalize(way)))
                break;
        }

        if (isSpent)
            OnRemove();
    }

    /// <summary>True when this way is over: at a wall, at its end, or because it goes on in another direction.</summary>
    private bool Meet(GroundHit hit, Vector3 direction)
    {
        var category = BattleField.GetBattleObjectCategory(hit.Collider, Camp);
        var place = hit.Point with { Y = Position.Y };
        if (!isSpent && category is (BattleObjectCategory.ENEMY or BattleObjectCategory.ENEMY_SHIELD))
        {
            Position = place;
            Touch(hit.Collider, direction);
            if (MoveAbility is TrackingMove { Boomerang: false } chase)
                chase.ResetTarget(-1);
        }

        if (BattleObjectState == State.DEAD || isTurned)
            return true;
        if ((ObstacleTools.AsObstacle(category) & config.Obstacle) == 0)
            return false;

        Position = place;
        foreach (var plugin in Plugins)
            plugin.OnProjectileHitObstacle(this, hit.Collider, place, hit.Normal);
        if (EndsBy(DestroyWhen.HIT_OBSTACLE))
            OnRemove();
        return true;
    }

    private void Touch(Collider other, Vector3 direction)
    {
        if (!config.CollisionWithCreature || isSpent || BattleObjectState == State.DEAD)
            return;

        var category = BattleField.GetBattleObjectCategory(other, Camp);
        if (category == BattleObjectCategory.ENEMY_SHIELD)
        {
            // a shield feels by itself what comes down on it
            if (!isCurved && other.Node.Get<ColliderBridge>() is { } shield)
                shield.OnContactEnter(other, View.Trigger!.Collider);
            isSpent = true;
        }
        else if (category == BattleObjectCategory.ENEMY && Of(other)?.Life is { } life)
        {
            Hurt(life, direction);
        }
    }

    private void Hurt(Life victim, Vector3 direction)
    {
        if (!victims.Add(victim.Owner.BattleObjectId))
            return;

        foreach (var plugin in Plugins)
            plugin.OnProjectileWillHit(this, victim);
        victim.Hurt(SourceProperty, Damage, direction);
        var isCritical = victim.LastHPChange.IsCritical;
        if (!victim.LastHPChange.IsHitBlocked)
            victim.Owner.BeenAttack(Damage.Weapon ?? SourceProperty.Weapon, Position, direction, victim.LastHPChange);
        foreach (var plugin in Plugins)
            plugin.OnProjectileHit(this, victim);

        var told = BattleEvents.OnBulletHurtTarget.Create(this, isCritical);
        Send(told);
        isSpent = EndsBy(DestroyWhen.HIT_ENEMY) && told.isRemove;
    }
}
