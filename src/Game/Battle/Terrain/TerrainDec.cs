namespace Varrowmede.Battle.Terrain;

/// <summary>Half a side of a room, between a corner and its gate, or the floor.</summary>
[Flags]
public enum Ori
{
    NONE = 0,
    BOTTOM_R = 1,
    BOTTOM_L = 2,
    TOP_R = 4,
    TOP_L = 8,
    LEFT_T = 16,
    LEFT_B = 32,
    RIGHT_T = 64,
    RIGHT_B = 128,
    CENTER = 256,
}

/// <summary>Small things that are strewn by chance. Lengths are in cells.</summary>
public sealed record TerrainDec
{
    public required IReadOnlyList<string> Models { get; init; }

    /// <summary>Whether <see cref="Gap"/> is a number of pieces instead of the step from one to the next.</summary>
    public bool FixedCount { get; init; }

    public float Gap { get; init; } = 1;

    /// <summary>How often a piece is there at all.</summary>
    public float Chance { get; init; } = 1;

    /// <summary>Least and greatest way into the room, then along the wall.</summary>
    public float[] PosDither { get; init; } = [0, 0, 0, 0];

    /// <summary>Least and greatest addition to the size 1.</summary>
    public float[] ScaleDither { get; init; } = [0, 0];

    /// <summary>Least and greatest turn in degrees.</summary>
    public float[] RotationDither { get; init; } = [0, 360];

    /// <summary>The sides that it is for.</summary>
    public Ori Filter { get; init; } = (Ori)255;
}
