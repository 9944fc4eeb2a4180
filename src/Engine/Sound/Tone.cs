using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Sound;

public enum Wave
{
    Sine,
    Triangle,
    Square,
    Saw,
    Noise,

    /// <summary>A plucked string.</summary>
    String,
}

public enum FilterKind
{
    Low,
    High,
    Band,
}

/// <summary>One tone of a recipe. Curves run in seconds from its start.</summary>
public sealed record Tone
{
    public Wave Wave { get; init; }

    /// <summary>A note such as <c>F#4</c>, or a number of hertz.</summary>
    public string Pitch { get; init; } = "A4";

    /// <summary>Seconds after the sound's start.</summary>
    public float At { get; init; }

    public float Length { get; init; } = 0.2f;

    public float Volume { get; init; } = 0.5f;

    /// <summary>From -1, left, to 1, right.</summary>
    public float Pan { get; init; }

    /// <summary>Seconds until it is at its loudest.</summary>
    public float Attack { get; init; } = 0.002f;

    /// <summary>Seconds until a third is left; 0 holds on.</summary>
    public float Decay { get; init; }

    /// <summary>Seconds to fall silent after its length.</summary>
    public float Release { get; init; } = 0.02f;

    /// <summary>Loudness over time, besides attack, decay and release.</summary>
    public Curve? Shape { get; init; }

    /// <summary>Semitones above the pitch.</summary>
    public Curve? Bend { get; init; }

    /// <summary>Semitones of a slow wavering.</summary>
    public float Vibrato { get; init; }

    /// <summary>Further sines as multiples of the pitch, each softer and shorter than the one before: wood, tin, bells.</summary>
    public float[] Partials { get; init; } = [];

    /// <summary>Share of noise blown into the tone.</summary>
    public float Breath { get; init; }

    public FilterKind Filter { get; init; }

    /// <summary>Hertz at which the filter sets in; none without it.</summary>
    public Curve? Cutoff { get; init; }

    /// <summary>How much the filter stresses its cutoff, from 0 to 1.</summary>
    public float Resonance { get; init; }

    /// <summary>How often it sounds.</summary>
    public int Times { get; init; } = 1;

    /// <summary>Seconds between two of them.</summary>
    public float Every { get; init; } = 0.1f;

    /// <summary>Factor by which each pause is longer than the one before.</summary>
    public float Slowing { get; init; } = 1;

    /// <summary>Semitones by which each is higher than the one before.</summary>
    public float Climb { get; init; }
}
