/*
 * Holds SeededRandom to the sequence of .NET's Random with the same seed, and FixedKeyRandom to a
 * separate stream for each key. Calls of different kinds are mixed, since each must also leave the
 * generator in the same state. One differing draw would shift all later ones.
 */
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Util;

public sealed class SeededRandomTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(-77)]
    [InlineData(161803398)]
    [InlineData(int.MaxValue)]
    [InlineData(int.MinValue)]
    public void Gives_the_numbers_of_the_platforms_seeded_generator(int seed)
    {
        var ours = new SeededRandom(seed);
        var theirs = new Random(seed);
        for (var i = 0; i < 200; i++)
        {
            Assert.Equal(theirs.Next(), ours.Next());
            Assert.Equal(theirs.NextDouble(), ours.NextDouble());
            Assert.Equal(theirs.Next(-5, 1000), ours.Next(-5, 1000));
            Assert.Equal(theirs.Next(7), ours.Next(7));
        }
    }

    [Fact]
    public void Streams_of_one_seed_do_not_disturb_each_other()
    {
        var one = new FixedKeyRandom(42);
        var other = new FixedKeyRandom(42);
        one.GetRandom(2).Next();
        var expected = one.GetRandom(3).Next();
        Assert.Equal(expected, other.GetRandom(3).Next());

        other.Seed = 42;
        // Setting the seed it already has restarts nothing, so the stream's second number comes; a
        // real change, to 43 and back, starts afresh.
        Assert.NotEqual(expected, other.GetRandom(3).Next());
        other.Seed = 43;
        other.Seed = 42;
        Assert.Equal(expected, other.GetRandom(3).Next());

        // the stream of key k starts k draws later than a plain generator
        var plain = new SeededRandom(45);
        // Key 3 under seed 42 draws from seed 42 + 3 = 45.
        for (var i = 0; i < 3; i++)
            plain.Next();
        Assert.Equal(plain.Next(), expected);
    }
}
