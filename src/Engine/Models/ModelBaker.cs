using System.Numerics;

namespace Varrowmede.Engine.Models;

/// <summary>Turns a model's shapes into one mesh with its outline.</summary>
/// <param name="detail">Factor of all segments: 1, or less where the processor draws.</param>
public sealed class ModelBaker(float detail)
{
    /// <summary>So narrow a round edge takes two pixels of a fight, and nine times as many triangles.</summary>
    private const float UnseenRound = 0.05f;

    private static readonly Vector3 Ink = Colour.Ink.Rgb;
    private static readonly Vector3 FootShade = new(0.86f, 0.82f, 0.92f);

    public ModelMesh Bake(ModelData model)
    {
        var shapes = model.Parts.Where(placed => placed.Part.Shape != Shape.None)
            .Select(placed => (Placed: placed, Shape: Build(placed.Part))).ToList();
        var triangles = new TriangleList();
        foreach (var (placed, shape) in shapes)
            AddBody(triangles, placed, shape);
        // behind all bodies, which hide most of it
        foreach (var (placed, shape) in shapes.Where(shape => shape.Placed.Part.Line > 0))
            AddOutline(triangles, placed, shape);
        return triangles.ToMesh();
    }

    private static void AddBody(TriangleList triangles, PlacedPart placed, ShapeMesh shape)
    {
        var part = placed.Part;
        var head = placed.Colour.Rgb;
        var foot = part.Low?.Rgb ?? (part.Glow > 0 ? head : head * FootShade);
        var vertices = shape.Vertices.Select(vertex => new ModelVertex(
            Vector3.Transform(vertex.At + part.Offset, placed.Place),
            Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, placed.Place)),
            new Colour(Vector3.Lerp(foot, head, vertex.Rise)),
            (byte)placed.Joint,
            0,
            (byte)(part.Glow * 255))).ToList();
        // the picture's axes are left-handed, so a front face runs the other way than arithmetic has it
        triangles.Add(vertices, shape.Triangles, isTurned: placed.Place.GetDeterminant() > 0);
    }

    /// <summary>
    /// The same shape turned inside out, its corners merged so that it stays closed when the shader blows it up.
    /// </summary>
    private static void AddOutline(TriangleList triangles, PlacedPart placed, ShapeMesh shape)
    {
        var colour = new Colour(Vector3.Lerp(placed.Colour.Rgb * 0.3f, Ink, 0.6f));
        var normals = new Dictionary<Vector3, Vector3>();
        foreach (var vertex in shape.Vertices)
            normals[CornerOf(vertex)] = normals.GetValueOrDefault(CornerOf(vertex)) + vertex.Normal;

        var vertices = shape.Vertices.Select(vertex =>
        {
            var corner = CornerOf(vertex);
            var normal = Vector3.TransformNormal(normals[corner], placed.Place);
            return new ModelVertex(
                Vector3.Transform(corner + placed.Part.Offset, placed.Place),
                normal.LengthSquared() < 1e-8f ? Vector3.UnitY : Vector3.Normalize(normal),
                colour,
                (byte)placed.Joint,
                (byte)(placed.Part.Line * 100),
                255);
        }).ToList();
        triangles.Add(vertices, shape.Triangles, isTurned: placed.Place.GetDeterminant() < 0);

        static Vector3 CornerOf(ShapeVertex vertex) => Vector3.Round(vertex.At * 2000) / 2000;
    }

    private ShapeMesh Build(Part part)
    {
        var size = part.Size;
        var width = MathF.Max(size.X, size.Z);
        var sides = part.Sides > 0 ? part.Sides : Math.Clamp((int)(10 + width * 12), 10, 26);
        sides = Math.Max(6, (int)(sides * detail + 0.5f));
        var points = part.Points;
        if (part.Curve > 0 && points.Count > 0)
            points = Polygon.Smooth(points, Math.Max(1, (int)(part.Curve * detail + 0.3f)), part.Shape == Shape.Plate);

        var round = detail < 1 && part.Round <= UnseenRound ? 0 : part.Round;
        return part.Shape switch
        {
            Shape.Box => ShapeMesh.Box(size, round, BoxSteps(part)),
            Shape.Plate => ShapeMesh.Plate(points, size.Z, round),
            Shape.Lathe => ShapeMesh.Lathe([.. points.Select(p => p with { X = MathF.Max(0, p.X) })], sides),
            Shape.Ball => ShapeMesh.Lathe(Profile.Ball(size, sides), sides, size.Z / size.X),
            Shape.Capsule => ShapeMesh.Lathe(Profile.Capsule(size, sides), sides, size.Z / size.X),
            _ => ShapeMesh.Lathe(Profile.Cylinder(size, part.Top, round), sides, size.Z / size.X),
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
