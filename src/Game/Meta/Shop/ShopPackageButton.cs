/*
 * Ties a side button to the player's current package, which decides whether the button is open,
 * gives the time on its label and is what a press opens.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Season;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Runtime;

namespace Varrowmede.Meta.Shop;

/// <summary>Leads to what is on offer, and counts down.</summary>
public sealed class ShopPackageButton : SideButton
{
    public required Text txtName;

    protected override bool IsOpen => Current != null;

    protected override bool HasHint => false;

    /// <summary>
    /// Asked anew at each use, so a press after the offer has gone does nothing.
    /// </summary>
    private static Offer? Current => UserData.Current.Offers.GetCurrentPackage();

    protected override void Refresh()
    {
        base.Refresh();
        if (Current is not { } offer)
            return;

        txtName.Value = DateUtils.FormatFixedDuration(offer.Remain);
    }

    protected override void Press()
    {
        if (Current is { } offer)
            KPackageLogic.Open(offer, Tracking.IapSlot.POP_UP);
    }
}
