/*
 * Plays the guild screens with two whole games on one real server, so that what one player does
 * has to reach the other's screen. Do enters a player's game before the shared entry points such
 * as KUIManager.Instance are used, which decides whose screen is meant. Visit, Press, Type and See
 * build on it and wait through GuildPlayers.Until, which ticks all games until the server's answer
 * has arrived. A step that never becomes possible therefore fails by running out of patience, so a
 * closing Press is a check too.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Guild;
using Varrowmede.Player;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta.Guild;

public sealed class GuildScreensTests : IDisposable
{
    private readonly GuildPlayers players = new();

    public void Dispose() => players.Dispose();

    [Fact]
    public void One_founds_a_guild_and_another_joins_it_until_he_is_sent_away()
    {
        var (ada, bert) = (players.Add("Ada"), players.Add("Bert"));
        // Founding costs 100 gems, which the balance further down confirms.
        ada.Record.AddItem(Currency.GEM, 100, "test", 0);
        var gems = ada.Record.GetGem();
        Visit(ada);
        Press(ada, "createButton");
        Type(ada, "iptGuildName", "LeftBoots");
        Press(ada, "createButton");
        // The back key follows the press without a tick between them, so the guild must be founded
        // and paid for although its founder has turned away.
        Do(ada, KUIManager.Instance.OnBackKey);
        players.Until(() => ada.Logic.HasGuild);
        Assert.Equal(gems - 100, ada.Record.GetGem());

        Visit(bert);
        Type(bert, "iptGuildName", "boots");
        Press(bert, "searchButton");
        Press(bert, "checkButton");
        Press(bert, "joinButton");
        // The markup has to reach the other player exactly as typed.
        Type(bert, "input", "Are those <color=#FF0000>mine</color>?");
        Press(bert, "btnSend");
        players.Until(() => ada.Lines.Any());
        Assert.Equal(["Bert: Are those <color=#FF0000>mine</color>?"], ada.Lines);

        Press(ada, "btnClose");
        Visit(ada);
        Press(ada, "tabDetail");
        See(ada, "Bert");
        // Places count from zero, so this is the second member's button.
        Press(ada, "actionButton", place: 1);
        Press(ada, "removeButton");
        Do(ada, () => OnScreen.Choose(1));
        players.Until(() => Do(bert, () => OnScreen.Question?.StartsWith("Your guild goes on without you.") == true));
        Do(bert, () => OnScreen.Choose(0));
        Press(bert, "checkButton");
    }

    [Fact]
    public void New_leader_is_told_once()
    {
        var (ada, bert) = (players.Add("Ada"), players.Add("Bert"));
        // With AllowJoin 2 the join request alone makes Bert a member; the test below uses 3,
        // where he has to be accepted first.
        var guild = ada.Ask<CreateGuildReply>(new CreateGuildRequest { Name = "LeftBoots", AllowJoin = 2 }).GuildInfo.GuildId;
        bert.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = guild });
        Visit(bert);
        Press(bert, "tabDetail");
        See(bert, "Ada");
        ada.Ask<GrantGuildLeaderReply>(new GrantGuildLeaderRequest { GuildId = guild, MemberId = bert.Id });
        players.Until(() => Do(bert, () => OnScreen.Question?.StartsWith("You lead this guild now.") == true));
        // The refresh comes while the question is still open. It must not ask again, since the
        // edit button is then sought in the top dialog.
        bert.Send(new GameEvents.RefreshGuildDialog());
        Do(bert, () => OnScreen.Choose(0));
        Press(bert, "editButton");
    }

    [Fact]
    public void Who_was_let_in_while_he_reads_the_list_is_offered_no_way_in()
    {
        var (ada, bert) = (players.Add("Ada"), players.Add("Bert"));
        var guild = ada.Ask<CreateGuildReply>(new CreateGuildRequest { Name = "LeftBoots", AllowJoin = 3 }).GuildInfo.GuildId;
        Visit(bert);
        Press(bert, "checkButton");
        Press(bert, "joinButton");
        players.Until(() => Do(bert, () => OnScreen.Offers("refreshButton")));
        ada.Ask<AcceptUserJoinApplyReply>(new AcceptUserJoinApplyRequest { GuildId = guild, ApplierId = bert.Id });
        // Bert's list dates from before he was accepted. Refreshing it has to notice the
        // membership and lead him to his guild.
        Press(bert, "refreshButton");
        players.Until(() => Do(bert, () => OnScreen.Question?.Contains("LeftBoots") == true));
        Do(bert, () => OnScreen.Choose(0));
        Press(bert, "tabDetail");
    }

    private static T Do<T>(GuildPlayer player, Func<T> act)
    {
        // The result is returned after the game has been left, so act must not hand back a lazy
        // sequence that still reads from it.
        using (player.Game.Host.Enter())
            return act();
    }

    private static void Do(GuildPlayer player, Action act)
    {
        using (player.Game.Host.Enter())
            act();
    }

    private static void Visit(GuildPlayer player) => Do(player, () => { new GuildDialog(GuildDialog.Tab.None).Open(); });

    /// <summary>Waits for a button of the top dialog, as the server has to answer first, and presses it.</summary>
    private void Press(GuildPlayer player, string button, int place = 0) => Do(player, () =>
    {
        // Until ticks the other game as well while this one is entered, and the condition has to
        // see this player's screen after every round.
        players.Until(() => OnScreen.Offers(button));
        OnScreen.Press(KUIManager.Instance.GetTop()!.Node.FindAll<Button>().Where(shown => shown.Node.Name == button).ElementAt(place));
    });

    private void Type(GuildPlayer player, string field, string text) => Do(player, () =>
    {
        TextField? Find() => KUIManager.Instance.GetTop()!.Node.FindAll<TextField>().Find(shown => shown.Node.Name == field);
        players.Until(() => Find() != null);
        Find()!.Focus();
        // The line break ends the input, and the tick lets the game take it in.
        player.Game.Host.Input.Type(text + "\n");
        player.Game.Host.Tick();
    });

    private void See(GuildPlayer player, string text) => players.Until(() => Do(
        player, () => KUIManager.Instance.GetTop()!.Node.FindAll<Text>().Exists(shown => shown.Value == text)));
}
