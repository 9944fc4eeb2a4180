using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Platform.Desktop;

/// <summary>The store's own window: asks whether the player wants to pay, without taking anything.</summary>
internal sealed class Till : SystemWindow<bool>
{
    private Till(Action<bool> answered)
        : base(answered, ifClosed: false) { }

    public static void Open(string productId, Action<bool> answered)
    {
        var view = Layouts.Build<TillView>("layouts/till");
        var till = view.Node.Add(new Till(answered));
        if (KTableManager.GetIapStore().GetIapEntryByIdentifier(productId) is { } row)
        {
            view.imgIcon.Address = row.Icon;
            view.txtName.Value = GameUtils.Localization(row.Title);
        }

        view.txtPrice.Value = NativeBridge.Instance.Store.GetPriceText(productId) ?? "";
        GameUtils.AddListener(view.btnPay, () => till.Answer(true));
        GameUtils.AddListener(view.btnLeave, till.Close);
    }

    [Layout("till")]
    private sealed class TillView : View
    {
        public required Image imgIcon;
        public required Text txtName;
        public required Text txtPrice;
        public required Button btnPay;
        public required Button btnLeave;
    }
}
