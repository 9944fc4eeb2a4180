/*
 * Checks the tables behind equipment, buildings, the store and pop-up dialogs. Each test loads a
 * few rows, lets the tables link and sort themselves, and compares the derived values with sums
 * worked out by hand. Several of these depend on rounding, so the inputs are chosen close to where
 * the result would tip.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Data;

public sealed class MetaTableTests : TablesTest
{
    /// <summary>
    /// Piece 7 is worn here at level 3, which is two steps of growth. At quality 3, ATTACK is (10 +
    /// 2 * 2) * 1.1 = 15.4 and MAX_HP (50 + 2 * 5) * 1.1 = 66. The extra 3 ATTACK needs quality 4
    /// and is added unscaled: 18.4.
    /// </summary>
    [Fact]
    public void Equipment_adds_up_base_extra_and_refined_lines()
    {
        Load(("property_type", "id order show_percent\nATTACK 2\nMAX_HP 1\nDODGE 3 1"),
            ("equipment_quality_up", "id property_scale\n3 0.1\n4 0.1"),
            ("item", "id type quality sub_id\n1 EQUIPMENT 4 7\n2 EQUIPMENT 3 7\n3 WEAPON 5 7"),
            ("equipment_refine_list", "id property_type range_min_1 range_max_1 range_weight_1\n1 DODGE 0.1 0.2 1\n2 MAX_HP 5 8 1"),
            ("equipment_refine_menu", "id num refine_list_id_1 refine_list_weight_1 refine_list_id_2 refine_list_weight_2\n9 2 1 1 2 1"),
            ("equipment", """
            id property_type1 property_base1 property_grow1 property_type2 property_base2 property_grow2 extra_property_type1 extra_property_value1 extra_property_active_quality1
            7 ATTACK 10 2 MAX_HP 50 5 ATTACK 3 4
            """));
        var piece = KTableUtil.GetEquipmentByItemId(2)!;
        // Sorted by the order column of property_type, so MAX_HP comes first though the row names
        // ATTACK first.
        Assert.Equal([HeroPropertyType.MAX_HP, HeroPropertyType.ATTACK, HeroPropertyType.ATTACK], piece.Properties.Select(line => line.Entry.Id));

        var plain = Sum(itemId: 2, refine: 0, seed: 0);
        Assert.Equal(15.4f, plain[HeroPropertyType.ATTACK], 0.001f);
        Assert.Equal(66, plain[HeroPropertyType.MAX_HP], 0.001f);
        Assert.Equal(18.4f, Sum(itemId: 1, refine: 0, seed: 0)[HeroPropertyType.ATTACK], 0.001f);

        var refined = Enumerable.Range(0, 50).Select(seed => Sum(2, 9, seed)).ToList();
        // A refined MAX_HP line adds 7 at most, as its range of 5 to 8 ends before 8: 66 + 7 = 73.
        // The bound also rules out two such lines on one piece.
        Assert.All(refined, sum => Assert.InRange(sum[HeroPropertyType.MAX_HP], 66, 73));
        Assert.Contains(refined, sum => sum.GetValueOrDefault(HeroPropertyType.DODGE) is > 0.1f and < 0.2f);
        // The position in the list is the seed, so the same seed must give the same lines again.
        Assert.Equal(refined[7], Sum(2, 9, 7));

        // The next quality is looked for among items of the same type and sub_id, so the weapon of
        // quality 5 doesn't count as a successor.
        Assert.Equal(1, KTableManager.GetItemByID(2)!.GetNextQuality()!.Id);
        Assert.Null(KTableManager.GetItemByID(3)!.GetNextQuality());

        Dictionary<HeroPropertyType, float> Sum(int itemId, int refine, int seed)
        {
            var result = new Dictionary<HeroPropertyType, float>();
            piece.GetPropertyMerged(3, refine, seed, KTableManager.GetItemByID(itemId)!, 0, result);
            return result;
        }
    }

    /// <summary>
    /// Level 30 gives (60 + 29 * 10) * 1.3 = 455 and level 60 gives (60 + 59 * 10) * 1.3 = 845. A
    /// float product just under the whole number, simply cut off, would show one less.
    /// </summary>
    [Theory]
    [InlineData(30, "455")]
    [InlineData(60, "845")]
    public void A_page_says_no_less_than_a_piece_gives(int level, string expected)
    {
        Load(("equipment_quality_up", "id property_scale\n4 0.3"));
        var health = new EquipmentProperty(new KTablePropertyType.Entry(), 60, 10, -1, EquipmentPropertyType.BASE);
        Assert.Equal(expected, health.GetValueString(quality: 4, level));
    }

    /// <summary>
    /// Percentages keep one decimal, and 6.25 goes up to 6.3. Whole numbers are rounded down, so
    /// -0.5 becomes -1.
    /// </summary>
    [Theory]
    [InlineData(1, 0.0625f, "6.3%")]
    [InlineData(1, 0.05f, "5.0%")]
    [InlineData(0, 12.9f, "12")]
    [InlineData(0, -0.5f, "-1")]
    public void Properties_are_written_as_percent_or_whole(int showPercent, float value, string expected) =>
        Assert.Equal(expected, new KTablePropertyType.Entry { ShowPercent = showPercent }.FormatValue(value));

    /// <summary>
    /// The id of a row is the level of the main building.
    /// </summary>
    [Fact]
    public void The_main_building_says_what_may_stand()
    {
        Load(("building_base", """
            id unlock_area building_iron_grade building_iron_num upgrade_cost_item_id1 upgrade_cost_item_num1
            1 1 0 0 0 0
            2 0 2 1 2 30
            3 0 4 2 2 60
            4 2 4 3 2 90
            """));
        var table = KTableManager.GetBuildingBase();
        // Level 2 has 0 and takes the 1 of the row before it, level 3 finds 0 in both rows, and
        // level 5 has no row.
        Assert.Equal([1, 1, 0, 2, 0], Enumerable.Range(1, 5).Select(table.GetMaxUnlockArea));
        // The lowest main level that allows the iron building at the given level. Main level 1
        // allows none, so even level 0 needs 2; level 3 is first covered by the grade 4 of row 3;
        // no row reaches 5, which gives int.MaxValue.
        Assert.Equal([2, 2, 3, int.MaxValue], new[] { 0, 2, 3, 5 }.Select(level => table.GetUnlockMainLevel(BuildingType.BUILDING_IRON, level)));
        Assert.Equal((4, 1), (table.GetMaxBuildingLevel(BuildingType.BUILDING_BASE, 1), table.GetMaxBuildingNum(BuildingType.BUILDING_BASE, 1)));
        // An item id of 0 means no cost, not a cost of nothing.
        Assert.Equal([], table.GetEntryByID(1)!.UpgradeCosts);
        Assert.Equal([new GameItem(2, 60)], table.GetEntryByID(3)!.UpgradeCosts);
    }

    /// <summary>
    /// Rows are sorted by order and not by id. In the item groups unreadable pairs are reported and
    /// skipped, and the good ones beside them stay.
    /// </summary>
    [Fact]
    public void Packages_stand_in_their_order_and_name_their_items()
    {
        Load(("iap_store", """
            id order type coin_num coin_ratio item_group
            1 3 GEM 1000 2 101,2;102,1
            2 1 BATTLEPASS 0 0 5,10;x,1;101,2;
            """));
        var table = KTableManager.GetIapStore();
        Assert.Equal([2, 1], table.Entries.Select(row => row.Id));
        Assert.Equal(2, table.BattlePassEntry!.Id);
        Assert.Equal(new() { [101] = 2, [102] = 1 }, table.GetEntryByID(1)!.ItemGroupDic);
        Assert.Equal(new() { [5] = 10, [101] = 2 }, table.GetEntryByID(2)!.ItemGroupDic);
        Assert.Equal(2, table.Errors.Count);
        // 1000 + 250 * 2 = 1500 is already a full hundred, while 1000 + 260 * 2 = 1520 is raised
        // to 1600.
        Assert.Equal([1500, 1600], new[] { 250, 260 }.Select(table.GetEntryByID(1)!.GetCoinNum));
    }

    /// <summary>
    /// Two of the 17 rows come from the text above and the table adds the other 15 itself, with
    /// negative ids. Adding a lesson there changes this count and the last row.
    /// </summary>
    [Fact]
    public void Every_occasion_tries_the_lessons_first()
    {
        Load(("pop_dialog", "id name\n0 mine\n1 other"));
        var rows = KTableManager.GetPopDialog().Entries;
        Assert.Equal(17, rows.Count);
        Assert.Equal(("intro_main_in", -1), (rows[0].Name, rows[0].DialogOrder));
        Assert.Equal(("test_workshop_in", -15), (rows[^1].Name, rows[^1].Id));
    }
}
