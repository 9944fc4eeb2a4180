/*
 * Checks the resource counters and the things that fly to them: shortened numbers, a count that
 * waits for its icons, counters that show up just for a reward, and flights of scene objects.
 * xUnit builds a new instance for each test, so each has a started game of its own. The tests give
 * items or send an event, tick the game, and then read text and position from the counters' nodes.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Counters;

namespace Varrowmede.Game.Tests.Ui;

public sealed class CounterTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();

    private static UserData Player => UserData.Current;

    private static List<KResBar> Bars => KUIManager.Instance.PromptLayer!.resBar.Node.FindAll<KResBar>();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The round numbers do not yet change unit: 100,000 is still written out and 100,000,000 still
    /// counted in thousands.
    /// </summary>
    [Theory]
    [InlineData(-5, "-5")]
    [InlineData(100_000, "100,000")]
    [InlineData(123_456, "123K")]
    [InlineData(100_000_000, "100000K")]
    [InlineData(250_000_000, "250M")]
    public void Large_numbers_are_shortened(long value, string text) => Assert.Equal(text, KResBar.FormatValue(value));

    [Fact]
    public void Counter_waits_for_its_icons_then_runs_to_what_is_there()
    {
        game.Tick(1);
        var gems = Player.GetGem();
        // The gems are added inside the callback, which ties them to a flight from this point; the
        // counter must not show them before the icons arrive.
        Player.WithFlyAnim(new Vector3(540, 900, 0), player => player.AddItem(Currency.GEM, 40, "test"));
        game.Tick(0.5);
        Assert.Equal($"{gems}", TextOf(Currency.GEM));

        // Waits until the count has begun to move. The five gems added in its midst come without a
        // flight and must not get lost: 40 + 5 = 45.
        game.TickUntil(() => TextOf(Currency.GEM) != $"{gems}");
        Player.AddItem(Currency.GEM, 5, "test");
        game.Tick(3);
        Assert.Equal($"{gems + 45}", TextOf(Currency.GEM));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Counters_of_rewards_come_one_below_the_other_and_go_again()
    {
        game.Tick(1);
        // Both currencies arrive in one flight, so their counters are in view together and need
        // different heights.
        Player.WithFlyAnim(new Vector3(540, 900, 0), player =>
        {
            player.AddItem(Currency.IRON, 3, "test");
            player.AddItem(Currency.POINT, 3, "test");
        });
        game.Tick(1);
        var visitors = Bars.Where(bar => bar.ItemId is Currency.IRON or Currency.POINT).ToList();
        Assert.All(visitors, bar => Assert.True(IsSeen(bar)));
        Assert.NotEqual(visitors[0].FlyTarget.Y, visitors[1].FlyTarget.Y);

        game.Tick(3);
        Assert.All(visitors, bar => Assert.False(IsSeen(bar)));
    }

    [Fact]
    public void Coins_find_their_counter_when_the_dialog_that_had_it_closes()
    {
        Player.AddItem(Currency.GEM, 1000, "test");
        new MainShopCoinDialog(KTableManager.GetShop().Entries[1]).Open();
        game.Tick(1);
        OnScreen.Press("btnBuy");
        game.Tick(1);
        // The purchase is over by now, and the coins' counter in the shared bar has to be in view.
        Assert.True(IsSeen(Bars.Find(bar => bar.ItemId == Currency.COIN)!));
    }

    /// <summary>
    /// Both flights ask for 20 things, but the curve limits how many are fetched: 5 or 16.
    /// </summary>
    [Theory]
    [InlineData(FlyCurveType.BezierUp, 5)]
    [InlineData(FlyCurveType.RandomCircle, 16)]
    public void Of_many_things_some_fly_and_all_of_these_come_back(FlyCurveType curve, int expected)
    {
        var (flying, flown, firsts, ends) = (0, 0, 0, 0);
        // The fetcher runs once for each thing that flies and the recycler takes it back. Only
        // things returned within one unit of endPos count as flown, so equal counts prove that
        // they came back and that they reached the target.
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.FlySceneObject.Create(new SceneFlight
        {
            fetcher = () =>
            {
                flying++;
                return new Node("leaf", KUIManager.Instance.Node).Add<Rect>().Node;
            },
            recycler = leaf => flown += Vector3.Distance(leaf.WorldPosition, new Vector3(100, 200, 0)) < 1 ? 1 : 0,
            beginPos = new Vector2(540, 900),
            endPos = new Vector2(100, 200),
            count = 20,
            duration = 0.7f,
            interval = 0.04f,
            curveType = curve,
            onFirstArrive = () => firsts++,
            onAllFinish = () => ends++,
        }));
        // Sixteen starts 0.04 seconds apart and a flight of 0.7 take about 1.3 seconds, so two are
        // enough.
        game.Tick(2);
        Assert.Equal((expected, expected, 1, 1), (flying, flown, firsts, ends));
    }

    /// <summary>
    /// Counters out of use stay in the tree but off the display, so the position of the centre
    /// decides, not whether the node exists.
    /// </summary>
    private static bool IsSeen(KResBar bar) => bar.Node.Rect!.GetCentre() is { X: > 0, Y: var y }
        && y < bar.Host.Display.Size.Y;

    /// <summary>
    /// Reads the number as drawn, which may lag behind what the player owns.
    /// </summary>
    private static string TextOf(int item) =>
        Bars.Find(bar => bar.ItemId == item)!.Node.FindAll<Text>().First(text => text.Node.Name == "txtCount").Value;
}
