/*
 * Congratulates the player on finishing the tower. Show builds and opens the dialog in one call
 * without needing an event row, and OnCreate ties btnClose1 to OnClose, so that this button too
 * ends the dialog.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Events;

/// <summary>Praises whoever stands on top of the tower.</summary>
public sealed class MainMonsterTowerFinishDialog : KGameDialogBase<MainEventTowerFinishView>
{
    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarEnergy;

    public static void Show() => new MainMonsterTowerFinishDialog().Open();

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnClose1, OnClose);
    }
}

[Layout("Main_Monster_Tower_Finish_Dialog")]
public sealed class MainEventTowerFinishView : DialogViewBase
{
    public required Button btnClose;
    public required Button btnClose1;
}
