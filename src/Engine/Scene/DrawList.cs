using System.Numerics;
using Varrowmede.Engine.Models;

namespace Varrowmede.Engine.Scene;

/// <summary>A text at a place of the picture, in units from its middle.</summary>
public readonly record struct SceneText(string Text, Vector2 At, float Size, Colour Colour, Colour Rim);

/// <summary>A point of a line with half its width there.</summary>
public readonly record struct LinePoint(Vector3 At, float Half, Colour Edge, Colour Heart);

/// <summary>How one instance of a model is painted.</summary>
public readonly record struct ModelPaint()
{
    public Vector3 Tint { get; init; } = Vector3.One;

    /// <summary>A colour laid over the model; its alpha is the strength.</summary>
    public Colour Wash { get; init; } = Colour.Clear;

    /// <summary>The wash hides all of the model, its outline too.</summary>
    public bool IsFlat { get; init; }

    public float Flash { get; init; }

    public float Dissolved { get; init; }

    public float Opacity { get; init; } = 1;

    /// <summary>Width of the outline in units.</summary>
    public float Outline { get; init; }

    /// <summary>Units that the model is drawn nearer than it stands.</summary>
    public float Nearer { get; init; }

    public bool Mirrored { get; init; }
}

/// <summary>
/// What one picture of a stage consists of. Filled anew for each picture and reused, so it makes no garbage.
/// </summary>
public sealed class DrawList
{
    /// <summary>An outline takes less than half of a wash, so that the shape is kept; of this it takes all.</summary>
    private const float FlatWash = 2.5f;

    private readonly Dictionary<(ModelData, ModelPass), ModelBatch> batchOf = [];

    /// <summary>Flat shapes on the ground, below all figures.</summary>
    public FlatBuffer Ground { get; } = new();

    /// <summary>Flat shapes above all figures.</summary>
    public FlatBuffer Air { get; } = new();

    public List<SceneText> Texts { get; } = [];

    public List<ModelBatch> Models { get; } = [];

    /// <summary>Point of the ground in the middle: x and z.</summary>
    public Vector2 Centre { get; private set; }

    /// <summary>Visible width and height in units of the picture.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Factor for figures, shots and sparks.</summary>
    public float Enlarge { get; private set; }

    /// <summary>The middle of whoever must not be covered.</summary>
    public Vector3? Star { get; set; }

    /// <summary>Starts a picture.</summary>
    /// <param name="view">Centre on the ground, then visible width.</param>
    public void Begin(Vector3 view, float aspect, float enlarge)
    {
        Centre = new Vector2(view.X, view.Y);
        Size = new Vector2(view.Z, view.Z * aspect);
        Enlarge = enlarge;
        Star = null;
        Ground.Clear();
        Air.Clear();
        Texts.Clear();
        foreach (var batch in Models)
            batch.Clear();
    }

    /// <summary>Whether something of that reach may be seen.</summary>
    public bool Sees(Vector3 at, float reach)
    {
        var view = ToView(at);
        return MathF.Abs(view.X) < Size.X / 2 + reach && MathF.Abs(view.Y) < Size.Y / 2 + reach;
    }

    /// <summary>How much is left of a cloud that floats there: before whoever must not be covered it is thin.</summary>
    public float OpacityAt(Vector3 at, float half)
    {
        const float Thin = 0.3f;
        if (Star is not { } star)
            return 1;

        var gap = Vector2.Distance(ToView(at), ToView(star)) - half;
        return Math.Clamp(gap / Enlarge, Thin, 1);
    }

    /// <summary>A flat shape that lies on the ground; the turn is about the vertical, in radians.</summary>
    public void Lie(Vector3 at, Vector2 half, in FlatLook look, float turn = 0)
    {
        var (sin, cos) = MathF.SinCos(turn);
        Ground.Add(at with { Y = 0.01f }, new Vector3(cos, 0, -sin), new Vector3(sin, 0, cos), half, look);
    }

    /// <summary>
    /// A piece of a disc that lies on the ground, as far to both sides of a direction. Angles are in radians. It ends at
    /// the walls of a room, if one is given.
    /// </summary>
    public void Slice(Vector3 centre, float radius, float turn, float halfAngle, in FlatLook look, RoomFloor? room = null)
    {
        // the corners of a room need finer ones than a disc
        var pieces = room == null ? 8 : 32;
        var step = halfAngle / pieces;
        var paint = new Vector4(radius, look.Soft, look.Blend, look.Ring);
        var (edge, heart) = (look.Edge, look.Heart);
        for (var i = 0; i < pieces; i++)
        {
            var start = turn - halfAngle + (2 * i * step);
            var corners = Ground.Take(4);
            corners[0] = Corner(0, 0);
            corners[1] = Corner(start, radius);
            corners[2] = Corner(start + step, radius / MathF.Cos(step));
            corners[3] = Corner(start + (2 * step), radius);
        }

        // the disc itself is round: the corners only have to reach beyond its rim
        FlatVertex Corner(float angle, float reach)
        {
            var (sin, cos) = MathF.SinCos(angle);
            var direction = new Vector2(sin, cos);
            var offset = direction * MathF.Min(reach, room?.DistanceToWall(centre, direction) ?? reach);
            return new(
                new Vector3(centre.X + offset.X, 0.01f, centre.Z + offset.Y),
                new Vector4(offset, radius, radius), paint, edge, heart);
        }
    }

    /// <summary>A flat shape that faces the viewer; the turn is counter-clockwise in the picture, in radians.</summary>
    public void Face(Vector3 at, Vector2 half, in FlatLook look, float turn = 0)
    {
        var (sin, cos) = MathF.SinCos(turn);
        Air.Add(
            Lift(at),
            new Vector3(cos, 0, sin / SceneCamera.DepthFactor),
            new Vector3(-sin, 0, cos / SceneCamera.DepthFactor),
            half,
            look);
    }

    /// <summary>A line with round ends through two or more points; its width is the same in every direction.</summary>
    public void Line(ReadOnlySpan<LinePoint> points, bool onGround = false, float soft = 0.03f)
    {
        if (points.Length < 2)
            return;

        var length = 0f;
        for (var i = 1; i < points.Length; i++)
            length += Vector2.Distance(ToView(points[i - 1].At), ToView(points[i].At));

        var layer = onGround ? Ground : Air;
        var look = new Vector4(points[0].Half, soft, points[0].Half, 0);
        var walked = -length / 2;
        for (var i = 1; i < points.Length; i++)
        {
            var corners = layer.Take(4);
            (corners[0], corners[1]) = Sides(points, i - 1, walked, length / 2, look);
            walked += Vector2.Distance(ToView(points[i - 1].At), ToView(points[i].At));
            (corners[3], corners[2]) = Sides(points, i, walked, length / 2, look);
        }
    }

    /// <summary>
    /// The direction in the picture, in radians counter-clockwise from the right, of one in the world.
    /// </summary>
    public float AngleOf(Vector3 direction) => MathF.Atan2(
        direction.Z * SceneCamera.DepthFactor + direction.Y * SceneCamera.Rise * Enlarge * SceneCamera.HeightFactor,
        direction.X);

    /// <param name="rim">What keeps it apart from the ground; null: ink.</param>
    public void Write(string text, Vector3 at, float size, Colour colour, Colour? rim = null) =>
        Texts.Add(new SceneText(text, ToView(at), size, colour, rim ?? Colour.Ink));

    /// <summary>Adds a model in the pose that its joints have.</summary>
    public void Add(ModelData model, ReadOnlySpan<Matrix4x4> joints, in ModelPaint paint)
    {
        var pass = (paint.Dissolved > 0 ? ModelPass.Dissolving : ModelPass.Solid)
            | (paint.Opacity < 1 ? ModelPass.Veiled : ModelPass.Solid)
            | (paint.Mirrored ? ModelPass.Mirrored : ModelPass.Solid);
        if (!batchOf.TryGetValue((model, pass), out var batch))
        {
            batchOf[(model, pass)] = batch = new ModelBatch(model, pass);
            Models.Add(batch);
        }

        var target = batch.Add();
        target[0] = new Vector4(paint.Flash, paint.Dissolved, paint.Outline, paint.Nearer);
        target[1] = new Vector4(paint.Tint, paint.Opacity);
        target[2] = new Vector4(paint.Wash.Rgb, paint.IsFlat ? FlatWash : paint.Wash.A / 255f);
        var row = ModelBatch.LookVectors;
        foreach (ref readonly var joint in joints)
        {
            target[row++] = new Vector4(joint.M11, joint.M21, joint.M31, joint.M41);
            target[row++] = new Vector4(joint.M12, joint.M22, joint.M32, joint.M42);
            target[row++] = new Vector4(joint.M13, joint.M23, joint.M33, joint.M43);
        }
    }

    /// <summary>Both rims of a line at one of its points, cut so that the next piece fits.</summary>
    private (FlatVertex Left, FlatVertex Right) Sides(
        ReadOnlySpan<LinePoint> points, int index, float walked, float reach, Vector4 look)
    {
        var here = ToView(points[index].At);
        var coming = index > 0 ? Vector2.Normalize(here - ToView(points[index - 1].At)) : Vector2.Zero;
        var going = index < points.Length - 1 ? Vector2.Normalize(ToView(points[index + 1].At) - here) : coming;
        if (index == 0 || !float.IsFinite(coming.X))
            coming = going;
        if (!float.IsFinite(going.X))
            going = coming;
        var along = Vector2.Normalize(coming + going);
        if (!float.IsFinite(along.X))
            along = new Vector2(1, 0);

        var point = points[index];
        var width = point.Half / MathF.Max(0.5f, Vector2.Dot(along, going));
        var side = new Vector3(-along.Y, 0, along.X / SceneCamera.DepthFactor) * width;
        var at = Lift(point.At);
        var shape = new Vector4(walked, point.Half, reach, point.Half);
        return (
            new FlatVertex(at + side, shape, look, point.Edge, point.Heart),
            new FlatVertex(at - side, shape with { Y = -point.Half }, look, point.Edge, point.Heart));
    }

    private Vector3 Lift(Vector3 at) => at with { Y = at.Y * SceneCamera.Rise * Enlarge };

    private Vector2 ToView(Vector3 at) => new(
        at.X - Centre.X,
        (at.Z - Centre.Y) * SceneCamera.DepthFactor + at.Y * SceneCamera.Rise * Enlarge * SceneCamera.HeightFactor);
}
