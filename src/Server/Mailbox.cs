using Google.Protobuf;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server;

/// <summary>Mails of the players, each shown until it is removed or has expired.</summary>
internal sealed class Mailbox(Database database, ServerClock clock)
{
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS mails (
            id TEXT PRIMARY KEY, account TEXT NOT NULL, expires INTEGER NOT NULL, mail BLOB NOT NULL);
        """;

    public void AddTo(Routes routes)
    {
        routes.Add<GetNewMailRequest, GetNewMailReply>(GetNew);
        routes.Add<ReadMailRequest, ReadMailReply>(Read);
    }

    public string Send(string accountId, MailContent content, TimeSpan lifetime)
    {
        var now = clock.Now;
        var mail = new Mail
        {
            Id = Guid.NewGuid().ToString("N"),
            Content = content,
            To = accountId,
            CreatedTime = (uint)now,
            ExpiredTime = (uint)(now + (long)lifetime.TotalSeconds),
        };
        database.Execute($"INSERT INTO mails VALUES ({mail.Id}, {accountId}, {mail.ExpiredTime}, {mail.ToByteArray()})");
        return mail.Id;
    }

    public void Remove(string accountId, IEnumerable<string> ids)
    {
        foreach (var id in ids)
            database.Execute($"DELETE FROM mails WHERE id = {id} AND account = {accountId}");
    }

    private GetNewMailReply GetNew(Session session, GetNewMailRequest request)
    {
        // what has expired stays: a clock that is wrong for a day must not cost anybody his rewards
        var mails = database.Select(
            $"SELECT mail FROM mails WHERE account = {session.AccountId} AND expires > {clock.Now} ORDER BY rowid",
            row => Mail.Parser.ParseFrom((byte[])row[0]));
        return new GetNewMailReply { ErrCode = ErrorCode.Ok, Mails = { mails } };
    }

    private ReadMailReply Read(Session session, ReadMailRequest request)
    {
        if (request.Action == ReadMailRequest.Types.Action.Remove)
            Remove(session.AccountId, request.MailIds.Where(id => !HoldsGift(session.AccountId, id)));
        return new ReadMailReply { ErrCode = ErrorCode.Ok };
    }

    /// <summary>A gift goes only when a saved record has it: until then its player may still lose what he took.</summary>
    private bool HoldsGift(string accountId, string id) => database
        .Select($"SELECT mail FROM mails WHERE id = {id} AND account = {accountId}", row => Mail.Parser.ParseFrom((byte[])row[0]))
        .Any(mail => mail.Content.Rewards.Count > 0);
}
