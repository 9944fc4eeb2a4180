/*
 * Filters a tone's samples in place, one after the other, with two running values that carry the
 * filter's memory from sample to sample.
 */
namespace Varrowmede.Engine.Sound;

/// <summary>Lets low, high or middle frequencies pass; the cutoff may move while it runs.</summary>
internal sealed class ToneFilter(Tone tone)
{
    private const int Block = 32;

    public void Run(Span<float> samples)
    {
        // Runs from 2 without resonance down to 0.1 at full resonance, so some damping is left.
        var damping = 2 - 1.9f * tone.Resonance;
        var (first, second, slope) = (0f, 0f, 0f);
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % Block == 0)
            {
                var cutoff = Math.Clamp(tone.Cutoff!.Evaluate((float)i / SoundClip.Rate), 20, 18_000);
                // The tangent grows without bound towards half the sample rate, hence the clamp
                // above.
                slope = MathF.Tan(MathF.PI * cutoff / SoundClip.Rate);
            }

            // High comes first, as band and low are built from it.
            var high = (samples[i] - (damping + slope) * first - second) / (1 + slope * (slope + damping));
            var band = slope * high + first;
            var low = slope * band + second;
            first = slope * high + band;
            second = slope * band + low;
            samples[i] = tone.Filter switch
            {
                FilterKind.Low => low,
                FilterKind.High => high,
                _ => band,
            };
        }
    }
}
