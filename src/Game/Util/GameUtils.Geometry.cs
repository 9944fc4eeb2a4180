using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Util;

/// <summary>Distances, directions and comparisons. The ground is the plane x, z; angles are in degrees.</summary>
public static partial class GameUtils
{
    public const float kFloatEpsilon = 1e-6f;
    public const float kFloatApproximateEpsilon = 0.01f;
    public const double kDoubleEpsilon = 1e-8f;

    public static bool FloatEqual(float left, float right, float epsilon = kFloatEpsilon) =>
        Math.Abs(left - right) <= epsilon;

    public static bool FloatApproximateEqual(float left, float right) => FloatEqual(left, right, kFloatApproximateEpsilon);

    public static bool DoubleEqual(double left, double right) => Math.Abs(left - right) <= kDoubleEpsilon;

    public static bool VectorEqual(Vector3 left, Vector3 right, float epsilon = kFloatEpsilon) =>
        FloatEqual(left.X, right.X, epsilon) && FloatEqual(left.Y, right.Y, epsilon) && FloatEqual(left.Z, right.Z, epsilon);

    public static bool VectorApproximateEqual(Vector3 left, Vector3 right) =>
        VectorEqual(left, right, kFloatApproximateEpsilon);

    /// <summary>Distance on the ground, whatever the heights are.</summary>
    public static float DistanceXZ(Vector3 a, Vector3 b) => new Vector2(a.X - b.X, a.Z - b.Z).Length();

    public static float DistSqVector2(Vector3 v1, Vector3 v2) => new Vector2(v1.X - v2.X, v1.Y - v2.Y).LengthSquared();

    /// <summary>A length in whole units without a root, exact along the axes and a few per cent off elsewhere.</summary>
    public static int FastDistance(float xDiff, float zDiff)
    {
        var (a, b) = (Math.Abs((int)xDiff), Math.Abs((int)zDiff));
        var smaller = Math.Min(a, b);
        return a + b - (smaller >> 1) - (smaller >> 2) + (smaller >> 4);
    }

    public static int FastDistance(Vector3 src, Vector3 dst) => FastDistance(dst.X - src.X, dst.Z - src.Z);

    /// <summary>-1 when two points are nearer than a range, 1 when they are farther, 0 inside it.</summary>
    public static int CheckDistance(Vector3 src, Vector3 dst, int distanceMin, int distanceMax)
    {
        var distance = Math.Max(0, FastDistance(src, dst));
        return distance < distanceMin ? -1 : distance > distanceMax ? 1 : 0;
    }

    /// <summary>The same for a target that has a size.</summary>
    public static int CheckDistance(Vector3 src, Vector3 dst, float radiusDst, float distanceMin, float distanceMax)
    {
        var distance = Vector3.Distance(src, dst);
        return distance + radiusDst < distanceMin ? -1 : distance - radiusDst > distanceMax ? 1 : 0;
    }

    /// <summary>-1 when the left point is nearer, 1 when the right one is.</summary>
    public static int CheckDistance(Vector3 org, Vector3 left, Vector3 right)
    {
        var difference = Vector3.DistanceSquared(org, left) - Vector3.DistanceSquared(org, right);
        return FloatEqual(difference, 0) ? 0 : Math.Sign(difference);
    }

    /// <summary>Compares a vector's length with another length.</summary>
    public static int CheckDistance(Vector2 v, float len) => v.LengthSquared().CompareTo(len * len);

    /// <summary>The same direction with length 1. Nothing stays nothing, where the library's own makes it NaN.</summary>
    public static Vector3 Normalized(this Vector3 v) => v == Vector3.Zero ? v : Vector3.Normalize(v);

    /// <summary>The same direction, but no longer than a length.</summary>
    public static Vector3 ClampLength(this Vector3 v, float length) =>
        v.LengthSquared() > length * length ? Vector3.Normalize(v) * length : v;

    /// <summary>The angle between two directions on the ground; 0 when one of them is none.</summary>
    public static float Angle(Vector3 a, Vector3 b) =>
        float.RadiansToDegrees(MathF.Abs(MathF.Atan2((a.X * b.Z) - (a.Z * b.X), (a.X * b.X) + (a.Z * b.Z))));

    public static float DistanceBetweenPointAndLine(Vector3 point, Vector3 p1, Vector3 p2) =>
        Vector3.Cross(Vector3.Normalize(p2 - p1), point - p1).Length();

    /// <summary>Turns a direction on the ground; a positive angle turns right toward the viewer.</summary>
    public static Vector3 RotateDirection(Vector3 direction, float rotation) =>
        Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(rotation)))
            .Normalized();

    /// <summary>The turn that makes a figure look along the ground in a direction.</summary>
    public static Quaternion LookRotation(Vector3 direction) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(direction.X, direction.Z));

    /// <summary>Turns toward another rotation, but by no more than an angle.</summary>
    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees)
    {
        var apart = float.RadiansToDegrees(2 * MathF.Acos(Math.Min(1, Math.Abs(Quaternion.Dot(from, to)))));
        return apart <= maxDegrees ? to : Quaternion.Slerp(from, to, maxDegrees / apart);
    }

    /// <summary>Turns a vector to the left by an angle in radians.</summary>
    public static Vector2 Rotate(Vector2 v, float angle) => Vector2.Transform(v, Matrix3x2.CreateRotation(angle));

    /// <summary>The turn in the plane of the picture that points along a direction.</summary>
    public static Quaternion DirToQuat(float x, float y, float addAngle = 0) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(y, x) + float.DegreesToRadians(addAngle));

    public static Vector2 SameVector2(float s) => new(s);

    public static Vector3 SameVector3(float s) => new(s);

    public static Vector3 CalculateQuadraticBezierPoint(float t, Vector3 start, Vector3 control, Vector3 end) =>
        Vector3.Lerp(Vector3.Lerp(start, control, t), Vector3.Lerp(control, end, t), t);

    /// <summary>Eleven points of a way that bends aside in its middle.</summary>
    public static Vector3[] GetFlyPath(Vector3 start, Vector3 end, Vector3 middleOffset) =>
        GetFlyPath2(start, end, (start + end) / 2 + middleOffset);

    /// <summary>The same with the point that pulls the way aside. The last step is twice as long as the others.</summary>
    public static Vector3[] GetFlyPath2(Vector3 start, Vector3 end, Vector3 middle) =>
        [.. Enumerable.Range(0, 11).Select(k => CalculateQuadraticBezierPoint(k < 10 ? k / 11f : 1, start, middle, end))];

    /// <summary>A way that first goes sideways (type 1) or upwards (type 0), or straight.</summary>
    public static Vector3[] GetFlyPath3(Vector3 start, Vector3 end, int type) => GetFlyPath2(start, end, type switch
    {
        0 => new Vector3(start.X, end.Y, (start.Z + end.Z) / 2),
        1 => new Vector3(end.X, start.Y, (start.Z + end.Z) / 2),
        _ => (start + end) / 2,
    });

    public static bool BitYes(int value, int target) => (value & target) == target;

    public static bool BitAny(int value, int target) => (value & target) != 0;

    public static bool BitNo(int value, int target) => (value & target) == 0;

    public static int BitErase(int value, int target) => value & ~target;

    /// <summary>A sum that stops at the largest and the smallest number instead of wrapping.</summary>
    public static int SafePlus(int a, int b) => (int)Math.Clamp((long)a + b, int.MinValue, int.MaxValue);

    public static bool TimePassed(float start, float value) => value <= Math.Abs(Host.Current.Time.Now - start);

    /// <summary>Bends a line into a circle on the ground.</summary>
    public static void DrawCircle(Vector3 centre, float radius, LineView line, int pointCount = 100)
    {
        line.Points.Clear();
        for (var k = 0; k <= pointCount; k++)
            line.Points.Add(centre + radius * RotateDirection(Vector3.UnitZ, 360f / pointCount * k));
    }
}
