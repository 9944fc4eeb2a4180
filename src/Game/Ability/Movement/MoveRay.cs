/*
 * Moves its owner along Direction and sums the length of its steps until they exceed MoveDistance,
 * then arrives. With an AccelerationParam the speed starts at InitSpeed and climbs by Rate up to
 * MaxSpeed; without one the speed of the base class holds.
 */
namespace Varrowmede.Ability.Movement;

/// <summary>Flies straight on for a distance, and may gain speed on the way.</summary>
public sealed class MoveRay : Move, IRedirectableMove
{
    private float currMoveDistance;
    private float currentSpeed;

    public float MoveDistance { get; set; } = 99;

    /// <summary>Null keeps one speed.</summary>
    public Acceleration? AccelerationParam { get; set; }

    public override BattleMoveType MoveType => BattleMoveType.FlyRay;

    public override float Speed => AccelerationParam == null ? base.Speed : currentSpeed;

    protected override void OnActive()
    {
        base.OnActive();
        Owner.TurnTo(Direction);
        currMoveDistance = 0;
        currentSpeed = AccelerationParam?.InitSpeed ?? 0;
    }

    protected override void BattleFixedUpdate()
    {
        // Worked out before the speed grows, so the first step is flown at InitSpeed.
        var way = Direction * (BattleDeltaTime * Speed);
        if (TurnsAlong)
            Owner.TurnTo(Direction, smooth: true);
        if (AccelerationParam is { } param && currentSpeed < param.MaxSpeed)
            currentSpeed = Math.Min(param.MaxSpeed, currentSpeed + (BattleDeltaTime * param.Rate));

        Owner.Move(way, keepOnGround: false);
        // Counts the step that was asked for, whatever Move made of it.
        currMoveDistance += way.Length();
        if (currMoveDistance > MoveDistance)
            OnArrive();
    }
}
