/*
 * Turns the state of the mouse and the touches into hover, press, click, drag and wheel calls on
 * the nodes under them. Run follows each pointer once a tick; Follow looks up the node below it,
 * tells of a hover change, then calls Press, Move or Release by its phase. A Route keeps what
 * Press found, so that later ticks speak to the nodes where the touch began.
 */
using System.Numerics;
using Varrowmede.Engine.Input;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// Finds out what lies under each touch and tells it. Runs at the start of a tick, on the picture the player saw.
/// </summary>
internal sealed class TouchRouter(Host host)
{
    /// <summary>Way in canvas units after which a press becomes a drag.</summary>
    private const float DragStart = 16;

    private readonly Dictionary<Pointer, Route> routes = [];

    public void Run()
    {
        var input = host.Input;
        Follow(input.Mouse);
        for (var i = 0; i < input.Touches.Count; i++)
        {
            var touch = input.Touches[i];
            // The mouse was followed above; a second pass in the same tick would repeat its press
            // or release.
            if (touch == input.Mouse)
                continue;

            Follow(touch);
            // Goes only after Follow, so that a lifted touch still gets its release and hover
            // exit. The mouse keeps its route, since it hovers without being down.
            if (!touch.IsDown)
                routes.Remove(touch);
        }

        if (input.Wheel != Vector2.Zero)
            TurnWheel(Handler<IWheelHandler>(input.Mouse.Over), input.Wheel);
    }

    private static void TurnWheel(Node? node, Vector2 turn) =>
        PointerEvent.Tell<IWheelHandler>(node, handler => handler.OnWheel(turn));

    private void Follow(Pointer pointer)
    {
        var route = routes.TryGetValue(pointer, out var known) ? known : routes[pointer] = new Route();
        var touch = new PointerEvent(pointer, pointer.Position, pointer.Delta);
        pointer.Over = HitTest.Find(host, pointer.Position);
        // Over keeps the plain hit, while a node that the display does not hold open counts as
        // nothing for hover, press and release.
        var reached = pointer.Over is { } over && host.Display.IsOpen(over) ? over : null;
        var hovered = pointer.IsDown || pointer == host.Input.Mouse ? Handler<IHoverHandler>(reached) : null;
        if (hovered != route.Hovered)
            Hover(route, hovered, touch);
        if (pointer.Phase == PointerPhase.Began)
            Press(route, reached, touch);
        else if (pointer.Phase == PointerPhase.Moved)
            Move(route, touch);
        else if (pointer.Phase == PointerPhase.Ended)
            Release(route, reached, touch);
    }

    private static void Hover(Route route, Node? now, PointerEvent touch)
    {
        PointerEvent.Tell<IHoverHandler>(route.Hovered, handler => handler.OnExit(touch));
        route.Hovered = now;
        PointerEvent.Tell<IHoverHandler>(now, handler => handler.OnEnter(touch));
    }

    private void Press(Route route, Node? over, PointerEvent touch)
    {
        host.Service<TextFocus>().PressedOn(over);
        route.Start = touch.Position;
        route.IsDragging = false;
        route.Pressed = Handler<IPressHandler>(over);
        // May be another node than the pressed one, such as a list around a button; a handler that
        // refuses drags is passed over for one further up.
        route.Dragged = Handler<IDragHandler>(over, handler => handler.TakesDrags);
        PointerEvent.Tell<IDragHandler>(route.Dragged, handler => handler.OnTouch(touch));
        if (route.Pressed != null)
            touch.Press(route.Pressed);
    }

    private static void Move(Route route, PointerEvent touch)
    {
        if (route.Dragged == null)
            return;

        // From a start at (0, 0), a touch at (10, 12) is about 15.6 away and still a press; at
        // (16, 0) it drags. Once set, the flag holds even if the touch comes back.
        if (!route.IsDragging && Vector2.Distance(route.Start, touch.Position) >= DragStart)
        {
            route.IsDragging = true;
            // The drag takes the touch from the other node: it is released now, and with Pressed
            // null no click follows. A node that handles both keeps its press.
            if (route.Pressed != null && route.Pressed != route.Dragged)
            {
                touch.Release(route.Pressed);
                route.Pressed = null;
            }

            PointerEvent.Tell<IDragHandler>(route.Dragged, handler => handler.OnDragStart(touch));
        }

        if (route.IsDragging)
            PointerEvent.Tell<IDragHandler>(route.Dragged, handler => handler.OnDrag(touch));
    }

    private static void Release(Route route, Node? over, PointerEvent touch)
    {
        // A drag that never got past the threshold had no OnDragStart, so it gets no OnDragEnd
        // either.
        var (pressed, dragged) = (route.Pressed, route.IsDragging ? route.Dragged : null);
        (route.Pressed, route.Dragged) = (null, null);
        if (pressed != null)
        {
            touch.Release(pressed);
            if (!touch.Pointer.IsCancelled && Handler<IPressHandler>(over) == pressed)
                touch.Click(pressed);
        }

        PointerEvent.Tell<IDragHandler>(dragged, handler => handler.OnDragEnd(touch));
    }

    /// <summary>The node itself or the nearest above it that has such a component at work.</summary>
    private static Node? Handler<T>(Node? node, Func<T, bool>? isWanted = null)
    {
        for (; node != null; node = node.Parent)
        {
            for (var i = 0; i < node.Components.Count; i++)
            {
                // Without a filter the call gives null, which is not false, so the handler is
                // accepted.
                if (node.Components[i] is T handler && node.Components[i].IsActive && isWanted?.Invoke(handler) != false)
                    return node;
            }
        }

        return null;
    }

    /// <summary>What one touch has begun.</summary>
    private sealed class Route
    {
        public Node? Hovered { get; set; }

        public Node? Pressed { get; set; }

        public Node? Dragged { get; set; }

        public bool IsDragging { get; set; }

        public Vector2 Start { get; set; }
    }
}
