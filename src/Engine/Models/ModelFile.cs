using System.Numerics;

namespace Varrowmede.Engine.Models;

/// <summary>A model file as it is written, before clips, weapon and parts are put together.</summary>
internal sealed record ModelFile(string Address)
{
    public float Height { get; init; } = 1;

    public float Radius { get; init; } = 0.4f;

    public float Outline { get; init; } = 0.03f;

    public float Shadow { get; init; }

    public float Stride { get; init; } = 1;

    public bool IsTrueSize { get; init; }

    /// <summary>Address of the model whose clips this one shares; empty: none.</summary>
    public string SharedClips { get; init; } = "";

    /// <summary>Address of the model that this one dresses; empty: none.</summary>
    public string Over { get; init; } = "";

    /// <summary>Held in both hands, one copy each.</summary>
    public bool InBothHands { get; init; }

    public IReadOnlyList<Part> Parts { get; init; } = [];

    public IReadOnlyList<Clip> Clips { get; init; } = [];

    public IReadOnlyList<ModelAction> Actions { get; init; } = [];

    public IReadOnlyDictionary<string, Vector3> Points { get; init; } = new Dictionary<string, Vector3>();
}
