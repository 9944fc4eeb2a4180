/*
 * Shows the console above the game and feeds it lines from the text field, the command rows or
 * other code. OnCreate binds the view, makes a row for each command and starts listening to the
 * log, then leaves the node shut. Toggle opens and shuts it and holds the input lock in between.
 * Each line goes through Run, which hands it to DevCMD and prints the answer. While updates come,
 * OnUpdate reads the keys and keeps the visible parts in step with the tabs and the window's size.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Tools.Commands;

/// <summary>
/// The developers' console, over everything that the game shows: commands, the log, and all nodes. The game goes on below,
/// but hears neither keys nor touches.
/// </summary>
public sealed class KCommonDebugDialog : KComponentBase
{
    private const int Order = 20_000;
    private const float RoomForBoth = 300;

    /// <summary>
    /// These colours serve the log too: Typed marks warnings and Failed marks errors there.
    /// </summary>
    private static readonly Colour Typed = new(0xFF, 0xB5, 0x2E);
    private static readonly Colour Done = new(0x6C, 0xC0, 0x4A);
    private static readonly Colour Failed = new(0xFF, 0x9A, 0xA4);

    private readonly DevCMD console = DevCommands.Create();
    private DebugView view = null!;
    /// <summary>
    /// Held exactly while the console is open.
    /// </summary>
    private InputLock? gameLock;
    private string lastLine = "";

    public bool IsOpen => Node.ActiveSelf;

    /// <summary>Makes the console, still shut.</summary>
    public static KCommonDebugDialog Create(Node parent)
    {
        var node = Layouts.Build($"layouts/{Dialog.Common_Debug_Dialog}", parent);
        node.Add(new Canvas { SortingOrder = Order });
        return node.Add<KCommonDebugDialog>();
    }

    public void Toggle()
    {
        // The node is switched first, because IsOpen reads its state and the lines below need the
        // new one. The lock is given back on shutting.
        Node.SetActive(!IsOpen);
        gameLock?.Dispose();
        gameLock = IsOpen ? new InputLock(this, KUIManager.Instance.Node) : null;
        if (!IsOpen)
            return;

        // A picture of the top dialog's nodes at this moment; it isn't renewed until the next
        // opening. With no dialog the list is just emptied.
        view.hierarchyView.DumpNodeFrom(KUIManager.Instance.GetTop()?.Node);
        ShowTab();
        view.iptLine.Focus();
    }

    /// <summary>What a command opens wants to be seen.</summary>
    private void Close()
    {
        // Toggle alone would open a console that is shut.
        if (IsOpen)
            Toggle();
    }

    /// <summary>Runs a line as if it had been typed.</summary>
    public void Run(string line)
    {
        // Blank input leaves lastLine as it was, and also stops btnAgain before anything has been
        // run.
        if (string.IsNullOrWhiteSpace(line))
            return;

        // Kept before the line runs, so a line that fails can be called back and mended.
        lastLine = line;
        view.iptLine.Value = "";
        this.Delay(0, view.iptLine.Focus);
        view.consoleView.Append($"> {line}", colour: Typed);
        var answer = console.ExecAdminCmd(line, out _);
        // The colour hangs on the wording of ExecAdminCmd: if its "exec succeed" changes, good
        // answers turn to Failed.
        view.consoleView.Append(answer, colour: answer.StartsWith("exec succeed", StringComparison.Ordinal) ? Done : Failed);
    }

    protected override void OnCreate()
    {
        view = Layouts.Bind<DebugView>(Node);
        GameUtils.AddListener(view.btnClose, Toggle);
        GameUtils.AddListener(view.btnRun, () => Run(view.iptLine.Value));
        GameUtils.AddListener(view.btnAgain, () => Run(lastLine));
        GameUtils.CreateWithTemplate(console.Commands, view.inputBtnTemplate, view.childToolsRoot, ShowCommand);
        GetEventComp().Listen<KUIEvents.DialogWillPush>(_ => Close());
        Host.Log.AddSink(Note);
        Node.SetActive(false);
    }

    /// <summary>
    /// Must name the same method as AddSink, or the log would go on calling a destroyed console.
    /// </summary>
    protected override void OnDestroy() => Host.Log.RemoveSink(Note);

    protected override void OnUpdate()
    {
        ShowTab();
        if (Host.Input.WentDown(Key.Back))
            Toggle();
        else if (Host.Input.WentDown(Key.Enter))
            Run(view.iptLine.Value);
        else if (Host.Input.Strikes(Key.Up))
            view.iptLine.Value = lastLine;
    }

    /// <summary>Other threads write into the log too.</summary>
    private void Note(LogEntry entry)
    {
        Colour? colour = entry.Level switch
        {
            LogLevel.Error => Failed,
            LogLevel.Warning => Typed,
            _ => null,
        };
        // The list behind logView has no locking, so the line is handed to the host instead of
        // being appended on the thread that logs. A null colour becomes white in Append.
        Host.Post(() => view.logView.Append($"{entry.Tag}: {entry.Message}", colour: colour));
    }

    /// <summary>A wide window has room for the commands beside any list.</summary>
    private void ShowTab()
    {
        // At a side of exactly 300 the window still counts as narrow, and the tools tab hides the
        // lists. In a wide one both stay, and the console list is shown under the tools tab too,
        // so that side isn't blank.
        var isWide = Host.Display.Side > RoomForBoth;
        view.tools.SetActive(isWide || view.tabTools.IsOn);
        view.lists.SetActive(isWide || !view.tabTools.IsOn);
        view.consoleView.Node.SetActive(view.tabConsole.IsOn || view.tabTools.IsOn);
        view.logView.Node.SetActive(view.tabLog.IsOn);
        view.hierarchyView.Node.SetActive(view.tabNodes.IsOn);
    }

    private void ShowCommand(DevCMD command, InputButton row, int index)
    {
        // For "give item count" the button reads "give" and the field hints "item count"; typing
        // "7 2" runs "give 7 2". The field is read at the click, and Trim drops the blank left
        // when it is empty.
        row.btn.Label!.Value = command.Line;
        row.input.Node.SetActive(command.Arguments != "");
        row.Placeholder!.Value = command.Arguments;
        row.description.Value = command.CmdDesc;
        GameUtils.SetListener(row.btn, () => Run($"{command.Line} {row.InputContentText}".Trim()));
    }

    [Layout("Common_Debug_Dialog")]
    private sealed class DebugView : View
    {
        public required Toggle tabConsole, tabTools, tabLog, tabNodes;
        public required Node lists, tools, childToolsRoot;
        public required LogConsoleAdapter consoleView, logView, hierarchyView;
        public required InputButton inputBtnTemplate;
        public required TextField iptLine;
        public required Button btnRun, btnAgain, btnClose;
    }
}
