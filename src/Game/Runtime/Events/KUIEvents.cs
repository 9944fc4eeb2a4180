using Varrowmede.Ui;

namespace Varrowmede.Runtime.Events;

/// <summary>What the stack of dialogs tells about them.</summary>
public static class KUIEvents
{
    /// <summary>A new dialog is about to join the stack.</summary>
    public sealed class DialogWillPush : KGameEventBase<DialogWillPush>
    {
        public KGameDialogBase dialog = null!;

        public static DialogWillPush Create(KGameDialogBase dialog) =>
            Create(dialog, static (made, value) => made.dialog = value);
    }

    /// <summary>A dialog has opened.</summary>
    public sealed class DialogPushFinish : KGameEventBase<DialogPushFinish>
    {
        public KGameDialogBase dialog = null!;

        public static DialogPushFinish Create(KGameDialogBase dialog) =>
            Create(dialog, static (made, value) => made.dialog = value);
    }

    /// <summary>A dialog has left the stack and begins to close.</summary>
    public sealed class DialogWillPop : KGameEventBase<DialogWillPop>
    {
        public Dialog dialogName;

        public static DialogWillPop Create(Dialog dialogName) =>
            Create(dialogName, static (made, value) => made.dialogName = value);
    }

    public sealed class DialogPopFinish : KGameEventBase<DialogPopFinish>
    {
        public Dialog dialogName;

        public static DialogPopFinish Create(Dialog dialogName) =>
            Create(dialogName, static (made, value) => made.dialogName = value);
    }
}
