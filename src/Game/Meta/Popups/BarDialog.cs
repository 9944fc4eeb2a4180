/*
 * Offers a reward video by sending ShowRv for the BAR slot, and reports to tracking whether the
 * player pressed play or closed the dialog.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Meta.Popups;

/// <summary>The bar of the home base: a film for a drink.</summary>
public sealed class BarDialog : KGameDialogBase<BarView>
{
    public override ResBar ResBarMask => ResBar.ResBarPart;

    public static void Show() => new BarDialog().Open();

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.rvButton, () =>
        {
            Tell(AdRewardVideoPlayerClick.PLAY);
            GetEventComp().Send(GameEvents.ShowRv.Create(RvSlot.BAR));
            // Not OnClose, which would report CLOSE for a player who has just pressed play.
            CloseDialog();
        });
    }

    protected override void OnClose()
    {
        Tell(AdRewardVideoPlayerClick.CLOSE);
        base.OnClose();
    }

    /// <summary>
    /// Both reports carry the same battle id and reason, so only the click tells them apart.
    /// </summary>
    private static void Tell(AdRewardVideoPlayerClick click) =>
        AdRewardVideo(UserData.Current.BattleUuid, AdRewardVideoReason.VIDEO_GEM, click);
}

[Layout("Main_Bar_Dialog")]
public sealed class BarView : DialogViewBase
{
    public required Button btnClose;
    public required Button rvButton;
}
