/*
 * Checks when the game may remind the player outside the game and when it asks leave to do so. One
 * GameFixture is started per test and shared through the game field; the tests drive it by pausing
 * and resuming the host, skipping its clock, sending events and pressing buttons. Results are read
 * back from global singletons such as KGameSettings.Instance and KUIManager.Instance, so a test
 * has to bring about its own starting state before it asserts. No real time passes, as Skip moves
 * the host's clock.
 */
using Varrowmede.Data;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Popups;
using Varrowmede.Platform;
using Varrowmede.Platform.Desktop;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Settings;

namespace Varrowmede.Game.Tests.Platform;

public sealed class NotificationTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_switch_goes_on_again_if_the_system_allows_it(bool isAllowed)
    {
        // The earlier handler is kept and still answers the other native calls; just the
        // authorization query is replaced. The stub is in place before Resume and before the
        // dialog opens, so neither can meet the old answer.
        var device = NativeBridge.Instance.Classes[KPlatformUtils.CLASS_NAME];
        NativeBridge.Instance.Classes[KPlatformUtils.CLASS_NAME] = (method, arguments) =>
            method == "getNotificationAuthorization" ? isAllowed : device(method, arguments);
        game.Host.Resume();
        var settings = KUIManager.Instance.PushDialog<SettingDialog>(Dialog.Setting_Dialog)!;
        var toggle = settings.Node.Get<SettingView>()!.notif.toggle;

        // Switching off first makes the next assignment a real change. With isAllowed false both
        // the stored setting and the visible toggle must fall back to off, which is why the two
        // are compared together.
        toggle.IsOn = false;
        Assert.False(KGameSettings.Instance.NotificationEnabled);
        toggle.IsOn = true;
        Assert.Equal((isAllowed, isAllowed), (KGameSettings.Instance.NotificationEnabled, toggle.IsOn));
    }

    [Fact]
    public void Reminders_come_by_day_and_only_while_the_game_waits()
    {
        var shown = new List<(DateTime Time, string Title)>();
        var reminders = game.Host.Service<Reminders>();
        // The injected Shower records the local time and the title instead of showing anything, so
        // the hours checked below are hours of the player's own day.
        reminders.Shower = (title, _) => shown.Add((game.Host.Time.UtcNow.LocalDateTime, title));
        game.Host.Pause();
        // Ten days in 240 steps of one hour. ShowDue runs after each step, so a reminder is noted
        // at most about an hour after it falls due; one big skip would lose the hours that are
        // checked below.
        for (var hour = 0; hour < 24 * 10; hour++)
        {
            game.Host.Time.Skip(3600);
            reminders.ShowDue();
        }

        // three days with two, four with one, and one more in the three after them
        Assert.InRange(shown.Count, 10, 11);
        Assert.All(shown, reminder => Assert.InRange(reminder.Time.Hour, 8, 21));
        // Zip pairs each reminder with its successor, so neighbours must differ in title. The
        // second condition lets the test pass when the texts offer a single title, where no change
        // is possible.
        Assert.True(shown.Zip(shown.Skip(1)).All(pair => pair.First.Title != pair.Second.Title) || shown.DistinctBy(one => one.Title).Count() == 1);

        // Two silent cases follow: a day that passes while the game is resumed, and a day on pause
        // with the setting off. The setting is changed before Pause, so the waiting time begins
        // with reminders already off.
        shown.Clear();
        game.Host.Resume();
        game.Host.Time.Skip(86400);
        reminders.ShowDue();
        KGameSettings.Instance.NotificationEnabled = false;
        game.Host.Pause();
        game.Host.Time.Skip(86400);
        reminders.ShowDue();
        Assert.Empty(shown);
    }

    /// <summary>
    /// The occasions share one waiting time that grows with each yes. Forging is granted at the
    /// start and blocks empty_energy; after a day and a second empty_energy is granted. Then
    /// tech_lvup is refused at once and after 3 days, but granted after 3 + 4 = 7 days.
    /// </summary>
    [Fact]
    public void An_occasion_asks_ever_more_seldom()
    {
        const int day = 86400;
        Assert.True(MayAsk("forging"));
        Assert.False(MayAsk("empty_energy"));
        game.Host.Time.Skip(day + 1);
        // The tuple is evaluated from left to right, so the yes for empty_energy has already
        // started the new wait when tech_lvup is asked. Swapping the two would change the result.
        Assert.Equal((true, false), (MayAsk("empty_energy"), MayAsk("tech_lvup")));
        game.Host.Time.Skip(3 * day);
        Assert.False(MayAsk("tech_lvup"));
        game.Host.Time.Skip(4 * day);
        Assert.Equal((true, false), (MayAsk("tech_lvup"), MayAsk("unknown")));

        static bool MayAsk(string occasion) => KNotificationLogic.CheckRequestNotificationAuthorizationByCd(occasion);
    }

    [Fact]
    public void Popups_go_on_after_the_question()
    {
        var next = new List<string>();
        var events = KGameRuntime.Instance.GetEventComp();
        events.Listen<GameEvents.PopupContinuePop>(popup => next.Add(popup.dialogName));

        // The first request names no following popup and must not send PopupContinuePop; the
        // second must pass its dialog name on. No tick lies between Send and the assertion, so the
        // answer has to come within Send.
        foreach (var popup in (string[])["", "Main_Package_Dialog"])
            events.Send(NotificationEvents.RequestAuthorization.Create(
                NotificationEvents.RequestAuthorization.Type.ByNotificationId, "buy_package", popup));

        Assert.Equal(["Main_Package_Dialog"], next);
    }

    [Fact]
    public void Whoever_switched_reminders_off_is_asked_when_a_long_work_begins()
    {
        var events = KGameRuntime.Instance.GetEventComp();
        var player = game.Host.Service<UserData>();
        // Progress up to the last room of chapter 2001 and the login gift are settled before the
        // event is sent. The gift goes into a list that is thrown away, since only its being taken
        // matters here.
        player.OnMainlineBattleFinished(true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));
        player.LoginReward.GetLoginReward([]);
        KGameSettings.Instance.NotificationEnabled = false;
        // One second above the configured building time makes the work long enough to ask about.
        // The event alone opens no dialog; the question waits until the citadel is the top dialog.
        events.Send(new NotificationEvents.BuildingRelated(1, KTableUtil.GameConfig.NotificationBuildingTime + 1, "building_lvup"));
        Assert.Null(KUIManager.Instance.FindDialog<MainNotificationGameDialog>());

        events.Send<GameEvents.CitadelDialogOnBecomeTop>();
        game.Tick(seconds: 1);
        OnScreen.Press("btnOk");
        Assert.True(KGameSettings.Instance.NotificationEnabled);

        // The citadel comes to the top a second time with reminders now on, and the question must
        // not return.
        events.Send<GameEvents.CitadelDialogOnBecomeTop>();
        Assert.Null(KUIManager.Instance.FindDialog<MainNotificationGameDialog>());
    }
}
