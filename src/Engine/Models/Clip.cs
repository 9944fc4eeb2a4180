using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Models;

public enum TrackKind
{
    Move,
    Turn,
    Scale,
}

/// <summary>Keys of one value of some parts. Move and turn are added to the rest pose, scale multiplies it.</summary>
public sealed record Track(string[] Parts, TrackKind Kind, Keys Keys);

/// <summary>
/// A movement of a model by name. Its length is only the picture's: rules take theirs from the action.
/// </summary>
public sealed record Clip(string Name, float Length, bool Loops, IReadOnlyList<Track> Tracks)
{
    /// <summary>Turns any time into one inside the clip.</summary>
    public float Wrap(double time) =>
        Loops ? (float)(time - Math.Floor(time / Length) * Length) : (float)Math.Clamp(time, 0, Length);
}
