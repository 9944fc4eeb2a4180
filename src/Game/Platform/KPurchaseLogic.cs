/*
 * Leads a purchase from the wish to the granted goods. BuyProduct notes the row, the slot and the
 * buyer, then asks the store, whose answers come back through the IStoreListener methods and are
 * judged by these notes. A success goes through OnIAPSuccessed to AcceptIap, or into a waiting
 * list if its buyer is not the one logged in. After each login, once the game is ready,
 * GrantLatePurchases hands out what waits for that player and then what the server reports for
 * him.
 */
using System.Collections;
using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Items;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Platform;

/// <summary>Takes wishes to buy something to the store, and what was bought into the player's record.</summary>
public sealed class KPurchaseLogic : KLogicBase, IStoreListener
{
    /// <summary>Bought by somebody who was no longer logged in when it arrived. It waits for him.</summary>
    private readonly List<(string Buyer, StorePurchase Purchase)> late = [];

    /// <summary>Who asked the store for something last.</summary>
    private string buyer = "";
    private IapSlot slot = IapSlot.UNKNOW;
    /// <summary>
    /// Null until the first BuyProduct, and kept after the answer. While it is null, failures and
    /// tracking events have no product to be recorded for and are only logged or dropped.
    /// </summary>
    private KTableIapStore.Entry? runningEntry;

    private static IStore Store => NativeBridge.Instance.Store;

    private static UserData Player => UserData.Current;

    public void OnInitialized(bool succ, string info) => Host.Log.Info("iap", $"IAP init: {succ} {info}");

    public void OnPurchaseStart() => KAdLogic.SetLeaveAppReason(KAdLogic.LeaveAppReason.IAP);

    public void OnIAPSuccessed(StorePurchase result, string data)
    {
        Host.Log.Info("iap", $"IAP succeeded, prodId: {result.ProductId}");
        KMainWaitingDialog.HideWaiting();
        // An empty buyer means that nobody has asked for anything yet, so the purchase goes to
        // whoever is logged in. If A bought and B is logged in now, it is put aside under A's
        // name.
        if (!KGlobalValues.IsLoggedIn || (buyer != "" && buyer != Player.UserId))
        {
            late.Add((buyer, result));
            return;
        }

        if (KTableManager.GetIapStore().GetIapEntryByIdentifier(result.ProductId) is not { } row)
        {
            Host.Log.Error("iap", $"no row sells {result.ProductId}");
            return;
        }

        // Comes before the grant, so the remaining time of the offer is recorded as it stood
        // before the purchase was entered.
        TrackPackage(row);
        AcceptIap(row, result.LocalizedPrice, result.TransactionId);
    }

    /// <summary>
    /// The code decides what is recorded: 100 gives CANCEL, any other number FAIL. 102 is also
    /// FAIL, but adds a DUPLICATED step before it.
    /// </summary>
    public void OnIAPFailed(int code)
    {
        Host.Log.Info("iap", $"IAP failed, {code}");
        if (runningEntry == null)
            return;

        KMainWaitingDialog.HideWaiting();
        GetEventComp().Send(GameEvents.IAPFail.Create(code.ToString(CultureInfo.InvariantCulture)));
        var product = runningEntry.GetPlatformIdentifier();
        if (code == IStore.DUPLICATE_TRANSACTION)
            IapStep(product, IapStepStep.DUPLICATED, "");
        Iap(
            "", TimeUtils.ServerTimestamp, product, runningEntry.PriceDollar,
            code == IStore.USER_CANCEL ? IapStatus.CANCEL : IapStatus.FAIL, UserData.OrderChannel, slot);
    }

    public void OnRestoreFinished(bool somethingRestored)
    {
        KMainWaitingDialog.HideWaiting();
        KCommonMessageDialog.OneBtnStandard(
            "TID_UI_RESTORE",
            somethingRestored ? "TID_CODE_RESTORE_PURCHASE_SUCCESS" : "TID_CODE_RESTORE_NO_PURCHASE",
            canCloseByMask: !somethingRestored, canCloseByBackKey: true, (_, box) => box.CloseDialog(), overlay: false);
    }

    /// <summary>
    /// Numbers other than 1 to 3 are ignored, as are steps that arrive before any product was
    /// chosen.
    /// </summary>
    public void OnTrackingEvent(int id)
    {
        IapStepStep? step = id switch
        {
            1 => IapStepStep.PURCHASE_BACK,
            2 => IapStepStep.PURCHASE_PAID,
            3 => IapStepStep.PURCHASE_CONFIRMED,
            _ => null,
        };
        if (runningEntry != null && step is { } known)
            IapStep(runningEntry.GetPlatformIdentifier(), known, "");
    }

    protected override void registerEvents()
    {
        var products = new List<StoreProduct>();
        foreach (var row in KTableManager.GetIapStore().Entries)
        {
            // A row without a store id is left out with a warning, and the rest are still offered
            // to the store.
            if (row.GetPlatformIdentifier() == "")
                Host.Log.Warn("iap", $"{row.Name} has an empty store id");
            else
                products.Add(new StoreProduct(row.GetPlatformIdentifier(), row.ProductType));
        }

        Store.Init(this, products);
        var events = GetEventComp();
        events.Listen<GameEvents.IAPBuyProduct>(wish => BuyProduct(wish.id, wish.slot));
        events.Listen<GameEvents.IAPRestore>(Restore);
        events.Listen<GameEvents.LoginFinished>(() => StartRoutine(OnLoginFinished()));
    }

    private void BuyProduct(int id, IapSlot from)
    {
        if (!GameUtils.IsNetValid())
        {
            GameUtils.Prompt("TID_CODE_NETWORK_ERROR");
            return;
        }

        // An unknown id ends here, before the notes of the last purchase are overwritten and
        // before a waiting window opens that no answer would close.
        if (KTableManager.GetIapStoreByID(id) is not { } row)
            return;

        (runningEntry, slot, buyer) = (row, from, Player.UserId);
        var product = row.GetPlatformIdentifier();
        IapStep(product, IapStepStep.START, "");
        Host.Log.Info("iap", $"IAP start buy product: {product} {slot}");
        KMainWaitingDialog.ShowWaiting("iap");
        // Comes last: the answer reads the notes made above and hides the waiting window, so both
        // must be there first.
        Store.Purchase(product);
    }

    private void Restore()
    {
        // Restored purchases pass the same check of the buyer in OnIAPSuccessed, so whoever asks
        // must be noted first.
        buyer = Player.UserId;
        KMainWaitingDialog.ShowWaiting("purchase restore");
        Store.RestorePurchase();
    }

    private void TrackPackage(KTableIapStore.Entry row)
    {
        var remain = Player.Offers.GetCurrentPackage()?.Remain ?? 0;
        // Groups the places of sale for the package statistics. A slot not named here gives null,
        // and nothing is recorded.
        PackBuySlot? from = slot switch
        {
            IapSlot.BUY_REVIVE_ITEM or IapSlot.BUY_ENERGY or IapSlot.REFRESH_DAILY_CHALLENGE => PackBuySlot.NOGEM,
            IapSlot.CLICK_TOP_INFO or IapSlot.POP_UP => PackBuySlot.MAIN,
            IapSlot.CLICK_SHOP_ICON => PackBuySlot.SHOP,
            IapSlot.AUTO_POP_UP => PackBuySlot.POPUP,
            _ => null,
        };
        if (from is { } known)
            PackBuy($"{row.Id}", (int)remain, known);
    }

    /// <summary>Grants a purchase. The screen that sold it may show what it holds; otherwise that flies to the counters.</summary>
    private void AcceptIap(KTableIapStore.Entry row, float price, string transactionId)
    {
        // The goods are in the record after this call, but manualPlay holds their flight back
        // until a dialog or PlayPendingAnim below starts it.
        var loots = Player.WithFlyAnim(
            GameUtils.ScreenCentre, player => player.OnBuy(row, price, slot, transactionId), manualPlay: true);
        var mustShow = loots.Count > 0;
        // Whoever hears the event may call the function it carries to open the dialog. That clears
        // mustShow, so a second call shows nothing and the flight below is left out. With no loot,
        // neither happens.
        GetEventComp().Send(GameEvents.IAPSuccess.Create(row.Id, loots, popup =>
        {
            if (mustShow)
                ShowLoots(row, loots, popup);
            mustShow = false;
        }));
        if (mustShow)
            Player.PlayPendingAnim(GameUtils.ScreenCentre);
    }

    private void ShowLoots(KTableIapStore.Entry row, List<GameItem> loots, string popup)
    {
        loots.GroupById();
        var dialog = ItemClaimDialog.Show(
            loots, "TID_UI_SHOP_SUCCESS_TITLE", "TID_CODE_SHOP_SUCCESS_DESC", playPendingAnim: true);
        if (dialog == null)
            return;

        // Only one of the two branches carries the pop-ups on. For a discount package
        // KNotificationLogic does it, since the request holds the pop-up's name: it opens its
        // question with that name or sends PopupContinuePop itself.
        dialog.onClose = () =>
        {
            GetEventComp().Send(GameEvents.IAPClaimed.Create(row.Id));
            if (row.IsDiscountPackage)
                GetEventComp().Send(NotificationEvents.RequestAuthorization.Create(
                    NotificationEvents.RequestAuthorization.Type.ByNotificationId, "buy_package", popup));
            else if (popup != "")
                GetEventComp().Send(GameEvents.PopupContinuePop.Create("Main_Shop_Success_Dialog"));
        };
    }

    /// <summary>While the game starts, nobody saves yet what a purchase brings, or shows it.</summary>
    private IEnumerator OnLoginFinished()
    {
        yield return Wait.Until(() => KGameRuntime.Instance.IsReady);
        GrantLatePurchases();
    }

    /// <summary>Grants what was bought while the game could not take it, here or on another device.</summary>
    private async void GrantLatePurchases()
    {
        IapStep("", IapStepStep.PURCHASE_RESUME, "");
        Store.OnLogin();
        // Remembered because another player may be logged in by the time the server answers.
        var account = Player.UserId;
        var own = late.Where(one => one.Buyer == "" || one.Buyer == account).ToList();
        // Taken out before they are granted, because OnIAPSuccessed may put a purchase back into
        // this list. If it holds one of A and one of B and A logs in, only B's stays.
        late.RemoveAll(own.Contains);
        // Must precede the grants: with the former buyer still noted, OnIAPSuccessed would put
        // these purchases aside again.
        buyer = account;
        own.ForEach(one => OnIAPSuccessed(one.Purchase, ""));
        var (reply, _) = await Network.DoRequest<GetUserIapReply>(new GetUserIapRequest());

        // another login asks again
        if (reply == null || !KGlobalValues.IsLoggedIn || Player.UserId != account)
            return;

        foreach (var bought in reply.Iaps)
        {
            // Products without a row are skipped. The price comes from the table, and AcceptIap is
            // called directly, since the account has just been compared.
            if (KTableManager.GetIapStore().GetIapEntryByIdentifier(bought.ProductId) is { } row)
                AcceptIap(row, row.PriceDollar, bought.TransactionId);
        }
    }
}
