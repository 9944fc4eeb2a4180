namespace Varrowmede.Engine.Sound;

/// <summary>Where tones are mixed. In a loop, what sounds beyond the end is heard where the loop begins again.</summary>
internal sealed class StereoBuffer(int length, int? loopStart)
{
    private readonly float[] left = new float[length];
    private readonly float[] right = new float[length];

    public void Add(ReadOnlySpan<float> samples, float at, float pan, float volume)
    {
        var (toLeft, toRight) = (volume * Math.Min(1, 1 - pan), volume * Math.Min(1, 1 + pan));
        var place = (int)(at * SoundClip.Rate);
        foreach (var sample in samples)
        {
            if (place >= length)
            {
                if (loopStart == null)
                    return;
                place = loopStart.Value;
            }

            left[place] += sample * toLeft;
            right[place] += sample * toRight;
            place++;
        }
    }

    public SoundClip ToClip(float volume, float room)
    {
        if (room > 0)
        {
            new Room(offset: 0).Run(left, room, loopStart);
            new Room(offset: 23).Run(right, room, loopStart);
        }

        // a recipe that is too loud is turned down as a whole, which is better than cut off
        volume = Math.Min(volume, 1 / Math.Max(0.001f, Math.Max(PeakOf(left), PeakOf(right))));
        var samples = new short[length * 2];
        for (var i = 0; i < length; i++)
        {
            samples[2 * i] = ToShort(left[i] * volume);
            samples[2 * i + 1] = ToShort(right[i] * volume);
        }

        return new SoundClip(samples, loopStart ?? 0);
    }

    private static short ToShort(float value) => (short)(value * short.MaxValue);

    private static float PeakOf(float[] samples) => Math.Max(samples.Max(), -samples.Min());
}
