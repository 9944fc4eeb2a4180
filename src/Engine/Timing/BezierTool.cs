using System.Numerics;

namespace Varrowmede.Engine.Timing;

/// <summary>Samples Bezier curves and rounds the corners of a line of points.</summary>
public static class BezierTool
{
    public interface IBezierConfig
    {
        /// <summary>Distance from a corner at which its rounding starts and ends.</summary>
        float StartEndLength { get; }

        /// <summary>Distance from a corner of the two inner control points.</summary>
        float StartEndTanengLength { get; }

        /// <summary>Points for each rounded corner.</summary>
        int Smoothness { get; }
    }

    public static Vector3 CalculateCubicBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2) =>
        new QuadraticBezierCurve(p0, p1, p2).GetPosition(t);

    public static Vector3 CalculateCubicBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) =>
        new CubicBezierCurve(p0, p1, p2, p3).GetPosition(t);

    /// <summary>Points along a curve, without its start and with its end.</summary>
    public static Vector3[] MakeBezierPoints(Vector3 start, Vector3 control, Vector3 end, int segments) =>
        Sample(new QuadraticBezierCurve(start, control, end), end, segments);

    public static Vector3[] MakeBezierPoints(
        Vector3 start, Vector3 end, Vector3 startTangent, Vector3 endTangent, int segments) =>
        Sample(new CubicBezierCurve(start, startTangent, endTangent, end), end, segments);

    /// <summary>The same line with rounded corners; closed at its end when it is a loop.</summary>
    public static List<Vector3> CalcBezier(IReadOnlyList<Vector3>? points, IBezierConfig config, bool loop)
    {
        if (points is not { Count: >= 3 })
            return [.. points ?? []];

        var result = new List<Vector3>();
        if (loop)
            AddCorner(points[^1], points[0], points[1]);
        else
            result.Add(points[0]);

        // measured from the last point made, so that two roundings never overlap
        for (var i = 1; i < points.Count - 1; i++)
            AddCorner(result[^1], points[i], points[i + 1]);

        if (loop)
            AddCorner(points[^2], points[^1], points[0]);
        result.Add(loop ? result[0] : points[^1]);
        return result;

        void AddCorner(Vector3 previous, Vector3 corner, Vector3 next)
        {
            CalcStartEnd(
                previous, corner, next, config, config.StartEndLength * config.StartEndLength,
                out var start, out var end, out var startTangent, out var endTangent);
            result.AddRange(MakeBezierPoints(start, end, startTangent, endTangent, config.Smoothness));
        }
    }

    public static void CalcStartEnd(
        Vector3 previous, Vector3 corner, Vector3 next, IBezierConfig config, float squaredLength,
        out Vector3 start, out Vector3 end, out Vector3 startTangent, out Vector3 endTangent)
    {
        var back = Shortened(previous - corner);
        var ahead = Shortened(next - corner);
        start = corner + back * config.StartEndLength;
        end = corner + ahead * config.StartEndLength;
        startTangent = corner + back * config.StartEndTanengLength;
        endTangent = corner + ahead * config.StartEndTanengLength;

        Vector3 Shortened(Vector3 side) => side == Vector3.Zero
            ? side : Vector3.Normalize(side) * Math.Min(1, side.LengthSquared() / squaredLength);
    }

    private static Vector3[] Sample<T>(T curve, Vector3 end, int segments)
        where T : IBezierCurve
    {
        var points = new Vector3[segments];
        for (var i = 1; i <= segments; i++)
            points[i - 1] = i == segments ? end : curve.GetPosition((float)i / segments);
        return points;
    }

    public readonly record struct BezierConfig(int Smoothness, float StartEndLength, float StartEndTanengLength)
        : IBezierConfig;
}
