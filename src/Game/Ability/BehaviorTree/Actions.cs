/*
 * Leaves of the decision tree that make a monster act. Behavior.Tick calls OnInitialize when a
 * leaf is not running, then Update, then OnTerminate as soon as the answer is no longer RUNNING;
 * Abort calls OnTerminate as well. The leaves share the state of the Soul and its MoveAbility, so
 * each one that sets them also cleans up in OnTerminate.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using State = Varrowmede.Ability.Controllers.SoulBehaviorTree.State;

namespace Varrowmede.Ability.BehaviorTree;

/// <summary>Attacks, and is done when the attack is.</summary>
public sealed class AttackAction(Attack attack) : Behavior
{
    public Attack AttackAbility => attack;

    protected override void OnInitialize()
    {
        attack.BeginAt(Soul.GetAttackTarget());
        Soul.SetState(State.ATTACK);
    }

    protected override Status Update()
    {
        // Set again in every tick, because an ActiveSelector aborts the child it leaves only after
        // the new one has had its first tick, and that child's OnTerminate writes UNKNOWN.
        Soul.SetState(attack.Active ? State.ATTACK : State.UNKNOWN);
        return attack.Active ? Status.RUNNING : Status.SUSCCESS;
    }

    protected override void OnTerminate(Status status)
    {
        // On an abort the attack may still be going on; this ends it together with the node.
        attack.Active = false;
        Soul.SetState(State.UNKNOWN);
    }
}

/// <summary>How a walk finds its end.</summary>
public sealed class CfgMove
{
    /// <summary>
    /// May be changed between walks: TryMove reads it, and Param too, only when a new walk begins.
    /// </summary>
    public MoveStrategy Target { get; set; }

    public Obstacles AttackObstacleMask { get; init; }

    /// <summary>
    /// A copy of the attack's range from when the node was made; later changes of that range do not
    /// reach it.
    /// </summary>
    public float AttackRange { get; init; }

    public float[] Param { get; set; } = [];
}

/// <summary>Walks somewhere, and is done there.</summary>
public sealed class MoveAction(CfgMove config) : Behavior
{
    /// <summary>Walks to where an attack can be used.</summary>
    public MoveAction(MoveStrategy target, Attack attack, float[] param)
        : this(new CfgMove
        {
            Target = target,
            AttackRange = attack.Range,
            Param = param,
            AttackObstacleMask = (attack as CastingAttack)?.CastingConfig.ProjectileConfig.Obstacle ?? Obstacles.NONE,
        })
    {
    }

    public CfgMove Config => config;

    protected override Status Update()
    {
        var isMoving = Soul.MoveAbility.Moving;
        // Standing still in state MOVE means that a walk begun earlier is over. Standing still in
        // another state means that none has begun, so the next step tries one.
        if (!isMoving && Soul.CurrentState == State.MOVE)
        {
            Soul.SetState(State.UNKNOWN);
            return Status.SUSCCESS;
        }

        if (!isMoving && !TryMove())
        {
            Soul.SetState(State.UNKNOWN);
            return Status.FAILURE;
        }

        Soul.SetState(State.MOVE);
        return Status.RUNNING;
    }

    protected override void OnTerminate(Status status)
    {
        Soul.MoveAbility.Moving = false;
        Soul.SetState(State.UNKNOWN);
    }

    private bool TryMove()
    {
        var mover = (Creature)Soul.Owner;
        var goal = SoulMonster.FindMoveTarget(
            mover, Soul.GetAttackTarget(), config.Target, config.AttackRange, config.AttackObstacleMask, config.Param);
        if (goal is not { } found)
            return false;

        var way = Soul.MoveAbility.Pathway;
        // A search that fails may still leave a part of a way; with two points or more it is
        // walked all the same.
        if (!SoulMonster.FindWay(mover, way, found) && way.Count < 2)
            return false;

        Soul.MoveAbility.StartMove(Soul, interruptable: true);
        return true;
    }
}

/// <summary>Stands, until something better comes up or, with a time, until that is over.</summary>
/// <param name="faceTarget">It keeps an eye on its target meanwhile.</param>
public sealed class IdleAction(Span? duration = null, bool faceTarget = false) : Behavior
{
    private float left;

    protected override void OnInitialize()
    {
        // Without a duration the time practically never runs out, so only a move or an abort ends
        // the idling.
        left = duration?.Draw() ?? float.MaxValue;
        Soul.MoveAbility.Moving = false;
        Soul.SetState(State.IDLE);
    }

    protected override Status Update()
    {
        // Somebody else has set the owner moving, so this is no idling any more.
        if (Soul.MoveAbility.Moving)
            return Status.FAILURE;

        if (faceTarget && Soul.GetAttackTarget() is { } target)
            Soul.Owner.TurnTo(target.Position - Soul.Owner.Position, smooth: true);
        // A draw of 0.05 with ticks of 0.02 leaves 0.03, 0.01 and then -0.01: done in the third
        // tick.
        left -= Soul.Owner.Battle.DeltaTime;
        return left <= 0 ? Status.SUSCCESS : Status.RUNNING;
    }

    protected override void OnTerminate(Status status) => Soul.SetState(State.UNKNOWN);
}

public sealed class CallFunc(Action func) : Behavior
{
    protected override Status Update()
    {
        func();
        return Status.SUSCCESS;
    }
}
