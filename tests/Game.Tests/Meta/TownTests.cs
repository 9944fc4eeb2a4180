/*
 * Plays the town through its screen and checks the player's data behind it. Interface tests go to
 * the town page, tap a place by its position number and then read Building and UserData, while
 * others call the player's methods directly or let TownLife play a month. The fixture is created
 * anew for each test and disposed after it, but the data is reached through the static
 * UserData.Current. Time passes by ticks or by skipping the clock, so results are read after the
 * tick that brings them about.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Town;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta;

public sealed class TownTests : IDisposable
{
    /// <summary>
    /// These are positions on the map, as taken by Building.At and FindPlace, and not building ids.
    /// What stands at a position can change, as the move of the forge shows.
    /// </summary>
    private const uint IronYard = 2;
    private const uint Forge = 3;
    private const uint Plot = 6;

    private readonly GameFixture game = GameFixture.Start(open: OpenParts.Town);

    private static UserData Player => UserData.Current;

    private static CitadelDialog Town => CitadelDialog.GetCurrent()!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Player_builds_hurries_fetches_and_moves()
    {
        GoToTown();
        // The plot is still empty, so this tap offers the build button. The later tap on the same
        // plot opens the menu of the building that now stands there.
        Tap(Plot);
        OnScreen.Press("buildButton");
        game.Tick(1);
        Assert.Equal((Dialog.Main_Dialog, true), (KUIManager.Instance.GetTop()!.DialogName, Building.At(Plot)!.IsUpgrading));

        Tap(Plot);
        PressMenu(BuildingMiniMenuType.SPEED_UP_UPGRADE);
        OnScreen.Choose(1);
        game.Tick(1);
        Assert.Equal((1, 99), (Building.At(Plot)!.Level, Player.GetGem()));

        // Read before the tap, because the bubble over the yard hands its iron to the store and
        // the gain is checked as a difference.
        var iron = Player.GetIron();
        Tap(Town.FindPlace(IronYard)!.bubble.bg);
        Assert.True(Player.GetIron() > iron);

        Tap(Forge);
        PressMenu(BuildingMiniMenuType.MORE);
        OnScreen.Press("bottomBtn");
        game.Tick(1);
        // After the move was begun from the forge's menu, this tap names its destination. The plot
        // is already built on, so the two buildings change places.
        Tap(Plot);
        Assert.Equal(
            (BuildingType.BUILDING_PART, BuildingType.BUILDING_FORGE), (Building.At(Forge)!.Kind, Building.At(Plot)!.Kind));
        Assert.Equal(Town.ResBarMask, MenuDialog.GetCurrent()!.ResBarMask);
    }

    /// <summary>What lies ready when a yard is raised, and finds no room, is still there afterwards; and nobody pays twice.</summary>
    [Fact]
    public void Raising_a_building_costs_once_and_loses_nothing()
    {
        Building.At(0)!.Data.Level = 2;
        GoToTown();
        var yard = Building.At(IronYard)!;
        var price = yard.NextLevelConfig!.UpgradeCosts[0].Count;
        // Adding a whole capacity fills the store whatever it held, so iron waiting in the yard
        // finds no room. The amount held is read afterwards for the same reason: it is what the
        // store took, not what was offered.
        Player.AddItem(Currency.IRON, Player.GetCurrencyCapacity(Currency.IRON), "test");
        var (held, ready) = (Player.GetIron(), Player.GetProduceInfo(yard.Id).produced);
        Tap(IronYard);
        PressMenu(BuildingMiniMenuType.UPGRADE);
        OnScreen.Press("upgradeBtn", times: 3);
        game.Tick(1);
        // Iron may move between the store, the yard's production and its reserve, so the sum of
        // the three is compared. It must fall by one price although the button was pressed three
        // times.
        Assert.Equal(ready + held - price, Player.GetIron() + Player.GetProduceInfo(yard.Id).produced + Kept(yard));

        // it ends while nobody plays, and works on from then
        var row = (IBuildingItemProducer)yard.NextLevelConfig!;
        // The skip covers the upgrade and one hour more. The yard therefore has one hour's
        // production at the speed of level 2, and what was kept in reserve comes on top.
        game.Host.Time.Skip(row.UpgradeTime + 3600);
        game.Tick(1);
        Assert.Equal((2, (int)row.ProduceSpeed + Kept(yard)), (yard.Level, Player.GetProduceInfo(yard.Id).produced));
    }

    [Fact]
    public void Area_opens_with_the_post_house_once_its_dust_has_gone()
    {
        var post = Building.At(0)!;
        // The row's id serves as the level that opens the area. The post house is put one level
        // below it and marked as upgrading, so finishing the upgrade reaches exactly that level.
        var opener = KTableManager.GetBuildingBase().Entries.First(row => row.UnlockArea == 1).Id;
        post.Data.Level = opener - 1;
        post.Data.Status = BuildingStatus.Upgrading;
        Player.FinishBuildingUpgrade(post.Id);
        // Reaching the level does not open the area yet; that happens during the visit to the town
        // that follows.
        Assert.False(Player.IsAreaOpened(1));

        GoToTown();
        Assert.True(Player.IsAreaOpened(1));
        Assert.All(Town.Node.FindAll<Image>(), image => Assert.NotEqual("ui/town/dust", image.Address));
    }

    [Fact]
    public void Map_is_free_again_when_a_dialog_about_a_place_is_swept_away()
    {
        GoToTown();
        Tap(Plot);
        Assert.False(Town.ShowBubble);
        // Sweeping dialogs away by level bypasses their own buttons, yet the bubbles and the menu
        // must come back just as after an ordinary close.
        KUIManager.Instance.ClearDialogsTillLevel(1);
        game.Tick(1);
        Assert.Equal((true, true), (Town.ShowBubble, MenuDialog.GetCurrent()!.view.UIRoot.ActiveSelf));
    }

    [Fact]
    public void People_come_out_of_houses_whether_the_player_looks_or_not()
    {
        GoToTown();
        var people = Town.Node.FindAll<Pedestrian>();
        // Waits until somebody is indoors before leaving the page; otherwise the final check could
        // pass without a person ever having had to come out.
        game.TickUntil(() => people.Exists(IsInside));
        MenuDialog.GetCurrent()!.ToPage(MainPageType.BATTLE);
        game.Tick(12);
        GoToTown();
        Assert.DoesNotContain(people, IsInside);

        // Being inside a house shows as a group with alpha 0. A pedestrian without a Group does
        // not match the pattern and counts as outside.
        static bool IsInside(Pedestrian somebody) => somebody.Node.Get<Group>() is { Alpha: 0 };
    }

    /// <summary>As "Get" beside the level of the post house does.</summary>
    [Fact]
    public void Map_is_as_near_as_before_when_a_dialog_leads_on_to_another_place()
    {
        GoToTown();
        var map = Town.Node.FindAll<ScrollDrag>().Single();
        const float near = 1.2f;
        map.LookAt(default, near);
        Town.FocusOn(IronYard, default);
        game.Tick(1);
        Assert.NotEqual(near, map.Scale);
        // No tick runs between leaving one place and moving to the next, so the way back is cut
        // off before it has played. The scale of 1.2 must still be the one restored, not the one
        // used while focused.
        Town.UnFocus();
        Town.MoveToBuilding(Building.At(0)!.Id);
        game.Tick(1);
        Assert.Equal(near, map.Scale);
    }

    [Fact]
    public void Map_fills_a_window_that_has_become_narrow()
    {
        GoToTown();
        var map = Town.Node.FindAll<ScrollDrag>().Single();
        game.Host.Display.Resize(new Vector2(300, 1400));
        // The pointer is put in the middle of the new window so that the wheel turns over the map.
        // Afterwards the map's scaled height must match the view within one unit, leaving no bare
        // strip.
        game.Host.Input.Move(game.Host.Display.Size / 2);
        game.Host.Input.TurnWheel(-Vector2.UnitY);
        game.Tick(1);
        Assert.Equal(map.Node.Rect!.Size.Y, map.map.Rect!.Size.Y * map.Scale, 1f);
    }

    [Fact]
    public void Month_of_a_town_goes_by_without_a_loss()
    {
        var paid = 0;
        // The single | binds tighter than &&, so a reason must contain "Building" and also
        // "Upgrade" or "Add". Losses alone count: a change from 100 to 40 adds 60, one from 40 to
        // 100 adds 0. The handler must be attached before the month is played.
        Player.OnItemChanged += change =>
            paid += change.reason.Contains("Building") && change.reason.Contains("Upgrade") | change.reason.Contains("Add")
                ? Math.Max(0, change.before - change.after)
                : 0;
        var before = PriceOfAll();
        var town = new TownLife { Visited = CheckStores }.Play(30);
        // The price of the town is summed over levels, including one under construction: a
        // building at level 2 that is being raised counts levels 1, 2 and 3. Its growth must equal
        // what was paid, so an upgrade charged twice or not at all breaks the equality.
        Assert.Equal(PriceOfAll() - before, paid);
        Assert.Equal(town.Unfetched, Orders());
        Assert.All(KTableManager.GetBuildingTypeOrder().Entries, row => Assert.True(Player.IsBuildingTypeFull(row.BuildingType)));
    }

    [Fact]
    public void Town_laid_out_anew_has_all_that_its_post_house_allows()
    {
        Building.At(0)!.Data.Level = 4;
        // Studied beforehand so that there is a technology for the rebuilding to set back; its
        // level is expected to be 0 at the end.
        Player.Technologies.StudyTech(TechType.COIN_RAISE);
        Player.Rebuilding.RebuildAllBuildings();
        Assert.All(KTableManager.GetBuildingTypeOrder().Entries, row => Assert.True(Player.IsBuildingTypeFull(row.BuildingType)));
        Assert.All(Player.GetBuildingByType(BuildingType.BUILDING_COIN), well => Assert.Equal(4, well.Level));
        // As many distinct positions as buildings means that no two were laid on the same place.
        Assert.Equal(Buildings().Count, Buildings().Select(building => building.Data.Pos).Distinct().Count());
        game.Host.Time.Skip(3600);
        Assert.All(
            Buildings().Where(building => building is BuildingItemProducer),
            building => Assert.True(Player.GetProduceInfo(building.Id).produced > 0));

        Assert.True(Player.Rebuilding.CalcAllBuildingConvertGems() > 0);
        Assert.Equal(0, Player.GetTechLevel(TechType.COIN_RAISE));
    }

    /// <summary>
    /// Runs as the Visited callback of the month. The range from 0 to int.MaxValue rules out
    /// negative stores, which is also how an overflowing count would show, and no production may
    /// exceed its total.
    /// </summary>
    private static void CheckStores()
    {
        Assert.InRange(Player.GetIron(), 0, int.MaxValue);
        Assert.InRange(Player.GetCurrencyCapacity(Currency.IRON), 0, int.MaxValue);
        Assert.InRange(Player.GetItemCountByItemId(Currency.PART), 0, int.MaxValue);
        Player.BuildingForeach(id =>
        {
            var state = Player.GetProduceInfo(id);
            Assert.InRange(state.produced, 0, state.total);
            return true;
        });
    }

    /// <summary>What all levels cost that stand, or are being built.</summary>
    private static int PriceOfAll() => Buildings().Sum(building => Enumerable
        .Range(1, building.Level + (building.IsUpgrading ? 1 : 0))
        .Sum(level => BuildingConfigHelper.GetConfig(building.Kind, level)!.UpgradeCosts.Sum(cost => cost.Count)));

    /// <summary>
    /// Adds up the totals of producers whose type is not Item, which leaves out the yards' steady
    /// output and can be compared with the orders TownLife has not fetched.
    /// </summary>
    private static int Orders() => Buildings().Select(building => Player.GetProduceInfo(building.Id))
        .Where(state => state.createType != CreatingType.Item).Sum(state => state.total);

    private static List<Building> Buildings()
    {
        var all = new List<Building>();
        Player.BuildingForeach(id =>
        {
            all.Add(Building.Of(id)!);
            return true;
        });
        return all;
    }

    /// <summary>
    /// Gives the reserve cut down to a whole number, or 0 for a building that has no creating info.
    /// </summary>
    private static int Kept(Building building) => (int)(Player.GetCreatingInfo(building.Data)?.ReserveCount ?? 0);

    /// <summary>
    /// Two seconds let the page change finish and the town do its work on arrival, such as opening
    /// an area, before anything is tapped.
    /// </summary>
    private void GoToTown()
    {
        MenuDialog.GetCurrent()!.ToPage(MainPageType.CITADEL);
        game.Tick(2);
    }

    /// <summary>
    /// Presses at the centre of the place, holds for 0.1 seconds and releases, then allows a second
    /// for the menu or dialog to come up.
    /// </summary>
    private void Tap(uint pos)
    {
        game.Host.Input.Press(Town.FindPlace(pos)!.Centre);
        game.Tick(0.1);
        game.Host.Input.Release();
        game.Tick(1);
    }

    private void Tap(Image image)
    {
        game.Host.Input.Tap(image.Node);
        game.Tick(1);
    }

    /// <summary>
    /// Single throws when the open menu has no button of this type or more than one, so a missing
    /// entry fails here and not at a later check.
    /// </summary>
    private static void PressMenu(BuildingMiniMenuType type) =>
        OnScreen.Press(Town.MiniMenu.AllBtns.Single(button => button.Type == type).button);
}
