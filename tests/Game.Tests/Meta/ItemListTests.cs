/*
 * Checks how lists of items are split, joined, sorted and shown, without starting a whole game.
 * The items are looked up in the tables, so the constructor loads these first.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Meta;

public sealed class ItemListTests : HostTest
{
    public ItemListTests() => KTableUtil.ReloadTable();

    [Fact]
    public void Items_are_parted_into_the_stacks_of_a_bag()
    {
        List<GameItem> items = [new(3001, 250), new(Currency.GEM, 4000), new(777777, 3), new(3002, 3)];
        items.DistinctItemsWithStack();
        // 250 nails become 99, 99 and 52, while gems stay in one heap. The unknown id is dropped
        // and logged, and the kinds come out in reverse order.
        Assert.Equal("3002x3 4x4000 3001x99 3001x99 3001x52", Told(items));
        Assert.Contains("there is no item 777777", Log);

        items.GroupById();
        Assert.Equal("3002x3 4x4000 3001x250", Told(items));
    }

    [Fact]
    public void The_best_of_each_kind_comes_first()
    {
        GameItem[] items =
            [new(3001, 1), new(4102, 1), new(4113, 1), new(Currency.GEM, 5), new(4105, 2), new(4105, 7), new(5101, 1)];
        // Equal items are ordered by count, so 4105x7 stands before 4105x2.
        Assert.Equal("4x5 4113x1 4105x7 4105x2 4102x1 5101x1 3001x1", Told(items.Order(ItemComparerQuality.Comparer)));

        // Swapping b and a puts 3001 first, as true sorts after false.
        ItemComparerQuality.comparerOverride = (a, b) => (b.ItemId == 3001).CompareTo(a.ItemId == 3001);
        Assert.Equal(3001, items.Order(ItemComparerQuality.Comparer).First().ItemId);
    }

    [Theory]
    [InlineData(Currency.GEM, 1, "1")]
    [InlineData(3001, 1, null)]
    [InlineData(3001, 2, "2")]
    [InlineData(5902, 2, null)]
    public void A_count_shows_where_it_says_something(int id, int count, string? shown)
    {
        var icon = Layouts.Build<BagItemIcon>("layouts/kit/item");
        var row = KTableManager.GetItemByID(id)!;
        icon.UpdateIcon(ItemIconCom.STANDARD, row, new GameItem(id, count), ItemIconAction.SHOW_DETAIL);
        // A hidden count is read as null. Gems show even a 1, nails only from 2 on, and 5902 shows
        // none.
        Assert.Equal(shown, icon.txtCount.Node.ActiveSelf ? icon.txtCount.Value : null);
        // Currencies can't be tapped, even with SHOW_DETAIL.
        Assert.Equal(!row.IsCurrency, icon.Node.Get<Button>()!.Interactable);
    }

    private static string Told(IEnumerable<GameItem> items) =>
        string.Join(' ', items.Select(item => $"{item.ItemId}x{item.Count}"));
}
