using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>Hands on what a touch does to its node, and tells when the node is held for long.</summary>
public sealed class EventTriggerListener : Component, IPressHandler, IHoverHandler
{
    private Action<Node>? onLongPressEnter;
    private Action<Node, bool>? onLongPressExit;
    private double longPressTime;
    private double? pressedSince;
    private bool isLongPress;

    public Action<Node>? onPointerDown { get; set; }

    public Action<Node>? onPointerUp { get; set; }

    public Action<Node>? onPointerClick { get; set; }

    public Action<Node>? onPointerEnter { get; set; }

    public Action<Node>? onPointerExit { get; set; }

    /// <summary>The listener of a node, which gets one if it has none.</summary>
    public static EventTriggerListener AddEventTrigger(Node node) => node.GetOrAdd<EventTriggerListener>();

    /// <param name="enter">The node has been held for so many seconds.</param>
    /// <param name="exit">It was let go after that; true: with the finger still over it.</param>
    public void AddLongPressListener(Action<Node>? enter, float seconds, Action<Node, bool>? exit)
    {
        (onLongPressEnter, longPressTime, onLongPressExit) = (enter, seconds, exit);
        (pressedSince, isLongPress) = (null, false);
    }

    void IPressHandler.OnPress(PointerEvent touch)
    {
        onPointerDown?.Invoke(Node);
        pressedSince = Host.Time.Now;
    }

    void IPressHandler.OnRelease(PointerEvent touch)
    {
        onPointerUp?.Invoke(Node);
        Release(Node.Rect!.Contains(touch.Position));
    }

    void IPressHandler.OnClick(PointerEvent touch) => onPointerClick?.Invoke(Node);

    void IHoverHandler.OnEnter(PointerEvent touch) => onPointerEnter?.Invoke(Node);

    void IHoverHandler.OnExit(PointerEvent touch) => onPointerExit?.Invoke(Node);

    protected override void OnUpdate()
    {
        if (isLongPress || pressedSince is not { } start || Host.Time.Now - start < longPressTime
            || (onLongPressEnter == null && onLongPressExit == null))
            return;

        isLongPress = true;
        onLongPressEnter?.Invoke(Node);
    }

    protected override void OnDisable() => Release(isInside: false);

    private void Release(bool isInside)
    {
        var wasLong = isLongPress;
        (pressedSince, isLongPress) = (null, false);
        if (wasLong)
            onLongPressExit?.Invoke(Node, isInside);
    }
}
