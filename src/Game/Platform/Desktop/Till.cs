using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Platform.Desktop;

/// <summary>
/// The store's own window, above everything of the game: asks whether the player wants to pay, without taking anything.
/// </summary>
internal sealed class Till : Component
{
    private const int AboveAll = 20000;

    private Action<bool>? answered;

    /// <param name="answered">Hears the answer once, whatever happens to the window.</param>
    public static void Open(string productId, Action<bool> answered)
    {
        var view = Layouts.Build<TillView>("layouts/till");
        view.Node.GetOrAdd<Canvas>().SortingOrder = AboveAll;
        var till = view.Node.Add(new Till { answered = answered });
        if (KTableManager.GetIapStore().GetIapEntryByIdentifier(productId) is { } row)
        {
            view.imgIcon.Address = row.Icon;
            view.txtName.Value = GameUtils.Localization(row.Title);
        }

        view.txtPrice.Value = NativeBridge.Instance.Store.GetPriceText(productId) ?? "";
        GameUtils.AddListener(view.btnPay, () => till.Answer(true));
        GameUtils.AddListener(view.btnLeave, () => till.Answer(false));
        view.Node.Get<ClipPlayer>()?.Play("dialog_open");
    }

    protected override void OnUpdate()
    {
        if (Host.Input.WentDown(Key.Back))
            Answer(false);
    }

    protected override void OnDestroy()
    {
        // at the end of the game nobody is left to hear it
        if (Host.IsRunning)
            Tell(false);
    }

    private void Answer(bool isPaid)
    {
        Tell(isPaid);
        Node.Destroy();
    }

    private void Tell(bool isPaid)
    {
        var hearer = answered;
        answered = null;
        hearer?.Invoke(isPaid);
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
