/*
 * Builds the triangles of a box, a lathed body or a plate as vertices with position, normal and
 * height share, plus indices into them. Each factory fills a new mesh: it adds vertices first and
 * then joins them through AddGrid, AddQuad or AddTriangle, which read them back. AddTriangle
 * settles the winding from the normals, so a factory need not order its corners but must give
 * normals that point outward. Vertices are repeated where neighbouring surfaces need different
 * normals.
 */
using System.Numerics;

namespace Varrowmede.Engine.Models;

/// <param name="Rise">Height in the shape, from 0 at its foot to 1 at its head.</param>
internal readonly record struct ShapeVertex(Vector3 At, Vector3 Normal, float Rise);

/// <summary>Triangles of one shape round its own middle. Their front is where the normals point.</summary>
internal sealed class ShapeMesh
{
    public List<ShapeVertex> Vertices { get; } = [];

    public List<int> Triangles { get; } = [];

    /// <summary>A box whose edges are rounded in some steps.</summary>
    public static ShapeMesh Box(Vector3 size, float round, int steps)
    {
        var mesh = new ShapeMesh();
        var half = size / 2;
        // At most half the shortest side, or the inner box that carries the round edges would turn
        // inside out.
        round = MathF.Min(round, MathF.Min(half.X, MathF.Min(half.Y, half.Z)));
        if (round <= 0.001f)
            (round, steps) = (0, 0);

        // each face is a grid: its rims lie on the round edges, so that neighbours meet without a seam
        var rims = Enumerable.Range(0, steps + 1).Select(i => steps == 0 ? 0 : (steps - i) / (float)steps).ToArray();
        (float Side, float Bend)[] line =
        [
            .. rims.Select(bend => (-1f, bend)),
            .. rims.Reverse().Select(bend => (1f, bend)),
        ];
        // With 2 steps, line holds the bends 1, 0.5, 0 at side -1 and 0, 0.5, 1 at side 1, so a
        // face gets a grid of 6 by 6 vertices.
        for (var face = 0; face < 6; face++)
        {
            var side = face % 2 == 0 ? 1f : -1f;
            var first = mesh.Vertices.Count;
            foreach (var (v, bendV) in line)
            {
                foreach (var (u, bendU) in line)
                {
                    var corner = OnFace(face / 2, side, u, v);
                    var normal = Vector3.Normalize(OnFace(face / 2, side, u * Slope(bendU), v * Slope(bendV)));
                    // Starts at the corner of a box shrunk by round and goes out along the normal.
                    // At bend 1 the slope is tan 45° = 1, so two neighbouring faces reach the same
                    // normal and the same point.
                    var at = corner * (half - new Vector3(round)) + normal * round;
                    mesh.Vertices.Add(new ShapeVertex(at, normal, at.Y / size.Y + 0.5f));
                }
            }

            mesh.AddGrid(first, line.Length, line.Length);
        }

        return mesh;

        static float Slope(float bend) => MathF.Tan(bend * MathF.PI / 4);

        static Vector3 OnFace(int axis, float side, float u, float v) => axis switch
        {
            0 => new Vector3(side, u, v),
            1 => new Vector3(u, side, v),
            _ => new Vector3(u, v, side),
        };
    }

    /// <summary>
    /// Turns a profile (radius and height, foot to head) about the vertical. Depth flattens the circle.
    /// </summary>
    public static ShapeMesh Lathe(IReadOnlyList<Vector2> profile, int sides, float depth = 1)
    {
        var mesh = new ShapeMesh();
        var (foot, head) = (profile.Min(point => point.Y), profile.Max(point => point.Y));
        var rows = ProfileRows(profile);
        foreach (var (point, normal, _) in rows)
        {
            for (var i = 0; i <= sides; i++)
            {
                // The last column repeats the first: i % sides is 0 again, so both get exactly the
                // same position and rounding leaves no gap.
                var (sin, cos) = MathF.SinCos(i % sides * MathF.Tau / sides);
                // Flattening by depth calls for the inverse factor on the normal, so depth must
                // not be 0.
                mesh.Vertices.Add(new ShapeVertex(
                    new Vector3(point.X * cos, point.Y, point.X * sin * depth),
                    Vector3.Normalize(new Vector3(normal.X * cos, normal.Y, normal.X * sin / depth)),
                    (point.Y - foot) / MathF.Max(1e-4f, head - foot)));
            }
        }

        for (var row = 1; row < rows.Count; row++)
        {
            // The second copy of a split point starts a new strip, as there is nothing to fill
            // between the two.
            if (rows[row].JoinsLast)
                mesh.AddGrid((row - 1) * (sides + 1), sides + 1, 2);
        }

        return mesh;
    }

    /// <summary>A flat outline with some thickness; round bevels its rims.</summary>
    public static ShapeMesh Plate(IReadOnlyList<Vector2> outline, float thickness, float round)
    {
        var mesh = new ShapeMesh();
        var rim = Polygon.IsClockwise(outline) ? [.. outline.Reverse()] : outline;
        var half = thickness / 2;
        round = MathF.Min(round, half);
        var normals = Polygon.Normals(rim);
        // The flat faces are drawn in by round to leave room for the bevel. Both sides share one
        // triangulation and add their own first index to it.
        var face = rim.Select((point, i) => point - normals[i] * round).ToArray();
        var triangles = Polygon.Triangulate(face);
        var (foot, head) = (rim.Min(point => point.Y), rim.Max(point => point.Y));
        float RiseOf(Vector2 point) => (point.Y - foot) / MathF.Max(1e-4f, head - foot);

        foreach (var side in (ReadOnlySpan<float>)[1, -1])
        {
            var first = mesh.Vertices.Count;
            var normal = new Vector3(0, 0, side);
            foreach (var point in face)
                mesh.Vertices.Add(new ShapeVertex(new Vector3(point, half * side), normal, RiseOf(point)));
            for (var i = 0; i < triangles.Count; i += 3)
                mesh.AddTriangle(first + triangles[i], first + triangles[i + 1], first + triangles[i + 2]);
            if (round > 0.001f)
            {
                AddRim(
                    i => (new Vector3(face[i], half * side), new Vector3(normals[i] * 0.5f, side)),
                    i => (new Vector3(rim[i], (half - round) * side), new Vector3(normals[i], side * 0.3f)));
            }
        }

        AddRim(i => (new Vector3(rim[i], half - round), new Vector3(normals[i], 0)),
            i => (new Vector3(rim[i], round - half), new Vector3(normals[i], 0)));
        return mesh;

        void AddRim(Func<int, (Vector3 At, Vector3 Normal)> inner, Func<int, (Vector3 At, Vector3 Normal)> outer)
        {
            var first = mesh.Vertices.Count;
            for (var i = 0; i < rim.Count; i++)
            {
                foreach (var (at, normal) in (ReadOnlySpan<(Vector3, Vector3)>)[inner(i), outer(i)])
                    mesh.Vertices.Add(new ShapeVertex(at, Vector3.Normalize(normal), RiseOf(rim[i])));
            }

            for (var i = 0; i < rim.Count; i++)
            {
                // Vertices alternate between inner and outer, and the modulo closes the ring: with
                // 4 corners the last quad is 6, 0, 1, 7, counted from first.
                var (here, next) = (first + 2 * i, first + 2 * ((i + 1) % rim.Count));
                mesh.AddQuad(here, next, next + 1, here + 1);
            }
        }
    }

    /// <summary>Each point of a profile with its normal; where the line breaks sharply it stands twice.</summary>
    private static List<(Vector2 Point, Vector2 Normal, bool JoinsLast)> ProfileRows(IReadOnlyList<Vector2> profile)
    {
        // Needs at least two points. A foot on the axis points straight down, so that its whole
        // ring agrees on one normal.
        var last = profile.Count - 1;
        var rows = new List<(Vector2, Vector2, bool)>
        {
            (profile[0], profile[0].X < 1e-4f ? -Vector2.UnitY : Normal(0), false),
        };
        for (var i = 1; i < last; i++)
        {
            var (below, above) = (Normal(i - 1), Normal(i));
            // A dot product of 0.6 is an angle of about 53 degrees: a 45 degree bend (0.71) is
            // shaded smoothly, a right angle (0) keeps its hard edge.
            if (Vector2.Dot(below, above) > 0.6f)
            {
                rows.Add((profile[i], Vector2.Normalize(below + above), true));
                continue;
            }

            rows.Add((profile[i], below, true));
            rows.Add((profile[i], above, false));
        }

        // A blunt head on the axis gets a normal straight up, but a steep tip keeps that of its
        // last segment: 1 inward over 4 upward gives a Y of 0.24, below the limit of 0.3.
        var end = Normal(last - 1);
        rows.Add((profile[last], profile[last].X < 1e-4f && end.Y > 0.3f ? Vector2.UnitY : end, true));
        return rows;

        Vector2 Normal(int i)
        {
            var way = profile[i + 1] - profile[i];
            return way.LengthSquared() < 1e-12f ? Vector2.UnitY : Vector2.Normalize(new Vector2(way.Y, -way.X));
        }
    }

    private void AddGrid(int first, int columns, int rows)
    {
        for (var row = 0; row < rows - 1; row++)
        {
            for (var column = 0; column < columns - 1; column++)
            {
                var corner = first + row * columns + column;
                AddQuad(corner, corner + 1, corner + columns + 1, corner + columns);
            }
        }
    }

    private void AddQuad(int a, int b, int c, int d)
    {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }

    private void AddTriangle(int a, int b, int c)
    {
        var (at, next, third) = (Vertices[a], Vertices[b], Vertices[c]);
        var front = Vector3.Cross(next.At - at.At, third.At - at.At);
        // Poles and strips without height give triangles without area, which have no front and
        // would draw nothing; their vertices stay in the list.
        if (front.LengthSquared() < 1e-14f)
            return;

        // Swaps two corners when the front faces against the summed normals, which lets opposite
        // faces of a box or plate be built in the same order.
        if (Vector3.Dot(front, at.Normal + next.Normal + third.Normal) < 0)
            (b, c) = (c, b);
        Triangles.AddRange([a, b, c]);
    }
}
