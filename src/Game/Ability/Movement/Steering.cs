using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Ability.Movement;

/// <summary>
/// Walks along a way that was found for its owner, pulled from point to point and pushed apart from other monsters. Fill
/// <see cref="Pathway"/>, then start; it stops by itself at the end, or when it takes too long.
/// </summary>
public class Steering : Move
{
    private const float MaxForce = 0.15f;
    private const float ForceFactor = 1.5f;

    /// <summary>Monsters keep this share of the room that they need from each other.</summary>
    private const float ElbowRoom = 0.6f;

    /// <summary>So near counts as there. A walker who is pushed away from his goal becomes content with less.</summary>
    private const float FinalLimit = 0.2f;
    private const float MoreContent = 0.1f;

    private Vector3 velocity;
    private SoulBase? soul;
    private int pathIndex;
    private float finalLimit;
    private float minDistance;
    private float maxTime;
    private bool moving;

    /// <summary>The way; its first point is where the walker stood when it was looked for.</summary>
    public List<Vector3> Pathway { get; } = [];

    /// <summary>Whether the owner's mind may stop this walk for something better.</summary>
    public bool Interruptable { get; private set; } = true;

    public override BattleMoveType MoveType => BattleMoveType.Steering;

    /// <summary>Switch it off to stop at once; nobody is told that the walk is over then.</summary>
    public bool Moving
    {
        get => moving;
        set
        {
            if (moving == value)
                return;

            moving = value;
            if (value)
            {
                Listener?.MoveStart();
                (Owner as Creature)?.Animator.Move();
                return;
            }

            (velocity, pathIndex) = (Vector3.Zero, Pathway.Count);
            (Owner as Creature)?.Animator.Idle();
            Listener?.MoveEnd();
        }
    }

    /// <summary>Sets off along the way.</summary>
    public void StartMove(SoulBase soul, bool interruptable)
    {
        (this.soul, Interruptable) = (soul, interruptable);
        (finalLimit, minDistance) = (FinalLimit, float.MaxValue);
        Moving = true;
        pathIndex = 0;
        Target = Pathway[^1];
        maxTime = (LengthOfWay() / Speed) + 1;
    }

    /// <summary>It shows its owner walk and stand itself.</summary>
    protected override void OnActive() { }

    protected override void OnDeactive() { }

    protected override void BattleFixedUpdate()
    {
        if (!moving)
            return;

        maxTime -= BattleDeltaTime;
        if (maxTime < 0)
            Stop();
        else
            Follow();
        if (!moving)
            return;

        Owner.Move(velocity * BattleDeltaTime);
        Owner.TurnTo(velocity, smooth: true);
        Listener?.Moving();
    }

    private void Follow()
    {
        if (pathIndex >= Pathway.Count)
            return;

        var point = Pathway[pathIndex];
        var distance = Vector3.Distance(Owner.Position, point);
        var limit = Owner.GetRadius(BattleObject.RadiusType.MODEL);
        if (pathIndex == Pathway.Count - 1)
        {
            if (distance > minDistance)
                finalLimit += MoreContent;
            minDistance = Math.Min(minDistance, distance);
            limit = finalLimit;
        }

        if (distance <= limit && ++pathIndex == Pathway.Count)
        {
            Stop();
            return;
        }

        // both forces answer to the speed of before
        velocity = (velocity + (ForceFactor * (Seek(point) + Separate()))).ClampLength(Speed);
    }

    private Vector3 Seek(Vector3 end)
    {
        var way = end - Owner.Position;
        return GameUtils.FloatApproximateEqual(way.Length(), 0)
            ? Vector3.Zero
            : ((way.Normalized() * Speed) - velocity).ClampLength(MaxForce);
    }

    private Vector3 Separate()
    {
        var (place, radius) = (Owner.Position, Owner.GetRadius(BattleObject.RadiusType.MODEL));
        var push = Vector3.Zero;
        var count = 0;
        var monsters = Battle.Monsters;
        for (var i = 0; i < monsters.Count; i++)
        {
            var other = monsters[i];
            var way = place - other.Position;
            var squared = way.LengthSquared();
            var room = (radius + other.GetRadius(BattleObject.RadiusType.MODEL)) * ElbowRoom;
            if (other == Owner || squared >= room * room)
                continue;

            count++;
            if (squared > 0)
                push += way / squared;
        }

        return count == 0 ? Vector3.Zero : ((push.Normalized() * Speed) - velocity).ClampLength(MaxForce);
    }

    private float LengthOfWay()
    {
        var length = 0f;
        var from = Owner.Position;
        for (var i = 1; i < Pathway.Count; i++)
        {
            length += GameUtils.DistanceXZ(from, Pathway[i]);
            from = Pathway[i];
        }

        return length;
    }

    private void Stop()
    {
        Pathway.Clear();
        Moving = false;
        soul?.OnMoveFinished();
    }
}
