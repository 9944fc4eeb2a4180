/*
 * Lists the player's current offers as cards, up to MaxShown of them, and rebuilds the list at
 * each refresh inherited from MainShopBase. When the last offer has gone, the dialog closes
 * itself.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Offers weapons that can be tried before they are bought.</summary>
public sealed class MainWeaponGiftDialog(Tracking.IapSlot slot, string popup, bool popGemOnClose)
    : MainShopBase<MainWeaponGiftView>(slot, popup, popGemOnClose)
{
    /// <summary>
    /// Limits the cards alone: with 7 offers 5 are shown, and the dialog stays open until the full
    /// count reaches 0.
    /// </summary>
    private const int MaxShown = 5;

    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void Refresh()
    {
        var offers = UserData.Current.Offers.GetCurrentPackages();
        GameUtils.CreateWithTemplate(
            offers.Take(MaxShown), view.shopPackageView, view.middleRoot, (offer, card, _) => card.Show(offer, Slot));
        // As CloseDialog is called and not OnClose, running out of offers does not open the gem
        // shop.
        if (offers.Count == 0)
            CloseDialog();
    }
}

[Layout("Main_WeaponGift_Dialog")]
public sealed class MainWeaponGiftView : DialogViewBase
{
    public required Node middleRoot;
    public required ShopPackage shopPackageView;
    public required Button btnClose;
}
