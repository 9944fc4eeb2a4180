/*
 * Follows letters from the server's mailbox into the player's inbox and their gifts into the saved
 * record, also when the line breaks or the game ends midway. The constructor opens one game for
 * each test, and some tests close it and open another on the same device to see what was really
 * kept. Send puts a letter on the server, Fetch loads the list, and a letter is claimed either by
 * an event through Claim or by button presses as in Collect.
 */
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Net;

public sealed class MailLogicTests : NetTest
{
    private readonly GameFixture game;

    public MailLogicTests() => game = Play();

    /// <summary>
    /// Looked up on each use, because a test that opens a second game must see that game's inbox.
    /// </summary>
    private static MailLogic Inbox => KGameRuntime.Instance.GetLogic<MailLogic>()!;

    private IEnumerable<string> Titles => Inbox.TotalMails.Select(mail => mail.Title);

    public override void Dispose()
    {
        // The game goes first, since the base class then stops its server and deletes its folder.
        // Tests that closed it themselves bring a second Dispose here.
        game.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Inbox_shows_new_mails_first_and_keeps_its_list_when_nobody_answers()
    {
        Send("first", days: 9);
        game.Tick(seconds: 2);
        Send("second", days: 3);
        Fetch();
        Player.CreateItemMail([new GameItem { ItemId = Currency.COIN, Count = 5 }], SendMailType.BATTLE);
        game.Tick(seconds: 2);
        Assert.Equal(3, Inbox.TotalMails.Count);
        Assert.True(Inbox.ContainMailWithType(SendMailType.BATTLE));

        // With the letters from the server marked as read, the unread battle mail moves to the
        // front, and Skip(1) leaves the two read ones, newer before older.
        KLocalStorage.SetString(LSKey.MAIL_ITEM_READ, string.Join(' ', Inbox.TotalMails
            .Where(mail => mail.RemoteMail).Select(mail => mail.Id)));
        KGameRuntime.Instance.GetEventComp().Send<GameEvents.SortMailList>();
        Assert.Equal(["second", "first"], Titles.Skip(1));

        Line.Plan(Trouble.Lost);
        Fetch();
        Assert.Equal(3, Inbox.TotalMails.Count);
    }

    [Fact]
    public void Mail_is_claimed_once_and_only_when_the_server_has_removed_it()
    {
        Send("gift", days: 1);
        Fetch();
        var (id, claims) = (Inbox.TotalMails[0].Id, 0);
        // The request gets through but its answer is lost. The game can't know that the letter is
        // gone, so it keeps it and gives nothing; asking again for the same id must still succeed.
        Line.Plan(Trouble.ReplyLost);
        TapTwice();
        Assert.Equal((0, 1), (claims, Inbox.TotalMails.Count));

        TapTwice();
        Assert.Equal((1, 0), (claims, Inbox.TotalMails.Count));

        // whoever opened it once more meanwhile gets nothing
        Claim(id, () => claims++);
        game.Tick(seconds: 0.5);
        Assert.Equal(1, claims);

        void TapTwice()
        {
            // Both claims are sent before any tick, so the second meets the first one still under
            // way and must not count.
            for (var tap = 0; tap < 2; tap++)
                Claim(id, () => claims++);
            game.TickUntil(() => !Inbox.IsLoading);
        }
    }

    [Fact]
    public void List_from_before_a_claim_does_not_bring_the_mail_back()
    {
        Send("gift", days: 1);
        Fetch();
        Line.Plan(Trouble.Slow);
        var requests = Line.Sent.Count;
        AskForList();
        // Waits for the list request to leave without ticking the game. Its answer then still
        // holds the letter and arrives late, after the claim.
        SpinWait.SpinUntil(() => Line.Sent.Count > requests);
        Claim(Inbox.TotalMails[0].Id, () => { });
        game.Tick(seconds: 0.5);
        Assert.Empty(Titles);
    }

    [Theory]
    [InlineData(false, 1, 0)]
    [InlineData(true, 0, 5)]
    public void Gift_is_either_in_the_saved_record_or_still_in_the_mail(bool isSaved, int mails, int gems)
    {
        Send("gift", days: 1);
        Fetch();
        var before = Player.GetGem();
        OnScreen.Press("button");
        OnScreen.Press("itemMail");
        // Plan covers the claim itself and Weather what follows it, the save. So the claim
        // succeeds in both cases and only the save is lost in one.
        Line.Plan(Trouble.None);
        Line.Weather = isSaved ? Trouble.None : Trouble.Lost;
        OnScreen.Press("btnFunc");
        game.TickUntil(() => Player.GetGem() == before + 5);
        // Zero seconds close the game before a save gets through: the gems were on screen, but the
        // next start has the letter again and not the gems.
        game.Tick(seconds: isSaved ? 3 : 0);
        game.Dispose();

        using var next = Play();
        Fetch(next);
        Assert.Equal((mails, before + gems), (Inbox.TotalMails.Count, Player.GetGem()));
    }

    [Theory]
    [InlineData("/v2/mail/read_mail", false)]
    [InlineData("/v2/mail/read_mail", true)]
    [InlineData("/v2/file/save_file", false)]
    [InlineData("/v2/file/save_file", true)]
    public void Gift_comes_once_wherever_the_line_breaks_and_the_game_ends(string path, bool isOnlyAnswerLost)
    {
        Send("gift", days: 1);
        Fetch();
        var before = Player.GetGem();
        // The hole belongs to this game's line. The games opened below get new lines without it.
        Line.Hole = (path, isOnlyAnswerLost ? Trouble.ReplyLost : Trouble.Lost);
        Collect();
        game.Tick(seconds: 1.5);
        game.Dispose();

        using (var next = Play())
        {
            Fetch(next);
            // Depending on where the line broke, the gift is already in the record or still in the
            // letter. Either way the sum must be five, not zero or ten.
            if (Inbox.TotalMails.Count > 0)
                Collect();
            next.Tick(seconds: 2);
            Assert.Equal(before + 5, Player.GetGem());
        }

        using var last = Play();
        Fetch(last);
        Assert.Equal((0, before + 5), (Inbox.TotalMails.Count, Player.GetGem()));
    }

    [Fact]
    public void Mail_goes_when_its_time_is_over_and_one_that_is_kept_for_ever_stays()
    {
        // Three seconds, written in days. The .0 matters, as 3 / 86400 in whole numbers is 0.
        Send("short", days: 3 / 86400.0);
        // 24,000 days are 2,073,600,000 seconds; added to today's Unix time, that is more than a
        // signed 32-bit number holds.
        Send("long", days: 24_000);
        Player.CreateItemMail([new GameItem { ItemId = Currency.COIN, Count = 5 }], SendMailType.BATTLE);
        Fetch();
        Assert.Equal(3, Inbox.TotalMails.Count);
        game.TickUntil(() => Inbox.TotalMails.Count < 3, seconds: 90);
        game.Tick(seconds: 5);
        Assert.Equal(2, Inbox.TotalMails.Count);
    }

    [Fact]
    public void A_date_that_is_wrong_for_a_day_hides_letters_and_loses_none()
    {
        Player.CreateItemMail([new GameItem { ItemId = Currency.COIN, Count = 5 }], SendMailType.BATTLE);
        // The shifts add up, since each starts from the current server time: 40 days ahead hides
        // the letter, and 40 back shows it again, so it was not deleted.
        foreach (var (days, letters) in new[] { (0, 1), (40, 0), (-40, 1) })
        {
            TimeUtils.SyncTime(TimeUtils.ServerTimestamp + (days * TimeSpan.SecondsPerDay));
            Fetch();
            game.Tick(seconds: 2);
            Assert.Equal(letters, Inbox.TotalMails.Count);
        }
    }

    private static void Collect()
    {
        OnScreen.Press("button");
        OnScreen.Press("itemMail");
        OnScreen.Press("btnFunc");
    }

    private void Send(string title, double days) => Server.SendMail(
        Player.UserId, new MailContent { Title = title, Rewards = { new Reward { Id = 4, Count = 5 } } }, TimeSpan.FromDays(days));

    private void Fetch(GameFixture? player = null)
    {
        // The wait ends at once unless the event has set IsLoading by the time it returns.
        AskForList();
        (player ?? game).TickUntil(() => !Inbox.IsLoading);
    }

    private static void AskForList() => KGameRuntime.Instance.GetEventComp().Send(
        GameEvents.OnMenuPageWillChange.Create(MainPageType.INIT, MainPageType.BATTLE));

    private static void Claim(string id, Action claimed) => KGameRuntime.Instance.GetEventComp().Send(
        GameEvents.DeleteOrReadMail.Create(id, isRemoteMail: true, ReadMailRequest.Types.Action.Remove, claimed));
}
