using System.Numerics;

namespace Varrowmede.Engine.Input;

public enum PointerPhase
{
    /// <summary>Not down: a mouse that only hovers.</summary>
    Up,
    Began,
    Moved,
    Held,

    /// <summary>Released in this tick.</summary>
    Ended,
}

/// <summary>The mouse or a finger.</summary>
public sealed class Pointer(int id)
{
    /// <summary>0 for the mouse and the first finger.</summary>
    public int Id => id;

    /// <summary>On the canvas.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>Way since the last tick.</summary>
    public Vector2 Delta { get; private set; }

    public PointerPhase Phase { get; private set; }

    /// <summary>The topmost node under it that takes touches.</summary>
    public Node? Over { get; internal set; }

    public bool IsDown => Phase is PointerPhase.Began or PointerPhase.Moved or PointerPhase.Held;

    /// <summary>
    /// Ended by the system, as when the window loses the player's attention: nothing was meant by it.
    /// </summary>
    public bool IsCancelled { get; private set; }

    internal void BeginTick()
    {
        Delta = Vector2.Zero;
        if (Phase == PointerPhase.Ended)
            Phase = PointerPhase.Up;
        else if (IsDown)
            Phase = PointerPhase.Held;
    }

    internal void Move(Vector2 position)
    {
        Delta += position - Position;
        Position = position;
        if (Phase == PointerPhase.Held && Delta != Vector2.Zero)
            Phase = PointerPhase.Moved;
    }

    /// <summary>A finger comes from nowhere: its way begins here.</summary>
    internal void Press(Vector2 position) =>
        (Position, Delta, Phase, IsCancelled) = (position, Vector2.Zero, PointerPhase.Began, false);

    internal void Release(bool cancelled) => (Phase, IsCancelled) = (PointerPhase.Ended, cancelled);
}
