using System.Numerics;

namespace Varrowmede.Engine.Models;

public enum Shape
{
    /// <summary>No shape of its own: a joint, or a place where something is put.</summary>
    None,
    Box,
    Ball,
    Capsule,
    Cylinder,
    Cone,
    Lathe,
    Plate,
}

/// <summary>One part of a model as its file tells it. Lengths are units, turns degrees.</summary>
public sealed record Part
{
    public string Name { get; init; } = "";

    public Vector3 At { get; init; }

    public Vector3 Turn { get; init; }

    public Vector3 Scale { get; init; } = Vector3.One;

    public Shape Shape { get; init; }

    public Vector3 Size { get; init; } = Vector3.One;

    /// <summary>Moves the shape off its pivot.</summary>
    public Vector3 Offset { get; init; }

    /// <summary>Radius of the edges.</summary>
    public float Round { get; init; }

    /// <summary>Upper radius as a share of the lower one.</summary>
    public float Top { get; init; } = 1;

    /// <summary>Lathe: radius and height from foot to head. Plate: the outline.</summary>
    public IReadOnlyList<Vector2> Points { get; init; } = [];

    /// <summary>Steps between two points of a smoothed line; 0 leaves the corners.</summary>
    public int Curve { get; init; }

    /// <summary>Segments round the shape, or steps of a box's round corner; 0 lets the baker choose.</summary>
    public int Sides { get; init; }

    /// <summary>Colour at the head; missing: the parent's.</summary>
    public Colour? Colour { get; init; }

    /// <summary>Colour at the foot; missing: a shade of <see cref="Colour"/>.</summary>
    public Colour? Low { get; init; }

    /// <summary>How far light is ignored, 0 to 1.</summary>
    public float Glow { get; init; }

    /// <summary>Share of the model's outline width; 0 draws none.</summary>
    public float Line { get; init; } = 1;

    public IReadOnlyList<Part> Children { get; init; } = [];

    /// <summary>
    /// The same part on the other side. Names below it get a mark, so that a clip can tell them apart.
    /// </summary>
    public Part Mirror(string name) => this with
    {
        Name = name,
        At = At with { X = -At.X },
        Offset = Offset with { X = -Offset.X },
        Turn = Turn with { Y = -Turn.Y, Z = -Turn.Z },
        Points = Shape == Shape.Plate ? [.. Points.Select(point => point with { X = -point.X })] : Points,
        Children = [.. Children.Select(child => child.Mirror(child.Name == "" ? "" : child.Name + "'"))],
    };
}
