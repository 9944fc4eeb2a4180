using System.Numerics;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Engine.Pools;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <summary>A place to walk to, how wide what stands there is, and from how near it will do.</summary>
public readonly record struct MoveGoal(Vector3 Point, float Radius = 0, float Reach = 0);

/// <content>Where it walks, and for how long it has done what it does.</content>
public abstract partial class SoulMonster
{
    private (MoveStrategy Strategy, float[] Params) calm;
    private (MoveStrategy Strategy, float[] Params) wrathful;
    private MoveTrigger trigger;
    private Steering? steering;
    private float moveTimer;

    // a fresh monster has stood long enough
    private float idleTimer = float.MaxValue;

    public bool IsMoving => steering is { Moving: true };

    public override Vector3? MoveTarget => IsMoving ? steering!.Target : null;

    protected int MoveCountSinceLastAttack { get; private set; }

    protected MoveStrategy CurStrategy => Way.Strategy;

    protected bool MoveInterruptable => steering is { Interruptable: true };

    protected float SecondsSinceAction => moveTimer + idleTimer;

    private (MoveStrategy Strategy, float[] Params) Way => IsInWrath ? wrathful : calm;

    /// <summary>Where a way of moving leads right now; null when there is nowhere to go.</summary>
    /// <param name="pms">The numbers of that way, see <see cref="MoveStrategy"/>.</param>
    public static MoveGoal? FindMoveTarget(
        Creature mover, BattleObject? target, MoveStrategy strategy, float attackRange, Obstacles shotObstacles, float[] pms)
    {
        var field = mover.Battle;
        return strategy switch
        {
            MoveStrategy.TO_TARGET => ToTarget(pms.Length > 0 ? pms[0] : attackRange),
            MoveStrategy.RANDOM_RANGE => Stray(),
            MoveStrategy.RANDOM_ATTAKABLE_RANGE => ToShootingPlace(preferCurrent: false),
            MoveStrategy.RANDOM_ATTAKABLE_RANGE_STAY => ToShootingPlace(preferCurrent: true),
            MoveStrategy.RANDOM_RANGE_CIRCLE => new MoveGoal(field.FindMovePointWalkableInCircle(mover, pms[0], pms[0])),
            MoveStrategy.RANDOM_RANGE_OR_TO_TARGET => GameUtils.Posibility(pms[4]) ? ToTarget(0) : Stray(),
            MoveStrategy.RANDOM_RANGE_NEAR_BORN_POINT => new MoveGoal(
                field.FindMovePointWalkableInCircle(mover, mover.BornPosition, 0, pms[0], pms[1], pms[2])),
            MoveStrategy.DIRECTION_REBOUNCE => new MoveGoal(Vector3.Zero),
            MoveStrategy.FIXED_POSITION => new MoveGoal(new Vector3(pms[0], pms[1], pms[2])),
            _ => null,
        };

        MoveGoal? ToTarget(float reach) => target == null
            ? null
            : new MoveGoal(target.Position, target.GetRadius(BattleObject.RadiusType.MODEL), reach);

        MoveGoal? Stray() => new MoveGoal(field.FindMovePointRandomReachableInRange(mover, pms[0], pms[1], pms[2], pms[3]));

        MoveGoal? ToShootingPlace(bool preferCurrent)
        {
            if (target == null)
                return null;

            var place = field.FindMovePointHitableAndWalkable(mover, target.Position, shotObstacles, preferCurrent, out var move);
            return move ? new MoveGoal(place) : null;
        }
    }

    /// <summary>What keeps a way of moving from leading anywhere; null when nothing does.</summary>
    internal static string? FlawOfMove(MoveStrategy strategy, float[] pms)
    {
        var needed = strategy switch
        {
            MoveStrategy.RANDOM_RANGE => 4,
            MoveStrategy.RANDOM_RANGE_OR_TO_TARGET => 5,
            MoveStrategy.RANDOM_RANGE_NEAR_BORN_POINT or MoveStrategy.FIXED_POSITION => 3,
            MoveStrategy.RANDOM_RANGE_CIRCLE or MoveStrategy.DIRECTION_REBOUNCE => 1,
            _ => 0,
        };
        return pms.Length < needed ? $"to walk by {strategy} takes {needed} numbers, not {pms.Length}." : null;
    }

    /// <summary>Looks for a way; with less than two points there is none. Answers whether it leads all the way.</summary>
    public static bool FindWay(Creature mover, List<Vector3> way, MoveGoal goal)
    {
        var field = mover.Battle;
        if (field.FindPath(way, mover, goal.Point, goal.Radius, goal.Reach).Succ)
            return true;

        // thrown behind a stone: nobody can reach it there, nor can it come out by itself
        if (way.Count < 2 && !field.NavigateMap.IsValidPosition(mover.Position, ObstacleTools.NotPass(mover.Property!.MoveType)))
            mover.MoveTo(field.FindTransferPointAround(mover, mover.Position));
        return false;
    }

    /// <summary>Walks to a point, and lets nothing distract it.</summary>
    public void MoveToAssured(Vector3 point) => Walk(new MoveGoal(point), interruptable: false);

    public override void OnMoveFinished() => moveTimer = 0;

    protected void LoadMove(MoveTrigger trigger, (MoveStrategy, float[]) calm, (MoveStrategy, float[]) wrathful)
    {
        (this.trigger, this.calm, this.wrathful) = (trigger, calm, wrathful);
        CreateSteering();
    }

    protected virtual bool ShouldMove() => trigger == MoveTrigger.NOT_ATTACKING || !HasValidAttack();

    protected void Move()
    {
        var (strategy, pms) = Way;
        var goal = attackTarget == null
            ? null
            : FindMoveTarget((Creature)Owner, attackTarget, strategy, MinAttackRange, AttackObstacleMask, pms);
        if (goal == null)
            StopMove(canNotMove: true);
        else
            Walk(goal.Value, interruptable: true);
    }

    protected void StopMove(bool canNotMove)
    {
        var wasMoving = IsMoving;
        if (wasMoving)
            steering!.Moving = false;
        if (!canNotMove && !wasMoving)
            return;

        (MoveCountSinceLastAttack, AttackCountSinceLastMove) = (0, 0);
        ResetTime();
    }

    /// <summary>It sets off.</summary>
    protected virtual void OnMove()
    {
        (AttackCountSinceLastMove, MoveCountSinceLastAttack) = (0, MoveCountSinceLastAttack + 1);
        ResetTime();
    }

    private void Walk(MoveGoal goal, bool interruptable)
    {
        if (steering == null)
            CreateSteering();

        var wasMoving = steering!.Moving;
        if (!Plan(goal, wasMoving))
            return;

        steering.StartMove(this, interruptable);
        if (!wasMoving)
            OnMove();
    }

    /// <summary>Fills in the way. Whoever stands is content with a part of it.</summary>
    private bool Plan(MoveGoal goal, bool isMoving)
    {
        var way = steering!.Pathway;
        if (steering is SteeringRebound)
        {
            // it needs no way, but whoever sets off has a first point
            way.Clear();
            way.Add(Owner.Position);
            return true;
        }

        if (!isMoving)
            return FindWay((Creature)Owner, way, goal) || way.Count >= 2;

        // a walk that is under way goes on when there is no better one
        using var lists = AutoReleaseListPool<Vector3>.Create();
        var better = lists.GetList();
        if (!FindWay((Creature)Owner, better, goal) || better.Count == 0)
            return false;

        way.Clear();
        way.AddRange(better);
        return true;
    }

    private void CreateSteering()
    {
        if (steering != null)
        {
            steering.Moving = false;
            steering.Active = false;
        }

        if (CurStrategy == MoveStrategy.DIRECTION_REBOUNCE)
        {
            var ball = Owner.GetOrAddAbility<SteeringRebound>();
            ball.Direction = AnyDirection(Way.Params[0]);
            steering = ball;
        }
        else
        {
            steering = Owner.GetOrAddAbility<Steering>();
        }

        steering.Moving = false;
        steering.Active = true;
    }

    /// <param name="bias">The greater, the nearer to a diagonal.</param>
    private static Vector3 AnyDirection(float bias)
    {
        var way = GameUtils.RotateDirection(Vector3.UnitZ, BattleField.RandomRange(0f, 360f));
        return new Vector3(Push(way.X), 0, Push(way.Z)).Normalized();

        float Push(float value) => value + (value > 0 ? bias : -bias);
    }

    private void CountTime()
    {
        if (IsAttacking)
            return;

        if (IsMoving)
            moveTimer += BattleDeltaTime;
        else
            (moveTimer, idleTimer) = (0, idleTimer + BattleDeltaTime);
    }

    private void ResetTime() => (moveTimer, idleTimer) = (0, 0);
}
