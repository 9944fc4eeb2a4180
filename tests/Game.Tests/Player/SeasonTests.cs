/*
 * Tests the season pass: its experience ladder, rewards, ticket, errands and the change from one
 * season to the next. The constructor replaces the pass tables with small ones and then refreshes
 * the errands, so the numbers expected below follow from those rows. Tests earn experience through
 * Earn, buy the ticket through BuyTicket and move the clock with the fixture's Pass. The pass
 * notices a moved clock when one of its Update methods is called, which is why these calls follow
 * the jumps.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Player;

/// <summary>The season's pass in a world where a season lasts a week, and a level takes 100.</summary>
public sealed class SeasonTests : IDisposable
{
    private const int Day = 24 * 3600;
    private const int Ticket = 9;

    private readonly PlayerFixture world = new();
    private readonly List<GameItem> got = [];

    /// <summary>
    /// The fixture is a field and so exists before this body runs. Tables come first, then
    /// AfterTablesLoaded, and last the errands, which are drawn from the new rows.
    /// </summary>
    public SeasonTests()
    {
        Host.Current.SetService(new BuildSettings { Open = OpenParts.Gear });
        // A start yesterday leaves the season running with about six days to go. Moving the clock
        // by a week therefore lands one day inside the next round.
        var yesterday = TimeUtils.ToDateTime(TimeUtils.ServerTimestamp, utc: false).AddDays(-1);
        Load("battlepass", $"id open_year open_month open_day duration repeats circle_exp free_drop_id paid_drop_id\n7 {yesterday.Year} {yesterday.Month} {yesterday.Day} 7 1 50 2 3");
        // The rows are out of order on purpose for the ladder, which has to go by level and not by
        // position.
        Load("battlepass_level", "id round_id level exp free_drop_id paid_drop_id speedup_cost\n3 7 2 900 2 3 0\n1 7 0 100 2 0 0\n2 7 1 100 2 3 20");
        Load("battlepass_quest", "id type function_type function_param_1 exp\n1 1 KILL_MONSTER 5 30\n2 2 TREASURE_HUNT 1 100\n3 2 TALENT_LVUP 2 10\n4 2 NPC_RECOVER 1 10\n5 2 NPC_GAMBLE 1 10\n6 2 TECHNOLOGY 1 10\n8 3 TREASURE_HUNT 1 20");
        Load("drop_menu", "id random_type drop_1 weight_1 drop_2 weight_2\n2 PROBABILITY 2 1\n3 PROBABILITY 3 1 2 1");
        Load("drop_list", "id random_type item_id_1 num_1 weight_1\n2 ALL_PICK 3001 2 1\n3 ALL_PICK 4 10 1");
        Load("iap_store", $"id type\n{Ticket} BATTLEPASS");
        Load("game_config", "id battlepass_unlock_chapter_level_id reset_time bag_max_num\n1 200101 5 50");
        KTableManager.Instance.AfterTablesLoaded();
        Pass.UpdateBattlePassQuests();
    }

    private BattlePass Pass => world.Player.BattlePass;

    private BattlePassLevelDetail Ladder => Pass.GetCurrentBattlePassLevelDetail()!;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Two steps of 100 lead to the last level, and every 50 beyond it make one round. With 325
    /// that is level 2, then 125 left over: two rounds and a rest of 25. Four entries can be
    /// picked, the three levels and one for all the rounds together. The lowest level can be picked
    /// with no experience at all.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 1)]
    [InlineData(99, 0, 99, 0, 1)]
    [InlineData(100, 1, 0, 0, 2)]
    [InlineData(200, 2, 0, 0, 3)]
    [InlineData(250, 2, 50, 1, 4)]
    [InlineData(325, 2, 25, 2, 4)]
    [InlineData(9999, 2, 0, 5, 4)]
    public void Experience_leads_up_the_ladder_and_round_behind_it(int exp, int highest, int rest, int loops, int pickable)
    {
        var detail = new BattlePassLevelDetail(KTableManager.GetBattlepassByID(7)!, new Dictionary<int, int>(), bought: false, exp);
        Assert.Equal((highest, rest, loops, pickable), (detail.highest, detail.got, detail.loopCount, detail.pickable.Count));
        // Five rounds are the most that count: 200 + 5 * 50 = 450.
        Assert.Equal(Math.Min(exp, 450), detail.clampedExp);
    }

    /// <summary>
    /// Two spans are compared. Inside runs from midnight to midnight, March 1 to March 29, while
    /// RoundAt and the table lookup run from after 05:00 on the first day until before 05:00 on
    /// March 29. Hours left count down to midnight and turn negative after it; the cast cuts toward
    /// zero, so at 04:59 the result is -4 and not -5.
    /// </summary>
    [Theory]
    [InlineData("2024-02-29 23:00", false, null, 673)]
    [InlineData("2024-03-01 05:00", true, null, 667)]
    [InlineData("2024-03-01 05:01", true, 0, 666)]
    [InlineData("2024-03-28 23:00", true, 0, 1)]
    [InlineData("2024-03-29 04:59", false, 0, -4)]
    [InlineData("2024-03-29 05:00", false, null, -5)]
    public void A_season_goes_from_reset_hour_to_reset_hour_and_in_calendars_from_midnight(
        string time, bool isInside, int? round, int hoursLeft)
    {
        Load("battlepass", "id open_year open_month open_day duration\n1 2024 3 1 28");
        KTableManager.Instance.AfterTablesLoaded();
        var now = TimeUtils.ToUnixTimestamp(DateTime.Parse(time, System.Globalization.CultureInfo.InvariantCulture));
        var season = KTableManager.GetBattlepassByID(1)!;
        Assert.Equal(round != null, KTableManager.GetBattlepass().GetEntryByDate(now) != null);
        Assert.Equal((isInside, round, hoursLeft), (season.Inside(now), season.RoundAt(now, 5), (int)season.LeftTime(now).TotalHours));
    }

    [Fact]
    public void Each_reward_is_given_once_and_those_of_the_ticket_with_it()
    {
        Earn(325);
        // The list is kept so that the second call hands in entries already collected, which must
        // give nothing.
        var seen = Ladder.pickable;
        Pass.CollectBattlePassRewards(seen, got);
        Pass.CollectBattlePassRewards(seen, got);
        // Three levels and two rounds give 2 nails each, 10 in all. The two rounds are then taken
        // off the experience: 325 - 2 * 50 = 225.
        Assert.Equal((10, 100, 225), (Nails, world.Player.GetGem(), Pass.BattlePassExp));

        BuyTicket();
        Pass.CollectBattlePassRewards(Ladder.pickable, got);
        Assert.Empty(Ladder.pickable);
        // Two levels have a paid reward of 10 gems and 2 nails, which adds 20 gems and 4 nails.
        // The lowest level has none, and rounds collected before the purchase are not paid again.
        Assert.Equal((14, 120), (Nails, world.Player.GetGem()));
        Assert.Equal(14, got.Where(item => item.ItemId == PlayerFixture.Nail).Sum(item => item.Count));
    }

    [Fact]
    public void The_next_level_can_be_paid_once_the_gems_are_there()
    {
        Earn(130);
        var level = Ladder.lvs[1].entry!;
        // Leaves 19 of the 100 gems, one short of this level's cost of 20.
        world.Player.CostItem(Currency.GEM, 81, "test");
        Assert.True(Pass.BattlePassSpeedUp(level, 70).Is(CostOperation.Result.COST_NOT_ENOUGH));
        world.Player.AddItem(Currency.GEM, 1, "test");
        Assert.True(Pass.BattlePassSpeedUp(level, 70).Is(CostOperation.Result.OK));
        // The refused attempt took nothing and added nothing: 130 + 70 = 200.
        Assert.Equal((0, 200), (world.Player.GetGem(), Pass.BattlePassExp));
    }

    [Fact]
    public void What_was_left_lying_comes_by_mail_once_when_the_season_ends()
    {
        BuyTicket();
        Earn(100);
        Pass.CollectBattlePassRewards([Ladder.lvs[0]], got);
        var ended = 0;
        Pass.OnBattlePassIdChanged += () => ended++;

        // the record as it was before the end, as after a kill, comes to the same
        var before = world.Save().Data.Clone();
        // The first pass crosses the end of the season while playing, the second by logging in
        // with the older record after the end. Each has to produce the same letter.
        for (var start = 0; start < 2; start++)
        {
            if (start == 0)
                world.Pass(7 * Day);
            else
                world.Login(before);
            Pass.UpdateBattlePassQuests();
            // A second update in the new season must not send the letter again.
            Pass.UpdateBattlePassQuests();
            var mail = Assert.Single(world.Save().Data.LocalMail);
            // Level 0 was collected, so level 1 is left: 2 nails free, and 2 nails and 10 gems for
            // the ticket.
            Assert.Equal([(PlayerFixture.Nail, 4), (Currency.GEM, 10)], mail.Rewards.Select(item => (item.ItemId, item.Count)));
            Assert.Equal((0, false, start + 1), (Pass.BattlePassExp, Pass.BattlePassBought, ended));
        }

        world.Pass(7 * Day);
        Pass.UpdateBattlePassData();
        // The free reward of the lowest level needs no experience and could bring a letter of its
        // own, so only letters with gems are counted.
        Assert.Single(world.Save().Data.LocalMail, mail => mail.Rewards.Any(item => item.ItemId == Currency.GEM));
    }

    [Fact]
    public void Wrong_clocks_cost_neither_the_progress_nor_the_ticket()
    {
        Earn(100);
        // One jump goes far back before the season, the other into the next round. Experience and
        // a ticket gained there must not replace those of the true season.
        foreach (var gap in new[] { -900 * Day, 7 * Day })
        {
            world.Pass(gap);
            Pass.UpdateBattlePassQuests();
            if (gap > 0)
                Earn(100);
            BuyTicket(order: $"{gap}");
            world.Pass(-gap);
            Pass.UpdateBattlePassQuests();
            // Still 100: what was earned under the wrong date is not added to it.
            Assert.Equal((100, true), (Pass.BattlePassExp, Pass.BattlePassBought));
        }
    }

    [Fact]
    public void A_date_past_the_end_of_the_season_voids_no_ticket_once_it_is_right_again()
    {
        BuyTicket();
        // The update during the wrong date is what might settle the season too early. Going back
        // must restore the ticket.
        world.Pass(7 * Day);
        Pass.UpdateBattlePassData();
        world.Pass(-7 * Day);
        Pass.UpdateBattlePassData();
        Assert.True(Pass.BattlePassBought);

        // and at the true end comes what was left lying
        Earn(200);
        world.Pass(7 * Day);
        Pass.UpdateBattlePassData();
        Assert.Contains(world.Save().Data.LocalMail, mail => mail.Rewards.Any(item => item.ItemId == Currency.GEM));
        Assert.Equal(0, Pass.BattlePassExp);
    }

    [Fact]
    public void Errands_are_handed_in_once_and_others_take_their_place()
    {
        // One errand of type 1, three of type 2 and one of type 3 are held at once.
        Assert.Equal([1, 2, 2, 2, 3], Pass.GetBattlePassQuests().Select(held => held.Row.Type));
        // With only Gear open, errand 6 stays out. That leaves four errands of type 2 for three
        // places, so exactly one is spare to move up later.
        Assert.DoesNotContain(Pass.GetBattlePassQuests(), held => held.Quest.Id == 6);

        Pass.UpdateBattleQuest(BattlePassQuestType.KILL_MONSTER, 7);
        var basic = Errand(1);
        // Progress stops at the target: 7 kills count as 5.
        Assert.Equal((5, true), (basic.Data, Pass.IsSomeQuestCompleted()));
        Assert.True(Pass.TryFinishQuest(basic));
        Assert.False(Pass.TryFinishQuest(basic));
        // The basic errand starts again from 0 after it is handed in, so the second attempt finds
        // it unfinished.
        Assert.Equal((30, 0, false), (Pass.BattlePassExp, basic.Data, Pass.IsSomeQuestCompleted()));

        // Which three errands are held is not fixed, so all four kinds are advanced by 2, enough
        // for the highest target among them. The treasure hunt also completes errand 8.
        foreach (var type in new[] { BattlePassQuestType.TREASURE_HUNT, BattlePassQuestType.TALENT_LVUP, BattlePassQuestType.NPC_RECOVER, BattlePassQuestType.NPC_GAMBLE })
            Pass.UpdateBattleQuest(type, 2);
        var (special, row) = Pass.GetBattlePassQuests().First(held => held.Row.Type == 2);
        // The ids are noted before handing in, to recognise the newcomer afterwards.
        var others = Pass.GetBattlePassQuests().Select(held => held.Quest.Id).ToList();
        Assert.True(Pass.TryFinishQuest(special));
        Assert.False(Pass.TryFinishQuest(special));
        Assert.Equal(30 + row.Exp, Pass.BattlePassExp);
        Assert.Single(Pass.GetBattlePassQuests(), held => !others.Contains(held.Quest.Id));

        Assert.True(Pass.TryFinishQuest(Errand(8)));
        // Errand 8 stays in the list once handed in, and opens again only after the day has
        // changed.
        Assert.False(Pass.TryFinishQuest(Errand(8)));
        world.Pass(Day);
        Pass.UpdateBattlePassQuests();
        Assert.Equal((0, false), (Errand(8).Data, Errand(8).Completed));
    }

    [Fact]
    public void Players_who_do_not_see_seasons_have_none()
    {
        var seen = world.Save().Data.Clone();
        Host.Current.SetService(new BuildSettings());
        // The current data version keeps this empty record from being treated as one of the old
        // game.
        world.Login(new PBUserData { DataVersion = ProjectConfig.DATA_VERSION });
        Pass.UpdateBattleQuest(BattlePassQuestType.KILL_MONSTER, 7);
        Assert.Empty(world.Save().Data.BattlePassQuest);
        Assert.False(Pass.ShowBattlePassHint());

        // nor do they hear of errands from a time when they saw them
        Pass.OnBattlePassQuestFinished += row => Assert.Fail(row.Desc);
        // This record still holds errands, and 7 kills would complete the one that asks for 5. The
        // handler above fails the test if that is announced.
        world.Login(seen);
        Pass.UpdateBattleQuest(BattlePassQuestType.KILL_MONSTER, 7);
    }

    /// <summary>
    /// Rows are written with spaces and turned into tabs, so no cell may contain a space.
    /// </summary>
    private static void Load(string table, string rows) =>
        KTableManager.Instance.LoadOneTable(table, rows.Replace(' ', '\t'));

    private int Nails => world.Player.GetItemCountByItemId(PlayerFixture.Nail);

    private BattlePassQuest Errand(int id) => Pass.GetBattlePassQuests().First(held => held.Quest.Id == id).Quest;

    private void BuyTicket(string order = "one") => world.Player.OnBuy(
        KTableManager.GetIapStoreByID(Ticket)!, 5, Varrowmede.Platform.Tracking.IapSlot.UNKNOW, order);

    /// <summary>Pays experience for nothing.</summary>
    private void Earn(int exp) => Assert.True(
        Pass.BattlePassSpeedUp(new KTableBattlepassLevel.Entry(), exp).Is(CostOperation.Result.OK));
}
