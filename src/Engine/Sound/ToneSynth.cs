/*
 * Builds a tone in a single buffer that each stage changes in place. Render has it filled by Pluck
 * for a string or by Sing for the other waves, then filtered if there is a cutoff, and last shaped
 * in loudness by Fade. Random numbers come from fixed seeds, so equal input gives equal samples.
 */
using System.Globalization;

namespace Varrowmede.Engine.Sound;

/// <summary>Turns one tone into samples. The same tone always gives the same ones.</summary>
internal static class ToneSynth
{
    private const int Rate = SoundClip.Rate;

    /// <summary>Samples that share one look at the curves.</summary>
    private const int Block = 32;

    /// <summary>
    /// The length is passed apart from the tone because a note of music sets its own; the release
    /// is added to it.
    /// </summary>
    public static float[] Render(Tone tone, float hertz, float length)
    {
        var samples = new float[(int)((length + tone.Release) * Rate) + 1];
        if (tone.Wave == Wave.String)
            Pluck(samples, hertz);
        else
            Sing(samples, tone, hertz);

        if (tone.Cutoff != null)
            new ToneFilter(tone).Run(samples);
        // Comes after the filter, so that the filter's ringing is faded to silence too.
        Fade(samples, tone, length);
        return samples;
    }

    /// <summary>Hertz of a pitch: a number, or a note such as <c>F#4</c>.</summary>
    public static float HertzOf(string pitch)
    {
        if (float.TryParse(pitch, NumberStyles.Float, CultureInfo.InvariantCulture, out var hertz))
            return hertz;

        // The place in this text is the number of semitones above C: F is at 5, A at 9.
        var step = pitch.Length < 2 ? -1 : "C D EF G A B".IndexOf(pitch[0], StringComparison.Ordinal);
        var shift = pitch.Length > 2 ? pitch[1] switch { '#' => 1, 'b' => -1, _ => 99 } : 0;
        if (step < 0 || shift == 99 || !char.IsAsciiDigit(pitch[^1]))
            throw new FormatException($"'{pitch}' is no note.");

        // A4 gives 0 and so 440 hertz; F#4 gives 5 + 1 - 9 = -3, about 370 hertz.
        return Semitones(440, step + shift - 9 + 12 * (pitch[^1] - '4'));
    }

    public static float Semitones(float hertz, float count) => hertz * MathF.Pow(2, count / 12);

    private static void Sing(Span<float> samples, Tone tone, float hertz)
    {
        // Noise takes its seed from the whole hertz, so its pitch picks another run of noise
        // rather than a higher one.
        var random = new Random(tone.Wave == Wave.Noise ? (int)hertz : 1);
        // The first phase is the main wave's, the rest belong to the partials. Phases add up step
        // by step, so a bend changes the speed without a jump in the wave.
        Span<double> phases = stackalloc double[tone.Partials.Length + 1];
        for (var i = 0; i < samples.Length; i++)
        {
            var time = (float)i / Rate;
            var step = hertz / Rate;
            if (tone.Bend != null || tone.Vibrato != 0)
                step = Semitones(step, BendAt(tone, i - i % Block));

            var value = WaveAt(tone.Wave, (float)phases[0], step, random);
            phases[0] = (phases[0] + step) % 1;
            for (var p = 1; p < phases.Length; p++)
            {
                // Fade applies the tone's decay again to the sum, so partial p dies away p + 1
                // times as fast as the main wave.
                var softer = tone.Decay > 0 ? MathF.Exp(-time * p / tone.Decay) : 1;
                value += MathF.Sin((float)phases[p] * MathF.Tau) * softer / (p + 1);
                phases[p] = (phases[p] + step * tone.Partials[p - 1]) % 1;
            }

            // Blends rather than adds: at a breath of 1 only noise is left.
            samples[i] = value + tone.Breath * (random.NextSingle() * 2 - 1 - value);
        }
    }

    private static float BendAt(Tone tone, int sample)
    {
        var time = (float)sample / Rate;
        // The wavering starts after 0.1 seconds and is full at 0.35.
        var wavering = tone.Vibrato * Math.Clamp(time * 4 - 0.4f, 0, 1) * MathF.Sin(time * 5.5f * MathF.Tau);
        return wavering + (tone.Bend?.Evaluate(time) ?? 0);
    }

    private static float WaveAt(Wave wave, float phase, float step, Random random) => wave switch
    {
        Wave.Triangle => 1 - 4 * MathF.Abs(phase - 0.5f),
        Wave.Square => (phase < 0.5f ? 1 : -1) + Rounding(phase, step) - Rounding((phase + 0.5f) % 1, step),
        Wave.Saw => 2 * phase - 1 - Rounding(phase, step),
        Wave.Noise => random.NextSingle() * 2 - 1,
        _ => MathF.Sin(phase * MathF.Tau),
    };

    /// <summary>Takes the edge off a jump, which would ring at wrong pitches.</summary>
    private static float Rounding(float phase, float step)
    {
        // Together with the branch below this bends the wave within one step of the jump. A saw at
        // phase 0 gets -1 - (-1) = 0, halfway between its two ends.
        if (phase < step)
            return 2 * phase / step - phase * phase / (step * step) - 1;

        var left = (phase - 1) / step;
        return left > -1 ? left * left + 2 * left + 1 : 0;
    }

    /// <summary>Noise that runs round a loop as long as one wave and loses its edge on the way.</summary>
    private static void Pluck(Span<float> samples, float hertz)
    {
        // Averaging neighbours below delays by another half sample, which is taken off here to
        // keep the pitch true.
        var length = Rate / hertz - 0.5f;
        var whole = (int)length;
        var part = length - whole;
        var random = new Random(7);
        // Two more than the whole delay, as the loop below reaches back whole + 2 samples.
        var burst = samples[..Math.Min(samples.Length, whole + 2)];
        foreach (ref var sample in burst)
            sample = random.NextSingle() * 2 - 1;

        // a string swings about its place
        var middle = Sum(burst) / burst.Length;
        foreach (ref var sample in burst)
            sample -= middle;

        for (var i = burst.Length; i < samples.Length; i++)
        {
            var back = i - whole;
            // The weights sum to 0.996, so the string loses a little on each round, and part
            // shifts the delay between whole samples.
            samples[i] = 0.498f * ((1 - part) * samples[back] + samples[back - 1] + part * samples[back - 2]);
        }
    }

    private static float Sum(ReadOnlySpan<float> samples)
    {
        var sum = 0f;
        foreach (var sample in samples)
            sum += sample;
        return sum;
    }

    private static void Fade(Span<float> samples, Tone tone, float length)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var time = (float)i / Rate;
            // The lower bound keeps an attack of 0 from dividing 0 by 0 at the first sample.
            var loudness = tone.Volume * Math.Min(1, time / Math.Max(tone.Attack, 1e-4f));
            if (tone.Decay > 0)
                loudness *= MathF.Exp(-time / tone.Decay);
            if (tone.Shape != null)
                loudness *= Math.Max(0, tone.Shape.Evaluate(time));
            // With length 0.2 and release 0.02, half is left at 0.21 seconds.
            if (time > length)
                loudness *= Math.Max(0, 1 - (time - length) / tone.Release);
            samples[i] *= loudness;
        }
    }
}
