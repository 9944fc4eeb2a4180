/*
 * Checks how the client gathers changes into saves and what it does when a save fails. The
 * constructor starts a game and gets the first save out of the way, so tests count only their own.
 * A test sets troubles on Line, earns gems, ticks the game and looks at the Saves that left it,
 * the waiting screen and the question to the player. StoredGems logs in again to compare the
 * client's count with the server's, which replaces the local record.
 */
using System.Net;
using Varrowmede.Battle.Events;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Net;

public sealed class UserDataSaveLogicTests : NetTest
{
    private readonly GameFixture game;

    public UserDataSaveLogicTests()
    {
        game = Play();
        Earn(1);
        // Two seconds are enough for the first save to leave, so each test begins with no change
        // left to send.
        game.Tick(seconds: 2);
    }

    /// <summary>All saves but the first, which brings the new player to the server.</summary>
    private List<FileV2> Saves => [.. Sent<SaveFileRequestV2>().Skip(1).Select(request => request.Files.Single())];

    public override void Dispose()
    {
        // Also runs after a test that has closed the game itself, so the game has to bear a second
        // Dispose.
        game.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Changes_of_a_second_travel_in_one_save()
    {
        Earn(1);
        Earn(2);
        game.Tick(seconds: 1.1);
        Assert.Equal(["1", "2"], Saves.Single().Cmds.Commands.Select(command => command.Value));
        // Without new changes no further save may follow.
        game.Tick(seconds: 3);
        Assert.Single(Saves);
    }

    [Fact]
    public void Server_that_is_away_makes_the_player_wait_then_asks_and_loses_nothing()
    {
        List<bool> pauses = [];
        KGameRuntime.Instance.GetEventComp().Listen<BattleEvents.Pause>(wish => pauses.Add(wish.value));
        Line.Weather = Trouble.Lost;
        Earn(5);
        game.Tick(seconds: 3);
        Assert.True(OnScreen.IsWaiting);
        // Earned while the game already waits, to show that such a change is kept as well.
        Earn(6);
        game.TickUntil(() => OnScreen.Question != null);
        Assert.False(OnScreen.IsWaiting);
        // Six requests have left before the player is asked. Ten more seconds add none, so the
        // game rests until there is an answer.
        Assert.Equal(6, Saves.Count);
        game.Tick(seconds: 10);
        Assert.Equal(6, Saves.Count);

        Line.Weather = Trouble.None;
        OnScreen.Choose(0);
        // Right after the choice the game isn't waiting yet, so the wait for the end would pass at
        // once without this one for the beginning.
        game.TickUntil(() => OnScreen.IsWaiting);
        game.TickUntil(() => !OnScreen.IsWaiting);
        // The battle is paused once and released once, however many tries there were.
        Assert.Equal([true, false], pauses);
        Assert.Equal(["5", "6"], Saves[^1].Cmds.Commands.Select(command => command.Value));
        // Read before StoredGems, which replaces the record that Gems looks at.
        var gems = Gems;
        Assert.Equal(gems, StoredGems());
    }

    [Fact]
    public void Disk_without_room_is_told_from_a_server_that_is_away()
    {
        Line.Weather = new Trouble(Status: HttpStatusCode.InsufficientStorage, Reply: "oops");
        Earn(5);
        game.TickUntil(() => OnScreen.Question != null);
        Assert.Contains("make room", OnScreen.Question);
    }

    [Fact]
    public void Save_whose_answer_was_lost_is_repeated()
    {
        // The first save reaches the server but its answer is lost, the second meets a stranger,
        // and the third finds a clear line.
        Line.Plan(Trouble.ReplyLost, Trouble.Nonsense);
        Earn(5);
        game.Tick(seconds: 6);
        Assert.Equal(3, Saves.Count);
        // The three tries carry the same sequence numbers, so only one distinct list remains.
        Assert.Single(Saves.Select(file => string.Join(',', file.Cmds.Commands.Select(command => command.SeqId))).Distinct());
        Assert.False(OnScreen.IsWaiting);
        // Only the unreadable answer is logged as an error; the lost one is not.
        Assert.Contains("reply does not parse", Assert.Single(game.Errors));
    }

    [Fact]
    public void Who_quits_between_two_tries_loses_nothing()
    {
        Line.Plan(Trouble.Lost);
        Earn(1);
        // Stops as soon as the lost save has left, so the game closes before it tries again.
        game.TickUntil(() => Saves.Count > 0);
        var gems = Gems;
        game.Dispose();
        using var next = Play();
        Assert.Equal(gems, Gems);
    }

    [Fact]
    public void Immediate_save_waits_for_the_one_under_way_and_tells_each_answer()
    {
        List<bool> heard = [];
        // The first save succeeds. The second is lost and then repeated, so its callback hears
        // false and later true, which makes three answers for two calls.
        Line.Plan(Trouble.None, Trouble.Lost);
        SaveImmediately(heard.Add);
        SaveImmediately(heard.Add);
        game.TickUntil(() => heard.Count == 3);
        Assert.Equal([true, false, true], heard);
        Assert.Equal(3, Saves.Count);

        // Without a login the answer is false at once, with no tick in between.
        KGlobalValues.LoginState = LoginState.CONNECTING;
        SaveImmediately(heard.Add);
        Assert.False(heard[^1]);
        Assert.False(OnScreen.IsWaiting);
    }

    [Fact]
    public void Refused_save_brings_back_the_record_of_the_server()
    {
        var gems = Gems;
        Line.Plan(Trouble.Refused);
        Earn(5);
        game.TickUntil(() => OnScreen.Question != null);
        // Changed after the refusal, this must not lead to another save.
        Earn(6);
        game.Tick(seconds: 5);
        Assert.Single(Saves);

        // Puts the game into a battle with its music, so that the return to the server's record
        // has something to clear away.
        KGlobalValues.InBattle = true;
        KAudio.Instance.LoadBattleBank();
        KAudio.Instance.PlayBGM("battle_bgm", 1);
        OnScreen.Choose(0);
        // The old count means that both the 5 and the 6 are gone, as the server never took them.
        game.TickUntil(() => KGlobalValues.IsLoggedIn && Gems == gems);
        Assert.False(KGlobalValues.InBattle);
        game.TickUntil(() => KAudio.Instance.GetBGMName() == "main_bgm");
        Earn(7);
        game.Tick(seconds: 2);
        Assert.Equal(gems + 7, StoredGems());
        Assert.Equal(["Save error Forbid"], game.Errors);
    }

    [Fact]
    public void Run_whose_entry_was_refused_stands_still_and_never_goes_on()
    {
        // Meant for the save that StartRun causes on entering the run.
        Line.Plan(Trouble.Refused);
        var scene = game.StartRun();
        Assert.NotNull(OnScreen.Question);
        Assert.True(scene.PauseUpdate);
        OnScreen.Choose(0);
        game.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Main_Dialog));
        game.Tick(seconds: 3);
        // After three more seconds the main dialog is still the only one, so nothing of the run
        // has come back.
        Assert.Equal([Dialog.Main_Dialog], OnScreen.Dialogs);
        Assert.Equal(["Save error Forbid"], game.Errors);
    }

    [Fact]
    public void Answer_for_an_earlier_login_means_nothing()
    {
        Line.Weather = Trouble.Lost;
        Earn(5);
        game.Tick(seconds: 3);
        // The line has to be good again before the new login, or that would be lost too.
        Line.Weather = Trouble.None;
        KGameRuntime.Instance.GetEventComp().Send<GameEvents.Relogin>();
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        Assert.False(OnScreen.IsWaiting);
        Earn(7);
        game.Tick(seconds: 2);
        // The 5 belonged to the earlier login and must not travel with the 7.
        Assert.Equal("7", Saves[^1].Cmds.Commands.Single().Value);
    }

    private static int Gems => Player.GetItemCountByItemId(Currency.GEM);

    private static void Earn(int gems) => Player.AddItem(Currency.GEM, gems, "test");

    private static void SaveImmediately(Action<bool> onFinished) =>
        KGameRuntime.Instance.GetEventComp().Send(UserDataEvents.SaveImmediately.Create(onFinished));

    /// <summary>Takes back what the server has.</summary>
    private int StoredGems()
    {
        KGameRuntime.Instance.GetEventComp().Send<GameEvents.Relogin>();
        // Relies on the event ending the current login at once; otherwise this wait would be over
        // before the server's record came.
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        return Gems;
    }
}
