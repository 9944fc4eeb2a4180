/*
 * Drives the event page of a whole running client: daily challenge, boss event and monster tower.
 * The constructor brings the player to the page and records each StartBattle event, so a test can
 * tell whether a battle was asked for and what it cost. Tests press buttons through OnScreen or
 * change the player directly, then tick the game so that the views catch up before they are read.
 */
using System.Numerics;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Events;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Counters;

namespace Varrowmede.Game.Tests.Meta;

public sealed class EventPageTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();
    private readonly List<GameMode> battles = [];
    /// <summary>
    /// The data of the last battle asked for. The tower test needs it to come back to the menu as
    /// if that battle had been won.
    /// </summary>
    private BattleGameData? battle;

    public EventPageTests()
    {
        // Must listen before a button is pressed, as battles is filled from here alone.
        KGameRuntime.Instance.GetEventComp().Listen<GameEvents.StartBattle>(wish =>
        {
            battle = wish.data;
            battles.Add(battle.GameMode);
        });

        // otherwise the gift of the day would open above the page
        Player.LoginReward.GetLoginReward([]);
        foreach (var chapter in (int[])[2001, 2002, 2003])
            Player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == chapter));
        MenuDialog.GetCurrent()!.ToPage(MainPageType.EVENT);
        game.Tick(1);
    }

    private static UserData Player => UserData.Current;

    /// <summary>
    /// Looked up anew at each use, so it fails if the event page is not the current one.
    /// </summary>
    private static MainEventView View => MenuDialog.GetCurrentPage<MainEventPage>()!.Node.Get<MainEventView>()!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Free_try_costs_energy()
    {
        var energy = Player.GetEnergy();
        OnScreen.Press(View.itemDailyChallenge.challengeButton.button);
        Assert.Equal([GameMode.DailyChallenge], battles);
        Assert.True(Player.GetEnergy() < energy);
    }

    /// <summary>
    /// Uses up the free tries, buys one through the page, then uses up the rest. The bought try
    /// must take gems and leave energy alone.
    /// </summary>
    [Fact]
    public void Further_tries_cost_gems_until_none_is_left()
    {
        var row = KTableManager.GetEvent().FindByMode(GameMode.DailyChallenge).First(row => Player.IsEventOpen(row.Id, UserData.ServerTs));
        Player.AddItem(Currency.GEM, row.PaidCostGem, "test");
        Spend(row.FreeChance);
        var (gems, energy) = (Player.GetGem(), Player.GetEnergy());
        OnScreen.Press(View.itemDailyChallenge.challengeButton.button);
        OnScreen.Choose(1);
        Assert.Equal([GameMode.DailyChallenge], battles);
        Assert.Equal((gems - row.PaidCostGem, energy), (Player.GetGem(), Player.GetEnergy()));

        // The press above has already used one paid try, so PaidChance - 1 more leave exactly
        // none, and the button disappears.
        Spend(row.PaidChance - 1);
        Assert.Equal((0, false), (Player.CheckEventState(row.Id)!.LeftPaidTimes, View.itemDailyChallenge.challengeButton.Node.ActiveSelf));

        void Spend(int times)
        {
            // Goes straight to the player and sends no StartBattle, which is why battles still
            // holds only the one from the page.
            for (; times > 0; times--)
                Player.TryBeginFight(row.Type, row.Id, useTicket: true);
            game.Tick(0.1);
        }
    }

    [Fact]
    public void Nobody_pays_for_rooms_that_are_still_on_their_way()
    {
        // Both hooks read local variables: changing state later changes what Query reports, and
        // asked counts how often the rooms are wanted first.
        var (state, asked) = (OtaState.PENDING, 0);
        OtaManager.Instance.Query = _ => new OtaInfo(state);
        OtaManager.Instance.MoveToFront = _ => asked++;
        var row = KTableManager.GetEvent().FindByMode(GameMode.DailyChallenge).First(row => Player.IsEventOpen(row.Id, UserData.ServerTs));
        for (var i = 0; i < row.FreeChance; i++)
            Player.TryBeginFight(row.Type, row.Id, useTicket: true);
        game.Tick(0.1);
        var gems = Player.GetGem();
        OnScreen.Press(View.itemDailyChallenge.challengeButton.button);
        OnScreen.Choose(1);
        OnScreen.Press("btnOk");

        // one that failed before it holds all others up, unless they are asked for again
        game.Tick(1);
        Assert.True(asked > 1);
        Assert.Equal(gems, Player.GetGem());
        // Once the rooms are there, the battle begins without another press, and only then are the
        // gems taken.
        state = OtaState.OK;
        game.TickUntil(() => battles.Count > 0);
        Assert.Equal(gems - row.PaidCostGem, Player.GetGem());
    }

    [Fact]
    public void Closed_event_tells_when_it_opens()
    {
        const int bossRush = 3;
        // Noon on the coming Monday in the player's own time, turned back into a server timestamp.
        // It lies ahead whatever today is, and a fixed weekday keeps the "4 d" below from
        // depending on the day of the run.
        var monday = DateUtils.StartOfWeek(Player.ToUserDateTime(UserData.ServerTs), DayOfWeek.Monday).AddDays(7).AddHours(12);
        TimeUtils.SyncTime(TimeUtils.ToUnixTimestamp(monday, Player.TimeOffset));
        game.Tick(2);
        Assert.Contains("again in 4 d", View.bossesAway.txtWhen.Value);

        // SecondsToEvent has to hit the first open second exactly: one second earlier the event is
        // still closed.
        var opening = UserData.ServerTs + Player.SecondsToEvent(bossRush)!.Value;
        Assert.Equal((false, true), (Player.IsEventOpen(bossRush, opening - 1), Player.IsEventOpen(bossRush, opening)));
    }

    [Fact]
    public void Tower_is_climbed_floor_by_floor_until_the_roof()
    {
        OnScreen.Press(View.itemMonsterTower.challengeButton.button);
        var tower = KUIManager.Instance.FindDialog<MainMonsterTowerDialog>()!.Node.Get<MainMonsterTowerView>()!;
        var row = KTableManager.GetEvent().FindByMode(GameMode.Tower).First();
        var floors = row.GetRelatedChapterEntry()!.Levels.Count;
        Win(1);
        Assert.Equal($"Floor 2 of {floors}", tower.txtFloor.Value);

        // Reports the top floor directly, without the floors between, which is enough to reach the
        // roof.
        Win(floors);
        Assert.Equal((false, true), (tower.challengeButton.Node.ActiveSelf, tower.allClear.ActiveSelf));

        // Floor 1 is reported once more, so that the button can be pressed again after the roof
        // hid it.
        Win(1);
        OnScreen.Press(tower.challengeButton.button);
        Assert.Equal([GameMode.Tower], battles);

        game.Tick(3);
        // The gems are added with their flight held back by manualPlay, as they would be at the
        // end of a battle. The menu shown next must bring back the tower dialog above the main
        // one, from the ReturnPage of the battle.
        Player.WithFlyAnim(Vector3.Zero, player => player.AddItem(Currency.GEM, 15, "test"), manualPlay: true);
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.ShowMenu.FromInfo(
            new GameClearInfo(success: true, battle!, battle!.ReturnPage), GameEvents.ShowMenu.OnFinished.NONE, clearDialog: true));
        game.Tick(1);
        Assert.Equal([Dialog.Main_Dialog, Dialog.Main_Monster_Tower_Dialog], OnScreen.Dialogs);

        // its gems find their counter there
        var gems = KUIManager.Instance.PromptLayer!.resBar.Node.FindAll<KResBar>().Find(bar => bar.ItemId == Currency.GEM)!;
        Assert.True(gems.IsShown);

        void Win(int floor)
        {
            // Reads the season afresh for each win, so that the floor is reported for the season
            // the player is in now.
            Player.OnTowerBattleSuccessed(Player.CheckEventState(row.Id)!.Season, row.Id, floor);
            game.Tick(0.1);
        }
    }
}
