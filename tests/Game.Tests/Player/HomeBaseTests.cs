/*
 * Runs the home base against a fresh PlayerFixture world: storing iron, upgrading buildings,
 * filling a forge order and moving buildings. A test gives an order, moves the server clock with
 * world.Pass and reads the state again, so the expected numbers follow from the fixture's tables
 * and the seconds passed. xUnit makes a new instance for each test case, so gems, iron and
 * buildings start over. Within a test the steps build on each other and can't be reordered.
 */
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Player;

public sealed class HomeBaseTests : IDisposable
{
    private const int IronYard = 3;
    private const int Forge = 5;

    private readonly PlayerFixture world = new();

    private UserData Player => world.Player;

    public void Dispose() => world.Dispose();

    [Fact]
    public void Iron_waits_in_its_yard_until_the_store_has_room()
    {
        // The fixture's intro_iron_collect_num puts 10 iron in the yard at the start, and
        // produce_max caps it at 100.
        Assert.Equal((10, 100), (Player.GetProduceInfo(IronYard).produced, Player.GetProduceInfo(IronYard).total));
        world.Pass(10 * 3600);
        Player.AddItem(Currency.IRON, 930, "test");
        // Ten hours at 60 an hour fill the yard to its cap of 100. The store holds 930 of 1000, so
        // 70 move over, 30 stay behind and the result still reports a full store.
        Assert.True(Player.Collect(IronYard).Is(PickRewardResultCode.STORAGE_FULL));
        Assert.Equal((1000, 30), (Player.GetIron(), Player.GetProduceInfo(IronYard).produced));
    }

    [Fact]
    public void Raising_a_building_takes_gems_and_time()
    {
        Assert.True(Player.BuildingRequestUpgrade(IronYard).Is(BuildingUpgradeResultCode.OK));
        Assert.True(Player.BuildingRequestUpgrade(IronYard).Is(BuildingUpgradeResultCode.EXCEPTION));
        // The yard occupies the single building slot (build_num_max 1), so the base has to wait.
        Assert.True(Player.BuildingRequestUpgrade(1).Is(BuildingUpgradeResultCode.ADD_BUILDING_ACTION_FULL));

        // meanwhile it makes nothing, also after a login
        Player.Collect(IronYard);
        Player.SetItemProducerTime(Player.GetBuilding(IronYard)!, 3600);
        world.Login(world.Save().Data);
        world.Pass(150);
        Assert.Equal(0, Player.GetProduceInfo(IronYard).produced);
        Player.GetUpgradingBuildingLeftTime(IronYard, out var left, out var done);
        // Level 2 takes 600 seconds; after 150 of them 450 are left and a quarter is done.
        Assert.Equal((450, 0.25f), (left, done));

        Assert.True(Player.SpeedUpBuildingUpgrade(IronYard).Is(CostOperation.Result.OK));
        // The upgrade took 20 gems and the 450 seconds cost 4.5, charged as 5: 100 - 20 - 5 = 75.
        // Level 2 yields 120 an hour.
        Assert.Equal((75, 120), (Player.GetGem(), Player.CalcCurrencyOutputPerHour(Currency.IRON)));
        // With nothing left to hurry, the call still succeeds but takes no gems.
        Assert.True(Player.SpeedUpBuildingUpgrade(IronYard).Is(CostOperation.Result.OK));
        Assert.Equal(75, Player.GetGem());
    }

    [Fact]
    public void The_forge_makes_an_order_one_by_one()
    {
        Player.AddItem(Currency.IRON, 10, "test");
        Assert.True(Player.StartProduce(Forge, 1, 3).Is(CostOperation.Result.OK));
        Assert.True(Player.StartProduce(Forge, 1, 1).Is(CostOperation.Result.EXCEPTION));
        // Three pieces at 2 iron are paid in advance, so 10 becomes 4.
        Assert.Equal(4, Player.GetIron());
        Assert.True(Player.ChangeForgeProduceCount(Forge, 1, 1).Is(ChangeProduceCountOperation.Result.PRODUCER_FULL));

        world.Pass(150);
        // After 150 seconds one piece is ready and the second is half done. Dropping the third
        // gives its 2 iron back.
        Assert.True(Player.ChangeForgeProduceCount(Forge, 1, -1).Is(ChangeProduceCountOperation.Result.OK));
        var state = Player.GetProduceInfo(Forge);
        Assert.Equal((6, 1, 1, 50), (Player.GetIron(), state.produced, state.Left, state.SecToNextRelease));

        List<GameItem> made = [];
        Assert.True(Player.Collect(Forge, made).Is(PickRewardResultCode.OK));
        Assert.Equal(PlayerFixture.Vest, Assert.Single(made).ItemId);
        Assert.True(Player.Collect(Forge).Is(PickRewardResultCode.EXCEPTION));
        Assert.True(Player.SpeedUpProduce(Forge).Is(CostOperation.Result.OK));
        // The last 50 seconds would cost 0.5 gems and are charged as 1.
        Assert.Equal((99, ProducerState.Finished), (Player.GetGem(), Player.GetProduceInfo(Forge).State));
        Assert.True(Player.Collect(Forge).Is(PickRewardResultCode.OK));
        Assert.True(Player.GetProduceInfo(Forge).IsEmpty);
    }

    [Fact]
    public void Buildings_change_places()
    {
        Player.MoveBuildingOtherPosition(2, 1);
        Assert.Equal((IronYard, 4), (Player.GetBuildingByPosition(1).Id, Player.GetBuildingByPosition(2).Id));
        Assert.True(Player.BuildingAdd(9, BuildingType.BUILDING_IRON, out var yard).Is(CostOperation.Result.OK));
        // A new building starts at level 0 and takes the id after the five existing ones; it
        // produces once its upgrade is finished.
        Assert.Equal((0, 6), (yard.Level, yard.Id));
        Player.FinishBuildingUpgrade(yard.Id);
        Assert.Equal(ProducerState.Producing, Player.GetProduceInfo(yard.Id).State);
        Assert.True(Player.IsBuildingTypeFull(BuildingType.BUILDING_IRON));
        Assert.Null(BuildingConfigHelper.GetConfig(BuildingType.BUILDING_IRON, 3));
    }

    [Theory]
    [InlineData(1500, 2, 300, 1, 300, 0.5f)]
    [InlineData(2000, 3, 400, 0, -200, 1)]
    public void An_order_knows_how_far_it_is(int elapsed, int produced, int next, int left, int remaining, float share)
    {
        var order = new ProduceInfo(1, 3, produced, next, 600, CreatingType.Recipe);
        // TotalRemainTime is (Left - 1) * 600 + next. At 2000 seconds the order ended 200 seconds
        // ago, which gives -600 + 400 = -200, so a finished order has a negative rest.
        Assert.Equal((left, remaining, share), (order.Left, order.TotalRemainTime, order.PercentageToNextRelease));
        if (left > 0)
            Assert.Equal(elapsed / 1800f, order.PercentageTotal);
    }
}
