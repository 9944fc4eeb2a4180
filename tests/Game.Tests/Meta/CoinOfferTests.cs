/*
 * Checks which price a coin offer in the shop shows as films run out, are used up and come back.
 * The test writes its own config and shop rows, answers the question for a film itself, and reads
 * the price from which of the two roots is active.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Player;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Game.Tests.Meta;

public sealed class CoinOfferTests : IDisposable
{
    private readonly PlayerFixture world = new();
    private bool isFilmReady = true;

    public void Dispose() => world.Dispose();

    [Fact]
    public void Coins_cost_a_film_as_long_as_there_is_one_and_gems_otherwise()
    {
        KTableManager.Instance.LoadOneTable("game_config", "id\tbar_ad_num\treset_time\n1\t2\t5");
        KTableManager.Instance.LoadOneTable("shop", "id\ttype\tparam\tcost_gem_num\n1\tRV_COIN\t1\t10");
        // Answers with the field at the moment of asking, so flipping isFilmReady is enough to
        // change the outcome.
        KGameEventComponent.Create(new Node("films")).Listen<GameEvents.IsRvAvailable>(
            question => question.callback(isFilmReady, ""));
        KGlobalValues.LoginState = LoginState.LOGIN_SUCCESS;
        var offer = Layouts.Build<ShopItemCoin>("layouts/shop/coin");
        offer.UpdateIcon(KTableManager.GetShopByID(1)!, world.Player);
        Assert.Equal("film", Price());

        isFilmReady = false;
        Assert.Equal("gems", Price());

        isFilmReady = true;
        // With bar_ad_num at 2, the first counted film still leaves one, and the second turns the
        // price to gems.
        world.Player.RvCountPlus(RvSlot.COIN);
        Assert.Equal("film", Price());
        world.Player.RvCountPlus(RvSlot.COIN);
        Assert.Equal("gems", Price());

        world.Pass(24 * 3600);
        Assert.Equal("film", Price());

        string Price()
        {
            // Runs 1.1 simulated seconds first, so that the offer has time to notice the change.
            for (var i = 0; i < 1.1 / Clock.Step; i++)
                Host.Current.Tick();
            return (offer.rvRoot.ActiveSelf, offer.gemRoot.ActiveSelf) switch
            {
                (true, false) => "film",
                (false, true) => "gems",
                _ => "both or none",
            };
        }
    }
}
