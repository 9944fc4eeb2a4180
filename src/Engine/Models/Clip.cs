using System.Numerics;

namespace Varrowmede.Engine.Models;

public enum TrackKind
{
    Move,
    Turn,
    Scale,
}

public enum TrackEase
{
    Soft,
    Line,
    Step,
}

/// <summary>Keys of one value of some parts. Move and turn are added to the rest pose, scale multiplies it.</summary>
public sealed record Track(string[] Parts, TrackKind Kind, TrackEase Ease, float[] Times, Vector3[] Values)
{
    public Vector3 At(float time)
    {
        if (time <= Times[0])
            return Values[0];

        var next = 1;
        while (next < Times.Length && Times[next] <= time)
            next++;
        if (next == Times.Length)
            return Values[^1];

        var share = (time - Times[next - 1]) / (Times[next] - Times[next - 1]);
        share = Ease switch
        {
            TrackEase.Soft => share * share * (3 - 2 * share),
            TrackEase.Line => share,
            _ => 0,
        };
        return Vector3.Lerp(Values[next - 1], Values[next], share);
    }
}

/// <summary>
/// A movement of a model by name. Its length is only the picture's: rules take theirs from the action.
/// </summary>
public sealed record Clip(string Name, float Length, bool Loops, IReadOnlyList<Track> Tracks)
{
    /// <summary>Turns any time into one inside the clip.</summary>
    public float Wrap(double time) =>
        Loops ? (float)(time - Math.Floor(time / Length) * Length) : (float)Math.Clamp(time, 0, Length);
}
