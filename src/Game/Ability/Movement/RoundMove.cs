/*
 * Fixes a centre at right angles to Direction when it starts, then in each physics step turns the
 * owner's place and facing about it by the same angle.
 */
using System.Numerics;
using Varrowmede.Util;

namespace Varrowmede.Ability.Movement;

/// <summary>Sets off along its direction and circles for ever.</summary>
public sealed class RoundMove : Move
{
    private Vector3 center;

    /// <summary>Below 0 it circles to the left.</summary>
    public float Radius { get; set; }

    /// <summary>Degrees a second.</summary>
    public float AngularSpeed { get; set; }

    public override BattleMoveType MoveType => BattleMoveType.Round;

    protected override void OnActive()
    {
        base.OnActive();
        center = Owner.Position + (Vector3.Cross(Vector3.UnitY, Direction).Normalized() * Radius);
    }

    protected override void BattleFixedUpdate()
    {
        // A negative Radius puts the centre on the other side, so the turn must change its sign
        // too, or the owner would set off backwards.
        var angle = float.DegreesToRadians(BattleDeltaTime * AngularSpeed) * (Radius > 0 ? 1 : -1);
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
        Owner.MoveTo(center + Vector3.Transform(Owner.Position - center, turn), keepOnGround: false);
        Owner.SetRotation(turn * Owner.FaceDirection);
    }
}
