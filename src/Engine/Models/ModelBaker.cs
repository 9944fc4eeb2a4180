using System.Numerics;

namespace Varrowmede.Engine.Models;

/// <summary>Turns a model's shapes into one mesh with its outline.</summary>
/// <param name="detail">Factor of all segments: 1, or less where the processor draws.</param>
public sealed class ModelBaker(float detail)
{
    private const int MaxVertices = 65000;

    private static readonly Vector3 Ink = new Colour(0x1B, 0x1F, 0x3B).Rgb;
    private static readonly Vector3 FootShade = new(0.86f, 0.82f, 0.92f);

    public ModelMesh Bake(ModelData model)
    {
        var body = new List<ModelVertex>();
        var bodyIndices = new List<int>();
        var outline = new List<ModelVertex>();
        var outlineIndices = new List<int>();
        foreach (var placed in model.Parts)
        {
            if (placed.Part.Shape == Shape.None)
                continue;

            var shape = Build(placed.Part);
            var isInsideOut = placed.Place.GetDeterminant() < 0;
            if (body.Count + outline.Count + 2 * shape.Vertices.Count > MaxVertices)
                break;

            AddBody(placed, shape, isInsideOut, body, bodyIndices);
            if (placed.Part.Line > 0)
                AddOutline(placed, shape, isInsideOut, outline, outlineIndices);
        }

        return Merge([.. body, .. outline], [.. bodyIndices, .. outlineIndices.Select(i => body.Count + i)], bodyIndices.Count);
    }

    /// <summary>Seams and poles of round shapes hold the same corner many times; the corners are what drawing costs.</summary>
    private static ModelMesh Merge(ModelVertex[] vertices, int[] indices, int bodyCount)
    {
        var different = new List<ModelVertex>();
        var places = new Dictionary<ModelVertex, ushort>();
        var merged = new ushort[indices.Length];
        for (var i = 0; i < indices.Length; i++)
        {
            var vertex = vertices[indices[i]];
            if (places.TryGetValue(vertex, out merged[i]))
                continue;

            places[vertex] = merged[i] = (ushort)different.Count;
            different.Add(vertex);
        }

        return new ModelMesh([.. different], merged, bodyCount);
    }

    private static void AddBody(
        PlacedPart placed, ShapeMesh shape, bool isInsideOut, List<ModelVertex> vertices, List<int> indices)
    {
        var part = placed.Part;
        var head = placed.Colour.Rgb;
        var foot = part.Low?.Rgb ?? (part.Glow > 0 ? head : head * FootShade);
        var first = vertices.Count;
        foreach (var vertex in shape.Vertices)
        {
            vertices.Add(new ModelVertex(
                Vector3.Transform(vertex.At + part.Offset, placed.Place),
                Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, placed.Place)),
                new Colour(Vector3.Lerp(foot, head, vertex.Rise)),
                (byte)placed.Joint,
                0,
                (byte)(part.Glow * 255)));
        }

        for (var i = 0; i < shape.Triangles.Count; i += 3)
            AddTriangle(indices, first, shape.Triangles[i], shape.Triangles[i + 1], shape.Triangles[i + 2], !isInsideOut);
    }

    /// <summary>
    /// The same shape turned inside out, its corners merged so that it stays closed when the shader blows it up.
    /// </summary>
    private static void AddOutline(
        PlacedPart placed, ShapeMesh shape, bool isInsideOut, List<ModelVertex> vertices, List<int> indices)
    {
        var colour = new Colour(Vector3.Lerp(placed.Colour.Rgb * 0.3f, Ink, 0.6f));
        var corners = shape.Vertices.Select(vertex => Vector3.Round(vertex.At * 2000)).ToList();
        var places = corners.Distinct().Select((corner, i) => (corner, i)).ToDictionary(pair => pair.corner, pair => pair.i);
        var first = vertices.Count;
        foreach (var corner in shape.Vertices.Zip(corners).GroupBy(pair => places[pair.Second]).OrderBy(group => group.Key))
        {
            var normal = corner.Aggregate(Vector3.Zero, (sum, pair) => sum + pair.First.Normal);
            normal = Vector3.TransformNormal(normal, placed.Place);
            vertices.Add(new ModelVertex(
                Vector3.Transform(corner.First().First.At + placed.Part.Offset, placed.Place),
                normal.LengthSquared() < 1e-8f ? Vector3.UnitY : Vector3.Normalize(normal),
                colour,
                (byte)placed.Joint,
                (byte)(placed.Part.Line * 100),
                255));
        }

        for (var i = 0; i < shape.Triangles.Count; i += 3)
        {
            var (a, b, c) = (Index(i), Index(i + 1), Index(i + 2));
            if (a != b && b != c && a != c)
                AddTriangle(indices, first, a, b, c, isInsideOut);
        }

        int Index(int i) => places[corners[shape.Triangles[i]]];
    }

    /// <summary>The picture's axes are left-handed, so a front face runs the other way than arithmetic has it.</summary>
    private static void AddTriangle(List<int> indices, int first, int a, int b, int c, bool turned) =>
        indices.AddRange([first + a, first + (turned ? c : b), first + (turned ? b : c)]);

    private ShapeMesh Build(Part part)
    {
        var size = part.Size;
        var width = MathF.Max(size.X, size.Z);
        var sides = part.Sides > 0 ? part.Sides : Math.Clamp((int)(10 + width * 12), 10, 26);
        sides = Math.Max(6, (int)(sides * detail + 0.5f));
        var points = part.Points;
        if (part.Curve > 0 && points.Count > 0)
            points = Polygon.Smooth(points, Math.Max(1, (int)(part.Curve * detail + 0.3f)), part.Shape == Shape.Plate);

        return part.Shape switch
        {
            Shape.Box => ShapeMesh.Box(size, part.Round, BoxSteps(part)),
            Shape.Plate => ShapeMesh.Plate(points, size.Z, part.Round),
            Shape.Lathe => ShapeMesh.Lathe([.. points.Select(point => Vector2.Max(point, new Vector2(0, point.Y)))], sides),
            Shape.Ball => ShapeMesh.Lathe(Profile.Ball(size, sides), sides, size.Z / size.X),
            Shape.Capsule => ShapeMesh.Lathe(Profile.Capsule(size, sides), sides, size.Z / size.X),
            _ => ShapeMesh.Lathe(Profile.Cylinder(size, part.Top, part.Round), sides, size.Z / size.X),
        };
    }

    private int BoxSteps(Part part)
    {
        if (part.Sides > 0)
            return part.Sides;

        var isLarge = MathF.Max(part.Size.X, MathF.Max(part.Size.Y, part.Size.Z)) > 0.7f && part.Round > 0.08f;
        return isLarge && detail > 0.9f ? 2 : 1;
    }
}
