/*
 * Checks how items enter and leave a player's possession: bounds of counts, conversion of output
 * minutes, overflow into mail, worn equipment, prices in gems and the events behind the fly
 * animation. The tests work on the UserData of a new PlayerFixture and compare counts, results and
 * mail afterwards. Several of them look at the saved record too, because an item that is gone must
 * also be gone from there. Expected amounts come from the fixture's rates, stack sizes and store
 * size.
 */
using System.Numerics;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Player;

public sealed class ItemTests : IDisposable
{
    private readonly PlayerFixture world = new();

    private UserData Player => world.Player;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(Currency.GEM, 50, -80, 0, true)]
    [InlineData(Currency.GEM, int.MaxValue, 0, 100, true)]
    [InlineData(PlayerFixture.Nail, 5, -5, 0, false)]
    [InlineData(PlayerFixture.Nail, -5, 0, 0, false)]
    [InlineData(Currency.COIN_PER_MINUTE, 30, 0, 0, false)]
    public void Counts_change_within_their_bounds(int id, int gain, int cost, int left, bool isKept)
    {
        // Rows with a cost first empty the count, so the 100 gems of a new player don't blur the
        // result: 0 + 50 - 80 stops at 0.
        if (cost < 0)
            Player.CostItem(id, Player.GetItemCountByItemId(id), "test");
        // A gain that would overflow an int changes nothing, so the gems stay at 100. A negative
        // gain is ignored as well.
        Player.AddItem(id, gain, "test");
        Player.CostItem(id, -cost, "test");
        Assert.Equal(left, Player.GetItemCountByItemId(id));
        // Gems keep their entry at zero, while a material's entry is removed and minutes of output
        // are converted without being stored.
        Assert.Equal(isKept, world.Save().Data.StackableItems.ContainsKey(id));
    }

    [Fact]
    public void Minutes_of_output_become_currency()
    {
        Player.AddItem(Currency.COIN_PER_MINUTE, 30, "test");
        Player.AddItem(Currency.PART_PER_MINUTE, 1, "test");
        // Half an hour at 1000 coins an hour is 500; one minute is 16.67 and gives 17. Both kinds
        // of minutes come out as coins here.
        Assert.Equal(500 + 17, Player.GetCoin());
    }

    [Fact]
    public void Rewards_that_do_not_fit_go_by_mail()
    {
        // three slots of ten nails, 25 held: 5 fit; the iron store takes 1000
        Player.AddItem(PlayerFixture.Nail, 25, "test");
        // Builds new items at each call, so the second round doesn't depend on what the first did
        // to its list.
        List<GameItem> Rewards() =>
            [new(Currency.COIN, 7), new(PlayerFixture.Nail, 20), new(Currency.IRON, 5000), new(PlayerFixture.Nail, 10)];

        Assert.False(Player.PickItemToBagOrMail(Rewards(), "test", fillBagFirst: false, SendMailType.BATTLE));
        // Without filling the bag first, the 30 nails are treated as one lot: they don't fit into
        // the 5 free places, so none is taken. Coins go straight to the player, and iron above
        // 1000 is neither kept nor mailed.
        Assert.Equal((7, 25, 1000), Held());
        Assert.Equal(30, Assert.Single(Assert.Single(Player.GetLocalMail()).Rewards).Count);

        Assert.False(Player.PickItemToBagOrMail(Rewards(), "test", fillBagFirst: true, SendMailType.BATTLE));
        // Now 5 nails top up the bag and the other 25 go into a second mail.
        Assert.Equal((14, 30, 1000), Held());
        Assert.Equal(25, Assert.Single(Player.GetLocalMail()[1].Rewards).Count);

        Player.RemoveMailFromLocalMailById(Player.GetLocalMail()[0].Id);
        Assert.Single(Player.GetLocalMail());

        (int, int, int) Held() =>
            (Player.GetCoin(), Player.GetItemCountByItemId(PlayerFixture.Nail), Player.GetIron());
    }

    [Fact]
    public void Equipment_always_fits_and_leaves_its_slot_when_it_goes()
    {
        var record = world.Save().Data;
        record.NonStackableItems[5] = new GameItemInternal { ItemId = PlayerFixture.Vest, Lv = 3 };
        record.Equipments[2] = 5;
        world.Login(record);
        // The worn vest has its level but takes no place in the bag.
        Assert.Equal((3, 0), (Player.GetItemLevelByBagId(5), Player.GetBagItemCount()));

        var last = Player.AddItem(PlayerFixture.Vest, 4, "test");
        // Four vests go into three slots; the remaining capacity stops at 0 and doesn't become
        // negative.
        Assert.Equal((4, 0), (Player.GetBagItemCount(), Player.BagRemainCapacity()));
        Assert.True(Player.MailRewardsCollectable([new GameItem(PlayerFixture.Vest, 1)]));

        // Bag id 5 names the worn vest, so that one goes and not one of the four new ones, and its
        // slot is cleared with it.
        Player.CostItem(GameItem.NewNonStackable(PlayerFixture.Vest, 3, 5, 0, 0), 1, "test");
        Assert.False(Player.IsWearing(5, out _));
        Assert.NotEqual(0, last);
    }

    [Theory]
    [InlineData(60, Currency.COIN, -1, CostOperation.Result.OK, 2000)]
    [InlineData(60, Currency.COIN, 500, CostOperation.Result.OK, 500)]
    [InlineData(63, Currency.IRON, -1, CostOperation.Result.OK, 126)]
    [InlineData(101, Currency.COIN, 500, CostOperation.Result.COST_NOT_ENOUGH, 0)]
    [InlineData(10, Currency.GEM, 500, CostOperation.Result.EXCEPTION, 100)]
    [InlineData(10, Currency.ENERGY, -1, CostOperation.Result.EXCEPTION, 20)]
    [InlineData(10, PlayerFixture.Nail, 5, CostOperation.Result.EXCEPTION, 0)]
    public void Gems_buy_hours_of_output(int gems, int currency, int amount, CostOperation.Result expected, int held)
    {
        var result = Player.BuyCurrenyWithGem(gems, currency, amount);
        // With amount -1 the gems buy hours of output at 30 gems an hour: 63 gems are 2.1 hours,
        // and 2.1 * 60 iron is 126. A positive amount is granted as given.
        Assert.Equal((expected, held), (result.OperationResult, Player.GetItemCountByItemId(currency)));
        Assert.Equal(expected == CostOperation.Result.OK ? 100 - gems : 100, Player.GetGem());
        Assert.Equal(expected == CostOperation.Result.COST_NOT_ENOUGH ? 1 : 0, result.CostNotEnoughInfo.LackCount);
    }

    [Theory]
    [InlineData(Currency.COIN, 250, 8)]
    [InlineData(Currency.COIN, 100, 3)]
    [InlineData(Currency.IRON, 250, 125)]
    [InlineData(Currency.IRON, 1001, null)]
    [InlineData(Currency.PART, 1, null)]
    [InlineData(PlayerFixture.Nail, 1, null)]
    public void A_missing_currency_is_offered_for_gems(int currency, int count, int? gems) =>
        Assert.Equal(gems, Player.CheckCost(currency, count).CostNotEnoughInfo.OfferForGems(Player)?.Gems);

    [Fact]
    public void Gains_fly_together_and_never_get_stuck()
    {
        List<string> heard = [];
        Player.OnPauseItemSync += id => heard.Add($"pause {id}");
        Player.OnFlyItemAnim += (id, amount, _, _) => heard.Add($"fly {id} {amount}");
        Player.WithFlyAnim(Vector3.Zero, player =>
        {
            player.AddItem(Currency.GEM, 1, "test");
            player.CostItem(Currency.GEM, 1, "test");
            player.AddItem(Currency.GEM, 2, "test");
            player.AddItem(PlayerFixture.Vest, 1, "test");
        });
        Player.AddItem(Currency.GEM, 9, "test");
        // The gains 1 and 2 fly as one sum of 3 when the callback ends; the cost between them
        // isn't subtracted. The vest and the 9 gems added outside the callback raise no event.
        Assert.Equal(["pause 4", "pause 4", "fly 4 3"], heard);

        heard.Clear();
        Player.WithFlyAnim(Vector3.Zero, player => player.AddItem(Currency.COIN, 1, "test"), manualPlay: true);
        Assert.Throws<InvalidOperationException>(() => Player.WithFlyAnim(Vector3.Zero, player =>
        {
            player.AddItem(Currency.GEM, 1, "test");
            throw new InvalidOperationException();
        }));
        Player.AddItem(Currency.GEM, 9, "test");
        // The gem gained before the exception still flies, so a paused display is released. The 9
        // gems afterwards are silent again, which shows that the collecting has ended.
        Assert.Equal(["pause 1", "fly 1 1", "pause 4", "fly 4 1"], heard);
    }
}
