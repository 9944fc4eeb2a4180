/*
 * Checks the login gifts and the daily missions against small tables loaded for the purpose. The
 * fixture is created by a field initializer and the constructor then loads its tables over
 * whatever the fixture set up, so that order must stay. The tests move the world's clock with Pass
 * and look at what may be claimed. The got list is handed to the claiming methods and afterwards
 * holds the latest reward alone.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Player;

/// <summary>The gifts of the first days and the missions of each day.</summary>
public sealed class DailyGiftTests : IDisposable
{
    private const int Day = 24 * 3600;

    private readonly PlayerFixture world = new();
    private readonly List<GameItem> got = [];

    public DailyGiftTests()
    {
        // The three gifts cover three kinds of row: a plain item, a row with drop 1 and no item,
        // which yields the vest, and a row that names both drop 9 and an item, which yields the
        // item.
        Load("beginner_login_reward", "id reward_drop_id reward_item_id reward_num\n1 0 4 20\n2 1 0 2\n3 9 3001 5");
        // Missions 3 and 4 share the type BUY_COIN, and mission 5 opens later than the others.
        // Missions 2 and 3 are worth 40 + 60 = 100 points, just enough for both rewards below.
        Load("daily_mission", "id open_level type type_param activity_point\n1 0 GACHA 2 60\n2 200101 LOG_IN 1 40\n3 200101 BUY_COIN 2 60\n4 200101 BUY_COIN 1 10\n5 200202 UPGRADE_EQUIP 1 10");
        Load("daily_mission_reward", "id daily_reward_point daily_reward_1 daily_reward_num_1 daily_reward_2 daily_reward_num_2\n1 40 4 5 3001 1\n2 100 4 9");
    }

    private LoginReward Gifts => world.Player.LoginReward;

    private DailyMission Missions => world.Player.DailyMission;

    public void Dispose() => world.Dispose();

    [Fact]
    public void Each_game_day_brings_the_next_gift_until_all_are_given()
    {
        Assert.False(Gifts.IsLoginRewardActivityOpenedYet());
        foreach (var (item, count) in new[] { (4, 20), (PlayerFixture.Vest, 2), (PlayerFixture.Nail, 5) })
        {
            Assert.True(Gifts.CanGetLoginReward());
            Assert.Equal(PickRewardResultCode.OK, Gifts.GetLoginReward(got));
            Assert.Equal([new GameItem(item, count)], got);
            Assert.False(Gifts.CanGetLoginReward());
            // Three days pass at each turn, yet just the next gift becomes available: missed days
            // are neither lost nor added up.
            world.Pass(3 * Day);
        }

        Assert.False(Gifts.IsLoginRewardActivityOpen());
        Assert.Equal((3, 5), (Gifts.GetLoginRewardCount(), world.Player.GetItemCountByItemId(PlayerFixture.Nail)));
    }

    [Fact]
    public void A_clock_that_is_set_back_and_forth_brings_nothing_twice()
    {
        Gifts.CanGetLoginReward();
        Gifts.GetLoginReward(got);
        // Day 0 has its gift. Going to day -2 and back to day 0 opens nothing; day 1 is the first
        // new day and does.
        world.Pass(-2 * Day);
        Assert.False(Gifts.CanGetLoginReward());
        world.Pass(2 * Day);
        Assert.False(Gifts.CanGetLoginReward());
        world.Pass(Day);
        Assert.True(Gifts.CanGetLoginReward());
    }

    [Fact]
    public void A_clock_that_was_ahead_keeps_the_next_gift_for_a_day_at_most()
    {
        world.Pass(300 * Day);
        Gifts.CanGetLoginReward();
        Gifts.GetLoginReward(got);
        world.Pass(-300 * Day);
        // The gift was taken on day 300 and the clock then returned to day 0. After saving and
        // logging in again the player waits one day, not the 300 that the stored date would
        // demand.
        world.Login(world.Save().Data);
        Assert.False(Gifts.CanGetLoginReward());
        world.Pass(Day);
        Assert.True(Gifts.CanGetLoginReward());
    }

    [Fact]
    public void Missions_count_open_rewards_and_begin_anew_with_the_day()
    {
        Missions.AddDailyMissionProgress(DailyMissionType.BUY_COIN);
        var today = Missions.GetDailyMissionRecord();
        // The login counts at once as 1. The purchase made before this first look at the day's
        // record is not in it, so mission 3 still stands at 0.
        Assert.Equal([0, 1, 0, 0, 0], today.MissionProgress.OrderBy(entry => entry.Key).Select(entry => entry.Value));

        Missions.AddDailyMissionProgress(DailyMissionType.BUY_COIN);
        Missions.AddDailyMissionProgress(DailyMissionType.BUY_COIN);
        Missions.AddDailyMissionProgress(DailyMissionType.UPGRADE_EQUIP);
        // Two more purchases fill mission 3, while mission 4 of the same type stays at 0, and so
        // does mission 5, whose level isn't reached.
        Assert.Equal([0, 1, 2, 0, 0], today.MissionProgress.OrderBy(entry => entry.Key).Select(entry => entry.Value));
        Assert.True(Missions.CanDailyMissionClaimReward());

        Missions.ClaimDailyMission(2);
        Missions.ClaimDailyMission(3);
        Assert.Equal(100, Missions.GetDailyMissionActivityPoint());
        foreach (var reward in KTableManager.GetDailyMissionReward().Entries)
        {
            Assert.True(Missions.CanDailyMissionClaimReward());
            Assert.True(Missions.ClaimDailyMissionReward(reward, got));
            // The second claim is given a list of its own, so that got still holds the reward of
            // the successful claim.
            Assert.False(Missions.ClaimDailyMissionReward(reward, []));
        }

        Assert.Equal([new GameItem(4, 9)], got);
        Assert.False(Missions.CanDailyMissionClaimReward());
        // The two rewards bring 5 and 9 of item 4, so 100 + 14 = 114 gems, and one nail.
        Assert.Equal((114, 1), (world.Player.GetGem(), world.Player.GetItemCountByItemId(PlayerFixture.Nail)));

        world.Pass(Day);
        Missions.GetDailyMissionRecord();
        // The new day starts without points, but something can be claimed already, since the login
        // mission is complete again.
        Assert.Equal((0, true), (Missions.GetDailyMissionActivityPoint(), Missions.CanDailyMissionClaimReward()));
    }

    /// <summary>
    /// Tables are tab-separated; the rows are written with spaces for reading. A value with a space
    /// inside would therefore be split into two columns.
    /// </summary>
    private static void Load(string table, string rows) =>
        KTableManager.Instance.LoadOneTable(table, rows.Replace(' ', '\t'));
}
