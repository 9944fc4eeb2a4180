using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>
/// One seed turned into a stream of chance for each purpose, so that the draws of one purpose never shift those of
/// another.
/// </summary>
public sealed class FixedKeyRandom(int seed)
{
    private readonly Dictionary<int, SeededRandom> streams = [];
    private int seed = seed;

    /// <summary>Streams that need not repeat.</summary>
    public FixedKeyRandom()
        : this(unchecked((int)Host.Current.Time.UtcNow.Ticks)) { }

    /// <summary>A new value starts every stream again; the same value leaves them where they are.</summary>
    public int Seed
    {
        get => seed;
        set
        {
            if (seed == value)
                return;

            seed = value;
            streams.Clear();
        }
    }

    public SeededRandom GetRandom(int key)
    {
        if (streams.TryGetValue(key, out var stream))
            return stream;

        stream = new SeededRandom(unchecked(key + seed));
        for (var skip = key % 10; skip > 0; skip--)
            stream.Next();
        return streams[key] = stream;
    }
}
