using System.Numerics;
using Varrowmede.Util;

namespace Varrowmede.Data.Loot;

/// <summary>
/// Rolls every weighted row of the game. The number of draws is fixed, so that a battle restored with its seed gives
/// the same loot again.
/// </summary>
public static class DropImpl
{
    /// <summary>Rolls a row. Results are added to the list; a single weighted pick is also returned.</summary>
    public static TResult? Drop<TWeight, T, TResult>(
        IDrop<TWeight, T, TResult> drop, SeededRandom random, List<TResult>? result = null,
        DropAdjuster<TWeight, T>? adjuster = null)
        where TWeight : struct, INumber<TWeight>
    {
        var isSingle = drop is { RandomType: RandomType.WEIGHT, RandomParam: 1 };
        TResult? single = default;
        Drop(drop.Weight, drop.RandomType, drop.RandomParam, random, Pick, drop.ProvideDataForAdjuster, adjuster);
        return single;

        bool Pick(int index)
        {
            if (!drop.ProvideResult(index, out var picked))
                return false;

            result?.Add(picked!);
            if (isSingle)
                single = picked;
            return isSingle;
        }
    }

    /// <summary>Rolls bare weights. Every picked index goes to the picker, whose true ends the roll.</summary>
    public static void Drop<TWeight, T>(
        TWeight[] weight, RandomType type, int pick, SeededRandom random, Func<int, bool> picker,
        Func<int, T>? provideData = null, DropAdjuster<TWeight, T>? adjuster = null)
        where TWeight : struct, INumber<TWeight>
    {
        switch (type)
        {
            case RandomType.WEIGHT:
                PickByWeight();
                break;
            case RandomType.ALL_PICK:
                for (var i = 0; i < weight.Length && !picker(i); i++)
                {
                }

                break;
            default:
                for (var i = 0; i < weight.Length; i++)
                {
                    // one draw for each entry, also for those that can't fall
                    var chance = Adjusted(i, RandomType.PROBABILITY);
                    if (random.NextDouble() < chance && picker(i))
                        break;
                }

                break;
        }

        void PickByWeight()
        {
            Span<double> left = stackalloc double[weight.Length];
            for (var i = 0; i < left.Length; i++)
                left[i] = Adjusted(i, RandomType.WEIGHT);

            for (var n = 0; n < pick; n++)
            {
                var index = GameUtils.RandomIndexByWeight(left, random);
                if (index < 0 || picker(index))
                    return;
                left[index] = 0;
            }
        }

        double Adjusted(int index, RandomType branch)
        {
            var before = weight[index];
            if (adjuster != null && provideData != null && before > TWeight.Zero
                && adjuster(branch, provideData(index), before, out var after))
                return double.CreateChecked(after);

            return double.CreateChecked(before);
        }
    }
}
