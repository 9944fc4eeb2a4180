/*
 * Puts the piece found under one bag id into the upgrade panel, for raising its quality. Refresh
 * looks the piece up anew in the player's equipment, and an id with no piece behind it leaves the
 * panel as it was.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Gear;

/// <summary>Makes one piece of equipment better.</summary>
public sealed class MainEquipmentQualityupDialog(int bagId) : KGameDialogBase<MainEquipmentQualityupView>
{
    public override ResBar ResBarMask => ResBar.ResBarCoin;

    protected override void Refresh()
    {
        if (UserData.Current.Equipment.GetItemByBagId(bagId) is { } item)
            view.upgrade.Show(item, EquipmentOperation.QUALITY_UP);
    }
}

[Layout("Main_Equipment_Qualityup_Dialog")]
public sealed class MainEquipmentQualityupView : DialogViewBase
{
    public required EquipmentUpgradePanel upgrade;
    public required PowerTips powerTips;
    public required Button btnClose;
}
