/*
 * Has a bot play a whole run for two fixed seeds, and demands a plausible length, some rewards and
 * no logged error.
 */
using Varrowmede.Engine;
using Varrowmede.Tools;

namespace Varrowmede.Game.Tests.Battle.Scene;

public sealed class RunBotTests
{
    [Theory]
    [InlineData(5)]
    [InlineData(6)]
    public void A_player_walks_a_run_from_the_home_screen_and_back(int seed)
    {
        using var game = GameFixture.Start(new HostOptions { Seed = seed });
        var report = new RunBot().Play();

        Assert.InRange(report.Minutes, 0.5f, 30);
        Assert.NotEmpty(report.Rewards);
        Assert.Empty(game.Errors);
    }
}
