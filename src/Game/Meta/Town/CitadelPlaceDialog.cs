using Varrowmede.Engine;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Town;

/// <summary>
/// Base of the dialogs about one place of the town. While it is open, the map shows that place above the dialog, and the
/// menu is out of the way.
/// </summary>
public abstract class CitadelPlaceDialog<TView>(uint pos) : KGameDialogBase<TView>
    where TView : CitadelPlaceView
{
    private bool hasLeft;

    protected static CitadelDialog? Town => CitadelDialog.GetCurrent();

    public override void OnPush()
    {
        GetEventComp().Send(GameEvents.HideUIRoot.Create(false));
        Redraw();       // what it shows decides how high it is
        Town?.FocusOn(pos, view.visualLocator.Rect!.GetCentre());
    }

    public override void OnPop() => LeavePlace();

    /// <summary>One that is cleared away does not pop.</summary>
    public override void DestroyDialog()
    {
        LeavePlace();
        base.DestroyDialog();
    }

    private void LeavePlace()
    {
        if (hasLeft)
            return;

        hasLeft = true;
        GetEventComp().Send(GameEvents.HideUIRoot.Create(true));
        Town?.UnFocus();
    }
}

public abstract class CitadelPlaceView : DialogViewBase
{
    /// <summary>Where the foot of the building goes.</summary>
    public required Node visualLocator;
}
