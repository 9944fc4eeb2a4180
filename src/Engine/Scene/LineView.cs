using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>A line through two or more points of the world: a rope, a beam, the path of a shot.</summary>
public sealed class LineView : Visual
{
    public float Width { get; set; } = 0.08f;

    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Colour of the rims.</summary>
    public Colour Edge { get; set; } = Colour.White;

    /// <summary>Below all figures instead of above them.</summary>
    public bool OnGround { get; set; }

    /// <summary>Points in the world; change them as you like.</summary>
    public List<Vector3> Points { get; } = [];

    public void Set(Vector3 from, Vector3 to)
    {
        Points.Clear();
        Points.Add(from);
        Points.Add(to);
    }

    protected internal override void Draw(DrawList list, in Moment moment)
    {
        Span<LinePoint> line = stackalloc LinePoint[Points.Count];
        for (var i = 0; i < line.Length; i++)
            line[i] = new LinePoint(Points[i], Width / 2 * list.Enlarge, Edge, Colour);
        list.Line(line, OnGround);
    }
}
