using System.Numerics;
using Varrowmede.Engine.Input;

namespace Varrowmede.Engine.Ui;

/// <summary>Something a touch did. A copy with another place can be handed on to another node.</summary>
/// <param name="Position">On the canvas.</param>
/// <param name="Delta">Way since the last tick.</param>
public readonly record struct PointerEvent(Pointer Pointer, Vector2 Position, Vector2 Delta)
{
    /// <summary>Tells a node that it was pressed.</summary>
    public void Press(Node node)
    {
        var touch = this;
        Tell<IPressHandler>(node, handler => handler.OnPress(touch));
    }

    public void Release(Node node)
    {
        var touch = this;
        Tell<IPressHandler>(node, handler => handler.OnRelease(touch));
    }

    public void Click(Node node)
    {
        var touch = this;
        Tell<IPressHandler>(node, handler => handler.OnClick(touch));
    }

    /// <summary>
    /// Calls all components of one kind on a node. A failing one does not keep the others from their turn.
    /// </summary>
    internal static void Tell<T>(Node? node, Action<T> call)
        where T : class
    {
        if (node is not { IsAlive: true })
            return;

        foreach (var component in node.Components.ToArray())
        {
            if (component is T handler && component.IsActive)
                node.Host.Guard($"touch on {node}", () => call(handler));
        }
    }
}

/// <summary>A component that is told of touches on its node and what lies below it. Take only what you need.</summary>
public interface IPressHandler
{
    void OnPress(PointerEvent touch) { }

    /// <summary>The touch has ended, wherever it is by now, or a scroll view has taken it over.</summary>
    void OnRelease(PointerEvent touch) { }

    /// <summary>Pressed and released over the same node.</summary>
    void OnClick(PointerEvent touch) { }
}

/// <summary>A component that is told when the mouse or a touch comes and goes.</summary>
public interface IHoverHandler
{
    void OnEnter(PointerEvent touch) { }

    void OnExit(PointerEvent touch) { }
}

/// <summary>A component that is told when a touch moves on after it went down on its node.</summary>
public interface IDragHandler
{
    /// <summary>False leaves drags to what lies above the node, such as a scroll view.</summary>
    bool TakesDrags => true;

    /// <summary>The touch went down and may become a drag.</summary>
    void OnTouch(PointerEvent touch) { }

    void OnDragStart(PointerEvent touch) { }

    void OnDrag(PointerEvent touch);

    void OnDragEnd(PointerEvent touch) { }
}

public interface IWheelHandler
{
    /// <param name="turn">Up is positive.</param>
    void OnWheel(Vector2 turn);
}
