/*
 * Shows a product with its price and the player's remaining pocket money, and passes on whether he
 * pays. Open counts the purse once, while it fills the window, and the pay button works only if
 * the price fits. Paying answers true; leaving or closing answers false through the base class,
 * which tells the caller only once.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Platform.Desktop;

/// <summary>The store's own window: asks whether the player wants to pay, with pocket money that exists only here.</summary>
internal sealed class Till : SystemWindow<bool>
{
    /// <summary>Comes each day. If there were more of it, nothing that one wins would be worth much.</summary>
    private const float PocketMoney = 1;

    private Till(Action<bool> answered)
        : base(answered, ifClosed: false) { }

    public static void Open(string productId, Action<bool> answered)
    {
        var view = Layouts.Build<TillView>("layouts/till");
        var till = view.Node.Add(new Till(answered));
        // A product without a row in the table keeps the icon and name of the layout.
        if (KTableManager.GetIapStore().GetIapEntryByIdentifier(productId) is { } row)
        {
            view.imgIcon.Address = row.Icon;
            view.txtName.Value = GameUtils.Localization(row.Title);
        }

        var (store, purse) = (NativeBridge.Instance.Store, CountPurse());
        view.txtPrice.Value = store.GetPriceText(productId) ?? "";
        view.txtNotice.Value = GameUtils.Localization("TID_TILL_NOTICE", Write(purse), Write(PocketMoney));
        view.btnPay.Interactable = store.GetPrice(productId) <= purse;
        GameUtils.AddListener(view.btnPay, () => till.Answer(true));
        GameUtils.AddListener(view.btnLeave, till.Close);
    }

    private static float CountPurse()
    {
        var player = UserData.Current;
        // The first day counts too: three full days after creation there have been 4, so 2.99
        // spent leaves 1.01.
        var days = 1 + (TimeUtils.ServerTimestamp - player.CreateTime) / TimeSpan.SecondsPerDay;
        // Never below zero. Rounding to cents removes float residue that could make a price equal
        // to the purse seem too high.
        return MathF.Round(Math.Max(0, days * PocketMoney - player.GetAllPaidAmount()), 2);
    }

    private static string Write(float amount) => GameUtils.ToLocalizedString(amount, "F2");

    [Layout("till")]
    private sealed class TillView : View
    {
        public required Image imgIcon;
        public required Text txtName;
        public required Text txtPrice;
        public required Text txtNotice;
        public required Button btnPay;
        public required Button btnLeave;
    }
}
