/*
 * Checks what can happen to a piece of equipment: levelling, better quality, refining, wearing,
 * replacing, taking apart and listing in the bag. Give puts a piece into the bag and returns it,
 * and the tests pass it on to Equipment. Pieces are told apart by their BagId, which stays the
 * same when quality changes the ItemId. Costs are checked through the coins and nails left over,
 * so amounts given at the start of a test belong to its expected numbers.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Player;

public sealed class EquipmentTests : IDisposable
{
    private const int FineVest = 6011;
    private const int Badge = 6021;

    private readonly PlayerFixture world = new();

    private UserData Player => world.Player;

    private Equipment Equipment => Player.Equipment;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Level 2 costs 75 - 45 = 30 coins and level 3 costs 145 - 95 = 50. With 45 coins level 3 is
    /// refused and nothing is taken; at level 3 the limit is reached, which is reported as
    /// EXCEPTION and not as a lack of coins.
    /// </summary>
    [Fact]
    public void A_piece_rises_by_levels_that_are_paid_up_to_the_limit()
    {
        var vest = Give(PlayerFixture.Vest);
        Player.AddItem(Currency.COIN, 75, "test");
        Assert.Equal("OK 2 45", Rise());
        Assert.Equal("COST_NOT_ENOUGH 2 45", Rise());
        Player.AddItem(Currency.COIN, 100, "test");
        Assert.Equal("OK 3 95", Rise());
        Assert.Equal("EXCEPTION 3 95", Rise());
        Assert.True(Player.IntroSaveState(8));

        // Level and coins are read anew from the player after each attempt, so the text shows the
        // stored state and not that of the item passed in.
        string Rise() => $"{Equipment.LevelUpgradeEquipment(vest).OperationResult} "
            + $"{Player.GetItemLevelByBagId(vest.BagId)} {Player.GetCoin()}";
    }

    [Fact]
    public void A_better_quality_keeps_level_and_place_and_then_can_be_refined()
    {
        var vest = Give(PlayerFixture.Vest, level: 3);
        Equipment.Wear(vest);
        // Before the quality rises, refining is an EXCEPTION, a step that is not open, while the
        // quality step is open but lacks its cost. The two results must stay distinct.
        Assert.True(Equipment.EquipmentCanRefine(vest).Is(CostOperation.Result.EXCEPTION));
        Assert.True(Equipment.QualityUpEquipment(vest).Is(CostOperation.Result.COST_NOT_ENOUGH));

        Equipment.PresentEquipmentQualityUpCosts(vest.BagId);
        Player.AddItem(PlayerFixture.Nail, 2, "test");
        Player.AddItem(Currency.COIN, 10, "test");
        Assert.True(Equipment.QualityUpEquipment(vest).Is(CostOperation.Result.OK));
        // The worn piece is fetched again, since its ItemId has changed. Level 3 and the BagId are
        // kept, so it still lies in its place.
        var fine = Equipment.GetWearedEquipment(EquipmentPos.ARMOR)!;
        Assert.Equal((FineVest, 3, vest.BagId), (fine.ItemId, fine.Lv, fine.BagId));
        Assert.True(Equipment.QualityUpEquipment(fine).Is(CostOperation.Result.EXCEPTION));

        Assert.True(Equipment.RefineEquipment(fine).Is(CostOperation.Result.OK));
        // The presented costs, two nails and ten coins pay for the quality step and the refining
        // together without remainder.
        Assert.Equal((0, 0), (Player.GetCoin(), Player.GetItemCountByItemId(PlayerFixture.Nail)));
    }

    [Fact]
    public void Two_badges_are_worn_side_by_side()
    {
        var badges = Enumerable.Range(0, 3).Select(_ => Give(Badge)).ToList();
        Assert.Equal(EquipmentPos.BADGE1, Equipment.Wear(badges[0]).Info.Pos);
        Assert.Equal(EquipmentPos.BADGE2, Equipment.Wear(badges[1]).Info.Pos);
        // Without a position the first free place is used. With one, the third badge pushes out
        // the first, which is why taking off badges[0] fails further down while badges[1] is found
        // at BADGE2.
        Assert.Equal(EquipmentPos.BADGE1, Equipment.Wear(badges[2], EquipmentPos.BADGE1).Info.Pos);

        Assert.True(Equipment.TakeOff(badges[1], out var pos));
        Assert.Equal(EquipmentPos.BADGE2, pos);
        Assert.False(Equipment.TakeOff(badges[0], out _));
        Assert.Equal(badges[2].BagId, Equipment.GetWearedEquipment(EquipmentPos.BADGE1)?.BagId);
    }

    [Fact]
    public void What_is_worn_gives_way_to_a_new_piece_and_goes_by_mail_when_the_bag_is_full()
    {
        Equipment.Wear(Give(PlayerFixture.Vest, level: 2));
        // Thirty nails make three full stacks of ten, which leaves no room for the old vest. The
        // replaced piece must not vanish, so it arrives as the one reward of a single local mail.
        Player.AddItem(PlayerFixture.Nail, 30, "test");
        Equipment.ReplaceEquipment(FineVest, 3, "test");
        var worn = Equipment.GetWearedEquipment(EquipmentPos.ARMOR)!;
        Assert.Equal((FineVest, 3), (worn.ItemId, worn.Lv));
        // The new piece is put on directly, so it gets no mark as unseen.
        Assert.False(TipsHelper.Instance.IsNew(worn.BagId));
        Assert.Equal(PlayerFixture.Vest, Assert.Single(Assert.Single(Player.GetLocalMail()).Rewards).ItemId);
    }

    /// <summary>
    /// Levels 2 and 3 cost 30 + 50 = 80 coins, and half of that is 40. The list passed next
    /// contains the same vest again; it is already gone and pays nothing, and the vest at level 1
    /// has no paid levels to return.
    /// </summary>
    [Fact]
    public void Taking_apart_gives_back_half_of_the_levels_once()
    {
        var vests = new[] { Give(PlayerFixture.Vest, level: 3), Give(PlayerFixture.Vest) };
        Equipment.DismantleItems(vests[0], 1);
        Assert.Equal(40, Player.GetCoin());
        Equipment.MultiDismantleItems(vests);
        Assert.Equal(40, Player.GetCoin());
        Assert.Equal(0, Player.GetBagItemCount());
    }

    [Fact]
    public void The_bag_lists_stacks_and_leaves_out_what_is_worn_or_taken()
    {
        Player.AddItem(PlayerFixture.Nail, 25, "test");
        var (worn, free) = (Give(PlayerFixture.Vest), Give(FineVest));
        Equipment.Wear(worn);
        Assert.Equal("3001x10 3001x10 3001x5", List(BagFilter.TYPE_WORKSHOP));
        Assert.Equal("6011x1", List(BagFilter.TYPE_EQUIPMENT));
        Assert.Equal("6001x1 6011x1", List(BagFilter.TYPE_EQUIPMENT | BagFilter.INCLUDE_WEARED));
        // The processor receives the whole amount of an entry and returns how much to list; 0
        // leaves it out. For the nails 25 - 5 = 20 gives two stacks of ten, so stacks are cut
        // after the processor has run.
        Assert.Equal("3001x10 3001x10", List(
            BagFilter.TYPE_WORKSHOP | BagFilter.TYPE_EQUIPMENT,
            (_, bagId, count) => bagId == free.BagId ? 0 : count - 5));

        string List(BagFilter filter, GetBagProcessor? processor = null) => string.Join(
            ' ', Player.GetBag(filter, processor).Select(item => $"{item.ItemId}x{item.Count}"));
    }

    [Fact]
    public void New_pieces_are_marked_until_the_player_has_seen_them()
    {
        var tips = TipsHelper.Instance;
        // The helper has to listen before the pieces are added, as the marks come from the item
        // event.
        Player.OnItemChanged += tips.OnItemChanged;
        var (first, second) = (Give(PlayerFixture.Vest).BagId, Give(Badge).BagId);
        Assert.True(tips.IsNew(first) && tips.IsNew(second) && tips.ShowMenuHeroBtnBtnTip);

        tips.OnHideNewMark(first);
        // Leaving the hero page without having opened it clears no marks, so the second piece
        // stays new. The pair of calls further down counts as a visit and clears it.
        tips.OnHeroPageDeactive();
        Assert.True(!tips.IsNew(first) && tips.IsNew(second));

        tips.OnHeroPageActive();
        tips.OnHeroPageDeactive();
        Assert.False(tips.IsNew(second));
    }

    [Fact]
    public void The_workbench_calls_only_while_an_improvement_can_be_paid()
    {
        // The presented costs and one nail are enough for the tip to show. Spending the coins
        // hides it again although the nails are still there, so the tip follows the current stock.
        Equipment.PresentEquipmentQualityUpCosts(Give(PlayerFixture.Vest).BagId);
        Player.AddItem(PlayerFixture.Nail, 1, "test");
        Assert.True(TipsHelper.Instance.ShowEhanceTip);

        Player.CostItem(Currency.COIN, Player.GetCoin(), "test");
        Assert.False(TipsHelper.Instance.ShowEhanceTip);
    }

    /// <summary>
    /// AddItem returns the BagId, through which the stored item is fetched. The item must fit into
    /// the bag, as the lookup is taken to succeed.
    /// </summary>
    private GameItem Give(int itemId, int level = 1) =>
        Equipment.GetItemByBagId(Player.AddItem(itemId, 1, "test", level: level))!;
}
