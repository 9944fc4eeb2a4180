/*
 * Checks the rolling of loot: menus choose lists, lists choose items, and adjusters may change the
 * weights on the way. Most tests load a few rows of their own, while the first uses the real
 * tables to compare large counts with the promised chances. Rolls that take a SeededRandom repeat
 * exactly, so tests can compare whole results or even the number of draws.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Loot;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Data;

public sealed class LootTests : TablesTest
{
    /// <summary>
    /// Weapons 51 and 52 share quality 3 with the weights 1 and 3; 53 is alone in quality 1 but
    /// weighs 0. The two RANDOM_WEAPON rows stand for a weapon of their quality.
    /// </summary>
    private const string Items = """
        id type quality default_weight
        4 CURRENCY
        21 POTION
        51 WEAPON 3 1
        52 WEAPON 3 3
        53 WEAPON 1 0
        520 RANDOM_WEAPON 3
        521 RANDOM_WEAPON 1
        """;

    [Fact]
    public void Ten_thousand_fights_give_what_the_menu_promises_and_the_same_again()
    {
        using var host = new Host();
        using var scope = host.Enter();
        KTableUtil.ReloadTable();
        // Counts finds and not amounts, so two gems are one find.
        var counts = Roll().CountBy(item => item.ItemId).ToDictionary();

        // chapter 1: two gems 0.75, four gems 0.3, soup 0.38, a material 0.12
        Assert.InRange(counts[4], 10300, 10700);
        Assert.InRange(counts[21], 3650, 3950);
        Assert.InRange(counts.Where(count => count.Key is > 3000 and < 3009).Sum(count => count.Value), 1100, 1300);
        Assert.Equal(Roll(), Roll());

        static List<GameItem> Roll()
        {
            // A new source with the same seed at each call; sharing one would make the second roll
            // differ from the first.
            var random = new SeededRandom(5);
            var items = new List<GameItem>();
            for (var i = 0; i < 10000; i++)
                KTableManager.GetDropMenu().RollDrop(101, items, random);
            return items;
        }
    }

    /// <summary>
    /// Item 21 weighs 0, so WEIGHT can find two items at most, and a chosen item isn't chosen
    /// again. PROBABILITY tests each item by itself and drops the same two, and ALL_PICK gives all
    /// three without looking at weights.
    /// </summary>
    [Theory]
    [InlineData("WEIGHT", 0, 0, 0)]
    [InlineData("WEIGHT", 1, 1, 1)]
    [InlineData("WEIGHT", 9, 2, 3)] // the third choice finds nothing left and ends the roll
    [InlineData("PROBABILITY", 0, 2, 21)]
    [InlineData("ALL_PICK", 0, 3, 0)]
    public void Each_kind_of_list_has_its_number_of_items_and_draws(string kind, int param, int items, int draws)
    {
        Load(("item", Items), ("drop_list", $"""
            id random_type random_param item_id_1 num_1 weight_1 item_id_2 num_2 weight_2 item_id_3 num_3 weight_3
            1 {kind} {param} 4 2 1 21 1 0 51 1 3
            """));
        var random = new SeededRandom(3);
        var result = new List<GameItem>();
        KTableManager.GetDropList().RollDrop(1, result, random);

        // A second source with the same seed is moved on by the expected number of draws. If both
        // then give the same next number, the roll used just as many; one draw more or less would
        // shift everything rolled after it.
        var expected = new SeededRandom(3);
        for (var i = 0; i < draws; i++)
            expected.NextDouble();
        Assert.Equal((items, expected.Next()), (result.Count, random.Next()));
    }

    /// <summary>
    /// At 0.01 each, both lists would hardly ever drop. The adjuster lifts what holds item 51 to 1
    /// and puts the rest at 0, so list 10 is certain and list 11 is out.
    /// </summary>
    [Fact]
    public void An_adjuster_raises_the_lists_that_hold_an_item()
    {
        Load(("item", Items), ("drop_menu", "id random_type drop_1 weight_1 drop_2 weight_2\n1 PROBABILITY 10 0.01 11 0.01"),
            ("drop_list", "id random_type random_param item_id_1 num_1 weight_1\n10 WEIGHT 1 51 1 1\n11 PROBABILITY 0 4 1 1"));
        var result = new List<GameItem>();
        KTableManager.GetDropMenu().RollDrop(1, result, new SeededRandom(1), Raise);
        Assert.Equal([51], result.Select(item => item.ItemId));

        // The result true means that after replaces the old weight.
        static bool Raise(RandomType type, int item, float before, out float after)
        {
            after = item == 51 ? 1 : 0;
            return true;
        }
    }

    /// <summary>
    /// The change stays in the loaded row, which all callers share, until ResetWeight brings back
    /// the 0.5 of the table.
    /// </summary>
    [Fact]
    public void A_changed_weight_lasts_until_it_is_reset()
    {
        Load(("drop_list", "id item_id_1 num_1 weight_1\n1 4 1 0.5"));
        var list = KTableManager.GetDropListByID(1)!;
        list.ChangeWeight(0, 2);
        // A position without a weight is passed over without an exception.
        list.ChangeWeight(21, 2);
        Assert.Equal(2, list.Weight[0]);
        list.ResetWeight();
        Assert.Equal(0.5f, list.Weight[0]);
    }

    /// <summary>
    /// Each lookup of 520 draws again between 51 and 52 at 1 to 3, so about 250 of 1000 are 51.
    /// This draw takes no seed from the test, hence the wide range.
    /// </summary>
    [Fact]
    public void Any_weapon_becomes_a_real_one_of_its_quality()
    {
        Load(("item", Items));
        var drawn = Enumerable.Range(0, 1000).Select(_ => KTableManager.GetItemByID(520)!.Id).CountBy(id => id).ToDictionary();
        Assert.Equal([51, 52], drawn.Keys.Order());
        Assert.InRange(drawn[51], 200, 300);
        // The one weapon of quality 1 weighs 0 and can't be drawn, and 51 comes in its place.
        Assert.Equal(51, KTableManager.GetItemByID(521)!.Id);
    }

    /// <summary>
    /// Three skills are wanted, but 401 is put at weight 0, so the offer holds two and doesn't
    /// repeat one to fill up. For the others the adjuster returns false and their weights stay.
    /// </summary>
    [Fact]
    public void A_pool_offers_each_skill_once_and_heeds_refusals()
    {
        Load(("skill", "id\n401\n402\n403"), ("skill_drop", "id Skill_1 weight_1 Skill_2 weight_2 Skill_3 weight_3\n1 401 5 402 1 403 1"));
        var offer = new List<KTableSkill.Entry>();
        KTableManager.GetSkillDrop().RollDrop(1, 3, offer, new SeededRandom(1), RefuseFirst);
        Assert.Equal([402, 403], offer.Select(skill => skill.Id).Order());

        static bool RefuseFirst(RandomType type, KTableSkill.Entry? skill, int before, out int after)
        {
            after = 0;
            return skill?.Id == 401;
        }
    }
}
