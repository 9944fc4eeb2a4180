namespace Varrowmede.Platform;

/// <param name="Kind">0: bought again and again, 1: once, 2: a subscription.</param>
public sealed record StoreProduct(string Id, int Kind);

/// <param name="LocalizedPrice">In the player's currency.</param>
public sealed record StorePurchase(string ProductId, float LocalizedPrice, string TransactionId);

/// <summary>Takes the player's money for products.</summary>
public interface IStore
{
    const int USER_CANCEL = 100;
    const int DUPLICATE_TRANSACTION = 102;

    void Init(IStoreListener listener, IReadOnlyList<StoreProduct> products);

    /// <summary>Ends with a success or a failure, whatever happens.</summary>
    void Purchase(string productId);

    void RestorePurchase();

    /// <summary>The player has signed in.</summary>
    void OnLogin();

    /// <summary>The price as the player's country writes it; null when the store does not know the product.</summary>
    string? GetPriceText(string productId);

    /// <summary>The number in that text; -1 when the store does not know the product.</summary>
    float GetPrice(string productId);
}

/// <summary>Hears from the store, in the game's own thread.</summary>
public interface IStoreListener
{
    void OnInitialized(bool succ, string info);

    void OnIAPSuccessed(StorePurchase result, string data);

    /// <param name="code">One of the numbers in <see cref="IStore"/>, or any other reason.</param>
    void OnIAPFailed(int code);

    void OnRestoreFinished(bool somethingRestored);

    /// <summary>The store's own window opens.</summary>
    void OnPurchaseStart();

    void OnTrackingEvent(int id);
}
