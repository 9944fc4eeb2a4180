namespace Varrowmede.Battle.Terrain;

/// <summary>What stands along a long map and beyond its ends.</summary>
public sealed record LongMapScenery
{
    /// <summary>Lies before the exit where a boss waits.</summary>
    public string BossMark { get; init; } = "models/boss_mark";

    /// <summary>Effect that hides where the land ends, near and far.</summary>
    public string Fog { get; init; } = "effects/fog";

    /// <summary>Least and greatest size of what has <see cref="LongMapDec.RandomScale"/>.</summary>
    public float MinScalePect { get; init; } = 0.8f;

    public float MaxScalePect { get; init; } = 1.2f;

    /// <summary>How many things stand beyond an end at least.</summary>
    public int MinDecsNum { get; init; }

    public IReadOnlyList<LongMapDec> TerrainDecs { get; init; } = [];

    public IReadOnlyList<OutsideGateDesc> OutsideGateDescs { get; init; } = [];

    /// <summary>The addresses of all that it names.</summary>
    public IEnumerable<string> Pieces() =>
    [
        BossMark, Fog,
        .. TerrainDecs.Concat(OutsideGateDescs.SelectMany(side => side.Decorations)).SelectMany(dec => dec.Models),
    ];
}

/// <summary>What may stand beyond one end of a long map: each of the models at most once.</summary>
public sealed record OutsideGateDesc
{
    /// <summary>Beyond the far end, where the exit is.</summary>
    public bool IsUpperGate { get; init; }

    public IReadOnlyList<LongMapDec> Decorations { get; init; } = [];
}

public enum TerrainDecType
{
    /// <summary>Anywhere about the middle line.</summary>
    Mid,

    /// <summary>Along the left or the right side.</summary>
    Border,
}

/// <summary>Things that are strewn over a long map by chance. Lengths are in cells.</summary>
public sealed record LongMapDec
{
    public required IReadOnlyList<string> Models { get; init; }

    public TerrainDecType DecType { get; init; }

    /// <summary>Way along the map from one to the next.</summary>
    public int Offset { get; init; } = 1;

    /// <summary>How far each may stray along the map; beyond an end, inward from the edge of the picture.</summary>
    public int VertexRange { get; init; }

    /// <summary>How far each may stray from the middle line, or from its side inward.</summary>
    public float HorizontalRange { get; init; }

    /// <summary>Beyond the ends, things of one layer keep clear of each other.</summary>
    public int Layer { get; init; }

    /// <summary>The room that each takes for that.</summary>
    public float Radius { get; init; } = 0.5f;

    public bool RandomScale { get; init; }

    public bool RandomRotation { get; init; }
}
