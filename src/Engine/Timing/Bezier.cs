/*
 * Evaluates straight, quadratic and cubic Bezier curves. The curved ones multiply their points out
 * into coefficients once, so that each position is a plain polynomial in k and each tangent its
 * derivative. No k is clamped: beyond 0 to 1 the way runs on.
 */
using System.Numerics;

namespace Varrowmede.Engine.Timing;

/// <summary>A way through space, from 0 at its start to 1 at its end.</summary>
public interface IBezierCurve
{
    Vector3 GetPosition(float k);

    /// <summary>Direction and speed of the way, not normalised.</summary>
    Vector3 GetTangent(float k);
}

public readonly struct LinearBezierCurve(Vector3 start, Vector3 end) : IBezierCurve
{
    public Vector3 GetPosition(float k) => start + (end - start) * k;

    public Vector3 GetTangent(float k) => end - start;
}

public readonly struct QuadraticBezierCurve(Vector3 start, Vector3 control, Vector3 end) : IBezierCurve
{
    /// <summary>
    /// With start 0, control 1 and end 4 on one axis, square and linear are both 2, and k = 0.5
    /// gives 0.5 + 1 = 1.5.
    /// </summary>
    private readonly Vector3 square = start - 2 * control + end;
    private readonly Vector3 linear = 2 * (control - start);

    public Vector3 GetPosition(float k) => square * (k * k) + linear * k + start;

    public Vector3 GetTangent(float k) => square * (2 * k) + linear;
}

public readonly struct CubicBezierCurve(Vector3 start, Vector3 control1, Vector3 control2, Vector3 end) : IBezierCurve
{
    private readonly Vector3 cube = -start + 3 * control1 - 3 * control2 + end;
    private readonly Vector3 square = 3 * start - 6 * control1 + 3 * control2;
    private readonly Vector3 linear = 3 * (control1 - start);

    public Vector3 GetPosition(float k) => cube * (k * k * k) + square * (k * k) + linear * k + start;

    /// <summary>
    /// Gives 3 * (control1 - start) at k = 0.
    /// </summary>
    public Vector3 GetTangent(float k) => cube * (3 * k * k) + square * (2 * k) + linear;
}
