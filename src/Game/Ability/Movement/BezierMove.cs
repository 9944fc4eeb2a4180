using System.Numerics;
using Varrowmede.Util;

namespace Varrowmede.Ability.Movement;

/// <summary>Flies to its target in a curve that bends upward.</summary>
public sealed class BezierMove : Move
{
    private Vector3 origin;
    private Vector3 midPoint;
    private float elapsed;
    private float duration;

    /// <summary>Of the point that pulls the curve up; the curve itself rises half as high.</summary>
    public float Height { get; set; }

    public override BattleMoveType MoveType => BattleMoveType.Bezier;

    protected override void OnActive()
    {
        base.OnActive();
        (origin, elapsed) = (Owner.Position, 0);
        duration = Vector3.Distance(origin, Target) / Speed;
        midPoint = ((origin + Target) / 2) + new Vector3(0, Height, 0);
    }

    protected override void BattleUpdate()
    {
        elapsed += BattleDeltaTime;
        var place = elapsed < duration
            ? GameUtils.CalculateQuadraticBezierPoint(elapsed / duration, origin, midPoint, Target)
            : Target;
        var way = place - Owner.Position;
        Owner.Move(way, keepOnGround: false);
        if (TurnsAlong)
            Owner.TurnTo(way, smooth: true);
        if (elapsed >= duration)
            OnArrive();
    }
}
