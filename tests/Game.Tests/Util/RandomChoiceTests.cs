/*
 * Checks weighted picks, chance rolls and even splitting with a generator of fixed seed. xUnit
 * makes a new instance for each test, so each starts at the same point of the sequence. The
 * outcomes therefore repeat from run to run.
 */
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Util;

public sealed class RandomChoiceTests
{
    private readonly SeededRandom random = new(7);

    [Fact]
    public void Weights_decide_and_zero_weights_never_win()
    {
        var counts = new int[3];
        for (var i = 0; i < 10000; i++)
            counts[GameUtils.RandomIndexByWeight([1, 0, 3], random)]++;

        Assert.Equal(0, counts[1]);
        // A quarter of 10000 draws is 2500, with 200 either way allowed.
        Assert.InRange(counts[0], 2300, 2700);
        // When all weights are zero, fractional ones give -1 and whole ones some valid index.
        Assert.Equal(-1, GameUtils.RandomIndexByWeight([0.0, 0.0], random));
        Assert.InRange(GameUtils.RandomIndexByWeight([0, 0], random), 0, 1);
    }

    [Fact]
    public void Several_picks_are_distinct_while_weights_last()
    {
        var picks = GameUtils.RandomIndexsByWeight([1, 1, 0], 3, random);
        Assert.Equal([0, 1], picks.Take(2).Order());
        Assert.Equal(3, picks.Count);
    }

    [Fact]
    public void Certain_answers_draw_nothing()
    {
        var untouched = new SeededRandom(7);
        Assert.False(GameUtils.Posibility(0.0000005f, random));
        Assert.True(GameUtils.Posibility(0.9999995f, random));
        // Equal next numbers show that neither call took one from random.
        Assert.Equal(untouched.Next(), random.Next());
    }

    /// <summary>
    /// 10 = 3 * 3 + 1, and the remainder goes to the first box.
    /// </summary>
    [Theory]
    [InlineData(10, 3, new[] { 4, 3, 3 })]
    [InlineData(2, 3, new[] { 1, 1, 0 })]
    [InlineData(-4, 2, new[] { 0, 0 })]
    [InlineData(5, 0, null)]
    public void Amounts_split_evenly(int amount, int box, int[]? expected) =>
        Assert.Equal(expected, GameUtils.SplitToBox(amount, box, shuffle: false));
}
