/*
 * Covers a player's progress over time: floors and chapters, energy, days without a purchase, the
 * daily reset, event tickets, and buying heroes and talents. The tests use the PlayerFixture world
 * and move its clock by seconds or whole days, then compare what the player reports or what a save
 * would hold. Most run as one story in which a step depends on those before it, such as the list
 * of runs through the chapters.
 */
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;
using static Varrowmede.Platform.Tracking;
using static Varrowmede.Player.GameClearResult;

namespace Varrowmede.Game.Tests.Player;

public sealed class ProgressTests : IDisposable
{
    private readonly PlayerFixture world = new();

    private UserData Player => world.Player;

    public void Dispose() => world.Dispose();

    [Fact]
    public void The_way_opens_floor_by_floor_and_chapter_by_chapter()
    {
        // A new player has reached the first floor without having played.
        Assert.Equal(200101, Player.HighestChapterLevelReached(GameMode.Roguelike)?.Id);

        // room (= floor), won; the result, the next chapter and the highest floor
        (int Room, bool Won, GameClearResult Result, int Chapter, int Floor)[] runs =
        [
            (1, false, NEW_RECORD_LEVEL, 2001, 200101),
            (1, true, NEW_RECORD_LEVEL, 2001, 200102),
            (1, true, JUST_FINISHED, 2001, 200102),
            (2, false, NEW_RECORD_CHAPTER, 2002, 200201),
            (2, true, NEW_RECORD_CHAPTER, 2002, 200201),
            (2, true, CHAPTER_CLEAR, 2002, 200201),
            (4, true, NEW_RECORD_CHAPTER_ALL, 2003, 200202),
            (4, true, CHAPTER_CLEARE_ALL, 2003, 200202),
        ];
        // The runs go in order on one player. A lost first try is already a record, a win opens
        // the next floor, and the same win again brings nothing new. After the last floor the
        // chapter becomes 2003, which has no row in the table.
        foreach (var (room, won, result, chapter, floor) in runs)
        {
            Assert.Equal(result, Player.OnMainlineBattleFinished(won, KTableManager.GetMapRoomByID(room)!));
            Assert.Equal(chapter, Player.GetChapterRecord(GameMode.Roguelike));
            Assert.Equal(floor, Player.HighestChapterLevelReached(GameMode.Roguelike)?.Id);
        }

        Assert.True(Player.IsMainlineModeClear(GameMode.Roguelike) && Player.IsChapterLevelPassed(200202));
        Assert.False(Player.IsChapterReached(7) || Player.IsMainlineModeClear(GameMode.Tower));
        // The saved summary stays at the last real chapter, 2002, although the record stands at
        // 2003.
        Assert.Equal((2002, 200202), (world.Save().Data.Summary.Chapter, world.Save().Data.Summary.ChapterLv));
    }

    [Fact]
    public void Energy_grows_until_it_is_full()
    {
        Player.EnergyCost(17, "test");
        world.Pass(1000);
        // From 3 energy, 1000 seconds bring three points at 300 each. The remaining 100 seconds
        // count towards the next point, which is 200 away.
        Assert.Equal((6, 200), (Player.GetEnergy(out _, out var left), left));
        Assert.Equal(14 * 300, Player.SecondsToEnergyFull());
        world.Pass(100_000);
        // Growth stops at 20, however long the player is away.
        Assert.Equal(20, Player.GetEnergy());

        Assert.True(Player.BuyEnergyWithGems(UserData.ServerTs, 20).Is(CostOperation.Result.OK));
        world.Pass(1000);
        // Bought energy may exceed the limit, 20 + 30 = 50, and nothing grows while it does.
        Assert.Equal((50, 1, 0), (Player.GetEnergy(), Player.GetEnergyBuyTimes(), Player.SecondsToEnergyFull()));
        world.Pass(86400);
        Assert.Equal(0, Player.GetEnergyBuyTimes());
        // The argument is the number of the purchase: 0 costs the same as the first, and numbers
        // past the last price pay that one, here 120.
        Assert.Equal([20, 20, 30, 120], new[] { 0, 1, 2, 8 }.Select(UserData.GetEnergyBuyPrice));
    }

    [Fact]
    public void Each_day_without_a_purchase_counts_once()
    {
        List<int> days = [];
        Come();
        Come();
        world.Pass(86400);
        Come();
        world.Pass(86400);
        Player.OnBuy(new KTableIapStore.Entry { Id = 1 }, 0, IapSlot.UNKNOW, "t1");
        Come();
        world.Pass(86400);
        Come();
        // Two logins on one day count as 1 and the next day as 2. A purchase sets the count to 0
        // for that day, and the day after starts at 1.
        Assert.Equal([1, 1, 2, 0, 1], days);

        void Come()
        {
            Player.OnLoginFinished();
            days.Add(world.Save().Data.PackageInfo.ActiveDaysToLastIap);
        }
    }

    [Fact]
    public void The_game_day_begins_at_its_hour()
    {
        // Five o'clock in the player's own time zone, since the reset hour is local.
        var five = new DateTimeOffset(2026, 3, 1, 5, 0, 0, TimeSpan.FromHours(Player.TimeOffset)).ToUnixTimeSeconds();
        // One minute before the reset belongs to the day before; the new day then lasts until
        // 86399 seconds after five. A time stamp of 0 counts as already reset.
        Assert.False(Player.NotReset(five - 60, five));
        Assert.True(Player.NotReset(five, five + 86399));
        Assert.False(Player.NotReset(five, five + 86400));
        Assert.False(Player.NotReset(0));
    }

    [Fact]
    public void An_event_counts_its_entries_by_season()
    {
        List<(int Free, int Paid, int Gems)> tickets = [];
        for (var i = 0; i < 4; i++)
        {
            // Read before the entry is used, so the list shows what was left for each of the four
            // attempts.
            var record = Player.CheckEventState(1)!;
            tickets.Add((record.LeftFreeTimes, record.LeftPaidTimes, record.GemCost));
            Player.TryBeginFight(GameMode.DailyChallenge, 1, useTicket: true);
        }

        // The free entry goes first, then two at 50 gems, which use up the 100 gems of a new
        // player. The fourth attempt finds nothing left.
        Assert.Equal([(1, 0, 0), (0, 2, 50), (0, 1, 50), (0, 0, 50)], tickets);
        world.Pass(86400);
        Assert.True(Player.CheckEventState(1)!.IsFree);
        Assert.True(Player.GetOpenedEvents(UserData.ServerTs, out _));
    }

    [Fact]
    public void A_run_costs_energy_or_does_not_begin()
    {
        var begun = 0;
        for (var i = 0; i < 5; i++)
            Player.TryBeginFight(GameMode.Roguelike, 2001, useTicket: false, _ => begun++);
        // 20 energy pay for four runs at 5; the fifth doesn't call back.
        Assert.Equal((4, 0), (begun, Player.GetEnergy()));
    }

    [Fact]
    public void Heroes_and_talents_are_bought_once()
    {
        Player.AddItem(Currency.GEM, 500, "test");
        Assert.True(Player.IsHeroUnlocked(1) && !Player.IsHeroUnlocked(2));
        Assert.True(Player.BuyHeroWithGems(2).Is(CostOperation.Result.OK));
        Assert.True(Player.BuyHeroWithGems(2).Is(CostOperation.Result.EXCEPTION));
        Assert.Equal(300, Player.GetGem());

        // The first level of group 11 is known from the start, while group 10 still has to be
        // learned.
        Assert.Equal(new TalentState(11, 1101, true), Player.GetTalentStateByGroupId(11));
        Assert.Equal(new TalentState(10, 1001, false), Player.GetTalentStateByGroupId(10));
        Assert.True(Player.TalentLearnOrUpgradeByGroupId(10, 60).Is(CostOperation.Result.OK));
        Assert.True(Player.TalentLearnOrUpgradeByGroupId(11, 60).Is(CostOperation.Result.OK));
        // Group 11 ends at level 2, so there is nothing more to buy.
        Assert.True(Player.TalentLearnOrUpgradeByGroupId(11, 60).Is(CostOperation.Result.EXCEPTION));
        // Of the 300 gems, 40 went to talent 1001 and 50 to talent 1102, which leaves 210.
        Assert.Equal((1102, 210), (Player.GetTalentStateByGroupId(11).TalentId, Player.GetGem()));

        var power = Player.GetPlayerPower();
        Player.SetHeroId(2, init: true);
        // Changing the hero also selects that hero's first talent group, 12.
        Assert.Equal((12, true), (Player.SelectedTalentGroupId, Player.GetPlayerPower() > power));
    }
}
