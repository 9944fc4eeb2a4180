/*
 * Shows one package for as long as the player's current offers contain it. The refresh inherited
 * from MainShopBase looks the package up anew each time, hands the offer it finds to the view and
 * closes the dialog once there is none. A successful store purchase closes it too.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Offers one package.</summary>
public sealed class MainPackageDialog(KTableIapStore.Entry package, Tracking.IapSlot slot, string popup, bool popGemOnClose)
    : MainShopBase<MainPackageView>(slot, popup, popGemOnClose)
{
    public override ResBar ResBarMask => ResBar.ResBarGem;

    public override ResBarStyle GetResBarStyle(ResBar rb) => ResBarStyle.Universal;

    protected override void OnCreate()
    {
        base.OnCreate();
        KLocalizeLabel.SetText(view.txtTitle, package.Title);
        GetEventComp().Listen<GameEvents.IAPSuccess>(() => CloseDialog());
    }

    protected override void Refresh()
    {
        // This calls CloseDialog and not OnClose, so a package that has run out does not lead on
        // to the gem shop, even with popGemOnClose set.
        if (UserData.Current.Offers.GetCurrentPackages().Find(offer => offer.Package == package) is { } offer)
            view.shopPackageView.Show(offer, Slot);
        else
            CloseDialog();
    }
}

[Layout("Main_Package_Dialog")]
public sealed class MainPackageView : DialogViewBase
{
    public required Text txtTitle;
    public required ShopPackage shopPackageView;
    public required Button btnClose;
}
