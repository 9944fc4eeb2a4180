namespace Varrowmede.Engine.Sound;

/// <summary>One sound that plays, or waits for its turn or its samples.</summary>
internal sealed class Voice(string name, SoundBus bus, Task<SoundClip> clip)
{
    /// <summary>An effect whose samples are not ready after this many frames comes too late to be played.</summary>
    private const int MostDelay = SoundClip.Rate / 5;

    private float fadeStep;
    private int delay;

    public string Name { get; } = name;

    public SoundBus Bus { get; } = bus;

    /// <summary>Null until the samples are rendered.</summary>
    public SoundClip? Clip => clip.IsCompletedSuccessfully ? clip.Result : null;

    public Node? On { get; init; }

    public bool Loops { get; init; }

    /// <summary>The music steps back for it.</summary>
    public bool IsSolo { get; init; }

    public double Speed { get; init; } = 1;

    /// <summary>The piece of music whose bars this one joins.</summary>
    public Voice? Partner { get; init; }

    /// <summary>Time at which the clip's first frame was or would have been played; null while it waits.</summary>
    public long? Origin { get; private set; }

    /// <summary>Frames until a new voice begins, or a running one begins to fade.</summary>
    public int Wait { get; set; }

    public bool IsHeld { get; set; }

    public bool IsEnding => Target == 0;

    public bool IsOver => Loudness == 0 && IsEnding;

    private double Position { get; set; }

    private float Loudness { get; set; } = 1;

    private float Target { get; set; } = 1;

    public void FadeIn(float seconds, int wait = 0)
    {
        Loudness = 0;
        Fade(1, seconds, wait);
    }

    public void FadeOut(float seconds, int wait = 0) => Fade(0, seconds, wait);

    /// <summary>Adds the next frames. Answers false when there are no more.</summary>
    public bool Mix(Span<float> output, float volume, long time)
    {
        var frames = output.Length / 2;
        var waits = Wait > 0;
        Wait = Math.Max(0, Wait - frames);
        if (Origin == null && waits)
            return true;
        if (Origin == null && !Begin(time))
            return !clip.IsFaulted && (Loops || (delay += frames) < MostDelay);

        var (samples, loopStart, _) = Clip!;
        var length = samples.Length / 2;
        for (var i = 0; i < output.Length; i += 2)
        {
            if (Position >= length)
            {
                if (!Loops)
                    return false;
                Position -= length - loopStart;
            }

            var frame = (int)Position;
            var part = (float)(Position - frame);
            var next = Math.Min(frame + 1, length - 1);
            var loudness = Loudness * volume / short.MaxValue;
            output[i] += loudness * (samples[2 * frame] * (1 - part) + samples[2 * next] * part);
            output[i + 1] += loudness * (samples[2 * frame + 1] * (1 - part) + samples[2 * next + 1] * part);
            Position += Speed;
            if (!waits)
                Loudness = Loudness < Target ? Math.Min(Target, Loudness + fadeStep) : Math.Max(Target, Loudness - fadeStep);
        }

        return !IsOver;
    }

    private bool Begin(long time)
    {
        if (Clip is not { } clip)
            return false;

        Origin = Partner is { Origin: { } origin, Clip: { } other } && other.Length == clip.Length ? origin : time;
        Position = (time - Origin.Value) % clip.Length;
        return true;
    }

    private void Fade(float target, float seconds, int wait) =>
        (Target, fadeStep, Wait) = (target, 1 / (seconds * SoundClip.Rate), wait);
}
