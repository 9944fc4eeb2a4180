/*
 * Fills one gem pack from its store row and turns a tap into a purchase event. The cell does not
 * buy anything itself: it sends the row's id, with the slot the player came from, and the answer
 * is handled elsewhere.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>A pack of gems for money.</summary>
public sealed class ShopItemGem : View
{
    public required Image imgIcon;
    public required Node imgMarkIconNew;
    public required Node imgMarkIconHot;
    public required Button btnPurchase;
    public required Text txtItemNum;
    /// <summary>
    /// May be absent from a layout, in which case no price is written.
    /// </summary>
    public Text? txtCostNum;

    public void UpdateIcon(KTableIapStore.Entry row, Tracking.IapSlot slot)
    {
        imgIcon.Address = row.Icon;
        // A row carries at most one mark, compared exactly and with case; any other text hides
        // both.
        imgMarkIconNew.SetActive(row.MarkIcon == "new");
        imgMarkIconHot.SetActive(row.MarkIcon == "hot");
        txtItemNum.Value = GameUtils.ToLocalizedString(row.GemNum, "N0");
        if (txtCostNum != null)
            txtCostNum.Value = row.GetPriceTexts().Now;
        // The listener is set anew here and not once at creation, because it captures the row and
        // slot of this call.
        GameUtils.SetListener(btnPurchase, () => KGameRuntime.Instance.GetEventComp().Send(
            GameEvents.IAPBuyProduct.Create(row.Id, slot)));
    }
}
