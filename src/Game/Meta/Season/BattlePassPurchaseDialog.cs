/*
 * Fills the offer with the season's picture and the store's price, and asks for the purchase when
 * the player agrees.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>Offers the ticket of the season.</summary>
public sealed class BattlePassPurchaseDialog : KGameDialogBase<BattlePassPurchaseView>
{
    protected override void OnCreate()
    {
        base.OnCreate();
        // Without a ticket in the store or a running season, picture, price and buy button are
        // left unset.
        if (KTableManager.GetIapStore().BattlePassEntry is not { } ticket
            || UserData.Current.BattlePass.CurrentBattlePass is not { } season)
            return;

        view.imgTicket.Address = season.PurchaseImage;
        view.txtPrice.Value = ticket.GetPriceTexts().Now;
        // The request is handed to CloseDialog as a callback and goes through the event component
        // of the game, not that of the dialog being closed.
        GameUtils.AddListener(view.btnBuy, () => CloseDialog(() => KGameRuntime.Instance.GetEventComp().Send(
            GameEvents.IAPBuyProduct.Create(ticket.Id, Tracking.IapSlot.UNKNOW))));
    }
}

[Layout("Main_Battlepass_Purchase_Dialog")]
public sealed class BattlePassPurchaseView : DialogViewBase
{
    public required Image imgTicket;
    public required Text txtPrice;
    public required Button btnBuy;
    public required Button btnClose;
}
