/*
 * Closes itself when the support button is pressed and then sends DoFeedback, leaving the feedback
 * itself to whoever listens for that event.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Popups;

/// <summary>Invites the player to write to the makers of the game.</summary>
public sealed class MainFeedbackDialog : KGameDialogBase<MainFeedbackView>
{
    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.supportBtn, () =>
        {
            CloseDialog();
            GetEventComp().Send<GameEvents.DoFeedback>();
        });
    }
}

[Layout("Feedback_Dialog")]
public sealed class MainFeedbackView : DialogViewBase
{
    public required Button supportBtn;
    public required Button btnClose;
}
