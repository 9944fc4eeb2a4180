/*
 * Follows equipment through raising, improving, refining and dismantling. Tests give the player
 * pieces and materials, open a dialog, press its buttons, often twice, and compare the Purse
 * string with the expected balance. Pieces are followed by their BagId, because improving changes
 * the ItemId. The constructor ticks one second before each test, and Dispose ends the game that
 * the fixture started.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Gear;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>What becomes of equipment at the workbench, and that everything is paid and given once, however one taps.</summary>
public sealed class WorkbenchTests : IDisposable
{
    private const int HandyCoat = 2122;
    private const int GrandGloves = 2224;
    private const int Pattern = 2001;
    private const int Polish = 2002;

    private readonly GameFixture game = GameFixture.Start(open: OpenParts.Gear);

    public WorkbenchTests() => game.Tick(1);

    private static UserData Player => UserData.Current;

    /// <summary>
    /// Coins, patterns and polish in this order, so "9790 10 9" means 9790 coins, 10 patterns and 9
    /// polish.
    /// </summary>
    private static string Purse =>
        $"{Player.GetCoin()} {Player.GetItemCountByItemId(Pattern)} {Player.GetItemCountByItemId(Polish)}";

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_coat_is_raised_improved_and_refined()
    {
        Unlock();
        Player.AddItem(Currency.COIN, 10000, "test");
        Player.AddItem(Pattern, 10, "test");
        Player.AddItem(Polish, 9, "test");
        var coat = Give(HandyCoat);
        new EquipmentImproveDialog(coat.BagId).Open();
        game.Tick(1);
        // Here two presses are two purchases: together they cost 210 coins and bring the coat from
        // level 1 to 3.
        OnScreen.Press("btnUpgrade", times: 2);
        Assert.Equal("9790 10 9", Purse);

        Tap("tabs", 1);
        OnScreen.Press("btnUpgrade");
        Assert.Equal("7390 4 9", Purse);
        // The first improvement took 2400 coins and 6 patterns. With 4 patterns left this press
        // must change nothing, not even the coins.
        OnScreen.Press("btnUpgrade");
        Assert.Equal("7390 4 9", Purse);

        Tap("tabs", 2);
        // A refinement costs 1500 coins and 3 polish, and the second press must not pay again. The
        // coat has kept level 3 through its change of ItemId.
        OnScreen.Press("btnUpgrade", times: 2);
        game.Tick(1);
        var first = Find(coat);
        Assert.Equal((HandyCoat + 1, 3, "5890 4 6"), (first.ItemId, first.Lv, Purse));
        Assert.NotEqual(0, first.RefineDropId);

        OnScreen.Press("btnRefineAgain", times: 2);
        // The new result is paid for but only offered: the coat stays the same until it is saved,
        // and saving costs nothing more.
        Assert.Equal((first, "4390 4 3"), (Find(coat), Purse));
        OnScreen.Press("btnSave", times: 2);
        Assert.NotEqual(first.RandomSeed, Find(coat).RandomSeed);
        OnScreen.Press("btnClose");
        game.Tick(1);
        Assert.Equal((Dialog.Main_Equipment_Upgrade_Dialog, "4390 4 3"), (OnScreen.Dialogs.Last(), Purse));
    }

    /// <summary>The price stands on the button of one dialog, and above that of the other.</summary>
    [Theory]
    [InlineData(Key.Space, 1)]
    [InlineData(Key.Enter, 3)]
    public void Of_all_keys_only_Enter_pays(Key key, int level)
    {
        Player.AddItem(Currency.COIN, 10000, "test");
        var coat = Give(HandyCoat);
        // The second dialog opens above the first, and each gets the key once. Enter therefore
        // raises the coat from 1 to 2 and then to 3, while Space leaves it at 1.
        KGameDialogBase[] dialogs =
            [new MainEquipmentDetailDialog(GameEvents.ShowItemDetail.Mode.EQUIP_UNWEAR, coat), new EquipmentImproveDialog(coat.BagId)];
        foreach (var dialog in dialogs)
        {
            dialog.Open();
            game.Tick(1);
            game.Host.Input.Press(key);
            game.Host.Input.Release(key);
            game.Tick(1);
        }

        Assert.Equal(level, Find(coat).Lv);
    }

    [Fact]
    public void What_is_selected_comes_apart_once_and_good_pieces_only_after_a_question()
    {
        var (worn, gloves) = (Give(HandyCoat), Give(GrandGloves));
        // Worn before the selection is made, so that selecting by quality has a worn coat it must
        // leave out. The second coat is the one to come apart, for 80 coins and 2 patterns.
        Player.Equipment.Wear(worn);
        Give(HandyCoat);
        new MainWorkbenchDialog().Open();
        game.Tick(1);
        Tap("tabMultiDismantle", 0);
        Tap("togglesQuality", 1);
        OnScreen.Press("btnDismantle", times: 2);
        game.Tick(2);
        Assert.Equal("80 2 0", Purse);

        game.Host.Input.Tap(Top.FindAll<Varrowmede.Meta.Items.BagItemIcon>().Find(icon => icon.BagItem.BagId == gloves.BagId)!.Node);
        game.Tick(1);
        OnScreen.Press("btnDismantle");
        game.Tick(1);
        // The first choice declines, and the purse must stay as it was. The second one, further
        // down, accepts and adds 160 coins and 4 patterns for the gloves.
        OnScreen.Choose(0);
        game.Tick(1);
        Assert.Equal("80 2 0", Purse);
        OnScreen.Press("btnDismantle");
        game.Tick(1);
        OnScreen.Choose(1);
        game.Tick(2);
        Assert.Equal(("240 6 0", worn.BagId), (Purse, Assert.Single(Player.Equipment.Worn).Piece.BagId));
    }

    [Fact]
    public void A_worn_coat_taken_apart_no_longer_protects()
    {
        // Measured before the coat is put on, so equal power at the end proves that its bonus has
        // gone with it.
        var power = Player.GetPlayerPower();
        var coat = Give(HandyCoat);
        Player.Equipment.Wear(coat);
        new MainDismantleDialog(coat).Open();
        game.Tick(1);
        OnScreen.Press("btnConfirm", times: 2);
        game.Tick(1);
        Assert.Equal((power, "80 2 0"), (Player.GetPlayerPower(), Purse));
    }

    private static Node Top => KUIManager.Instance.GetTop()!.Node;

    /// <summary>
    /// Reads the piece from the bag again, since the one a test holds may show an earlier state. It
    /// must still exist there.
    /// </summary>
    private static GameItem Find(GameItem piece) => Player.Equipment.GetItemByBagId(piece.BagId)!;

    /// <summary>
    /// Uses the result of AddItem as the BagId of the new piece.
    /// </summary>
    private static GameItem Give(int itemId) => Player.Equipment.GetItemByBagId(Player.AddItem(itemId, 1, "test"))!;

    /// <summary>Refining opens with the second chapter.</summary>
    private static void Unlock() => Player.OnMainlineBattleFinished(
        succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));

    /// <summary>
    /// The place counts from 0 among toggles with the same name in the top dialog; ElementAt throws
    /// if there are fewer.
    /// </summary>
    private void Tap(string toggle, int place)
    {
        game.Host.Input.Tap(Top.FindAll<Toggle>().Where(found => found.Node.Name == toggle).ElementAt(place).Node);
        game.Tick(1);
    }
}
