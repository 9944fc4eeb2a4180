/*
 * Plays the game against a test server to check that a valley can be bound to a mail address or to
 * a code and then be opened from another device. The first test carries an account id, a number of
 * gems and a copied code through three games on three devices; the others look at closing the
 * window and at signing in by keyboard. OpenAccount opens the window for one way of signing in,
 * Type and Press work its fields and buttons, and State reads its message. Answers take time, so
 * the tests tick the game until the expected state has come.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Ui.Settings;

namespace Varrowmede.Game.Tests.Net;

public sealed class AccountTests : NetTest
{
    [Fact]
    public void Whoever_signs_in_on_another_computer_finds_his_valley_there()
    {
        string account, copied = "";
        int gems;
        using (var game = Play())
        {
            account = Player.UserId;
            (Player.UserName, Player.UserPortrait) = ("Juniper", 7);
            RunBot.WinAllBefore(2002);
            // The writer fills a local that outlives this game, because the third game has to type
            // the code.
            game.Host.Service<Clipboard>().Writer = text => copied = text;

            // he binds his mail address first, after a few mistakes, and then makes a code
            OpenAccount(game, "mail");
            Type(game, "iptName", "ada@valley.test");
            Press(game, "btnSignIn");
            Assert.Contains("password", State(game));
            Type(game, "iptSecret", "short");
            Press(game, "btnNew");
            Assert.Contains("8", State(game));
            Type(game, "iptSecret", "shorter than long");
            Press(game, "btnNew");
            // The binding is complete only when the server has answered, so the press alone proves
            // nothing yet.
            game.TickUntil(() => Player.BindSomeSocial);
            game.Tick(seconds: 2);
            KUIManager.Instance.OnConfirmKey();
            game.Tick(seconds: 2);

            OpenAccount(game, "code");
            Press(game, "btnNew");
            game.TickUntil(() => State(game).Contains("your code"));
            Press(game, "btnNew");
            Press(game, "btnSignIn");
            game.TickUntil(() => Player.GetAllBindSocial().Count == 2);
            game.Tick(seconds: 2);
            // Read after both bindings. Check expects 100 plus one AccountReward here, so the
            // second binding must not have paid again.
            gems = Player.GetGem();
            Server.SendMail(account, new MailContent { Title = "Welcome" }, TimeSpan.FromDays(1));
        }

        Device = "second";
        using (var game = Play())
        {
            Assert.NotEqual(account, Player.UserId);
            OpenAccount(game, "mail");
            Type(game, "iptName", "Ada@valley.test");
            Type(game, "iptSecret", "another one");
            Press(game, "btnSignIn");
            game.TickUntil(() => State(game).Contains("mistake"));
            Type(game, "iptSecret", "shorter than long");
            Press(game, "btnSignIn");
            game.TickUntil(() => KUIManager.Instance.GetTop() is MainProgressConfirmDialog);
            Assert.Contains("Juniper", OnScreen.TextsOf(KUIManager.Instance.GetTop()!.Node));
            OnScreen.Press("btnConfirm");
            // Being logged in is not enough here, since this game began with a guest account of
            // its own; the id has to change as well.
            game.TickUntil(() => KGlobalValues.IsLoggedIn && Player.UserId == account);
            Check(game);
        }

        Device = "third";
        using var third = Play();
        KGameRuntime.Instance.GetEventComp().Send<Varrowmede.Runtime.Events.GameEvents.BackToWelcomeDlg>();
        OnScreen.Choose(0);
        third.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Welcome_Dialog));
        OnScreen.Press("btnApple");
        // The code is typed with spaces for its dashes and in small letters, so the sign-in must
        // accept a form that differs from the copied one.
        Type(third, "iptName", copied.Replace("-", " ").ToLowerInvariant());
        Press(third, "btnSignIn");
        third.TickUntil(() => KGlobalValues.IsLoggedIn);
        Check(third);

        void Check(GameFixture game)
        {
            Assert.Equal((account, "Juniper", 7, gems), (Player.UserId, Player.UserName, Player.UserPortrait, Player.GetGem()));
            Assert.Equal(KTableUtil.GameConfig.AccountReward, gems - 100);
            Assert.Equal(2002, KLocalStorage.GetInt(LSKey.LAST_NORMAL_CHAPTER));
            // The list pattern matches exactly one mail, so a second copy of the letter would keep
            // this waiting as much as a missing one.
            game.TickUntil(() => KGameRuntime.Instance.GetLogic<MailLogic>()!.TotalMails is [{ Title: "Welcome" }]);
        }
    }

    [Fact]
    public void Who_closes_the_window_has_bound_nothing_and_is_not_blamed()
    {
        using var game = Play();
        OpenAccount(game, "code");
        Assert.True(OnScreen.IsWaiting);
        game.Host.Input.Press(Key.Back);
        game.Tick(seconds: 0.1);
        Assert.False(OnScreen.IsWaiting);
        Assert.False(Player.BindSomeSocial);
        Assert.Null(OnScreen.Question);
    }

    [Fact]
    public void A_code_that_was_shown_opens_the_valley_however_its_player_goes()
    {
        using var game = Play();
        OpenAccount(game, "code");
        Press(game, "btnNew");
        // Back is pressed only once the code is on the screen. Before that moment closing binds
        // nothing, as the test above shows; from then on it must bind.
        game.TickUntil(() => State(game).Contains("your code"));
        game.Host.Input.Press(Key.Back);
        game.TickUntil(() => Player.BindSomeSocial);
    }

    [Fact]
    public void Signing_in_takes_no_mouse()
    {
        using var game = Play();
        OpenAccount(game, "mail");
        Strike(Key.Tab, "ada@valley.test");
        Strike(Key.Tab, "a wrong one");
        Assert.Equal("ada@valley.test", Find<TextField>(game, "iptName").Value);
        Strike(Key.Enter);
        game.TickUntil(() => State(game).Contains("mistake"));
        // No key is struck, so the text goes wherever the focus was left after the refusal. It
        // must replace the wrong password, not be added to it.
        Strike(null, "a better one");
        Assert.Equal("a better one", Find<TextField>(game, "iptSecret").Value);

        // Strikes the key, if there is one, and lets a tick pass before typing, so that a focus
        // moved by Tab has arrived when the text comes.
        void Strike(Key? key, string text = "")
        {
            if (key is { } struck)
            {
                game.Host.Input.Press(struck);
                game.Host.Input.Release(struck);
            }

            game.Tick(seconds: 0.1);
            game.Host.Input.Type(text);
            game.Tick(seconds: 0.1);
        }
    }

    /// <summary>
    /// Goes through the settings to the row whose node is named by way; Single throws if there is
    /// none or more than one. The settings are then taken away by reference, because the account
    /// window may lie on top of them.
    /// </summary>
    private static void OpenAccount(GameFixture game, string way)
    {
        new SettingDialog().Open();
        game.Tick(seconds: 0.5);
        game.Host.Input.Tap(Find<Toggle>(game, "accountTab").Node);
        game.Tick(seconds: 0.1);
        OnScreen.Press(KUIManager.Instance.GetTop()!.Node.FindAll<SocialBtn>().Single(row => row.Node.Name == way).btn);
        KUIManager.Instance.PopDialog(KUIManager.Instance.FindDialog<SettingDialog>());
    }

    private static void Type(GameFixture game, string field, string text)
    {
        Find<TextField>(game, field).Value = "";
        Find<TextField>(game, field).Focus();
        game.Tick();
        game.Host.Input.Type(text);
        game.Tick();
        Find<TextField>(game, field).Leave();
    }

    private static void Press(GameFixture game, string button) => OnScreen.Press(Find<Button>(game, button));

    /// <summary>
    /// Gives an empty text while there is no such label, so that TickUntil can go on asking before
    /// the message appears.
    /// </summary>
    private static string State(GameFixture game) => game.Host.Root.FindAll<Text>()
        .Find(text => text.Node.Name == "txtState")?.Value ?? "";

    /// <summary>
    /// Takes the last match in the tree, as the same name may occur in several windows, and throws
    /// if there is none.
    /// </summary>
    private static T Find<T>(GameFixture game, string name)
        where T : Varrowmede.Engine.Component => game.Host.Root.FindAll<T>().Last(found => found.Node.Name == name);
}
