namespace Varrowmede.Util;

/// <summary>
/// Chance that repeats: one seed gives one sequence, on every machine and in every version. It is Knuth's subtractive
/// generator and gives the numbers of .NET's seeded <see cref="Random"/>, whose algorithm nothing promises.
/// </summary>
public sealed class SeededRandom
{
    private const int Seed0 = 161803398;

    private readonly int[] state = new int[56];
    private int first;
    private int second = 21;

    public SeededRandom(int seed)
    {
        var value = Seed0 - (seed == int.MinValue ? int.MaxValue : Math.Abs(seed));
        state[55] = value;
        var next = 1;
        for (var i = 1; i < 55; i++)
        {
            var place = 21 * i % 55;
            state[place] = next;
            next = Wrap(value - next);
            value = state[place];
        }

        for (var round = 0; round < 4; round++)
        {
            for (var i = 1; i < 56; i++)
                state[i] = Wrap(state[i] - state[1 + ((i + 30) % 55)]);
        }
    }

    /// <summary>A whole number from 0 up to, but not including, the largest one.</summary>
    public int Next()
    {
        first = first == 55 ? 1 : first + 1;
        second = second == 55 ? 1 : second + 1;
        var value = state[first] - state[second];
        if (value == int.MaxValue)
            value--;

        return state[first] = Wrap(value);
    }

    /// <summary>A whole number in [0, bound); 0 for a bound of 0.</summary>
    public int Next(int bound)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(bound);
        return (int)(NextDouble() * bound);
    }

    /// <summary>A whole number in [from, to); from itself when both are equal.</summary>
    public int Next(int from, int to)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(from, to);
        return from + (int)(NextDouble() * ((long)to - from));
    }

    /// <summary>A number in [0, 1).</summary>
    public double NextDouble() => Next() * (1.0 / int.MaxValue);

    private static int Wrap(int value) => value < 0 ? value + int.MaxValue : value;
}
