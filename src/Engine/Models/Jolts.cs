using System.Numerics;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Models;

/// <summary>
/// What a figure goes through for a moment when it is hit or falls. Only the picture does: the node stays. All times are
/// those of the stage.
/// </summary>
internal struct Jolts()
{
    private const float FlashSeconds = 0.12f;
    private const float ThrowSeconds = 0.12f;
    private const float TiltSeconds = 0.12f;
    private const float RiseSeconds = 0.18f;
    private const float SquashSeconds = 0.16f;
    private const float SquashDepth = 0.28f;

    private double flashedAt = double.NegativeInfinity;
    private float flashStrength;
    private double thrownAt = double.NegativeInfinity;
    private Vector3 thrownBy;
    private double tiltedAt = double.NegativeInfinity;
    private Vector3 tiltAxis;
    private float tilt;
    private double squashedAt = double.NegativeInfinity;
    private double dissolvesFrom = double.PositiveInfinity;
    private float dissolveSeconds;

    public void Flash(double now, float strength) => (flashedAt, flashStrength) = (now, strength);

    public void Throw(double now, Vector3 way) => (thrownAt, thrownBy) = (now, way);

    /// <param name="angle">How far its head goes that way, in radians.</param>
    public void Tilt(double now, Vector3 way, float angle) =>
        (tiltedAt, tiltAxis, tilt) = (now, Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)), angle);

    public void Squash(double now) => squashedAt = now;

    public void Dissolve(double now, float seconds) => (dissolvesFrom, dissolveSeconds) = (now, seconds);

    /// <summary>How brightly the figure is lit up.</summary>
    public readonly float FlashAt(double time) =>
        flashStrength * (float)Math.Clamp(1 - (time - flashedAt) / FlashSeconds, 0, 1);

    /// <summary>The part of the figure that has turned into embers, most of it at once.</summary>
    public readonly float DissolvedAt(double time)
    {
        var whole = 1 - (float)Math.Clamp((time - dissolvesFrom) / dissolveSeconds, 0, 1);
        return 1 - whole * whole * whole;
    }

    /// <summary>Where and how flat a figure is seen that stands at a place.</summary>
    public readonly Place Move(Place place, double time)
    {
        var thrown = (float)((time - thrownAt) / ThrowSeconds);
        if (thrown is >= 0 and < 1)
            place = place with { At = place.At + thrownBy * Swing(thrown) };

        var tilted = (float)(time - tiltedAt);
        if (tilted is >= 0 and < TiltSeconds + RiseSeconds)
        {
            var share = tilted < TiltSeconds
                ? EaseUtils.EaseFloat(EaseType.SineOut, 0, 1, tilted / TiltSeconds)
                : EaseUtils.EaseFloat(EaseType.SineInOut, 1, 0, (tilted - TiltSeconds) / RiseSeconds);
            place = place with { Turn = Quaternion.CreateFromAxisAngle(tiltAxis, tilt * share) * place.Turn };
        }

        var squashed = (float)((time - squashedAt) / SquashSeconds);
        if (squashed is < 0 or >= 1)
            return place;

        var depth = SquashDepth * Swing(squashed);
        return place with { Scale = place.Scale * new Vector3(1 + depth / 2, 1 - depth, 1 + depth / 2) };
    }

    /// <summary>Quickly there, slowly back.</summary>
    private static float Swing(float share) => MathF.Sin(MathF.Sqrt(share) * MathF.PI);
}
