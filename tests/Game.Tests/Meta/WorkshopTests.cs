/*
 * Tests laying out materials, crafting a weapon from them and taking it apart. Enter unlocks the
 * page, fills the bag and opens the view; Tap then moves an item from the bag to the slots. The
 * strings Bag and Slots describe both sides, so one comparison covers items, counts and order.
 * Tests tick after each action, since the view catches up with the player's data over time.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Crafting;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>The workshop, as a player uses it.</summary>
public sealed class WorkshopTests : IDisposable
{
    private const int Spring = 3002;
    private const int Wire = 3004;
    private const int Feather = 3007;
    private const int PigeonsBlueprint = 4113;

    private readonly GameFixture game = GameFixture.Start();

    public WorkshopTests() => game.Tick(1);

    private static UserData Player => UserData.Current;

    /// <summary>
    /// Looked up anew at each use, because the current page changes. It works only while the
    /// workshop is the page shown.
    /// </summary>
    private static MainWorkshopView View => MenuDialog.GetCurrent()!.CurrentPage!.Node.Get<MainWorkshopView>()!;

    /// <summary>
    /// Lists the icons in the order they are found, such as "3007x1 3002x2", and leaves out empty
    /// cells, whose ItemId is 0.
    /// </summary>
    private static string Bag => string.Join(' ', View.bagAdapter.Node.FindAll<BagItemIcon>()
        .Where(icon => icon.BagItem.ItemId != 0).Select(icon => $"{icon.BagItem.ItemId}x{icon.BagItem.Count}"));

    /// <summary>
    /// A slot that is not active is written as 0, so gaps between materials can be seen.
    /// </summary>
    private static string Slots => string.Join(' ', View.materials.Select(slot => slot.Node.ActiveSelf ? slot.BagItem.ItemId : 0));

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_door_tells_which_floor_opens_it()
    {
        MenuDialog.GetCurrent()!.ToPage(MainPageType.WORKSHOP);
        game.Tick(1);
        // The page change was refused: the player stays on the battle page and gets a message
        // instead.
        Assert.Equal(MainPageType.BATTLE, MenuDialog.GetCurrent()!.currentPageType);
        Assert.Contains(KUIManager.Instance.Node.FindAll<Text>(), text => text.Value == "Opens on floor 3 of Dusty Hollow");
    }

    [Fact]
    public void Materials_become_a_weapon_that_the_next_run_begins_with()
    {
        Enter((Spring, 4), (Wire, 1), (Feather, 1));
        Tap(Spring);
        Tap(Spring);
        Tap(Wire);
        Assert.Equal($"{Spring} {Spring} {Wire} 0 0", Slots);
        // Two of four springs are laid out, so two are left. The single wire is laid out as well
        // but still stands in the bag as x1.
        Assert.Equal($"{Feather}x1 {Spring}x2 {Wire}x1", Bag);
        Tap(Wire);
        Assert.Equal($"{Spring} {Spring} {Wire} 0 0", Slots);    // it keeps its place, but is used up
        // Takes back the spring in the second slot. The gap stays open, and the feather fills it
        // without moving the wire.
        View.materials[1].Node.Get<Button>()!.Click();
        Tap(Feather);
        Assert.Equal($"{Spring} {Feather} {Wire} 0 0", Slots);
        Assert.Equal("Wakes Two Sparrows", View.txtTitle.Value);

        View.btnCraft.button.Click();
        game.Tick(2);
        // One spring of four was used along with the only wire and feather, and crafting took 5 of
        // 100 gems.
        Assert.Equal(("Two Sparrows", $"{Spring}x3", 95), (View.txtResultName.Value, Bag, Player.GetGem()));
        OnScreen.Press("btnFight");
        game.Tick(1);
        Assert.Equal(MainPageType.BATTLE, MenuDialog.GetCurrent()!.currentPageType);
        Assert.Contains(KUIManager.Instance.Node.FindAll<Text>(), text => text.Value == "Two Sparrows in hand");
    }

    [Fact]
    public void What_was_laid_out_goes_when_the_bag_no_longer_holds_it()
    {
        Enter((Spring, 3));
        for (var i = 0; i < 3; i++)
            Tap(Spring);
        // Two of the three springs laid out are spent elsewhere. After the next tick the slots
        // must shrink to the one still owned.
        Player.CostItem(Spring, 2, "test");
        game.Tick();
        Assert.Equal($"{Spring} 0 0 0 0", Slots);

        // Leaves 4 gems, one too few for crafting. The click must lead to the gem shop and use up
        // neither gems nor the spring.
        Player.CostItem(Currency.GEM, 96, "test");
        View.btnCraft.button.Click();
        game.Tick(1);
        Assert.Equal(Dialog.Main_Shop_Gem_Dialog, OnScreen.Dialogs.Last());
        Assert.Equal((4, 1), (Player.GetGem(), Player.GetItemCountByItemId(Spring)));
    }

    [Fact]
    public void A_blueprint_is_not_spent_before_its_materials_are_there()
    {
        Enter((PigeonsBlueprint, 1), (Spring, 2), (Feather, 2));
        Tap(PigeonsBlueprint);
        Tap(Spring);
        // One spring is not enough for this blueprint, so the click must craft nothing. The
        // blueprint stays laid out, and adding two feathers completes it.
        View.btnCraft.button.Click();
        game.Tick(2);
        Assert.Null(Player.Workshop.GetCraftedWeapon());
        Assert.StartsWith("It needs 2 more of", View.txtTitle.Value);

        Tap(Feather);
        Tap(Feather);
        View.btnCraft.button.Click();
        game.Tick(2);
        Assert.Equal("Homing Pigeons", View.txtResultName.Value);
    }

    [Fact]
    public void A_weapon_taken_apart_gives_materials_back_and_room_for_them()
    {
        Enter((Spring, 1));
        // Taken before crafting changes the view, to check at the end that the slots return to the
        // same place within one unit.
        var place = View.slotBgs[0].Rect!.GetCentre();
        Tap(Spring);
        View.btnCraft.button.Click();
        game.Tick(2);
        OnScreen.Press("btnDecompose");
        game.Tick(1);
        // In this dialog the first choice goes ahead with it.
        OnScreen.Choose(0);
        game.Tick(3);
        Assert.Equal(Dialog.Common_Item_Claim_Dialog, OnScreen.Dialogs.Last());
        Assert.Null(Player.Workshop.GetCraftedWeapon());
        Assert.True(View.craftNode.ActiveSelf);
        Assert.Equal(0, Vector2.Distance(place, View.slotBgs[0].Rect!.GetCentre()), 1f);
        // The only spring went into the weapon, so whatever is in the bag now came from taking it
        // apart.
        Assert.NotEqual("", Bag);
    }

    /// <summary>
    /// The room has to be finished before the page change, which is refused while the workshop is
    /// locked. Items are added before the page opens, so the view starts with them.
    /// </summary>
    private void Enter(params (int Item, int Count)[] bag)
    {
        Player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));
        foreach (var (item, count) in bag)
            Player.AddItem(item, count, "test");
        MenuDialog.GetCurrent()!.ToPage(MainPageType.WORKSHOP);
        game.Tick(1);
    }

    /// <summary>
    /// Clicks the first icon of this item and ticks once. The item must have an icon in the bag, or
    /// the lookup fails.
    /// </summary>
    private void Tap(int item)
    {
        View.bagAdapter.Node.FindAll<BagItemIcon>().Find(icon => icon.BagItem.ItemId == item)!.Node.Get<Button>()!.Click();
        game.Tick();
    }
}
