/*
 * Takes only the Moving switch and the speed from its base class and replaces the walk along
 * points with a straight run. While Moving is on, each physics step first looks for an obstacle
 * and may reflect Direction, then moves, and turns back if it hardly got anywhere.
 */
using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Ability.Movement;

/// <summary>Runs straight on and bounces off whatever stands in the way, like a ball.</summary>
public sealed class SteeringRebound : Steering, IRedirectableMove
{
    private const float Sight = 100;
    private const float BounceGap = 0.1f;

    /// <summary>Who comes no farther than this share of a step is wedged in.</summary>
    private const float Wedged = 0.1f;

    private readonly List<GroundHit> raycastResults = [];

    public override BattleMoveType MoveType => BattleMoveType.FlyRay;

    protected override void OnActive() => Owner.TurnTo(Direction);

    protected override void BattleFixedUpdate()
    {
        if (!Moving)
            return;

        Owner.TurnTo(Direction, smooth: true);
        TryRebound();
        var step = BattleDeltaTime * Speed;
        var made = Owner.Move(Direction * step);
        // With a step of 0.2, a move shorter than 0.02 reverses the run.
        if (made.Length() < step * Wedged)
            Direction = -Direction;
    }

    private void TryRebound()
    {
        var place = Owner.Position;
        Battle.Host.Ground.Cast(raycastResults, place, Direction, Sight, BattleField.ObstacleLayerMask);
        foreach (var hit in raycastResults)
        {
            // A hit that starts inside is passed over; the first other one alone decides.
            if (hit.StartsInside)
                continue;

            // Measured square to the surface, not along the ray, so a slanting approach bounces at
            // the same gap: 0.6 for a radius of 0.5.
            var gap = MathF.Abs(Vector3.Dot(hit.Point - place, hit.Normal));
            if (gap <= Owner.GetRadius(BattleObject.RadiusType.MODEL) + BounceGap)
                Direction = Vector3.Reflect(Direction, hit.Normal).Normalized();
            return;
        }
    }
}
