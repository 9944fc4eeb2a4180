using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Ability.Movement;

/// <summary>How well a shot follows. Both angles are in degrees.</summary>
/// <param name="AngleSpeed">How far it turns in a second at full speed.</param>
/// <param name="MaxAngle">Once it has turned farther than this from its first direction, it gives up.</param>
public sealed record Tracking(float AngleSpeed = 0, float MaxAngle = 0);

/// <summary>Flies after somebody, but turns only so fast.</summary>
public sealed class TrackingMove : AcceleratableMove, IRedirectableMove
{
    private const float CatchDistance = 0.2f;

    private Vector3 originDirection;
    private BattleObject? trackingTarget;
    private bool needTurn;
    private float flown;

    public Tracking TrackingParam { get; set; } = new();

    public int TargetId { get; set; }

    /// <summary>It ends after so long a way, wherever its target is.</summary>
    public float MoveDistance { get; set; } = float.MaxValue;

    /// <summary>It arrives when it reaches its target, instead of flying into it.</summary>
    public bool Boomerang { get; set; }

    /// <summary>Scales speeds and turns.</summary>
    public float SpeedScale { get; set; } = 1;

    public override BattleMoveType MoveType => BattleMoveType.Tracking;

    protected override float PercentageMulti => SpeedScale;

    /// <summary>Follows somebody else; an id that nobody has lets it fly straight on.</summary>
    public void ResetTarget(int targetId)
    {
        TargetId = targetId;
        trackingTarget = Battle.GetCreatureById(targetId);
    }

    public bool Redirect(Vector3 direction)
    {
        Direction = direction;
        Owner.TurnTo(direction);
        needTurn = false;
        return true;
    }

    protected override void OnActive()
    {
        base.OnActive();
        ResetTarget(TargetId);
        needTurn = true;
        flown = 0;
        originDirection = Direction;
    }

    protected override void MoveByDistance(float distance)
    {
        Owner.Move(Direction * distance, keepOnGround: false);
        flown += distance;
    }

    protected override void BattleFixedUpdate()
    {
        base.BattleFixedUpdate();
        if (flown > MoveDistance)
        {
            OnArrive();
            return;
        }

        needTurn &= trackingTarget is { BattleObjectState: not BattleObject.State.DEAD };
        if (!needTurn)
            return;

        if (Boomerang && GameUtils.DistanceXZ(Owner.Position, trackingTarget!.Position) <= CatchDistance)
        {
            OnArrive();
            return;
        }

        TurnTo(trackingTarget!.PositionForAttackTarget - Owner.PositionForAttackTarget);
    }

    private void TurnTo(Vector3 wanted)
    {
        wanted.Y = 0;
        if (wanted == Vector3.Zero)
            return;

        // shots turn the harder the farther they fly astray
        var astray = Owner is IMoveOwner ? GameUtils.Angle(wanted, Direction) : 0;
        var pace = AccelerationParam.MaxSpeed > 0 ? Speed / AccelerationParam.MaxSpeed : 1;
        var limit = (astray + TrackingParam.AngleSpeed) * PercentageMulti * BattleDeltaTime * pace;
        var turned = GameUtils.RotateTowards(GameUtils.LookRotation(Direction), GameUtils.LookRotation(wanted), limit);
        Direction = Vector3.Transform(Vector3.UnitZ, turned);
        if (TurnsAlong)
            Owner.SetRotation(turned);
        if (GameUtils.Angle(originDirection, Direction) > TrackingParam.MaxAngle)
            needTurn = false;
    }
}
