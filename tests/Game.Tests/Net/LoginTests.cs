/*
 * Plays the ways into the game against a real server object: by device, by saved session token and
 * by social account, with lost, broken or refused answers in between. A test opens a game through
 * Open or Play, presses buttons or answers questions through OnScreen, and ticks the game until
 * the awaited state is there. Bind, Logout and SignInAs carry the social cases; SignInAs puts a
 * fake service behind the native bridge, so it has to come before the button or event that asks
 * for it. The game, its runtime and Player are reached through statics, so they mean the game
 * opened last.
 */
using System.Net.Http.Headers;
using Google.Protobuf;
using Varrowmede.Data;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Platform.Social;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Game.Tests.Net;

public sealed class LoginTests : NetTest
{
    [Fact]
    public void Second_start_finds_what_the_first_one_saved()
    {
        string account;
        int gems;
        // The first game has to be closed before the second opens on the same device folder.
        // Nothing waits for a save here, so closing must bring the 17 gems to safety.
        using (Play())
        {
            // Line is replaced whenever a game opens, so Single counts the logins of this start
            // and not those of an earlier one.
            Assert.Equal(CredentialType.Device, Assert.Single(Sent<LoginRequestV2>()).Credential.Type);
            Player.AddItem(Currency.GEM, 17, "test");
            (account, gems) = (Player.UserId, Player.GetItemCountByItemId(Currency.GEM));
        }

        using var second = Play();
        Assert.Equal(CredentialType.SessionToken, Assert.Single(Sent<LoginRequestV2>()).Credential.Type);
        Assert.Equal((account, gems), (Player.UserId, Player.GetItemCountByItemId(Currency.GEM)));
    }

    [Fact]
    public void Without_an_answer_the_player_is_asked_and_goes_on_when_the_server_is_back()
    {
        // Four troubles meet four login attempts in this order, and the fifth attempt finds a good
        // line. That gives LastLoginTryTimes its 5.
        using var game = Open(Trouble.Lost, Trouble.ServerError, Trouble.Nonsense, Trouble.Refused);
        foreach (var code in new[] { 10001, 40500, -100, 1001 })
        {
            game.TickUntil(() => OnScreen.Question != null);
            // The codes differ from round to round, so a question left over from the round before
            // would fail here.
            Assert.Contains($"({code})", OnScreen.Question);
            Assert.False(KGlobalValues.IsLoggedIn);
            OnScreen.Choose(0);
        }

        game.TickUntil(() => KGameRuntime.Instance.IsReady);
        Assert.Equal(5, KGameRuntime.Instance.GetLogic<KLoginLogic>()!.LastLoginTryTimes);
        // Of the four failures, just the reply that can't be parsed is logged as an error; the
        // others are told to the player alone.
        Assert.Contains("reply does not parse", Assert.Single(game.Errors));
    }

    /// <summary>
    /// In turn these lack the account, its id, the token and the time; then the time is 2^64 - 1,
    /// too big for a signed 64-bit number, and last comes a file with a sequence number and nothing
    /// else. The blanks at both ends keep the inner quotes apart from the delimiters of the raw
    /// string, and JSON ignores them.
    /// </summary>
    [Theory]
    [InlineData(""" "sessionToken":"t","serverTime":"1790000000" """)]
    [InlineData(""" "account":{"id":""},"sessionToken":"t","serverTime":"1790000000" """)]
    [InlineData(""" "account":{"id":"u"},"serverTime":"1790000000" """)]
    [InlineData(""" "account":{"id":"u"},"sessionToken":"t" """)]
    [InlineData(""" "account":{"id":"u"},"sessionToken":"t","serverTime":"18446744073709551615" """)]
    [InlineData(""" "account":{"id":"u"},"sessionToken":"t","serverTime":"1790000000","file":{"seqId":"9"} """)]
    public void Half_a_reply_never_makes_a_new_player(string parts)
    {
        using var game = Open();
        Line.Plan(new Trouble(Reply: $$"""{"errCode":"OK","isUniqueDeviceWithinProject":true,{{parts}}}"""));
        game.TickUntil(() => OnScreen.Question != null);
        Assert.Equal(LoginState.CONNECTING, KGlobalValues.LoginState);
        // Most of these replies carry the token "t". Keeping it from a reply that was turned down
        // would let the next start sign in with it.
        Assert.Equal("", Network.SessionToken);
    }

    [Fact]
    public void Refused_token_makes_way_for_the_device()
    {
        using var game = Open();
        // Set after Open and before the first tick, so that the first login already carries a
        // token this server has not given out.
        Network.SessionToken = "forgotten";
        game.TickUntil(() => OnScreen.Question != null);
        Assert.Contains("(8)", OnScreen.Question);
        OnScreen.Choose(0);
        game.TickUntil(() => KGameRuntime.Instance.IsReady);
        // The first login went out with the token, so the last one sent shows what the retry used.
        Assert.Equal(CredentialType.Device, Sent<LoginRequestV2>().Last().Credential.Type);
    }

    [Fact]
    public void Version_that_is_too_old_stops_the_start()
    {
        using var game = Open();
        // Apart from the forced update this reply is complete, so nothing else in it can be what
        // stops the login.
        Line.Plan(new Trouble(Reply: """
            {"errCode":"OK","account":{"id":"u"},"sessionToken":"t","serverTime":"1790000000","isUniqueDeviceWithinProject":true,
             "checkVersionUpdate":{"updateType":"MUST_UPDATE","versionUpdateTitle":"Too old"}}
            """));
        game.TickUntil(() => OnScreen.Dialogs.LastOrDefault() == Dialog.Main_Update_Dialog);
        // The dialog alone proves little, as a login could still finish behind it. Five more
        // seconds give it the chance.
        game.Tick(seconds: 5);
        Assert.False(KGlobalValues.IsLoggedIn);
    }

    [Fact]
    public void Bound_account_brings_a_gift_once_and_opens_the_same_valley_after_a_logout()
    {
        using var game = Play();
        SignInAs("somebody", CredentialType.Firebase);
        var account = Player.UserId;
        var gems = Player.GetItemCountByItemId(Currency.GEM);
        var flown = 0;
        Player.OnFlyItemAnim += (_, amount, _, _) => flown += amount;
        Bind(game);
        // The gift is in the balance as soon as the binding is done, before the dialog is
        // confirmed. The animation comes later and only shows it, which is why flown is summed
        // separately: a second gift or a second flight would make it too large.
        Assert.Equal(gems + KTableUtil.GameConfig.AccountReward, Player.GetItemCountByItemId(Currency.GEM));
        game.Tick(seconds: 1.5);
        KUIManager.Instance.OnConfirmKey();
        game.Tick(seconds: 2);
        Assert.Equal(KTableUtil.GameConfig.AccountReward, flown);

        Logout(game);
        Assert.Equal("", Network.SessionToken);
        OnScreen.Press("btnDevice");
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        // The old account is bound now, so the device opens a new one instead of leading back to
        // it.
        Assert.NotEqual(account, Player.UserId);
        Assert.Equal([Dialog.Main_Dialog], OnScreen.Dialogs);

        Logout(game);
        // The fake service answers for Facebook alone. Apple's login is reported as cancelled
        // during the press itself, so the waiting state is over without a tick.
        OnScreen.Press("btnApple");
        Assert.False(OnScreen.IsWaiting);
        SignInAs("ada");
        // A slow answer keeps the login open long enough to see the waiting state right after the
        // press.
        Line.Plan(Trouble.Slow);
        OnScreen.Press("btnFb");
        Assert.True(OnScreen.IsWaiting);
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        Assert.Equal(account, Player.UserId);
        Assert.Single(Player.GetAllBindSocial());

        // a new valley knows who opened it
        Logout(game);
        SignInAs("eve");
        OnScreen.Press("btnFb");
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        Assert.NotEqual(account, Player.UserId);
        Assert.Single(Player.GetAllBindSocial());
    }

    [Fact]
    public void Social_account_of_another_valley_leads_there_and_is_nobody_elses()
    {
        using var game = Play();
        Bind(game);
        var owner = Player.UserId;
        Logout(game);
        OnScreen.Press("btnDevice");
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        var guest = Player.UserId;

        // the first try ends with the guest again, because the owner's token is refused
        Bind(game);
        // The reply planned next is meant for the login that btnConfirm starts, so what the
        // binding still has to send gets two seconds to go out first.
        game.Tick(seconds: 2);
        Line.Plan(new Trouble(Reply: """{"errCode":"InvalidToken"}"""));
        OnScreen.Press("btnConfirm");
        game.TickUntil(() => OnScreen.Question != null);
        OnScreen.Choose(0);
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        // A failed change of account must leave the guest as he was, with his own valley and
        // without the binding.
        Assert.Equal(guest, Player.UserId);
        Assert.False(Player.BindSomeSocial);

        // With no trouble planned this time, the same steps end in the owner's valley.
        Bind(game);
        OnScreen.Press("btnConfirm");
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        Assert.Equal(owner, Player.UserId);
        Assert.True(Player.BindSomeSocial);
    }

    [Fact]
    public void Who_also_plays_elsewhere_comes_back_to_the_same_valley_and_goes_on_with_his_run()
    {
        using var game = Play();
        Bind(game);
        game.Tick(seconds: 2);
        KUIManager.Instance.OnConfirmKey();
        var scene = game.StartRun();
        var (account, run) = (Player.UserId, Player.BattleUuid);
        game.Tick(seconds: 2);
        // The login elsewhere makes this game's next save out of date. The gem added below causes
        // that save, the server refuses it, and the question appears while the run is paused.
        PlayElsewhere("ada");

        Player.AddItem(Currency.GEM, 1, "test");
        game.TickUntil(() => OnScreen.Question != null);
        Assert.True(scene.PauseUpdate);
        OnScreen.Choose(0);
        // Being logged in is not enough, because the second question, about the open run, comes
        // after it. Answer 1 goes on with the run, as the unchanged BattleUuid shows.
        game.TickUntil(() => KGlobalValues.IsLoggedIn && OnScreen.Question != null);
        OnScreen.Choose(1);
        game.AwaitRun();
        Assert.Equal((account, run), (Player.UserId, Player.BattleUuid));
        Assert.Equal(["Save error SaveVerionConflict"], game.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_lost_his_key_is_asked_whether_it_is_him_until_he_has_ended_a_run(bool hasPlayed)
    {
        string account;
        using (var game = Play())
        {
            Player.AddItem(Currency.GEM, 1, "test");
            account = Player.UserId;
            AwaitSave(game);
        }

        // Another device folder has neither key nor saved data, so the player can be recognised
        // only through the server's list of guests.
        Device = "second";
        using (var game = Return(answer: 0))
        {
            Assert.NotEqual(account, Player.UserId);
            // Ending a run, even a lost one, settles that the new account is his own, so later
            // starts stop asking.
            if (hasPlayed)
                Player.OnMainlineBattleFinished(succ: false, KTableManager.GetMapRoom().Entries[0]);
            AwaitSave(game);
        }

        for (var i = 0; i < 2; i++)
        {
            // Without a run the first return is asked, answers 1 and gets the old account; the
            // second finds it by itself. After a run neither is asked, and both stay with the new
            // account.
            using var game = Return(answer: i == 0 && !hasPlayed ? 1 : null);
            Assert.Equal(hasPlayed, Player.UserId != account);
        }

        GameFixture Return(int? answer)
        {
            var game = Open();
            // Each opened game has its own host, so the links to the test's server are set anew,
            // and before the first tick, because the start already uses them.
            game.Host.Service<OwnServer>().FindGuests = Server.FindGuests;
            game.Host.Service<OwnServer>().LetIn = Server.LetIn;
            if (answer is { } choice)
            {
                game.TickUntil(() => OnScreen.Question != null);
                Assert.Contains(account, OnScreen.Question);
                OnScreen.Choose(choice);
            }

            // With a null answer nobody replies to a question, so the start has to get ready on
            // its own.
            game.TickUntil(() => KGameRuntime.Instance.IsReady);
            return game;
        }

        // a game that closes waits for its last save, but not for long
        static void AwaitSave(GameFixture game) =>
            game.TickUntil(() => KGameRuntime.Instance.GetLogic<UserDataSaveLogic>()!.IsSaved);
    }

    [Fact]
    public void Another_way_in_replaces_a_retry_that_has_not_begun()
    {
        using var game = Play();
        Logout(game);
        // Weather holds for request after request until it is changed, unlike Plan, which lists
        // troubles for single requests.
        Line.Weather = Trouble.Lost;
        OnScreen.Press("btnDevice");
        game.TickUntil(() => OnScreen.Question != null);

        Line.Weather = Trouble.None;
        OnScreen.Choose(0);
        // After 0.4 seconds the chosen retry is still waiting. The button starts another login,
        // and three seconds are enough to show whether the old retry would come through as well
        // and disturb the home screen.
        game.Tick(seconds: 0.4);
        OnScreen.Press("btnDevice");
        game.Tick(seconds: 3);
        Assert.Equal([Dialog.Main_Dialog], OnScreen.Dialogs);
    }

    /// <summary>Signs in on another computer, whose game then asks for its letters.</summary>
    private void PlayElsewhere(string name)
    {
        using var http = new HttpClient { BaseAddress = new Uri(Server.Address) };
        // The name serves as the Facebook token, just as in SignInAs, so the server takes both for
        // the same player.
        var login = new LoginRequestV2 { Credential = new Credential { Type = CredentialType.Facebook, FacebookToken = name } };
        var token = KProto.Parse<LoginReplyV2>(Ask(login)).SessionToken;
        // Must come after the login and before the mail request, which the server ties to the
        // player by this token.
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("bearer", token);
        Ask(new GetNewMailRequest());

        string Ask(IMessage request)
        {
            using var message = new HttpRequestMessage(HttpMethod.Post, RequestPath.Of(request));
            message.Content = new StringContent(KProto.Format(request));
            using var reader = new StreamReader(http.Send(message).Content.ReadAsStream());
            return reader.ReadToEnd();
        }
    }

    private static void Bind(GameFixture game)
    {
        SignInAs("ada");
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.BindSocial.Create(CredentialType.Facebook));
        // Binding ends in one of two ways: the social account is free and gets bound, or it
        // belongs to another valley and the game asks whether to go there. The caller knows which
        // to expect.
        game.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Main_Progress_Confirm_Dialog) || Player.BindSomeSocial);
    }

    /// <summary>From now on this service knows the player, until he signs out there. Others don't.</summary>
    private static void SignInAs(string name, CredentialType service = CredentialType.Facebook)
    {
        var data = $$"""{"token":"{{name}}"}""";
        // The handler keeps data between calls, so a logout lasts until SignInAs installs a new
        // handler. With Facebook as the service, a login for Facebook succeeds and one for Apple
        // is cancelled.
        NativeBridge.Instance.Classes[KoraSocialWrapper.CLASS_NAME] = (method, arguments) =>
        {
            // Worked out before the logout branch clears data, so a logout call is still judged by
            // who was signed in when it came.
            var isKnown = data != "" && arguments is [int asked, ..] && asked == (int)KSocialLogic.ToKoraSocialPlatform(service);
            if (method == "login")
                ((SocialCallback)arguments[1]!).onOperationFinished(isKnown, isKnown ? data : """{"error":"cancelled"}""");
            else if (method == "logout" && isKnown)
                data = "";
            return method switch
            {
                "isSupportLogin" => true,
                "getLoginData" => isKnown ? data : "",
                _ => null,
            };
        };
    }

    private static void Logout(GameFixture game)
    {
        KGameRuntime.Instance.GetEventComp().Send<GameEvents.BackToWelcomeDlg>();
        // The event only raises a question; answer 0 confirms it and lets the logout begin.
        OnScreen.Choose(0);
        game.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Welcome_Dialog));
    }
}
