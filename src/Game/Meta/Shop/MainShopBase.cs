using Varrowmede.Platform;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Shop;

/// <summary>A dialog that sells packages as long as they are on offer.</summary>
/// <param name="popup">The pop-up that goes on after a purchase; empty: none.</param>
/// <param name="popGemOnClose">Whoever lacked gems and does not want them this way is led to the gem shop.</param>
public abstract class MainShopBase<TView>(Tracking.IapSlot slot, string popup, bool popGemOnClose) : KGameDialogBase<TView>
    where TView : DialogViewBase
{
    protected override float RefreshInterval => 1;

    protected Tracking.IapSlot Slot => slot;

    protected override void OnCreate()
    {
        base.OnCreate();
        StoreAnswers.Listen(this, isSelling: () => true, popup);
    }

    protected override void OnClose() => CloseDialog(() =>
    {
        if (popGemOnClose)
            MainShopGemDialog.Show("", slot, GemShopStyle.None);
    });
}
