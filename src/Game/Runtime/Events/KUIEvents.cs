using Varrowmede.Ui;

namespace Varrowmede.Runtime.Events;

/// <summary>What the stack of dialogs tells about them.</summary>
public static class KUIEvents
{
    /// <summary>A new dialog is about to join the stack.</summary>
    public sealed class DialogWillPush : DialogEvent<DialogWillPush>;

    /// <summary>A dialog has opened.</summary>
    public sealed class DialogPushFinish : DialogEvent<DialogPushFinish>;

    /// <summary>A dialog has left the stack and begins to close.</summary>
    public sealed class DialogWillPop : DialogNameEvent<DialogWillPop>;

    public sealed class DialogPopFinish : DialogNameEvent<DialogPopFinish>;

    public abstract class DialogEvent<T> : KGameEventBase<T>
        where T : DialogEvent<T>, new()
    {
        public KGameDialogBase dialog = null!;

        public static T Create(KGameDialogBase dialog) => Create(dialog, static (made, value) => made.dialog = value);
    }

    /// <summary>Only names the dialog, which may be gone before everybody has heard.</summary>
    public abstract class DialogNameEvent<T> : KGameEventBase<T>
        where T : DialogNameEvent<T>, new()
    {
        public Dialog dialogName;

        public static T Create(Dialog dialogName) => Create(dialogName, static (made, value) => made.dialogName = value);
    }
}
