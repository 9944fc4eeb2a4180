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
    public Vector2 Position { get; internal set; }

    /// <summary>Way since the last tick.</summary>
    public Vector2 Delta { get; internal set; }

    public PointerPhase Phase { get; internal set; }

    /// <summary>The topmost node under it that takes touches.</summary>
    public Node? Over { get; internal set; }

    public bool IsDown => Phase is PointerPhase.Began or PointerPhase.Moved or PointerPhase.Held;
}
