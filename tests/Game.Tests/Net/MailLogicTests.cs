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

    private static MailLogic Inbox => KGameRuntime.Instance.GetLogic<MailLogic>()!;

    private IEnumerable<string> Titles => Inbox.TotalMails.Select(mail => mail.Title);

    public override void Dispose()
    {
        game.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Inbox_shows_new_mails_first_and_keeps_its_list_when_nobody_answers()
    {
        Send("first", days: 9);
        game.Tick(seconds: 2);
        Send("second", days: 3);
        Player.CreateItemMail([new GameItem { ItemId = Currency.COIN, Count = 5 }], SendMailType.BATTLE);
        Fetch();
        Assert.Equal(3, Inbox.TotalMails.Count);
        Assert.True(Inbox.ContainMailWithType(SendMailType.BATTLE));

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
        var claims = 0;
        Line.Plan(Trouble.ReplyLost);
        Claim();
        Assert.Equal((0, 1), (claims, Inbox.TotalMails.Count));

        Claim();
        Assert.Equal((1, 0), (claims, Inbox.TotalMails.Count));

        void Claim()
        {
            var id = Inbox.TotalMails[0].Id;
            for (var tap = 0; tap < 2; tap++)
            {
                KGameRuntime.Instance.GetEventComp().Send(GameEvents.DeleteOrReadMail.Create(
                    id, isRemoteMail: true, ReadMailRequest.Types.Action.Remove, () => claims++));
            }

            game.TickUntil(() => !Inbox.IsLoading);
        }
    }

    private void Send(string title, int days) => Server.SendMail(
        Player.UserId, new MailContent { Title = title, Rewards = { new Reward { Id = 4, Count = 5 } } }, TimeSpan.FromDays(days));

    private void Fetch()
    {
        KGameRuntime.Instance.GetEventComp().Send(
            GameEvents.OnMenuPageWillChange.Create(MainPageType.INIT, MainPageType.BATTLE));
        game.TickUntil(() => !Inbox.IsLoading);
    }
}
