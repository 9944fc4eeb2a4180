using System.Numerics;
using Varrowmede.Engine.Input;

namespace Varrowmede.Engine.Ui;

/// <summary>Something a touch did. A copy with another place can be handed on to another node.</summary>
/// <param name="Position">On the canvas.</param>
/// <param name="Delta">Way since the last tick.</param>
public readonly record struct PointerEvent(Pointer Pointer, Vector2 Position, Vector2 Delta);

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

public interface IDragHandler
{
    void OnDragStart(PointerEvent touch) { }

    void OnDrag(PointerEvent touch);

    void OnDragEnd(PointerEvent touch) { }
}

public interface IWheelHandler
{
    void OnWheel(Vector2 turn);
}
