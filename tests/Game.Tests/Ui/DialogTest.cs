/*
 * Lets tests drive the dialog stack and read back, in order, what was told. The constructor loads
 * a small dialog table and starts a listener for push and pop events; TestDialog writes its own
 * callbacks to the same list, so events and callbacks keep their true order. Push hands a name and
 * that list to the next dialog, Tick lets time pass, and Told returns what has gathered and
 * empties the list.
 */
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Data;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Ui;

/// <summary>Base of tests with a stack of dialogs but no running game. They write down what happens to them.</summary>
public abstract class DialogTest : TablesTest
{
    protected DialogTest()
    {
        // Tests lean on touch_close: a touch beside the message dialog closes it, one beside
        // Main_Dialog does not.
        Load(("dialog", """
            id type underlayer touch_close black_mask_opacity
            Main_Dialog FULLSCREEN NONE 0 0
            Common_Message_Text_Dialog NORMAL BLACK_IMAGE 1 224
            """));
        var events = KGameEventComponent.Create(new Node("listener"));
        events.Listen<KUIEvents.DialogWillPush>(sent => Heard.Add($"{NameOf(sent.dialog)} will push"));
        events.Listen<KUIEvents.DialogPushFinish>(sent => Heard.Add($"{NameOf(sent.dialog)} pushed"));
        events.Listen<KUIEvents.DialogWillPop>(() => Heard.Add("will pop"));
        events.Listen<KUIEvents.DialogPopFinish>(() => Heard.Add("popped"));
    }

    protected static KUIManager Stack => KUIManager.Instance;

    protected List<string> Heard { get; } = [];

    protected TestDialog Push(string name, bool overlay = false, Dialog id = Dialog.Common_Message_Text_Dialog)
    {
        // Must come before the push, since the dialog reads it in its constructor.
        TestDialog.Next = (name, Heard);
        return Stack.PushDialog<TestDialog>(id, overlay)!;
    }

    protected void Tick(double seconds = 0.5)
    {
        // Goes by the host's clock, not by a number of ticks, and may run past the end by part of
        // a tick. With zero seconds it does not tick at all.
        for (var end = Host.Time.Now + seconds; Host.Time.Now < end;)
            Host.Tick();
    }

    /// <summary>Answers what was heard since the last time.</summary>
    protected string Told()
    {
        var told = string.Join(", ", Heard);
        Heard.Clear();
        return told;
    }

    /// <summary>
    /// A dialog of another class is written down with no name.
    /// </summary>
    private static string NameOf(KGameDialogBase dialog) => (dialog as TestDialog)?.Name ?? "";

    protected sealed class TestDialog : KGameDialogBase<TestView>
    {
        private readonly List<string> heard;

        /// <summary>
        /// PushDialog gets only the type and creates the dialog itself, so name and list cannot
        /// come as arguments.
        /// </summary>
        public TestDialog() => (Name, heard) = Next;

        /// <summary>
        /// One value per thread, so tests running in parallel on other threads cannot replace it
        /// between its setting and the push.
        /// </summary>
        [ThreadStatic]
        public static (string, List<string>) Next;

        public string Name { get; }

        public override void OnPush() => heard.Add($"{Name} push");

        public override void OnPop() => heard.Add($"{Name} pop");

        public override void OnLoseTop() => heard.Add($"{Name} below");

        public override void OnBecomeTop() => heard.Add($"{Name} on top");

        public override void OnAppearFinished() => heard.Add($"{Name} open");

        public override void OnDisappearFinished() => heard.Add($"{Name} closed");

        /// <summary>
        /// Written down before the base call, so it stands ahead of anything that call sets off.
        /// </summary>
        public override void DestroyDialog()
        {
            heard.Add($"{Name} destroyed");
            base.DestroyDialog();
        }
    }

    protected sealed class TestView : DialogViewBase;
}
