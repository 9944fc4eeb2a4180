namespace Varrowmede.Engine.Sound;

/// <summary>Adds up all voices. The device asks for samples on a thread of its own.</summary>
internal sealed class SoundMixer
{
    private const int MostEffects = 24;
    private const float ShortFade = 0.03f;
    private const float MusicFade = 1;

    /// <summary>Effects leave room for the music.</summary>
    private const float EffectsVolume = 0.8f;

    /// <summary>What is left of the music under a solo: 4 dB less.</summary>
    private const float UnderSolo = 0.63f;
    private const float SoloFade = 0.25f;

    /// <summary>The same sound begins at most once in this time: twenty hits in a tick are one loud enough hit.</summary>
    private const int ShortestPause = SoundClip.Rate * 3 / 100;

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];
    private readonly float[] volumes = [1, 1];
    private (Dictionary<string, Task<SoundClip>> Pieces, bool OnBar)? nextMusic;
    private (float Left, float Right) dulled;
    private float stepBack = 1;
    private long time;

    public float Muffle { get; set; }

    public void SetVolume(SoundBus bus, float volume) => volumes[(int)bus] = Math.Clamp(volume, 0, 1);

    /// <summary>Starts an effect, at the cost of the oldest where there are too many.</summary>
    public void Start(Voice voice, int limit)
    {
        lock (gate)
        {
            var same = voices.Where(other => other.Name == voice.Name && !other.IsEnding).ToList();
            if (same.Exists(other => other.Origin == null || time - other.Origin < ShortestPause))
                return;

            if (same.Count >= limit)
                same[0].FadeOut(ShortFade);
            var effects = voices.Where(other => other.Bus == SoundBus.Effects && !other.IsEnding).ToList();
            if (effects.Count >= MostEffects)
                effects[0].FadeOut(ShortFade);
            voices.Add(voice);
        }
    }

    public void End(Func<Voice, bool> match)
    {
        lock (gate)
        {
            foreach (var voice in voices.Where(match))
                voice.FadeOut(ShortFade);
        }
    }

    /// <summary>Holds the effects that play now, or lets them go on.</summary>
    public void Hold(bool hold)
    {
        lock (gate)
        {
            foreach (var voice in voices)
                voice.IsHeld = hold && voice.Bus == SoundBus.Effects;
        }
    }

    /// <summary>Lets these pieces of music sound and no others. What plays goes on until all of them are rendered.</summary>
    /// <param name="onBar">Change at the next bar; otherwise cross-fade at once.</param>
    public void ChangeMusic(Dictionary<string, Task<SoundClip>> pieces, bool onBar)
    {
        lock (gate)
            nextMusic = (pieces, onBar);
    }

    /// <summary>Writes the next frames, left and right by turns.</summary>
    public void Fill(Span<float> output)
    {
        lock (gate)
        {
            output.Clear();
            TryChangeMusic();
            StepBack((float)output.Length / 2 / SoundClip.Rate);
            Mix(SoundBus.Music, output, volumes[(int)SoundBus.Music] * stepBack);
            if (Muffle > 0)
                Dull(output);
            Mix(SoundBus.Effects, output, volumes[(int)SoundBus.Effects] * EffectsVolume);
            time += output.Length / 2;
        }

        foreach (ref var sample in output)
            sample = Limit(sample);
    }

    /// <summary>Bends what is too loud, so that it never cracks.</summary>
    private static float Limit(float sample)
    {
        const float knee = 0.7f;
        var over = MathF.Abs(sample) - knee;
        return over <= 0 ? sample : MathF.CopySign(knee + (1 - knee) * MathF.Tanh(over / (1 - knee)), sample);
    }

    private void TryChangeMusic()
    {
        if (nextMusic is not var (pieces, onBar))
            return;

        var playing = voices.Where(voice => voice.Bus == SoundBus.Music && !voice.IsEnding).ToList();
        if (playing.Count > 0 && !pieces.Values.All(clip => clip.IsCompleted))
            return;

        nextMusic = null;
        var leader = onBar ? playing.Find(voice => voice.Origin != null) : null;
        var wait = leader == null ? 0 : leader.Clip!.Bar - (int)((time - leader.Origin!.Value) % leader.Clip.Bar);
        foreach (var voice in playing.Where(voice => !pieces.ContainsKey(voice.Name)))
            voice.FadeOut(leader == null ? MusicFade : MusicFade / 3, wait);

        foreach (var (name, clip) in pieces.Where(piece => !playing.Exists(voice => voice.Name == piece.Key)))
        {
            var voice = new Voice(name, SoundBus.Music, clip) { Loops = true, Partner = leader };
            voice.FadeIn(leader == null ? MusicFade / 2 : ShortFade, wait);
            voices.Add(voice);
        }
    }

    private void StepBack(float seconds)
    {
        var target = voices.Exists(voice => voice is { IsSolo: true, IsEnding: false }) ? UnderSolo : 1;
        var most = seconds * (1 - UnderSolo) / SoloFade;
        stepBack += Math.Clamp(target - stepBack, -most, most);
    }

    private void Mix(SoundBus bus, Span<float> output, float volume)
    {
        for (var i = 0; i < voices.Count; i++)
        {
            var voice = voices[i];
            if (voice.Bus != bus || voice.IsHeld)
                continue;

            if (voice is { Loops: true, IsEnding: false, On.IsAlive: false })
                voice.FadeOut(ShortFade);
            if (!voice.Mix(output, volume, time))
                voices.RemoveAt(i--);
        }
    }

    private void Dull(Span<float> output)
    {
        var cutoff = 12_000 * MathF.Pow(0.03f, Math.Clamp(Muffle, 0, 1));
        var share = 1 - MathF.Exp(-MathF.Tau * cutoff / SoundClip.Rate);
        for (var i = 0; i < output.Length; i += 2)
        {
            output[i] = dulled.Left += share * (output[i] - dulled.Left);
            output[i + 1] = dulled.Right += share * (output[i + 1] - dulled.Right);
        }
    }
}
