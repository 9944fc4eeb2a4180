using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>Closes a dialog or hides a node when its own node is touched.</summary>
public sealed class ClickDeactive : Component, IPressHandler
{
    /// <summary>The names are older than what they do.</summary>
    public enum EPointerEventType
    {
        /// <summary>A tap: pressed and released here.</summary>
        UpHandler,
        DownHandler,

        /// <summary>The release, wherever it was pressed.</summary>
        ClickHandler,
    }

    public EPointerEventType ListenPointerEventType { get; set; }

    /// <summary>Carries the dialog to close.</summary>
    public Node? Closehandler { get; set; }

    /// <summary>What is hidden where there is no dialog; its own node when null.</summary>
    public Node? Target { get; set; }

    public Action<ClickDeactive>? OnPointerUpDeactive { get; set; }

    public Action<ClickDeactive>? OnPointerUpCloseDialog { get; set; }

    void IPressHandler.OnPress(PointerEvent touch) => Act(EPointerEventType.DownHandler);

    void IPressHandler.OnRelease(PointerEvent touch) => Act(EPointerEventType.ClickHandler);

    void IPressHandler.OnClick(PointerEvent touch) => Act(EPointerEventType.UpHandler);

    private void Act(EPointerEventType happened)
    {
        if (happened != ListenPointerEventType)
            return;

        if (Closehandler?.Components.OfType<KGameDialogBase>().FirstOrDefault() is { } dialog)
        {
            dialog.OnBackKey();
            OnPointerUpCloseDialog?.Invoke(this);
            return;
        }

        (Target ?? Node).SetActive(false);
        OnPointerUpDeactive?.Invoke(this);
    }
}
