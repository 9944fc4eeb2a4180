/*
 * Prepares flat outlines for meshing. Normals and Triangulate rely on counter-clockwise order, so
 * ShapeMesh.Plate asks IsClockwise first and reverses the points if need be. Smooth stands apart
 * and adds points to an open line or a closed outline. Nothing is kept between calls.
 */
using System.Numerics;

namespace Varrowmede.Engine.Models;

/// <summary>Closed outlines on a plane.</summary>
internal static class Polygon
{
    public static bool IsClockwise(IReadOnlyList<Vector2> outline)
    {
        // Sums twice the signed area, with Y pointing up; an outline without area counts as not
        // clockwise.
        var area = 0f;
        for (var i = 0; i < outline.Count; i++)
            area += Cross(outline[i], outline[(i + 1) % outline.Count]);
        return area < 0;
    }

    /// <summary>Outward directions at the corners of an outline that runs counter-clockwise.</summary>
    public static Vector2[] Normals(IReadOnlyList<Vector2> outline)
    {
        var count = outline.Count;
        var normals = new Vector2[count];
        for (var i = 0; i < count; i++)
        {
            var coming = Vector2.Normalize(outline[i] - outline[(i + count - 1) % count]);
            var going = Vector2.Normalize(outline[(i + 1) % count] - outline[i]);
            // The averaged edge direction, turned right below, points outward for this order. At a
            // spike that doubles back the two directions cancel out, so the incoming edge alone
            // decides.
            var along = (coming + going).LengthSquared() < 1e-6f ? coming : Vector2.Normalize(coming + going);
            normals[i] = new Vector2(along.Y, -along.X);
        }

        return normals;
    }

    /// <summary>Cuts one ear after the other off an outline that runs counter-clockwise.</summary>
    public static List<int> Triangulate(IReadOnlyList<Vector2> outline)
    {
        var triangles = new List<int>();
        var left = Enumerable.Range(0, outline.Count).ToList();
        while (left.Count > 3)
        {
            var ear = Enumerable.Range(0, left.Count).FirstOrDefault(IsEar, -1);
            // An outline that crosses itself or has collapsed to a line may have no ear; without
            // this exit the loop would not end.
            if (ear < 0)
                break;

            var (before, here, after) = Corner(ear);
            triangles.AddRange([before, here, after]);
            left.RemoveAt(ear);
        }

        triangles.AddRange(left.Take(3));
        return triangles;

        (int Before, int Here, int After) Corner(int i) =>
            (left[(i + left.Count - 1) % left.Count], left[i], left[(i + 1) % left.Count]);

        bool IsEar(int i)
        {
            // An ear turns left and has no other remaining corner inside it or on its border.
            var (before, here, after) = Corner(i);
            return Turn(before, here, after) > 1e-9f && !left.Any(other =>
                other != before && other != here && other != after
                && Turn(before, here, other) >= 0 && Turn(here, after, other) >= 0 && Turn(after, before, other) >= 0);
        }

        float Turn(int a, int b, int c) => Cross(outline[b] - outline[a], outline[c] - outline[a]);
    }

    /// <summary>Rounds a line of points with some steps between each two.</summary>
    public static List<Vector2> Smooth(IReadOnlyList<Vector2> points, int steps, bool closed)
    {
        var smooth = new List<Vector2>();
        for (var i = 0; i < (closed ? points.Count : points.Count - 1); i++)
        {
            // A span leaves out its end because the next one starts there: 4 points with 3 steps
            // give 12 points closed, or 9 plus the last one open.
            for (var step = 0; step < steps; step++)
                smooth.Add(Between(At(i - 1), At(i), At(i + 1), At(i + 2), step / (float)steps));
        }

        if (!closed)
            smooth.Add(points[^1]);
        return smooth;

        Vector2 At(int i) => points[closed ? (i + points.Count) % points.Count : Math.Clamp(i, 0, points.Count - 1)];
    }

    /// <summary>
    /// A Catmull-Rom spline: share 0 gives from and share 1 gives to, while the outer two points
    /// only bend the curve.
    /// </summary>
    private static Vector2 Between(Vector2 before, Vector2 from, Vector2 to, Vector2 after, float share) =>
        0.5f * (2 * from
            + (to - before) * share
            + (2 * before - 5 * from + 4 * to - after) * (share * share)
            + (3 * from - before - 3 * to + after) * (share * share * share));

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
