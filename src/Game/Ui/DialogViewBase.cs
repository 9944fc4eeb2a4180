using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui;

/// <summary>Base of the views of dialogs and pages: knows which clips of a layout open and close it.</summary>
public abstract class DialogViewBase : View
{
    /// <summary>Heard only where a dialog plays it itself. Empty: nothing.</summary>
    public string dialogOpenSound { get; protected init; } = "dialog_open";

    public string dialogCloseSound { get; protected init; } = "dialog_close";

    public string openAnimName { get; private set; } = "";

    public string closeAnimName { get; private set; } = "";

    public string idleAnimName { get; private set; } = "";

    /// <summary>Seconds until the dialog counts as open. One that is set before the dialog is made stays.</summary>
    public float openAnimLength { get; set; }

    /// <summary>Seconds until it counts as closed.</summary>
    public float closeAnimLength { get; set; }

    /// <summary>Finds the clips by the end of their names.</summary>
    public void InitAnimation()
    {
        if (Node.Get<ClipPlayer>() is not { } clips)
        {
            openAnimLength = closeAnimLength = 0;
            return;
        }

        foreach (var name in clips.Names)
        {
            if (name.EndsWith("close", StringComparison.Ordinal))
                (closeAnimName, closeAnimLength) = (name, clips.LengthOf(name));
            else if (name.EndsWith("open", StringComparison.Ordinal))
                (openAnimName, openAnimLength) = (name, openAnimLength == 0 ? clips.LengthOf(name) : openAnimLength);
            else if (name.EndsWith("idle", StringComparison.Ordinal))
                idleAnimName = name;
        }
    }
}
