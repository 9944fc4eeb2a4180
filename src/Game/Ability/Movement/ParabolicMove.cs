/*
 * Slides evenly from the start to the target while the height follows a parabola, of which only
 * the stretch between the starting height and EndHeight is flown. OnActive finds that stretch
 * once, and each physics step reads its place from the elapsed share of the duration.
 */
using System.Numerics;

namespace Varrowmede.Ability.Movement;

/// <summary>Flies in an arc and lands at its target.</summary>
public sealed class ParabolicMove : Move
{
    /// <summary>Even the shortest throw can be seen coming.</summary>
    public const float ShortestFlight = 0.8f;

    private Vector3 origin;
    private float elapsed;
    private float duration;
    private float riseFrom;
    private float fallTo;

    /// <summary>Above the ground, of the arc's top.</summary>
    public float Height { get; set; }

    public float EndHeight { get; set; }

    public override BattleMoveType MoveType => BattleMoveType.Parabolic;

    protected override void OnActive()
    {
        base.OnActive();
        (origin, elapsed) = (Owner.Position, 0);
        duration = Math.Max(ShortestFlight, Vector3.Distance(origin, Target) / Speed);
        // Solves 4a(1 - a) = share for the rising side; the next line takes the falling side. From
        // Y 3 under Height 4 the share is 0.75 and a is 0.25.
        riseFrom = (1 - MathF.Sqrt(1 - ShareOfHeight(origin.Y))) / 2;
        fallTo = (1 + MathF.Sqrt(1 - ShareOfHeight(EndHeight))) / 2;
    }

    protected override void BattleFixedUpdate()
    {
        elapsed += BattleDeltaTime;
        var t = elapsed / duration;
        if (t >= 1)
        {
            OnArrive();
            return;
        }

        var along = float.Lerp(riseFrom, fallTo, t);
        var place = Vector3.Lerp(origin, Target, t) with { Y = Height * 4 * along * (1 - along) };
        if (TurnsAlong)
            Owner.TurnTo(place - Owner.Position, smooth: true);
        Owner.MoveTo(place, keepOnGround: false);
    }

    /// <summary>
    /// The clamp keeps the square roots real.
    /// </summary>
    private float ShareOfHeight(float y) => Height > 0 ? Math.Clamp(y / Height, 0, 1) : 1;
}
