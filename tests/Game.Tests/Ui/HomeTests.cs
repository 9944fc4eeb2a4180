/*
 * Drives the main menu through a whole game: slides between pages, the back key, the touch lock,
 * the moving of a building and the loading gate. The constructor adds plain pages for SHOP and
 * TALENT, ticks until the runtime is ready and then one second more, so that each test starts on
 * the BATTLE page. The tests act through ToPage, sent events or taps on named buttons. Nothing
 * slides until the game is ticked, so they tick and then compare the page types found under the
 * menu's node.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using static Varrowmede.Runtime.Events.GameEvents;

namespace Varrowmede.Game.Tests.Ui;

public sealed class HomeTests : IDisposable
{
    private readonly GameFixture game = new();

    public HomeTests()
    {
        game.Host.Service<HomePages>().Add(MainPageType.SHOP, () => new TestPage(MainPageType.SHOP));
        game.Host.Service<HomePages>().Add(MainPageType.TALENT, () => new TestPage(MainPageType.TALENT));
        game.TickUntil(() => KGameRuntime.Instance.IsReady);
        game.Tick(1);
    }

    private static MenuDialog Menu => MenuDialog.GetCurrent()!;

    /// <summary>
    /// Looks into the node tree instead of asking for the current page, so a slide under way gives
    /// two entries: the page that comes and the one that goes.
    /// </summary>
    private IEnumerable<MainPageType> Seen => Menu.Node.FindAll<MainDialogPageBase>().Select(page => page.PageType);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Tabs_slide_from_page_to_page_and_settings_open_above()
    {
        Tap("tabButtons");
        game.Tick(0.1);
        // After 0.1 seconds the slide is still running: both pages stand in the tree and touches
        // are blocked. At 0.6 seconds BATTLE is gone and touches count again.
        Assert.Equal([MainPageType.SHOP, MainPageType.BATTLE], Seen);
        Assert.True(Menu.PageSwitching);
        Assert.False(KUIManager.Instance.Interactable);

        game.Tick(0.5);
        Assert.Equal([MainPageType.SHOP], Seen);
        Assert.True(KUIManager.Instance.Interactable);

        // On another page than BATTLE the back key leads back to BATTLE.
        KUIManager.Instance.OnBackKey();
        game.Tick(0.5);
        Assert.Equal([MainPageType.BATTLE], Seen);

        Tap("btnSetting");
        game.Tick(0.5);
        Assert.Equal([Dialog.Main_Dialog, Dialog.Setting_Dialog], OnScreen.Dialogs);
    }

    [Fact]
    public void Second_slide_during_the_first_leaves_its_page_on_the_screen()
    {
        var ended = 0;
        Menu.ToPage(MainPageType.TALENT, cb: () => ended++);
        game.Tick(0.1);
        // Comes 0.1 seconds into the first slide. The interrupted slide must still call its
        // callback, or whoever waits for it would hang, hence 2 in the end.
        Menu.ToPage(MainPageType.BATTLE, cb: () => ended++);
        game.Tick(1);
        Assert.Equal([MainPageType.BATTLE], Seen);
        Assert.Equal((2, false, true), (ended, Menu.PageSwitching, KUIManager.Instance.Interactable));
    }

    [Fact]
    public void Page_that_refuses_leaves_the_player_where_he_is_or_at_the_battle_page()
    {
        Menu.ToPage(MainPageType.EVENT);
        Assert.Equal(MainPageType.BATTLE, Menu.currentPageType);

        Send(ShowMenu.FromInfo(new ToEvents(), ShowMenu.OnFinished.NONE, clearDialog: true));
        game.Tick(0.5);
        Assert.Equal(MainPageType.BATTLE, Menu.currentPageType);
    }

    [Fact]
    public void Page_that_slid_away_stands_in_the_middle_when_it_comes_back_at_once()
    {
        Menu.ToPage(MainPageType.SHOP);
        game.Tick(0.5);
        // The slide has moved the BATTLE page aside, and without an animation nothing brings it
        // back step by step. The switch itself has to set its X to 0.
        Menu.ToPage(MainPageType.BATTLE, animSwitch: false);
        game.Tick(0.1);
        Assert.Equal(0, Menu.CurrentPage!.Node.Rect!.AnchoredPosition.X);
    }

    [Fact]
    public void Menu_gives_way_to_a_building_that_is_moved()
    {
        Send(BuildingMoveMode.Create(true, BuildingMoveMode.RuntimeContext.Immedately));
        // Compared without a tick, so the menu answers within Send. The page stays active; the tab
        // buttons and the resource bar go.
        Assert.True(Menu.CurrentPage!.Node.IsActive);
        Assert.Equal((false, ResBar.ResNone), (Menu.view.tabButtons[0].Node.IsActive, Menu.ResBarMask));

        Send(BuildingMoveMode.Create(false, BuildingMoveMode.RuntimeContext.Completed));
        Assert.Equal((true, Menu.CurrentPage.ResBarMask), (Menu.view.tabButtons[0].Node.IsActive, Menu.ResBarMask));
    }

    [Fact]
    public void Locked_menu_hears_no_key()
    {
        Menu.ToPage(MainPageType.SHOP);
        game.Tick(0.5);
        // Locking and unlocking name the same reason, "test".
        Send(LockMenuTouch.Create(true, "test"));
        KUIManager.Instance.OnBackKey();
        Assert.Equal(MainPageType.SHOP, Menu.currentPageType);

        Send(LockMenuTouch.Create(false, "test"));
        // The current page type changes as soon as the key is heard, before the slide has run, so
        // no tick is needed here.
        KUIManager.Instance.OnBackKey();
        Assert.Equal(MainPageType.BATTLE, Menu.currentPageType);
    }

    [Fact]
    public void Gate_that_nobody_opens_lets_the_player_home()
    {
        Send(ShowGameLoading.Create(enter: true));
        game.Tick(25);
        // After 25 seconds the gate still swallows the tap. Ten seconds later the wait has been
        // given up with an error, and the same tap opens the settings.
        Tap("btnSetting");
        Assert.Equal([Dialog.Main_Dialog], OnScreen.Dialogs);

        game.Tick(10);
        Assert.Equal(["Nobody opened the gate. Back to the home screen."], game.Errors);
        Tap("btnSetting");
        game.Tick(0.5);
        Assert.Equal([Dialog.Main_Dialog, Dialog.Setting_Dialog], OnScreen.Dialogs);
    }

    private static void Send(KGameEvent sent) => KGameRuntime.Instance.GetEventComp().Send(sent);

    /// <summary>
    /// Several nodes can bear the same name, as the tab buttons do. The first one found is tapped,
    /// and First throws when there is none.
    /// </summary>
    private void Tap(string button) =>
        game.Host.Input.Tap(Menu.Node.FindAll<Button>().First(found => found.Node.Name == button).Node);

    private sealed class TestPage(MainPageType type) : MainDialogPageBase
    {
        public override MainPageType PageType => type;

        public override string Layout => "layouts/pages/PageToCome";
    }

    private sealed class ToEvents : IToMenuInfo
    {
        public MainPageType ShowPage => MainPageType.EVENT;
    }
}
