using Varrowmede.Data;
using Varrowmede.Net;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Util;
using SetOrderDone = Varrowmede.Protocol.Api.SetOrderDoneReply.Types;

namespace Varrowmede.Platform.Desktop;

/// <summary>
/// A shop where nobody pays. The game server keeps the orders, so that a purchase outlives a crash right after it; the
/// till asks the player, and says that it is make-believe.
/// </summary>
internal sealed class DesktopStore : IStore
{
    private const int NO_ANSWER = 101;
    private const int Tries = 5;
    private const float SecondsBetweenTries = 2;

    private IStoreListener listener = null!;

    public void Init(IStoreListener hearer, IReadOnlyList<StoreProduct> products)
    {
        listener = hearer;
        listener.OnInitialized(true, $"{products.Count} products");
    }

    public async void Purchase(string productId)
    {
        listener.OnPurchaseStart();
        var (order, _) = await Network.DoRequest<GetPrepayIDReply>(new GetPrepayIDRequest { ProductId = productId });
        if (order is not { OrderId.Length: > 0 })
            listener.OnIAPFailed(NO_ANSWER);
        else
            Till.Open(productId, isPaid => Finish(productId, order.OrderId, isPaid));
    }

    public async void RestorePurchase()
    {
        var (reply, _) = await Network.DoRequest<GetUserIapReply>(new GetUserIapRequest());
        foreach (var bought in reply?.Iaps ?? [])
            listener.OnIAPSuccessed(new StorePurchase(bought.ProductId, PriceOf(bought.ProductId), bought.TransactionId), "");
        listener.OnRestoreFinished(reply is { Iaps.Count: > 0 });
    }

    public void OnLogin() { }

    /// <summary>Without a currency: there is none.</summary>
    public string? GetPriceText(string productId) =>
        PriceOf(productId) is > 0 and var price ? GameUtils.ToLocalizedString(price, "F2") : null;

    public float GetPrice(string productId) => PriceOf(productId) is > 0 and var price ? price : -1;

    private static float PriceOf(string productId) =>
        KTableManager.GetIapStore().GetIapEntryByIdentifier(productId)?.PriceDollar ?? 0;

    private void Finish(string productId, string orderId, bool isPaid)
    {
        listener.OnTrackingEvent(1);
        if (isPaid)
            Pay(productId, orderId, triesLeft: Tries);
        else
            listener.OnIAPFailed(IStore.USER_CANCEL);
    }

    /// <summary>
    /// Without an answer nobody knows whether the payment has arrived, so it asks again: an order is paid only once. When
    /// nobody ever answers, what was paid after all comes with the next login.
    /// </summary>
    private async void Pay(string productId, string orderId, int triesLeft)
    {
        var (reply, _) = await Network.DoRequest<SetOrderDoneReply>(new SetOrderDoneRequest { OrderId = orderId });
        if (reply == null && triesLeft > 1)
        {
            KGameRuntime.Instance.Delay(SecondsBetweenTries, () => Pay(productId, orderId, triesLeft - 1));
            return;
        }

        if (reply is not { Result: SetOrderDone.Result.Ok })
        {
            listener.OnIAPFailed(NO_ANSWER);
            return;
        }

        listener.OnTrackingEvent(2);
        listener.OnIAPSuccessed(new StorePurchase(productId, PriceOf(productId), orderId), "");
    }
}
