using System.Globalization;
using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

public enum CanAttackChecker
{
    FIND_TARGET,
    START_ATTACK,
}

/// <summary>Whether an attack would reach somebody, and how far he is.</summary>
public readonly record struct CanAttackDetail(CanAttackDetail.Result Err, float Distance = 0)
{
    public enum Result
    {
        OK,
        BAD_TARGET,
        BAD_POSITION,
        BLOCK_BY_OBSTACLE,
        OUT_OF_RANGE,
        GENERAL_ERR,
    }

    public bool IsOk => Err == Result.OK;
}

/// <summary>
/// One way to hurt others. Whoever decides for the owner sets the target and switches it on; it turns, plays its action,
/// strikes at the moments of the action, and switches itself off when nothing more is to come.
/// </summary>
public abstract class Attack : AbilityBase, IActionTimelineListener
{
    /// <summary>Actions of this name have no clip: another attack's action starts them.</summary>
    private const string SubActionPrefix = "SubAction_";

    private readonly List<FxEffect> warnings = [];
    private BattleObject? target;
    private Vector3 turnDirection;
    private Vector3 lastTargetPos;
    private int audioIndex;
    private int subActionIndex;

    public enum AttackState
    {
        ATTACK_TURN,
        AIM,
        AFTER_HIT,
        HIT_FINISHED,
    }

    public enum AnimOption
    {
        NORMAL,

        /// <summary>Strikes at once.</summary>
        NO_ANIM,

        /// <summary>Strikes at once, and lets the action run beside it.</summary>
        CAN_ABORT,
    }

    /// <summary>Whom it is meant for; null as soon as he is gone or hides.</summary>
    public BattleObject? TargetObject
    {
        get => target is { IsGone: false, CanBeAttacked: true } ? target : null;
        set => target = value;
    }

    public AttackState State { get; protected set; } = AttackState.HIT_FINISHED;

    public AnimOption Option { get; set; }

    /// <summary>Seconds of the battle at its last end; whoever drives it counts its rest from there.</summary>
    public float LastFinishTime { get; set; }

    public abstract AttackConfigBase? Config { get; }

    public virtual float Range => ApplyRangeScale(Config?.Range ?? float.MaxValue);

    public virtual float MinRange => Config?.RangeMin ?? 0;

    /// <summary>Something of it is still to come when the action is over.</summary>
    public virtual bool HasPendingAttack => false;

    public override bool CanKnockback => Config?.CanKnockBack ?? true;

    /// <summary>Which trigger of another attack's action starts this one; -1: none.</summary>
    public int SubAction => Config?.AttackAnim is { } name && name.StartsWith(SubActionPrefix, StringComparison.Ordinal)
        ? int.Parse(name[SubActionPrefix.Length..], CultureInfo.InvariantCulture) - 1
        : -1;

    /// <summary>Called at its next blow, once.</summary>
    public Action? OnTriggerFired { get; set; }

    /// <summary>Hears at which moments others may join in.</summary>
    internal SequenceAttack? SubActionListener { get; set; }

    protected ActionTimeline? Timeline { get; set; }

    protected bool LockTarget => Config is { DirectionType: AttackConfigBase.Direction.FACE_TARGET, LockTarget: true };

    /// <summary>What its owner must not stand on when he strikes.</summary>
    protected virtual Obstacles NotAttack => ObstacleTools.NotMoveTo((Owner as IWalker)?.MoveType ?? CreatureMoveType.WALK);

    private bool HasAnimation => Config is { AttackAnim: not "" } && SubAction < 0 && Owner.Animator != null;

    private bool FollowTarget => Config is { DirectionType: AttackConfigBase.Direction.FACE_TARGET, FollowTarget: true };

    public virtual CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy)
    {
        if (enemy is not { BattleObjectState: BattleObject.State.NORMAL })
            return new CanAttackDetail(CanAttackDetail.Result.BAD_TARGET);
        if (Owner is IWalker walker && !Battle.CurrentPointCanAttack(walker, NotAttack))
            return new CanAttackDetail(CanAttackDetail.Result.BAD_POSITION);

        var isNear = InAttackRange(enemy, out var distance);
        return new CanAttackDetail(isNear ? CanAttackDetail.Result.OK : CanAttackDetail.Result.OUT_OF_RANGE, distance);
    }

    public bool InAttackRange(BattleObject enemy, out float distance)
    {
        distance = GameUtils.DistanceXZ(enemy.Position, Owner.Position);
        if (enemy is Creature creature && distance > creature.BeLockedRange)
            return false;

        var gap = MathF.Max(0, GapTo(enemy));
        return gap >= MinRange && gap <= Range;
    }

    public void BeginAt(BattleObject? enemy)
    {
        TargetObject = enemy;
        Active = true;
    }

    /// <summary>The weapon that it belongs to was taken into the hands, or put away.</summary>
    public virtual void OnSelected() { }

    public virtual void OnUnSelected() { }

    public virtual void ActionTimelineTrigger(int index, TriggerType type, int param)
    {
        switch (type)
        {
            case TriggerType.ATTACK:
                OnAttackTriggerFired(index, param);
                break;
            case TriggerType.SUB_ATTACK:
                SubActionListener?.TriggerSubAction(subActionIndex++, this, param);
                break;
            case TriggerType.AUDIO when audioIndex < Config!.AudioConfigs.Length:
                PlayRandomSound(Config.AudioConfigs[audioIndex++].AudioNames);
                break;
            case TriggerType.CONTROLLABLE or TriggerType.CHARGE:
                Event(index, type, param);
                break;
        }
    }

    public virtual void ActionTimelineFinish()
    {
        State = AttackState.HIT_FINISHED;
        Timeline = null;
        SubActionListener = null;
    }

    protected override void OnActive()
    {
        Timeline = HasAnimation && Option != AnimOption.NO_ANIM ? Owner.Animator!.GetTimeline(Config!.AttackAnim) : null;
        (subActionIndex, audioIndex) = (0, 0);
        lastTargetPos = Owner.Position + Owner.Forward;
        if (Timeline == null || Option == AnimOption.CAN_ABORT)
        {
            StrikeAtOnce();
            return;
        }

        Timeline.Listener = this;
        if (Owner.CanTurnAround && Config!.DirectionType != AttackConfigBase.Direction.FACE_FORWARD)
        {
            (State, turnDirection) = (AttackState.ATTACK_TURN, FirstDirection(Config));
            return;
        }

        State = AttackState.AIM;
        HitStart();
    }

    protected override void OnDeactive()
    {
        LastFinishTime = Battle.Time;
        EndWarnings();
    }

    protected internal override void DestroyAbility()
    {
        EndWarnings();
        base.DestroyAbility();
    }

    protected override void BattleUpdate()
    {
        if (State == AttackState.ATTACK_TURN)
        {
            Owner.TurnTo(turnDirection);
            State = AttackState.AIM;
            HitStart();

            // one after another: no part of a tick is lost between them, so that the hero is as quick as his numbers say
            if (Owner.IsPlayer && Battle.Time - LastFinishTime < 1.5f * BattleDeltaTime)
                Timeline?.Step(BattleDeltaTime + Timeline.Overrun);
        }
        else
        {
            Timeline?.Step(BattleDeltaTime);
            if (State == AttackState.AIM ? LockTarget : FollowTarget)
                TurnToTarget(1);
        }

        if (State == AttackState.HIT_FINISHED && !HasPendingAttack)
            Active = false;
    }

    /// <summary>Shows what is coming. That ends with this attack and with its owner, whatever was to come.</summary>
    protected FxEffect Warn(FxEffect sign)
    {
        warnings.Add(sign);
        return sign;
    }

    /// <summary>The action begins.</summary>
    protected virtual void HitStart()
    {
        PlayRandomSound(Config?.HitStartSound);
        if (Timeline != null)
            Owner.Animator!.PlayAction(Timeline, Owner.Property!);
        Send(BattleEvents.BeginHit.Create(Owner));
    }

    /// <summary>It strikes.</summary>
    /// <param name="index">Number of the moment within the action.</param>
    /// <param name="point">Which of the action's places strikes, from 1.</param>
    protected virtual void Hit(int index, int point) { }

    /// <summary>Another moment of the action.</summary>
    protected virtual void Event(int index, TriggerType type, int param) { }

    protected virtual void OnAttackTriggerFired(int index, int point)
    {
        TellFired();
        PlayRandomSound(Config?.HitSound);
        if (index == 0 && LockTarget)
            TurnToTarget(point);
        Hit(index, point);
        if (Timeline != null)
            State = AttackState.AFTER_HIT;
    }

    protected virtual float ApplyRangeScale(float raw) => SourceWeapon == null
        ? raw
        : raw * Owner.Property!.GetFloat(SourceWeapon.Type == WeaponType.MELEE
            ? PropertyAdjType.LOCK_DISTANCE_CLOSE_SCALE
            : PropertyAdjType.LOCK_DISTANCE_RANGED_SCALE);

    protected virtual void TurnToTarget(int point)
    {
        var direction = GetTurnDirection(point);
        if (Config!.InverseDir)
            direction = -direction;
        Owner.TurnTo(direction, smooth: Config.TurnSpeedInAtk > 0, Config.TurnSpeedInAtk);
    }

    protected virtual Vector3 GetTurnDirection(int point) => AttackTargetDirection(point, out _) with { Y = 0 };

    /// <summary>Which way to look so that what leaves a place beside the body meets the target.</summary>
    protected Vector3 AttackTargetDirection(int point, out Vector3 aim)
    {
        if (Config is { RandomTarget: true })
        {
            var direction = GameUtils.RotateDirection(Vector3.UnitZ, BattleField.RandomRange(-180, 180));
            aim = Owner.Position + (direction * 100);
            return direction;
        }

        // who is gone is shot at where he was last
        if (TargetObject is not { } enemy)
        {
            aim = lastTargetPos;
            return Owner.Forward;
        }

        lastTargetPos = aim = Config is { NotFixTarget: true } ? enemy.Position : enemy.PositionForAttackTarget;
        var way = (aim - Owner.Position) with { Y = 0 };
        if (Config != null && Owner.FixAttackPoint(Config.AttackAnim, point) is { } muzzle)
            way = TurnForMuzzle(way, (muzzle - Owner.Position) with { Y = 0 });
        return way == Vector3.Zero ? Owner.Forward : Vector3.Normalize(way);
    }

    /// <summary>Hurts somebody and, unless he was spared, shows it.</summary>
    protected void Hurt(Life victim, Damage damage, Vector3 point, Vector3 direction)
    {
        victim.Hurt(Owner, damage, victim.Owner.Position - Owner.Position);
        if (damage.CalType == DamageCalType.REGULAR && !victim.LastHPChange.IsHitBlocked)
            victim.Owner.BeenAttack(Owner.Property!.Weapon, point, direction.Normalized(), victim.LastHPChange);
    }

    /// <summary>The free ground between two bodies.</summary>
    protected float GapTo(BattleObject other) => GameUtils.DistanceXZ(other.Position, Owner.Position)
        - other.GetRadius(BattleObject.RadiusType.MODEL) - Owner.GetRadius(BattleObject.RadiusType.MODEL);

    private void EndWarnings()
    {
        foreach (var sign in warnings)
            sign.Remove();
        warnings.Clear();
    }

    private void StrikeAtOnce()
    {
        HitStart();
        TellFired();
        Hit(0, 1);
        Timeline = null;
        State = AttackState.HIT_FINISHED;
    }

    private Vector3 FirstDirection(AttackConfigBase config)
    {
        var direction = config.DirectionType == AttackConfigBase.Direction.FACE_TARGET
            ? GetTurnDirection(1)
            : GameUtils.RotateDirection(Vector3.UnitZ, BattleField.RandomRange(0f, 360f));
        return config.InverseDir ? -direction : direction;
    }

    private void TellFired()
    {
        OnTriggerFired?.Invoke();
        OnTriggerFired = null;
    }

    private static Vector3 TurnForMuzzle(Vector3 way, Vector3 muzzle)
    {
        var share = way.Length() > 0 ? Math.Clamp(muzzle.Length() / way.Length(), 0, 1) : 0;
        var degrees = float.RadiansToDegrees(MathF.Asin(share));
        return GameUtils.RotateDirection(way, Vector3.Cross(muzzle, way).Y < 0 ? -degrees : degrees);
    }
}
