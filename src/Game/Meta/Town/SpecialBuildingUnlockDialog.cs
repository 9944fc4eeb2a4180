/*
 * Describes a special building and starts its repair through the same Building.Upgrade call that
 * ordinary upgrades use. The base class shows the building's place on the map while the dialog is
 * open.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>Offers to repair a ruin.</summary>
public sealed class SpecialBuildingUnlockDialog(int buildingId)
    : CitadelPlaceDialog<SpecialBuildingUnlockView>(Building.Of(buildingId)!.Data.Pos)
{
    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Closing is left to the callback of Upgrade, so the tap alone doesn't end the dialog.
        GameUtils.AddListener(view.unlockButton, () => Building.Of(buildingId)!.Upgrade(_ => OnClose()));
    }

    protected override void Refresh()
    {
        // The texts and the time come from the building's present Config, not from a next level.
        // The cast throws for a building whose row isn't an IBuildingSpecial.
        var row = (IBuildingSpecial)Building.Of(buildingId)!.Config;
        view.txtTitle.Value = GameUtils.Localization(row.BuildingName);
        view.functionDesc.Value = GameUtils.Localization(row.FunctionDesc);
        view.buildingDesc.Value = GameUtils.Localization(row.BuildingDesc);
        view.time.Value = GameUtils.Localization("TID_CODE_UPGRADE_TIME", DateUtils.FormatRoundDuration(row.UpgradeTime));
    }
}

[Layout("Main_Special_Building_Unlock_Dialog")]
public sealed class SpecialBuildingUnlockView : CitadelPlaceView
{
    public required Button btnClose;
    public required Text txtTitle, functionDesc, buildingDesc, time;
    public required Button unlockButton;
}
