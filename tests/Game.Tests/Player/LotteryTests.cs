/*
 * Checks the draw machine with the real tables: the shares of the prizes, the certain Grand item,
 * payment, delivery and the free turn of the day. DoDrawLottery picks the items without taking
 * payment; DrawLottery takes the cost, merges the list it is given and puts the items into the bag
 * or the mail. The tests therefore call them separately, and some hand DrawLottery a list of their
 * own. What is drawn depends on the account id, so merging an account again makes a draw
 * repeatable.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Game.Tests.Player;

/// <summary>With the game's own tables, because they hold the promises.</summary>
public sealed class LotteryTests : HostTest
{
    private const int Materials = 3000;
    private const int Blueprints = 4000;
    private const int Grand = 4;

    private readonly UserData player;
    private readonly KTableLottery.Entry row;

    public LotteryTests()
    {
        // Clock, tables and local storage are set up before the player logs in and before the
        // lottery row is looked up.
        TimeUtils.Init();
        KTableUtil.ReloadTable();
        KLocalStorage.Init("test");
        player = Host.Service<UserData>();
        player.Merge(new LoginReplyV2 { Account = new Account { Id = "u1" } });
        row = KTableManager.GetLotteryByID(2002)!;
    }

    /// <summary>60 % three materials, 20 % five, 16 % a Handy or Fine blueprint, 4 % a Grand one, and each tenth for sure.</summary>
    [Theory]
    [InlineData(LotteryType.VIDEO)]
    [InlineData(LotteryType.GEM_1)]
    public void Draws_keep_what_the_machine_promises(LotteryType type)
    {
        const int Draws = 100_000;
        var kinds = new Dictionary<string, int>();
        // Counts the draws since the last item of Grand quality or better, independently of the
        // player's own counter.
        var run = 0;
        for (var i = 0; i < Draws; i++)
        {
            var isCertain = player.Lottery.GetLotteryBasicTimesLeftCount() == 1;
            // After nine draws without a Grand the counter must stand at 1, and at no other time.
            Assert.Equal(run == 9, isCertain);
            var item = Assert.Single(player.Lottery.DoDrawLottery(type, 1, row));
            var quality = KTableManager.GetItemByID(item.ItemId)!.Quality;
            run = quality >= Grand ? 0 : run + 1;
            // Fails if the tenth draw isn't Grand, since run would then reach 10.
            Assert.True(run < 10);
            // Integer division cuts an id down to its thousand, so 3014 becomes 3000. Certain
            // draws are set apart because they would push up the share of Grand items.
            var kind = isCertain ? "certain" : item.ItemId / 1000 * 1000 == Materials ? $"{item.Count} materials"
                : quality >= Grand ? "Grand" : "blueprint";
            Assert.True(item.ItemId / 1000 * 1000 is Materials or Blueprints);
            kinds[kind] = kinds.GetValueOrDefault(kind) + 1;
        }

        // The shares hold for the draws left to chance, so the certain ones are taken out of the
        // total.
        var free = Draws - kinds["certain"];
        Assert.Equal(0.60, (double)kinds["3 materials"] / free, 0.005);
        Assert.Equal(0.20, (double)kinds["5 materials"] / free, 0.005);
        Assert.Equal(0.16, (double)kinds["blueprint"] / free, 0.005);
        Assert.Equal(0.04, (double)kinds["Grand"] / free, 0.005);
    }

    [Fact]
    public void Ten_turns_are_paid_once_merged_and_the_same_for_the_same_player()
    {
        player.AddItem(Currency.GEM, 1000, "test");
        var gems = player.GetGem();
        var items = player.Lottery.DoDrawLottery(LotteryType.GEM_10, 10, row);
        Assert.Equal(10, items.Count);
        var total = items.Sum(item => item.Count);
        Assert.True(player.Lottery.DrawLottery(row.MultipleCostGem, items, LotteryType.GEM_10).Is(DrawLotteryResultCode.OK));
        // The ten turns cost 360 gems together, taken by DrawLottery and not by the draw before
        // it.
        Assert.Equal(gems - 360, player.GetGem());
        // DrawLottery merges equal items in the caller's list: the sum stays the same while each
        // id is left once.
        Assert.Equal(total, items.Sum(item => item.Count));
        Assert.Equal(items.Count, items.DistinctBy(item => item.ItemId).Count());
        Assert.All(items, item => Assert.Equal(item.Count, player.GetItemCountByItemId(item.ItemId)));

        player.Merge(new LoginReplyV2 { Account = new Account { Id = "u1" } });
        // Logging in again resets the player, and the same account draws the same ten items.
        Assert.Equal(items, Again());
        player.Merge(new LoginReplyV2 { Account = new Account { Id = "u2" } });
        Assert.NotEqual(items, Again());

        List<GameItem> Again()
        {
            var again = player.Lottery.DoDrawLottery(LotteryType.GEM_10, 10, row);
            // The first list was merged by DrawLottery, so this one has to be merged too before
            // the two can be compared.
            again.GroupById();
            return again;
        }
    }

    [Fact]
    public void Keys_pay_for_one_turn_and_a_full_bag_sends_everything_by_mail()
    {
        player.AddItem(Currency.LOTTERY_KEY, 1, "test");
        Assert.True(Draw(4113).Is(DrawLotteryResultCode.OK));
        var refused = Draw(4113);
        Assert.True(refused.Is(DrawLotteryResultCode.COST_NOT_ENOUGH));
        Assert.Equal((Currency.LOTTERY_KEY, 1), (refused.Info.ItemId, refused.Info.LackCount));

        player.AddItem(Currency.LOTTERY_KEY, 1, "test");
        // Fills the free slots with stacks of 99, so the blueprint 4114 finds no place.
        player.AddItem(3001, 99 * player.BagRemainCapacity(), "test");
        Assert.True(Draw(4114).Is(DrawLotteryResultCode.STORAGE_FULL));
        Assert.Equal(4114, Assert.Single(Assert.Single(player.GetLocalMail()).Rewards).ItemId);
        // The key is spent although the bag was full, because the prize was delivered by mail.
        Assert.Equal(0, player.GetItemCountByItemId(Currency.LOTTERY_KEY));

        DataOperationResult<DrawLotteryResultCode, CostNotEnoughInfo> Draw(int itemId) =>
            player.Lottery.DrawLottery(1, [new GameItem(itemId, 1)], LotteryType.LOTTERY_KEY);
    }

    [Fact]
    public void Developers_are_told_the_shares()
    {
        var gems = player.GetGem();
        Assert.Matches(@"^品质:Plain 比例:[\d.]+%;品质:Handy 比例:[\d.]+%;", player.Lottery.TestDrwaLottery(LotteryType.GEM_1, 1000, row));
        // The trial run costs no gems, but its 1000 turns do count in the total.
        Assert.Equal((gems, 1000), (player.GetGem(), player.Lottery.GetLotteryTotalTimes()));
    }

    [Fact]
    public void One_turn_a_game_day_is_free()
    {
        Assert.Equal(0, player.Lottery.GetFreeLotteryLeftTime());
        player.Lottery.ResetFreeLotteryTimestamp();
        var left = player.Lottery.GetFreeLotteryLeftTime();
        Assert.InRange(left, 1, 86400);
        // Passing exactly the reported seconds makes the turn free again, so the waiting time is
        // neither too short nor too long.
        TimeUtils.SyncTime(TimeUtils.ServerTimestamp + left);
        Assert.Equal(0, player.Lottery.GetFreeLotteryLeftTime());
    }
}
