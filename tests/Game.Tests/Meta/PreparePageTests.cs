/*
 * Tests the battle page of the main menu: choosing a chapter, paying for a run, unlocking, and the
 * nightly mode with its tickets. No battle is really checked here; the constructor listens for the
 * StartBattle event and writes mode and chapter into battles, which the tests compare. Input goes
 * through buttons, taps, keys and the wheel, or straight to methods of the page where a server
 * answer would be needed. Time passes only through Tick, so animations need their ticks before a
 * check.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Progression;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta;

public sealed class PreparePageTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();
    /// <summary>
    /// Holds one entry such as "Roguelike 2001" per wish to start, so an empty list proves that a
    /// press was refused.
    /// </summary>
    private readonly List<string> battles = [];

    public PreparePageTests() => KGameRuntime.Instance.GetEventComp().Listen<GameEvents.StartBattle>(
        wish => battles.Add($"{wish.data.GameMode} {wish.data.ChapterId}"));

    private static UserData Player => UserData.Current;

    private static MainPreparePage Page => MenuDialog.GetCurrentPage<MainPreparePage>()!;

    private static MainPrepareView View => Page.View;

    private static List<ChapterListItemView> Chapters => View.adapter.content.FindAll<ChapterListItemView>();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_run_costs_energy_and_without_it_the_player_is_offered_some()
    {
        game.Tick(1);
        // Leaves him exactly 4 energy. One more is enough for a run and leaves 0, so the price of
        // 5 is tested from both sides.
        Player.EnergyCost(Player.GetEnergy() - 4, "test");
        OnScreen.Press(View.btnPlay.button);
        Assert.Empty(battles);
        Assert.Equal(Dialog.Main_Buy_Energy_Dialog, OnScreen.Dialogs.Last());
        OnScreen.Press("btnClose");

        Player.AddItem(Currency.ENERGY, 1, "test");
        OnScreen.Press(View.btnPlay.button);
        Assert.Equal(["Roguelike 2001"], battles);
        Assert.Equal(0, Player.GetEnergy());
        Assert.Equal(2001, KLocalStorage.GetInt(LSKey.LAST_NORMAL_CHAPTER));
    }

    [Fact]
    public void A_neighbour_comes_to_the_middle_and_tells_why_it_is_locked()
    {
        game.Tick(1);
        game.Host.Input.Tap(Chapters[1].Node);
        game.Tick(1);
        Assert.Equal(2002, View.adapter.GetMiddleItem()!.ChapterId);
        Assert.Equal("Opens on floor 3 of Dusty Hollow", View.txtLocked.Value);
        Assert.False(View.btnPlay.Node.ActiveSelf);

        // One turn of the wheel brings the open first chapter back to the middle, and its play
        // button with it.
        game.Host.Input.TurnWheel(new(0, 1));
        game.Tick(1);
        Assert.True(View.btnPlay.Node.ActiveSelf);
    }

    [Fact]
    public void A_new_chapter_opens_before_the_players_eyes()
    {
        // Winning the last room of chapter 2001 is what opens 2002.
        Player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));

        // otherwise the gift of the day would open above the page
        Player.LoginReward.GetLoginReward([]);
        game.Tick(1);
        Page.OnPageStateChangedAnimationStart();
        // The chapter is open in the player's data by now, but it must still be drawn as locked,
        // or there would be nothing left to unlock before his eyes.
        Assert.Equal((2002, true), (View.adapter.GetMiddleItem()!.ChapterId, View.adapter.GetMiddleItem()!.IsLocked));
        Assert.True(View.txtLocked.Node.ActiveSelf);

        // he looks at another page while his rewards still fly
        KUIManager.Instance.PromptLayer!.ExpectRewards(2);
        Page.OnPageStateChangedAnimationFinished();
        MenuDialog.GetCurrent()!.ToPage(MainPageType.TALENT);
        game.Tick(3);
        MenuDialog.GetCurrent()!.ToPage(MainPageType.BATTLE);
        game.Tick(1);
        Assert.True(View.adapter.GetMiddleItem()!.Node.Get<ClipPlayer>()!.IsPlaying);

        game.Tick(2);
        Assert.False(View.adapter.GetMiddleItem()!.IsLocked);
        Assert.False(View.txtLocked.Node.ActiveSelf);
        // The stored mark is back at 0 once the unlocking has been shown.
        Assert.Equal(0, KLocalStorage.GetInt(LSKey.NORMAL_CHAPTER_UNLOCKED_NEW));
        OnScreen.Press(View.btnPlay.button);
        Assert.Equal(["Roguelike 2002"], battles);
    }

    [Theory]
    [InlineData(MainPageType.BATTLE, Key.Space, 0)]
    [InlineData(MainPageType.BATTLE, Key.Enter, 1)]
    [InlineData(MainPageType.SHOP, Key.Enter, 0)]
    public void Enter_begins_a_run_and_buys_nothing(MainPageType page, Key key, int runs)
    {
        // With gems in plenty a purchase would be possible, so an unchanged count shows that Enter
        // did not press a buy button in the shop.
        Player.AddItem(Currency.GEM, 1000, "test");
        var gems = Player.GetGem();
        MenuDialog.GetCurrent()!.ToPage(page);
        game.Tick(1);
        game.Host.Input.Press(key);
        game.Tick(0.5);
        Assert.Equal((runs, gems), (battles.Count, Player.GetGem()));
    }

    /// <summary>
    /// A chapter that is already loading is left alone; a pending or failed one is moved to the
    /// front once. No run starts in any of the three states.
    /// </summary>
    [Theory]
    [InlineData(OtaState.DOWNING, false)]
    [InlineData(OtaState.PENDING, true)]
    [InlineData(OtaState.FAILED, true)]
    public void A_chapter_on_its_way_is_fetched_first(OtaState state, bool isHastened)
    {
        game.Tick(1);
        var hastened = new List<int>();
        OtaManager.Instance.Query = _ => new OtaInfo(state, 0.5f, 20);
        OtaManager.Instance.MoveToFront = hastened.Add;
        OnScreen.Press(View.btnPlay.button);
        Assert.Empty(battles);
        Assert.Equal(isHastened ? 1 : 0, hastened.Count);
    }

    [Theory]
    [InlineData(0, 3, 0, "5", "Tries today: 3")]
    [InlineData(1, 0, 2, "20", "2 more today")]
    [InlineData(2, 0, 0, null, "No more tries today")]
    public void By_night_a_ticket_tells_the_price_and_what_is_left(
        int state, int freeTries, int paidTries, string? price, string label)
    {
        // Gems are asked for only when no free try is left: three free tries give a cost of 0 and
        // the button shows 5, none gives 20. A null price means that the grey button takes the
        // place of the other.
        var ticket = new BattleRecordEx { LeftFreeTimes = freeTries, LeftPaidTimes = paidTries, GemCost = freeTries > 0 ? 0 : 20 };
        Page.ShowPrice((MainPreparePage.PlayTicketState)state, ticket);
        Assert.Equal(price != null, View.btnPlay.Node.ActiveSelf);
        Assert.Equal(price == null, View.btnPlayGrey.Node.ActiveSelf);
        if (price != null)
            Assert.EndsWith(price, View.btnPlay.content!.Value);
        // Comparing the whole list of visible labels also catches a second label left on from
        // another state.
        Assert.Equal([label], View.remainFree.Where(text => text.Node.ActiveSelf).Select(text => text.Value));
    }

    [Fact]
    public void A_try_by_night_is_paid_with_gems_in_place_of_energy()
    {
        Page.SwitchMode(GameMode.ChapterMaster, 1001, withAnimation: false);
        Assert.True(View.btnPlayGrey.Node.ActiveSelf);
        var (gems, energy) = (Player.GetGem(), Player.GetEnergy());
        // The price is one gem more than he has, so the gem shop must open instead of a charge. It
        // is closed again before the affordable try.
        Page.EnterMasterMode(new BattleRecordEx { LeftPaidTimes = 1, GemCost = gems + 1 });
        Assert.Equal(Dialog.Main_Shop_Gem_Dialog, OnScreen.Dialogs.Last());
        KUIManager.Instance.PopDialog(KUIManager.Instance.GetTop());

        Page.EnterMasterMode(new BattleRecordEx { LeftPaidTimes = 1, GemCost = 20 });
        OnScreen.Choose(1);
        // Only the 20 gems are gone; equal energy shows that the usual price of a run was not
        // taken as well.
        Assert.Equal((gems - 20, energy), (Player.GetGem(), Player.GetEnergy()));
    }
}
