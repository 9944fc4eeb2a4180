/*
 * Shows the day's event and carries out the answer. OnCreate fills the view from the event's row
 * and gives each button the index of its choice; Finish checks for room, closes the dialog, and
 * only then settles the event and shows the rewards. Closing without a choice never reaches
 * Finish, so the event isn't settled here.
 */
using System.Numerics;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>
/// The event of the day: who came, what he wants, and two ways to answer. Whoever closes it without an answer may come back.
/// </summary>
public sealed class MainDailyEventDialog(KTableDailyEvent.Entry row) : KGameDialogBase<MainDailyEventView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        view.imgEvent.Address = row.EventImage;
        view.imgPlace.Address = BuildingConfigHelper.GetConfig(row.Location, LevelOfPlace)?.Model ?? "ui/town/gate";
        view.txtTitle.Value = GameUtils.Localization(row.EventTitle);
        view.txtDesc.Value = GameUtils.Localization(row.EventContent);
        // The place of a button in btnOptions is the number of the choice, used for EventResolve
        // and later for EventProcessDesc. The buttons must therefore stand in the order of the
        // row's answers, and not outnumber them. An answer with an empty text hides its button.
        foreach (var (choice, button) in view.btnOptions.Index())
        {
            button.Node.SetActive(row.EventResolve[choice] != "");
            button.Label!.Value = GameUtils.Localization(row.EventResolve[choice]);
            GameUtils.AddListener(button, () => Finish(choice));
        }
    }

    /// <summary>
    /// Takes the first building of that type. One of level 0, or none at all, counts as level 1.
    /// </summary>
    private int LevelOfPlace => UserData.Current.GetBuildingByType(row.Location) is [var building, ..] ? Math.Max(building.Level, 1) : 1;

    private void Finish(int choice)
    {
        // Asked before closing, so the dialog stays open and the other answer can still be chosen.
        if (!UserData.Current.TownEvents.HasRoomFor(row, choice))
        {
            GameUtils.Prompt("TID_CODE_IRON_FULL");
            return;
        }

        // Measured while the picture is still on screen, for use after the dialog has closed.
        var origin = new Vector3(view.imgEvent.Rect.GetCentre(), 0);
        CloseDialog(() =>
        {
            if (UserData.Current.TownEvents.CitadelDailyFinish(row.Id, choice, origin) is { } rewards)
                ItemClaimDialog.Show(rewards, "TID_UI_ITEM_CLAIM_TITLE", row.EventProcessDesc[choice], playPendingAnim: true);
        });
    }
}

[Layout("Main_Daily_Event_Dialog")]
public sealed class MainDailyEventView : DialogViewBase
{
    public required Text txtTitle;
    public required Text txtDesc;
    public required List<Button> btnOptions;
    public required Button btnClose;

    /// <summary>Who or what came, and the place to which he came.</summary>
    public required Image imgEvent;
    public required Image imgPlace;
}
