using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Net;

/// <summary>
/// The inbox: mails that the server keeps and mails that the game itself wrote, in one list. The server's are
/// fetched whenever the home menu turns to the battle page.
/// </summary>
public sealed class MailLogic : KLogicBase
{
    private const double CheckInterval = 1;

    private readonly List<LocalMail> totalMails = [];
    private double nextCheck;

    /// <summary>Mails whose removal is under way.</summary>
    private readonly HashSet<string> removing = [];

    /// <summary>How many mails were removed: a list that was asked for before still has them.</summary>
    private int removals;

    public IReadOnlyList<LocalMail> TotalMails => totalMails;

    /// <summary>Whether the inbox waits for the server.</summary>
    public bool IsLoading
    {
        get;
        private set
        {
            field = value;
            GetEventComp().Send(GameEvents.RefreshInboxLoading.Create(value));
        }
    }

    /// <summary>Also while a login brings a new record.</summary>
    private static UserData Player => UserData.Current;

    /// <summary>What the game itself wrote. It is in the inbox at once: players look for it when they hear of it.</summary>
    private static IEnumerable<LocalMail> Written =>
        Player.GetLocalMail().Where(mail => mail.Message.Length > 0 && !HasEnded(mail));

    public static bool IsMailRead(ICollection<string> readIds, LocalMail mail) => readIds.Contains(mail.Id);

    /// <summary>How long it is still kept.</summary>
    public static long SecondsLeft(LocalMail mail) => mail.ExpiredTime - TimeUtils.ServerTimestamp;

    /// <summary>Whether the inbox still has it.</summary>
    public bool IsThere(LocalMail mail) => totalMails.Exists(held => held.Id == mail.Id);

    /// <summary>What the game itself wrote counts before the list is there.</summary>
    public bool ContainMailWithType(SendMailType type) =>
        totalMails.Concat(Player.GetLocalMail()).Any(mail => mail.Type == type.ToString());

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.SortMailList>(SortMailList);
        events.Listen<UserDataEvents.UserDataLoaded>(Forget);
        events.Listen<GameEvents.DeleteOrReadMail>(wish =>
            DelOrReadMail(wish.id, wish.isRemoteMail, wish.action, wish.callback));
        events.Listen<GameEvents.OnMenuPageWillChange>(change =>
        {
            if (change.to == MainPageType.BATTLE)
                GetMail();
        });
    }

    protected override void OnUpdate()
    {
        if (Host.Time.Now < nextCheck)
            return;

        nextCheck = Host.Time.Now + CheckInterval;
        var ended = totalMails.RemoveAll(HasEnded);
        var written = Written.Where(mail => !IsThere(mail)).ToList();
        if (ended + written.Count == 0)
            return;

        totalMails.AddRange(written);
        SortMailList();
        GetEventComp().Send(GameEvents.RefreshInboxItem.Create());
    }

    /// <summary>It is only seen no more: a clock that is wrong for a day must not cost anybody his rewards.</summary>
    private static bool HasEnded(LocalMail mail) => SecondsLeft(mail) < 1;

    private static LocalMail GetLocalMailByMail(Mail mail) => new()
    {
        Id = mail.Id,
        Type = mail.Content.Type,
        Title = mail.Content.Title,
        Message = mail.Content.Message,
        CreatedTime = mail.CreatedTime,
        ExpiredTime = mail.ExpiredTime,
        RemoteMail = true,
        Rewards = { mail.Content.Rewards.Select(reward => new GameItemInternal { ItemId = reward.Id, Count = reward.Count }) },
    };

    /// <summary>The record may be that of another account now, whose mails are others.</summary>
    private void Forget()
    {
        totalMails.Clear();
        IsLoading = false;
    }

    private async void GetMail()
    {
        IsLoading = true;
        var (account, removedBefore) = (Player.UserId, removals);
        var (reply, _) = await Network.DoRequest<GetNewMailReply>(RequestPath.Of<GetNewMailRequest>(), "");
        IsLoading = false;
        if (account != Player.UserId || reply is not { ErrCode: ErrorCode.Ok })
            return;

        if (removedBefore == removals)
            Show(reply.Mails);
        else
            GetMail();
    }

    private void Show(IEnumerable<Mail> mails)
    {
        totalMails.Clear();
        totalMails.AddRange(Player.Unclaimed([.. mails]).Where(mail => mail.Content != null).Select(GetLocalMailByMail));
        totalMails.RemoveAll(HasEnded);
        totalMails.AddRange(Written);
        KLocalStorage.SetInt(LSKey.MAIL_COUNT, totalMails.Count);
        SortMailList();
        GetEventComp().Send(GameEvents.RefreshInboxItem.Create());
    }

    /// <summary>New mails first, the latest on top; then those that were read, the first to expire on top.</summary>
    private void SortMailList()
    {
        var readIds = ReadLetters.Ids;
        var sorted = totalMails
            .OrderBy(mail => IsMailRead(readIds, mail))
            .ThenBy(mail => IsMailRead(readIds, mail) ? (long)mail.ExpiredTime : -(long)mail.CreatedTime)
            .ToList();
        totalMails.Clear();
        totalMails.AddRange(sorted);
    }

    private async void DelOrReadMail(string id, bool isRemoteMail, ReadMailRequest.Types.Action action, Action? callback)
    {
        // a second tap may come before the answer and also behind it: what is gone is given no more
        if (!totalMails.Exists(mail => mail.Id == id) || !removing.Add(id))
            return;

        IsLoading = true;
        var account = Player.UserId;
        var isDone = true;
        if (isRemoteMail)
        {
            var (reply, _) = await Network.DoRequest<ReadMailReply>(new ReadMailRequest { MailIds = { id }, Action = action });
            isDone = reply is { ErrCode: ErrorCode.Ok };
        }
        else
        {
            Player.RemoveMailFromLocalMailById(id);
        }

        removing.Remove(id);
        if (isDone && account == Player.UserId)
            OnRemoveMailAndUpdateDialog(id, isRemoteMail, callback);
        else
            IsLoading = false;
    }

    private void OnRemoveMailAndUpdateDialog(string id, bool isRemoteMail, Action? callback)
    {
        removals++;
        totalMails.RemoveAll(mail => mail.Id == id);
        SortMailList();
        IsLoading = false;
        GetEventComp().Send(GameEvents.RefreshInboxItem.Create());
        if (callback == null)
            return;

        if (isRemoteMail)
            Player.NoteClaimedMail(id);
        callback();
        GameUtils.Prompt("TID_CODE_INBOX_REWARD_GOT");
    }
}
