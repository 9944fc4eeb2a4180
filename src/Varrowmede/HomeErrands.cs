using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Events;
using Varrowmede.Meta.Letters;
using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Server;
using Varrowmede.Tools;
using Varrowmede.Ui;
using File = System.IO.File;

namespace Varrowmede;

/// <summary>What a player does at home before he plays, and what he must find there the next time.</summary>
/// <param name="letterCount">File with the number of letters that he has ever got. Each brings a key, and nothing else does.</param>
/// <param name="live">Does one step of his life, which may be the last.</param>
internal sealed class HomeErrands(Host host, GameServer server, Random random, string letterCount, Action<Action> live)
{
    private const int ChapterWithEvents = 2004;
    private const int MostGems = 500;
    private const int SmallestPack = 1;

    /// <summary>Ticks in which the game does whatever has begun.</summary>
    private const int Moment = 300;

    private readonly RunBot bot = new();

    private static UserData Player => UserData.Current;

    private int Letters
    {
        get => File.Exists(letterCount) ? int.Parse(File.ReadAllText(letterCount), CultureInfo.InvariantCulture) : 0;
        set => File.WriteAllText(letterCount, $"{value}");
    }

    /// <summary>What was paid is in the record, and each letter is there or was taken. Answers what is not so.</summary>
    public string? Check()
    {
        Wait(Moment);
        var paid = Network.DoRequest<GetUserIapReply>(new GetUserIapRequest());
        while (!paid.IsCompleted)
            Wait(1);
        var sum = 0.01f * paid.Result.Reply?.Iaps.Sum(order => KTableManager.GetIapStore().GetIapEntryByIdentifier(order.ProductId)!.PriceLocal);
        if (sum != Player.GetAllPaidAmount())
            return $"{sum} was paid, but {Player.GetAllPaidAmount()} is in the record";

        var waiting = KGameRuntime.Instance.GetLogic<MailLogic>()!.TotalMails.Count(letter => letter.RemoteMail);
        var taken = Player.GetItemCountByItemId(Currency.LOTTERY_KEY);
        return waiting + taken == Letters ? null : $"of {Letters} letters {waiting} wait and {taken} were taken";
    }

    /// <summary>Does one of them, after it has told which.</summary>
    public void Run(Action<string> tell)
    {
        (string Name, Action Do)[] errands =
            [("spends", Spend), ("buys gems", Buy), ("reads letters", ReadLetters), ("plays an event", PlayEvent)];
        var errand = errands[random.Next(errands.Length)];
        tell(errand.Name);
        errand.Do();
        Wait(Moment);
    }

    private void Spend()
    {
        RunBot.WinAllBefore(ChapterWithEvents);
        Player.AddItem(Currency.GEM, random.Next(MostGems), "trial");
        new Career().Spend(run: 0);
    }

    private void Buy()
    {
        host.Service<KEventManager>().Send(GameEvents.IAPBuyProduct.Create(SmallestPack, Tracking.IapSlot.UNKNOW));
        Wait(Moment / 10);
        // he pays, or leaves when his purse is empty
        var buttons = host.Root.FindAll<Button>();
        var answer = buttons.Find(button => button is { Interactable: true, Node.Name: "btnPay" })
            ?? buttons.Find(button => button.Node.Name == "btnLeave");
        if (answer != null)
            host.Input.Tap(answer.Node);
    }

    private void ReadLetters()
    {
        Letters++;
        server.SendMail(
            Player.UserId, new MailContent { Title = "A key", Rewards = { new Reward { Id = Currency.LOTTERY_KEY, Count = 1 } } },
            TimeSpan.FromDays(1));

        // coming back to the battle page asks for them
        MenuDialog.GetCurrent()?.ToPage(MainPageType.SHOP);
        Wait(Moment);
        MenuDialog.GetCurrent()?.ToPage(MainPageType.BATTLE);
        Wait(Moment);
        new MainInboxDialog().Open();
        for (var ticks = 0; ticks < 4 * Moment; ticks++)
            live(bot.Step);
    }

    /// <summary>Those of the guild need one.</summary>
    private void PlayEvent()
    {
        var open = KTableManager.GetEvent().Entries
            .Where(row => row.Type != GameMode.Dungeon && Player.CheckEventState(row.Id) != null).ToList();
        if (open.Count > 0)
            EventFight.Begin(open[random.Next(open.Count)], useTicket: true);
    }

    private void Wait(int ticks)
    {
        for (; ticks > 0; ticks--)
            live(host.Tick);
    }
}
