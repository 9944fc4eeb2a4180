namespace Varrowmede.Battle.Effect;

/// <summary>Counts hits that follow each other quickly. A row of them rises in pitch.</summary>
public sealed class HitRow
{
    private const float LongestPause = 0.9f;
    private const int Highest = 7;

    private float last = float.MinValue;
    private int hits;

    /// <summary>Counts a hit, and answers how many semitones it sounds higher than the first of its row.</summary>
    public int Count(float time)
    {
        hits = time - last < LongestPause ? Math.Min(hits + 1, Highest) : 0;
        last = time;
        return hits;
    }
}
