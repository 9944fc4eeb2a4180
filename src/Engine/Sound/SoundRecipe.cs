namespace Varrowmede.Engine.Sound;

/// <summary>
/// A file of <c>assets/sounds</c>. It is one of four: a sound made of tones, a piece of music made of tracks, a choice of
/// pieces by state, or another name for a sound.
/// </summary>
public sealed record SoundRecipe
{
    public float Volume { get; init; } = 1;

    /// <summary>How far the pitch differs each time, as a share.</summary>
    public float Vary { get; init; } = 0.04f;

    /// <summary>Share of a small room's echo.</summary>
    public float Room { get; init; }

    /// <summary>Repeats until it is stopped.</summary>
    public bool Loop { get; init; }

    /// <summary>How many of these may sound at once; a further one ends the oldest.</summary>
    public int Limit { get; init; } = 4;

    /// <summary>The music steps back as long as it sounds.</summary>
    public bool Solo { get; init; }

    public Tone[] Tones { get; init; } = [];

    /// <summary>Beats a minute.</summary>
    public float Tempo { get; init; } = 96;

    /// <summary>Steps of a track's notes in each beat.</summary>
    public int Steps { get; init; } = 2;

    /// <summary>How much later every second step comes, as a share of a step.</summary>
    public float Swing { get; init; }

    /// <summary>Where the music goes on after its end, in bars.</summary>
    public int LoopFrom { get; init; }

    public Track[] Tracks { get; init; } = [];

    /// <summary>The pieces that sound together in each state; the first state is the one to begin with.</summary>
    public Dictionary<string, string[]> States { get; init; } = [];

    /// <summary>Sounds like the recipe of this name.</summary>
    public string? Like { get; init; }
}

/// <summary>One instrument of a piece and what it plays.</summary>
/// <param name="Bars">
/// Notes bar by bar, one word a step: <c>D3</c>, a chord <c>D3+A3</c>, <c>x</c> for the tone as it is, <c>-</c> to hold on,
/// <c>.</c> for silence; with <c>!</c> behind it louder, with <c>?</c> softer. Fewer bars than the longest track repeat.
/// </param>
/// <param name="Bridge">
/// Other bars. A piece that has a bridge plays its bars twice, then the bridge, then its bars again.
/// </param>
public sealed record Track(Tone Tone, string[] Bars, float Volume = 1, string[]? Bridge = null);
