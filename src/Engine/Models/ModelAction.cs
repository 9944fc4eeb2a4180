using System.Numerics;

namespace Varrowmede.Engine.Models;

/// <summary>A moment inside an action that something waits for: a charge begins, a sound is due.</summary>
public readonly record struct Cue(float Time, string Kind, int Value);

/// <summary>
/// What rules know of an attack or another action: how long it takes, when it strikes, and from where. It needs no
/// picture; the clip of the same name is stretched to it.
/// </summary>
/// <param name="Hits">Seconds at which the bite lands or the shot leaves.</param>
/// <param name="Points">Where that happens, in true units from the feet; one place for each hand that strikes.</param>
public sealed record ModelAction(
    string Name,
    string Clip,
    float Length,
    IReadOnlyList<float> Hits,
    IReadOnlyList<Vector3> Points,
    IReadOnlyList<Cue> Cues)
{
    /// <summary>It takes its own length, however fast its owner is.</summary>
    public bool IsFixed { get; init; }
}
