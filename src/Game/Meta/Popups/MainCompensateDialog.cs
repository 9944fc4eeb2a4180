using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Popups;

/// <summary>Tells a player of an earlier version what he got for his lost progress.</summary>
public sealed class MainCompensateDialog : KGameDialogBase<MainCompensateView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void Refresh() => view.compensateNumTxt.Value =
        GameUtils.ToLocalizedString(KTableUtil.GameConfigRl.Demo2Compensate, "N0");
}

[Layout("Main_Compensate_Dialog")]
public sealed class MainCompensateView : DialogViewBase
{
    public required Text compensateNumTxt;
    public required Button btnClose;
}
