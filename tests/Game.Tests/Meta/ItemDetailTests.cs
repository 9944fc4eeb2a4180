/*
 * Opens the details of items by the same event the game sends, and reads the texts of the dialog
 * that comes up on top. Two tests only look at what is told of an item; the third raises a piece
 * with its button, once by tapping and then by holding. Show waits a second after the event, so
 * the dialog can be read at once.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using static Varrowmede.Runtime.Events.GameEvents.ShowItemDetail.Mode;

namespace Varrowmede.Game.Tests.Meta;

public sealed class ItemDetailTests : IDisposable
{
    /// <summary>A Kettle vest; its last figure is the quality.</summary>
    private const int Vest = 2110;

    private readonly GameFixture game = GameFixture.Start();

    /// <summary>
    /// The first second brings up the menu over which the details open.
    /// </summary>
    public ItemDetailTests() => game.Tick(1);

    private static UserData Player => UserData.Current;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(3001, "Nail", "Good for")]
    [InlineData(4105, "Blueprint: Larkbow", "Made from")]
    [InlineData(5105, "Larkbow", "+85 %")]
    [InlineData(21, "Soup", "Heals you at once. It doesn't keep.")]
    [InlineData(Vest + 1, "Kettle vest", "Level 1/60")]
    public void Every_item_tells_what_it_is(int item, params string[] words)
    {
        Show(DISPLAY_ONLY, new GameItem(item, 1));
        // The first argument is the larger set: all the words must be among the texts, which may
        // hold more.
        Assert.Subset(Texts.ToHashSet(), words.ToHashSet());
    }

    [Theory]
    [InlineData(2, "Less damage from touch 8.0% Fine")]
    [InlineData(3, "Less damage from touch 8.0%|Whoever hurts you gets it back, with postage. Grand")]
    [InlineData(5, "Less damage from touch 8.0%|Whoever hurts you gets it back, with postage. ")]
    public void A_piece_tells_what_its_quality_has_brought_and_what_comes_next(int quality, string lines)
    {
        Show(DISPLAY_ONLY, new GameItem(Vest + quality, 1));
        var extras = KUIManager.Instance.GetTop()!.Node.Find<EquipmentCard>()!.extraLines.Node.FindAll<EquipmentLineView>();
        // A quality's name stands behind an extra only until the piece has reached it. At 2 the
        // first extra still says "Fine"; at 3 it is bare and the next says "Grand"; at 5 both are
        // bare, and the empty value leaves a space at the end.
        Assert.Equal(lines, string.Join('|', extras.Select(line => $"{line.txtName.Value} {line.txtValue.Value}")));
    }

    [Fact]
    public void Holding_the_button_raises_a_piece_until_the_coins_are_gone()
    {
        // AddItem returns the id in the bag, by which the piece's level is read later.
        var vest = Player.Equipment.GetItemByBagId(Player.AddItem(Vest + 1, 1, "test"))!;
        Player.AddItem(Currency.COIN, 500, "test");
        Show(EQUIP_UNWEAR, vest);
        var button = KUIManager.Instance.GetTop()!.Node.FindAll<Button>().Find(found => found.Node.Name == "btnUpgrade")!;
        game.Host.Input.Tap(button.Node);
        game.Tick(1.2);
        // A single tap gives one level.
        Assert.Equal(2, Player.GetItemLevelByBagId(vest.BagId));

        // the first time teaches it
        game.Host.Input.Press(button.Rect.GetCentre());
        game.Tick(5);
        game.Host.Input.Release();
        // Five seconds of holding add two levels, then the 500 coins no longer suffice. The
        // raising has to stop there with the details still on top.
        Assert.Equal((4, Dialog.Main_Equipment_Detail_Dialog), (Player.GetItemLevelByBagId(vest.BagId), OnScreen.Dialogs.Last()));
    }

    private static IEnumerable<string> Texts => OnScreen.TextsOf(KUIManager.Instance.GetTop()!.Node);

    private void Show(GameEvents.ShowItemDetail.Mode mode, GameItem item)
    {
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.ShowItemDetail.Create(mode, item));
        game.Tick(1);
    }
}
