/*
 * Opens the naming dialog in a running game and checks which names it stores, which it refuses and
 * what it tells the player. Text goes in through simulated input and the confirm button is pressed
 * as a player would, so the field, the rules and the saved user data are tested together. The
 * results are read from the current user data and from the prompt event.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Settings;

namespace Varrowmede.Game.Tests.Meta;

public sealed class NamingTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();

    private static string Name => UserData.Current.UserName;

    private static TextField Field => KUIManager.Instance.GetTop()!.Node.Find<TextField>()!;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// TheAdmin is refused while BadmintonFan passes, although both hold the letters "admin" when
    /// case is ignored; a plain search for the word would break the second.
    /// </summary>
    [Theory]
    [InlineData("Wick", null)]
    [InlineData("élodie_7", null)]
    [InlineData("우편배달부", null)]
    [InlineData("Pella🦉", null, "Pella")]
    [InlineData("ab", "3 to 12")]
    [InlineData("Juniper the 2nd", "3 to 12")]
    [InlineData("Wick!", "letters and numbers")]
    [InlineData("TheAdmin", "letters and numbers")]
    [InlineData("BadmintonFan", null)]
    public void A_name_is_kept_or_refused_with_a_reason(string typed, string? reason, string? kept = null)
    {
        var told = "";
        // The listener has to exist before the confirm button is pressed, because the reason for a
        // refusal is only caught as it is sent.
        KGameEventComponent.Create(new Node("ear")).Listen<GameEvents.PromptShowText>(sent => told = sent.text);
        new MainNamedDialog().Open();
        game.Tick(seconds: 0.5);
        Field.Focus();
        game.Tick();
        Assert.Equal("", Field.Value);

        game.Host.Input.Type(typed);
        game.Tick();
        Field.Leave();
        OnScreen.Press("btnConfirm");
        // Without a reason the name must equal kept, or typed where kept is missing: "Pella🦉" is
        // stored as "Pella", "Wick" as it stands.
        Assert.Equal(reason == null ? kept ?? typed : "", Name);
        Assert.Contains(reason ?? "", told);
    }

    [Fact]
    public void Who_does_not_care_keeps_his_number_and_may_still_choose_a_portrait()
    {
        // the badges of guilds come last, and the list opens at the chosen one
        var player = UserData.Current;
        // Starting from 112 makes the final 105 proof that the pressed portrait was taken.
        player.UserPortrait = 112;
        new MainNamedDialog().Open();
        game.Tick(seconds: 0.5);

        // a letter that is typed beside the field saves nothing yet
        game.Host.Input.Press(Key.E);
        game.Tick();
        OnScreen.Press(KUIManager.Instance.GetTop()!.Node.FindAll<PortraitItem>()[^8].Node.Get<Button>()!);
        OnScreen.Press("btnConfirm");
        Assert.Equal((player.UserId, 105), (player.UserName, player.UserPortrait));
    }
}
