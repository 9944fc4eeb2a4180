/*
 * Spends the distance of each physics step along the remaining points, so one long step can pass
 * several of them, and arrives once none is left. SetPathway copies the points and begins again at
 * the first.
 */
using System.Numerics;
using Varrowmede.Util;

namespace Varrowmede.Ability.Movement;

/// <summary>Follows a list of points.</summary>
public sealed class PathMove : Move
{
    private readonly List<Vector3> pathway = [];
    private int pathIndex;

    public override BattleMoveType MoveType => BattleMoveType.Path;

    /// <summary>Starts along other points; without any it has arrived.</summary>
    public void SetPathway(IReadOnlyList<Vector3> points)
    {
        pathway.Clear();
        pathway.AddRange(points);
        pathIndex = 0;
        if (pathway.Count == 0)
            OnArrive();
        else
            Target = pathway[^1];
    }

    protected override void BattleFixedUpdate()
    {
        var budget = BattleDeltaTime * Speed;
        // The step expression hands on the point just passed as the start of the next leg, then
        // advances the index.
        for (var place = Owner.Position; pathIndex < pathway.Count; place = pathway[pathIndex++])
        {
            var way = pathway[pathIndex] - place;
            var distance = way.Length();
            // Being strict, this lets only a distance above 0 reach the division below.
            if (budget < distance)
            {
                if (TurnsAlong)
                    Owner.TurnTo(way, smooth: true);
                Owner.Move(way * (budget / distance), keepOnGround: false);
                return;
            }

            budget -= distance;
            TellCorner();
        }

        OnArrive();
    }

    private void TellCorner()
    {
        // The last point is no corner; OnArrive reports it.
        if (Owner is IMoveOwner owner && pathIndex + 1 < pathway.Count)
            owner.OnDirectionChanged((pathway[pathIndex + 1] - Owner.Position).Normalized());
    }
}
