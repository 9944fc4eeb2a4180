namespace Varrowmede.Engine.Sound;

/// <summary>The echo of a small wooden room: four loops of different length, then two that blur them.</summary>
/// <param name="offset">Lengthens the loops, so that left and right differ.</param>
internal sealed class Room(int offset)
{
    private static readonly int[] LoopLengths = [1116, 1188, 1277, 1356];
    private static readonly int[] BlurLengths = [556, 225];

    private readonly float[][] loops = [.. LoopLengths.Select(length => new float[length + offset])];
    private readonly float[][] blurs = [.. BlurLengths.Select(length => new float[length + offset])];
    private readonly float[] dull = new float[LoopLengths.Length];
    private int time;

    /// <summary>Adds the echo to samples. In a loop it begins with the echo of the end.</summary>
    public void Run(float[] samples, float share, int? loopStart)
    {
        if (loopStart != null)
        {
            foreach (var sample in samples.AsSpan(Math.Max(0, samples.Length - SoundClip.Rate)))
                Echo(sample);
        }

        for (var i = 0; i < samples.Length; i++)
            samples[i] += share * Echo(samples[i]);
    }

    private float Echo(float sample)
    {
        var sum = 0f;
        for (var i = 0; i < loops.Length; i++)
        {
            ref var cell = ref loops[i][time % loops[i].Length];
            sum += cell;
            dull[i] = cell * 0.7f + dull[i] * 0.3f;
            cell = sample + dull[i] * 0.72f;
        }

        foreach (var blur in blurs)
        {
            ref var cell = ref blur[time % blur.Length];
            var delayed = cell;
            cell = sum + delayed * 0.5f;
            sum = delayed - sum * 0.5f;
        }

        time++;
        return sum * 0.25f;
    }
}
