using System.Numerics;

namespace Varrowmede.Engine.Input;

/// <summary>
/// What the player does, as of this tick. A window or a test tells it through its methods; what comes
/// between two ticks counts in the next one, and nothing is lost when a key goes down and up between them.
/// </summary>
public sealed class PlayerInput
{
    private readonly List<Pointer> touches = [];

    /// <summary>The mouse, down or not.</summary>
    public Pointer Mouse { get; } = new(0);

    /// <summary>All that are down, the mouse included; each is still here in the tick of its release.</summary>
    public IReadOnlyList<Pointer> Touches => touches;

    /// <summary>Turn of the mouse wheel in this tick; up is positive.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>Text typed in this tick.</summary>
    public string Typed { get; private set; } = "";

    /// <summary>Direction of arrow keys or WASD, at most 1 long.</summary>
    public Vector2 Stick { get; private set; }

    public bool IsDown(Key key) => false;

    public bool WentDown(Key key) => false;

    public bool WentUp(Key key) => false;

    public void Press(Vector2 position, int id = 0) { }

    public void Move(Vector2 position, int id = 0) { }

    public void Release(int id = 0) { }

    /// <summary>Presses and releases in the middle of a node.</summary>
    public void Tap(Node node) { }

    public void Press(Key key) { }

    public void Release(Key key) { }

    public void Type(string text) { }

    public void TurnWheel(Vector2 turn) { }
}
