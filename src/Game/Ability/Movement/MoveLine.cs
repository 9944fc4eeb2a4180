/*
 * Steps its owner along Direction, and whenever it has passed the current end, swaps Target for
 * the other point and reverses Direction, so the way never arrives by itself.
 */
using System.Numerics;
using Varrowmede.Util;

namespace Varrowmede.Ability.Movement;

/// <summary>Runs to and fro between two points for ever.</summary>
public sealed class MoveLine : Move
{
    private bool forward;

    public Vector3 From { get; set; }

    public Vector3 To { get; set; }

    public override BattleMoveType MoveType => BattleMoveType.Line;

    protected override void OnActive()
    {
        base.OnActive();
        (forward, Target, Direction) = (true, To, (To - From).Normalized());
        TurnAlong();
    }

    protected override void BattleFixedUpdate()
    {
        Owner.Move(Direction * (BattleDeltaTime * Speed), keepOnGround: false);
        // The product turns negative only past Target, so a long step that jumps over the point
        // still counts.
        if (Vector3.Dot(Target - Owner.Position, Direction) >= 0)
            return;

        (forward, Target, Direction) = (!forward, forward ? From : To, -Direction);
        TurnAlong();
    }

    private void TurnAlong()
    {
        if (TurnsAlong)
            Owner.TurnTo(Direction);
    }
}
