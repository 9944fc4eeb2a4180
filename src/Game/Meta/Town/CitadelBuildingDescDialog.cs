/*
 * Shows a building's name, level, description and figures, with one button whose role depends on
 * IsSwapableBuilding: for kinds that can move it closes the dialog and starts move mode on the
 * town map, for others it only closes. The building is looked up by its id on each use, so a
 * redraw follows its current state.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player.Town;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>Tells about a building, and lets it move.</summary>
public sealed class CitadelBuildingDescDialog(int buildingId)
    : CitadelPlaceDialog<CitadelBuildingDescView>(Building.Of(buildingId)!.Data.Pos)
{
    public override ResBar ResBarMask => ResBar.ResBarIron;

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.bottomBtn, OnButton);
    }

    protected override void Refresh()
    {
        var building = Building.Of(buildingId)!;
        view.txtTitle.Value = GameUtils.Localization(building.Config.BuildingName);
        view.level.Value = GameUtils.Localization("TID_CODE_BUILDING_LEVEL", building.Level);
        view.desc.Value = GameUtils.Localization(building.Config.BuildingDesc, building.Level);
        GameUtils.CreateWithTemplate(building.Figures(), view.figure, view.figures, (figure, row, _) => row.Show(figure));

        var canMove = BuildingConfigHelper.IsSwapableBuilding(building.Kind);
        view.bottomBtn.Label!.Value = GameUtils.Localization(canMove ? "TID_UI_MOVE" : "TID_UI_OK");
        // A movable building has to wait until its upgrade is over; one that can't move keeps its
        // OK button usable.
        view.bottomBtn.Interactable = !canMove || !building.IsUpgrading;
    }

    private void OnButton()
    {
        // Both values are read before closing, so the callback doesn't ask the dialog for them
        // afterwards.
        var (town, canMove) = (Town, BuildingConfigHelper.IsSwapableBuilding(Building.Of(buildingId)!.Kind));
        CloseDialog(() =>
        {
            if (canMove)
                town?.EnterMoveMode(buildingId);
        });
    }
}

[Layout("Main_Desc_Dialog")]
public sealed class CitadelBuildingDescView : CitadelPlaceView
{
    public required Button btnClose;
    public required Text txtTitle, level, desc;
    public required Node figures;
    public required FigureRow figure;
    public required Button bottomBtn;
}
