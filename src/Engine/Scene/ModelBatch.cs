using System.Numerics;
using Varrowmede.Engine.Models;

namespace Varrowmede.Engine.Scene;

/// <summary>What sets some instances of a model apart, so that the common ones need no dear shader.</summary>
[Flags]
public enum ModelPass
{
    Solid = 0,

    /// <summary>Breaks into embers.</summary>
    Dissolving = 1,

    /// <summary>Seen through.</summary>
    Veiled = 2,

    /// <summary>Left and right exchanged.</summary>
    Mirrored = 4,
}

/// <summary>All instances of one model in one pass: for each the look, then three rows a joint.</summary>
public sealed class ModelBatch(ModelData model, ModelPass pass)
{
    /// <summary>Vectors of an instance before its joints: state, tint, wash.</summary>
    public const int LookVectors = 3;

    private Vector4[] vectors = [];

    public ModelData Model => model;

    public ModelPass Pass => pass;

    public int Stride { get; } = LookVectors + 3 * model.Joints.Count;

    public int Count { get; private set; }

    public ReadOnlySpan<Vector4> Vectors => vectors.AsSpan(0, Count * Stride);

    public void Clear() => Count = 0;

    public Span<Vector4> Add()
    {
        if ((Count + 1) * Stride > vectors.Length)
            Array.Resize(ref vectors, Math.Max(vectors.Length * 2, Stride * 4));
        return vectors.AsSpan(Count++ * Stride, Stride);
    }
}
