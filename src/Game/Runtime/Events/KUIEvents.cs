using Varrowmede.Ui;

namespace Varrowmede.Runtime.Events;

/// <summary>What the stack of dialogs tells about them.</summary>
public static partial class KUIEvents
{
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
