/*
 * Asks for reminders in one or two steps. When isAllowed is true, the ok button switches on the
 * game's own setting; otherwise the first dialog gives way to a second that opens the system's
 * settings. Both carry continuePopDialogName, and the one that ends the exchange sends
 * PopupContinuePop from its OnClose, on which KPopupLogic goes on with its run.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Popups;

/// <summary>Asks whether the player wants to be reminded. Where the system keeps reminders back, it tells him what to do.</summary>
/// <param name="notificationId">The occasion.</param>
/// <param name="continuePopDialogName">The pop-up that goes on afterwards; none: "".</param>
public sealed class MainNotificationGameDialog(string notificationId, bool isAllowed, string continuePopDialogName)
    : KGameDialogBase<MainNotificationGameView>
{
    protected override void OnCreate()
    {
        base.OnCreate();
        // An unknown id falls back to the first row of the table, so the table must have at least
        // one.
        var row = KTableManager.GetNotificationByID(notificationId) ?? KTableManager.GetNotification().Entries[0];
        view.imgNotificationIcon.Address = row.Image;
        KLocalizeLabel.SetText(view.txtNotificationTitle, row.Title);
        KLocalizeLabel.SetText(view.txtNotificationDesc, row.Desc);
        GameUtils.AddListener(view.btnOk, isAllowed ? SwitchOn : Guide);
    }

    /// <summary>
    /// Closes before it sends, because the event can make KPopupLogic offer the next dialog
    /// straight away. With an empty name nothing is sent.
    /// </summary>
    protected override void OnClose()
    {
        CloseDialog();
        if (continuePopDialogName != "")
            GetEventComp().Send(GameEvents.PopupContinuePop.Create(continuePopDialogName));
    }

    private void SwitchOn()
    {
        KGameSettings.Instance.NotificationEnabled = true;
        GameUtils.Prompt("TID_CODE_NOTIFICATION_ON");
        // OnClose rather than CloseDialog alone, since the waiting pop-ups are told to go on only
        // there.
        OnClose();
    }

    /// <summary>The guide takes over the duty to let the pop-ups go on.</summary>
    private void Guide() => CloseDialog(() => new MainNotificationGuideDialog(continuePopDialogName).Open());
}

[Layout("Main_Notification_Game_Dialog")]
public sealed class MainNotificationGameView : DialogViewBase
{
    public required Image imgNotificationIcon;
    public required Text txtNotificationTitle;
    public required Text txtNotificationDesc;
    public required Button btnOk;
    public required Button btnClose;
}

/// <summary>Leads to the system's own settings.</summary>
public sealed class MainNotificationGuideDialog(string continuePopDialogName) : KGameDialogBase<MainNotificationGuideView>
{
    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnConfirm, () =>
        {
            KPlatformUtils.OpenNotificationSettings();
            // What the player chooses in the settings isn't looked at here; the pop-ups go on
            // either way.
            OnClose();
        });
    }

    protected override void OnClose()
    {
        CloseDialog();
        if (continuePopDialogName != "")
            GetEventComp().Send(GameEvents.PopupContinuePop.Create(continuePopDialogName));
    }
}

[Layout("Main_Notification_Guide_Dialog")]
public sealed class MainNotificationGuideView : DialogViewBase
{
    public required Button btnConfirm;
    public required Button btnClose;
}
