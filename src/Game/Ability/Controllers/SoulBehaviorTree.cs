using System.Numerics;
using Varrowmede.Ability.BehaviorTree;
using Varrowmede.Ability.Movement;

namespace Varrowmede.Ability.Controllers;

/// <summary>A mind that thinks with a tree.</summary>
public sealed class SoulBehaviorTree : SoulMonster
{
    public enum State
    {
        UNKNOWN,
        IDLE,
        MOVE,
        ATTACK,
    }

    /// <summary>Another one may take its place for a while; each goes on where it was.</summary>
    public Behavior? Root { get; private set; }

    public State CurrentState { get; private set; }

    public Steering MoveAbility { get; private set; } = null!;

    /// <summary>Times of the battle: when it woke, and when it last ended to stand and to walk.</summary>
    public float LaunchTime { get; private set; }

    public float IdleFinishTime { get; private set; }

    public float MoveFinishTime { get; private set; }

    public override bool IsAttacking => CurrentState == State.ATTACK;

    public override Vector3? MoveTarget => MoveAbility.Moving ? MoveAbility.Target : null;

    /// <summary>Gives a node, with all below it, to this mind.</summary>
    public void SetRoot(Behavior root)
    {
        root.Adopt(this);
        Root = root;
    }

    public void SetState(State state)
    {
        if (state == CurrentState)
            return;

        if (CurrentState == State.IDLE)
            IdleFinishTime = Battle.Time;
        if (CurrentState == State.MOVE)
            MoveFinishTime = Battle.Time;
        CurrentState = state;
    }

    protected override void Awake()
    {
        base.Awake();
        LaunchTime = Battle.Time;
        MoveAbility = Owner.GetOrAddAbility<Steering>();
        SetState(State.IDLE);
    }

    protected override void BattleUpdate()
    {
        if (Root is { IsTerminated: false })
            Root.Tick();
    }
}
