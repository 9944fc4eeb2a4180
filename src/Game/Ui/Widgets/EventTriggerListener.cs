using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>Hands on what a touch does to its node, and tells when the node is held for long.</summary>
public sealed class EventTriggerListener : Component, IPressHandler, IHoverHandler, IDragHandler
{
    private Action<Node>? onLongPressEnter;
    private Action<Node, bool>? onLongPressExit;
    private double longPressTime;
    private double? pressedSince;
    private bool isLongPress;
    private bool isSelected;

    public Action<Node>? onPointerDown { get; set; }

    public Action<Node>? onPointerUp { get; set; }

    public Action<Node>? onPointerClick { get; set; }

    public Action<Node>? onPointerEnter { get; set; }

    public Action<Node>? onPointerExit { get; set; }

    /// <summary>The node was touched after something else.</summary>
    public Action<Node>? onSelect { get; set; }

    /// <summary>Called in each tick until something else is touched.</summary>
    public Action<Node>? onUpdateSelected { get; set; }

    public Action<Node>? onBeginDrag { get; set; }

    public Action<Node>? onDrag { get; set; }

    public Action<Node>? onEndDrag { get; set; }

    /// <summary>A list scrolls by its rows as long as nobody listens to their drags.</summary>
    bool IDragHandler.TakesDrags => (onBeginDrag ?? onDrag ?? onEndDrag) != null;

    /// <summary>The listener of a node, which gets one if it has none.</summary>
    public static EventTriggerListener AddEventTrigger(Node node) => node.GetOrAdd<EventTriggerListener>();

    /// <param name="enter">The node has been held for so many seconds.</param>
    /// <param name="exit">It was let go after that; true: with the finger still over it.</param>
    public void AddLongPressListener(Action<Node>? enter, float seconds, Action<Node, bool>? exit)
    {
        (onLongPressEnter, longPressTime, onLongPressExit) = (enter, seconds, exit);
        (pressedSince, isLongPress) = (pressedSince == null ? null : Host.Time.Now, false);
    }

    void IPressHandler.OnPress(PointerEvent touch)
    {
        onPointerDown?.Invoke(Node);
        pressedSince = Host.Time.Now;
        if (isSelected)
            return;

        isSelected = true;
        onSelect?.Invoke(Node);
    }

    void IPressHandler.OnRelease(PointerEvent touch)
    {
        onPointerUp?.Invoke(Node);
        Release(Node.Rect!.Contains(touch.Position));
    }

    void IPressHandler.OnClick(PointerEvent touch) => onPointerClick?.Invoke(Node);

    void IHoverHandler.OnEnter(PointerEvent touch) => onPointerEnter?.Invoke(Node);

    void IHoverHandler.OnExit(PointerEvent touch) => onPointerExit?.Invoke(Node);

    void IDragHandler.OnDragStart(PointerEvent touch) => onBeginDrag?.Invoke(Node);

    void IDragHandler.OnDrag(PointerEvent touch) => onDrag?.Invoke(Node);

    void IDragHandler.OnDragEnd(PointerEvent touch) => onEndDrag?.Invoke(Node);

    protected override void OnUpdate()
    {
        isSelected = isSelected && !Host.Input.Touches.Any(BeganElsewhere);
        if (isSelected)
            onUpdateSelected?.Invoke(Node);
        if (!isLongPress)
            WatchPress();
    }

    protected override void OnDisable()
    {
        isSelected = false;
        Release(isInside: false);
    }

    private bool BeganElsewhere(Pointer touch) =>
        touch.Phase == PointerPhase.Began && touch.Over?.FindUp<EventTriggerListener>() != this;

    private void WatchPress()
    {
        if (pressedSince is not { } start || Host.Time.Now - start < longPressTime
            || (onLongPressEnter == null && onLongPressExit == null))
            return;

        isLongPress = true;
        onLongPressEnter?.Invoke(Node);
    }

    private void Release(bool isInside)
    {
        var wasLong = isLongPress;
        (pressedSince, isLongPress) = (null, false);
        if (wasLong)
            onLongPressExit?.Invoke(Node, isInside);
    }
}
