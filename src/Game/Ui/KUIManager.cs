using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Ui;

/// <summary>
/// The stack of dialogs: every screen of the game is one. <c>new SettingDialog().Open()</c> puts a new one on top.
/// </summary>
public sealed partial class KUIManager : Singleton<KUIManager>
{
    /// <summary>From the bottom to the top.</summary>
    private readonly List<KGameDialogBase> dialogs = [];

    /// <summary>Dialogs whose opening or closing clip plays.</summary>
    private readonly HashSet<KGameDialogBase> moving = [];

    private int nextDialogId;

    /// <summary>From the bottom to the top.</summary>
    public IReadOnlyList<KGameDialogBase> Dialogs => dialogs;

    /// <summary>Whether keys count. A press that opened or closed a dialog does nothing else.</summary>
    public bool HearsKeys => Interactable && moving.Count == 0;

    /// <summary>Opens a dialog that takes nothing, by its name.</summary>
    public T? PushDialog<T>(Dialog name, bool overlay = false)
        where T : KGameDialogBase, new() => Open(new T { DialogName = name }, overlay);

    /// <summary>Opens a dialog, prepares it, and takes everything below it away at once. Overlays stay.</summary>
    public T? ClearAllAndPushDialog<T>(Dialog name, Action<T>? prepare = null)
        where T : KGameDialogBase, new()
    {
        if (Open(new T { DialogName = name }) is not { } dialog)
            return null;

        prepare?.Invoke(dialog);
        ClearDialogsTillLevel(0, topOffset: dialogs.Count - dialogs.IndexOf(dialog));
        return dialog;
    }

    /// <summary>Closes a dialog. It calls back when the dialog is gone, at once when it is not open.</summary>
    public void PopDialog(KGameDialogBase? dialog, Action? callback = null)
    {
        if (dialog == null || dialog.IsClosing || !dialogs.Contains(dialog))
        {
            callback?.Invoke();
            return;
        }

        Host.Log.Info("ui", $"PopDialog: {dialog.DialogName}");
        dialog.IsClosing = true;
        RemoveFromContainer(dialog);
        GetEventComp().Send(KUIEvents.DialogWillPop.Create(dialog.DialogName));
        SetTouchBlockerOrder(TouchBlockerPos.ABOVE_ALL);
        UpdateSortingOrder(0);
        moving.Add(dialog);
        StartRoutine(dialog.HideWithAnimation(
            () => Tell(dialog, gone => gone.DestroyDialog()),
            () => OnClosed(dialog, callback)));
    }

    /// <summary>
    /// Takes dialogs away at once, without clips and events, from the top down to a place of the stack.
    /// </summary>
    /// <param name="topOffset">How many at the top stay.</param>
    public void ClearDialogsTillLevel(int level, int topOffset = 0)
    {
        Host.Log.Info("ui", $"ClearDialogsTillLevel: {level}");
        for (var i = dialogs.Count - 1 - topOffset; i >= level; i--)
        {
            var dialog = dialogs[i];
            dialogs.RemoveAt(i);
            moving.Remove(dialog);
            Tell(dialog, gone => gone.DestroyDialog());
        }

        TellTop();
        UpdateSortingOrder(topOffset);
        LowerTouchBlocker();
    }

    public void ClearAllDialogs() => ClearDialogsTillLevel(0);

    /// <summary>The dialog so many places below the top.</summary>
    public KGameDialogBase? GetTop(int offset = 0) => dialogs.ElementAtOrDefault(dialogs.Count - 1 - offset);

    /// <summary>The lowest dialog of a type.</summary>
    public T? FindDialog<T>()
        where T : KGameDialogBase => dialogs.OfType<T>().FirstOrDefault();

    public T? FindDialog<T>(int id)
        where T : KGameDialogBase => dialogs.OfType<T>().FirstOrDefault(dialog => dialog.DialogId == id);

    public bool DialogExist(int id) => dialogs.Exists(dialog => dialog.DialogId == id);

    public bool DialogExist(Dialog name) => dialogs.Exists(dialog => dialog.DialogName == name);

    public int FindDialogIndex(KGameDialogBase dialog) => dialogs.IndexOf(dialog);

    /// <summary>Hands Escape, or the back key of a device, to the top dialog.</summary>
    public void OnBackKey()
    {
        if (Interactable)
            GetTop()?.OnBackKey();
    }

    /// <summary>Hands Enter, E or Space to the top dialog.</summary>
    public void OnConfirmKey()
    {
        if (HearsKeys)
            GetTop()?.OnConfirmKey();
    }

    /// <summary>Whether a dialog can be opened at all.</summary>
    public bool HasLayout(Dialog name) => Host.Assets.Exists(LayoutOf(name));

    /// <summary>Lists by name what stands right below this node and below that of the dialogs.</summary>
    public string LogSubChild() => string.Join('\n', new[] { Node, contentTrans }.SelectMany(
        parent => parent.Children.Select(child => $"  {child.Name}").Prepend(parent.Name)));

    private static string LayoutOf(Dialog name) => $"layouts/{name}";

    private static Node BuildLayout(Dialog name, Node parent)
    {
        var node = Layouts.Build(LayoutOf(name), parent);
        node.Name = name.ToString();
        return node;
    }

    /// <summary>See <see cref="DialogOpening"/>.</summary>
    internal T? Open<T>(T dialog, bool overlay = false)
        where T : KGameDialogBase
    {
        var name = dialog.DialogName;
        if (!HasLayout(name))
        {
            Host.Log.Error("ui", $"Failed to load {name}");
            return null;
        }

        Host.Log.Info("ui", $"PushDialog: {name} {overlay}");
        (dialog.DialogId, dialog.Overlay) = (nextDialogId++, overlay);
        BuildLayout(name, contentTrans).Add(dialog);
        Place(dialog);
        return dialog;
    }

    /// <summary>Calls a hook; one that fails must not leave the stack half changed.</summary>
    private void Tell(KGameDialogBase? dialog, Action<KGameDialogBase> hook)
    {
        if (dialog != null)
            Host.Guard($"{dialog.DialogName}", () => hook(dialog));
    }

    private void Place(KGameDialogBase dialog)
    {
        ReachUnderNotch(dialog.MatchIpxOrReturnTarget());
        CreateBlurImage(dialog);
        GetEventComp().Send(KUIEvents.DialogWillPush.Create(dialog));

        // nobody types behind what has just come
        GetTop()?.Node.FindAll<TextField>().ForEach(field => field.Leave());
        SetTouchBlockerOrder(TouchBlockerPos.ABOVE_ALL);
        AddToContainer(dialog);
        UpdateSortingOrder(0);
        moving.Add(dialog);
        StartRoutine(dialog.ShowWithAnimation(() => OnOpened(dialog)));
    }

    private void AddToContainer(KGameDialogBase dialog)
    {
        var oldTop = GetTop();
        var lowestOverlay = dialog.Overlay ? -1 : dialogs.FindIndex(other => other.Overlay);
        dialogs.Insert(lowestOverlay < 0 ? dialogs.Count : lowestOverlay, dialog);
        if (GetTop() != oldTop)
            Tell(oldTop, below => below.OnLoseTop());
        Tell(dialog, pushed => pushed.OnPush());
        dialog.Redraw();
    }

    private void RemoveFromContainer(KGameDialogBase dialog)
    {
        Tell(dialog, popped => popped.OnPop());
        dialogs.Remove(dialog);
        TellTop();
    }

    /// <summary>What is on top again may have missed something of which the record knows nothing.</summary>
    private void TellTop()
    {
        if (GetTop() is not { } top)
            return;

        Tell(top, again => again.OnBecomeTop());
        Redrawer.Wake(top.Node);
    }

    private void OnOpened(KGameDialogBase dialog)
    {
        moving.Remove(dialog);
        LowerTouchBlocker();
        GetEventComp().Send(KUIEvents.DialogPushFinish.Create(dialog));
    }

    private void OnClosed(KGameDialogBase dialog, Action? callback)
    {
        moving.Remove(dialog);
        LowerTouchBlocker();
        GetEventComp().Send(KUIEvents.DialogPopFinish.Create(dialog.DialogName));
        callback?.Invoke();
    }
}
