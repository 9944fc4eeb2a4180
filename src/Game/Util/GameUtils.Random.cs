using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>Something that is drawn by weight.</summary>
public interface IWithWeight
{
    int Weight { get; }
}

/// <summary>
/// Chance in one place. How many numbers each operation draws is part of its promise, because callers share streams.
/// Without a generator the shared one of the host is used, which nothing that must repeat may draw from.
/// </summary>
public static partial class GameUtils
{
    private const float Certainty = 1e-6f;

    /// <summary>Set it to begin a sequence that can be repeated.</summary>
    public static SeededRandom Rng
    {
        get => Host.Current.Service<SharedRandom>().Random;
        set => Host.Current.Service<SharedRandom>().Random = value;
    }

    /// <summary>A number in (0, 1]: a chance of 0 never beats it, a chance of 1 always does.</summary>
    public static float RangeE0I1()
    {
        var value = (float)Rng.NextDouble();
        return value == 0 ? 1 : value;
    }

    public static float NextFloatRange(SeededRandom random, float minNumber, float maxNumber) =>
        minNumber + ((maxNumber - minNumber) * (float)random.NextDouble());

    public static double NextDouble(SeededRandom random, double minValue, double maxValue) =>
        minValue + ((maxValue - minValue) * random.NextDouble());

    public static T RandomElement<T>(IReadOnlyList<T> list) => list[Rng.Next(list.Count)];

    /// <summary>An index drawn by weight, or -1 when every weight is 0.</summary>
    public static int RandomIndexByWeight(ReadOnlySpan<double> weights, SeededRandom? random = null)
    {
        var target = 0.0;
        foreach (var weight in weights)
            target += weight;

        target *= (random ?? Rng).NextDouble();
        for (var i = 0; i < weights.Length; i++)
        {
            if (target < weights[i])
                return i;
            target -= weights[i];
        }

        // rounding can lead past the end
        return weights.LastIndexOfAnyExcept(0);
    }

    /// <summary>An index drawn by weight; any index when every weight is 0.</summary>
    public static int RandomIndexByWeight(ReadOnlySpan<int> weights, SeededRandom? random = null)
    {
        var sum = 0;
        foreach (var weight in weights)
            sum += weight;

        return sum == 0 ? (random ?? Rng).Next(weights.Length) : Walk(weights, (random ?? Rng).Next(sum));
    }

    /// <summary>An item drawn by weight, or null when every weight is 0.</summary>
    public static T? RandomByWeight<T>(IReadOnlyList<T> items, SeededRandom? random = null)
        where T : class, IWithWeight
    {
        int[] weights = [.. items.Select(item => item.Weight)];
        var index = Walk(weights, (random ?? Rng).Next(weights.Sum()));
        return index < 0 ? null : items[index];
    }

    /// <summary>Draws n indices, each at most once as long as weights are left.</summary>
    public static List<int> RandomIndexsByWeight(
        ReadOnlySpan<int> weights, int n, SeededRandom? random = null, List<int>? result = null)
    {
        result ??= [];
        Span<int> left = stackalloc int[weights.Length];
        weights.CopyTo(left);
        for (var i = 0; i < n; i++)
        {
            var index = RandomIndexByWeight(left, random);
            result.Add(index);
            left[index] = 0;
        }

        return result;
    }

    /// <summary>True with the given chance; certain answers draw nothing.</summary>
    public static bool Posibility(float chance, SeededRandom? random = null)
    {
        if (Math.Abs(chance) <= Certainty)
            return false;

        return Math.Abs(chance - 1) <= Certainty || (float)(random ?? Rng).NextDouble() < chance;
    }

    /// <summary>Splits an amount as evenly as it goes; null without a box.</summary>
    public static int[]? SplitToBox(int amount, int box, bool shuffle)
    {
        if (box < 1)
            return null;

        var boxes = new int[box];
        Array.Fill(boxes, Math.Max(amount / box, 0));
        var rest = amount - (box * (amount / box));
        if (rest <= 0)
            return boxes;

        for (var i = 0; i < rest; i++)
            boxes[i]++;
        if (shuffle)
            Shuffle(boxes);
        return boxes;
    }

    /// <summary>Puts the whole amount into one box; null without a box.</summary>
    public static int[]? SplitToOneBox(int amount, int box)
    {
        if (box < 1)
            return null;

        var boxes = new int[box];
        boxes[Rng.Next(box)] = amount;
        return boxes;
    }

    public static void Shuffle<T>(IList<T> list, SeededRandom? random = null)
    {
        for (var left = list.Count; left > 1; left--)
        {
            var other = (random ?? Rng).Next(left);
            (list[other], list[left - 1]) = (list[left - 1], list[other]);
        }
    }

    private static int Walk(ReadOnlySpan<int> weights, int target)
    {
        for (var i = 0; i < weights.Length; i++)
        {
            if (target < weights[i])
                return i;
            target -= weights[i];
        }

        return -1;
    }

    private sealed class SharedRandom
    {
        public SeededRandom Random { get; set; } = new(Host.Current.Options.Seed);
    }
}
