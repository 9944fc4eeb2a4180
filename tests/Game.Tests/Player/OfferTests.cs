/*
 * Follows the store's offers through time and purchases, using a small store table loaded over the
 * PlayerFixture world. Look updates the offers and returns the ids on show; Buy reports a purchase
 * to the player. Since offers change when they are updated, a test passes time or buys first and
 * then looks.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Player.Season;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Player;

/// <summary>What is on offer when, in a store with a parcel for beginners, two weapons and a bundle.</summary>
public sealed class OfferTests : IDisposable
{
    private const int Parcel = 1;
    private const int Hammer = 2;
    private const int Fork = 3;
    private const int Bundle = 4;

    private readonly PlayerFixture world = new();

    public OfferTests()
    {
        // The fixture is a field initializer and has already entered its host, so the settings go
        // to that host.
        Host.Current.SetService(new BuildSettings { Open = OpenParts.Gear });
        Load("game_config", "id beginner_pack_popup_level bag_max_num\n1 200101 50");
        Load("iap_store", "id type order buy_limit_num is_active limited_time refresh_interval gem_num\n1 BEGINNER 1 1 0 100 0 5\n2 WEAPON 2 1 1 200 50 5\n3 WEAPON 3 1 1 200 50 5\n4 PAID 4 0 0 300 0 5");
        // Has to run again, because two tables were loaded after the fixture's own call.
        KTableManager.Instance.AfterTablesLoaded();
    }

    private Offers Offers => world.Player.Offers;

    public void Dispose() => world.Dispose();

    [Fact]
    public void One_offer_follows_the_other_with_a_rest_between()
    {
        Assert.Equal([Parcel], Look());
        world.Pass(99);
        Assert.Equal([Parcel], Look());
        world.Pass(1);
        // The parcel lasts 100 seconds: still there at 99, gone at 100.
        Assert.Equal([Hammer, Fork], Look());
        world.Pass(200);
        // The weapons end after 200 seconds and are followed by a rest of 50, their
        // refresh_interval.
        Assert.Empty(Look());
        world.Pass(50);
        Assert.Equal([Bundle], Look());
        world.Pass(300);
        // The bundle has no rest after it, and the unsold weapons return. The parcel doesn't.
        Assert.Equal([Hammer, Fork], Look());
    }

    [Fact]
    public void What_is_bought_goes_and_comes_only_back_if_it_may_be_bought_again()
    {
        Look();
        Buy(Parcel);
        Assert.Equal([Hammer, Fork], Look());
        Buy(Hammer);
        Assert.Equal([Fork], Look());
        Buy(Fork);
        // Once both weapons are bought the bundle follows at once, without the rest.
        Assert.Equal([Bundle], Look());
        Buy(Bundle);
        Assert.Equal([Bundle], Look());
        // Four purchases of 5 gems on top of 100: the repeated report with the same order id
        // grants nothing.
        Assert.Equal(120, world.Player.GetGem());
    }

    private static void Load(string table, string rows) =>
        KTableManager.Instance.LoadOneTable(table, rows.Replace(' ', '\t'));

    private List<int> Look()
    {
        Offers.UpdateOffers();
        return [.. Offers.GetCurrentPackages().Select(offer => offer.Package.Id)];
    }

    /// <summary>Twice, as a store does whose answer was lost.</summary>
    private void Buy(int id)
    {
        for (var i = 0; i < 2; i++)
            world.Player.OnBuy(KTableManager.GetIapStoreByID(id)!, 1, Tracking.IapSlot.UNKNOW, $"order {id}");
    }
}
