/*
 * Keeps one row for each order, from its opening to its confirmation. Open stores it as unpaid
 * under a new id, Pay marks it as paid by that id, and Tell lists only what is paid.
 */
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server;

/// <summary>Purchases of the players. This server takes no money: what a player confirms counts as paid.</summary>
internal sealed class Orders(Database database)
{
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS orders (
            id TEXT PRIMARY KEY, account TEXT NOT NULL, product TEXT NOT NULL, paid INTEGER NOT NULL);
        """;

    public void AddTo(Routes routes)
    {
        routes.Add<GetPrepayIDRequest, GetPrepayIDReply>(Open);
        routes.Add<SetOrderDoneRequest, SetOrderDoneReply>(Pay);
        routes.Add<GetUserIapRequest, GetUserIapReply>(Tell);
    }

    private GetPrepayIDReply Open(Session session, GetPrepayIDRequest request)
    {
        var id = Guid.NewGuid().ToString("N");
        database.Execute($"INSERT INTO orders VALUES ({id}, {session.AccountId}, {request.ProductId}, 0)");
        return new GetPrepayIDReply { OrderId = id };
    }

    private SetOrderDoneReply Pay(Session session, SetOrderDoneRequest request)
    {
        // The id is the primary key, so one row changes at most. An unknown id or another player's
        // order changes none and gives Fail, while confirming an order twice gives Ok both times.
        var isKnown = database.Execute(
            $"UPDATE orders SET paid = 1 WHERE id = {request.OrderId} AND account = {session.AccountId}") == 1;
        return new SetOrderDoneReply
        {
            Result = isKnown ? SetOrderDoneReply.Types.Result.Ok : SetOrderDoneReply.Types.Result.Fail,
        };
    }

    /// <summary>
    /// Sorted by when the orders were opened, not paid: if the second is paid first, it still comes
    /// after the first.
    /// </summary>
    private GetUserIapReply Tell(Session session, GetUserIapRequest request) => new()
    {
        Iaps =
        {
            database.Select(
                $"SELECT product, id FROM orders WHERE account = {session.AccountId} AND paid = 1 ORDER BY rowid",
                row => new UserIap { ProductId = row.GetString(0), TransactionId = row.GetString(1) }),
        },
    };
}
