using System.Numerics;

namespace Varrowmede.Engine.Input;

/// <summary>
/// What the player does, as of this tick. A window or a test tells it through its methods; what comes between two ticks
/// counts in the next one. When a key or finger goes down and up between them, the rest waits for the tick after that.
/// </summary>
public sealed class PlayerInput
{
    private readonly Queue<(object Source, bool IsEdge, Action Apply)> news = new();
    private readonly HashSet<object> changed = [];
    private readonly HashSet<Key> down = [];
    private readonly HashSet<Key> wentDown = [];
    private readonly HashSet<Key> struck = [];
    private readonly HashSet<Key> wentUp = [];
    private readonly List<Pointer> touches = [];

    /// <summary>The mouse, down or not.</summary>
    public Pointer Mouse { get; } = new(0);

    /// <summary>All that are down, the mouse included; each is still here in the tick of its release.</summary>
    public IReadOnlyList<Pointer> Touches => touches;

    /// <summary>Turn of the mouse wheel in this tick; up is positive.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>Text typed in this tick.</summary>
    public string Typed { get; private set; } = "";

    /// <summary>Somebody types: letters, digits and arrows are text then, and steer nothing. Escape ends only the typing.</summary>
    public bool IsTyping { get; internal set; }

    /// <summary>Direction of arrow keys or WASD, at most 1 long.</summary>
    public Vector2 Stick
    {
        get
        {
            var stick = new Vector2(
                Axis(Key.Left, Key.A, Key.Right, Key.D),
                Axis(Key.Down, Key.S, Key.Up, Key.W));
            return stick == Vector2.Zero || IsTyping ? Vector2.Zero : Vector2.Normalize(stick);
        }
    }

    public bool IsDown(Key key) => down.Contains(key);

    public bool WentDown(Key key) => wentDown.Contains(key) && !(IsTyping && key is Key.Back or (>= Key.Space and <= Key.Digit9));

    /// <summary>Went down in this tick, or repeats because it is held, as it should where text is typed.</summary>
    public bool Strikes(Key key) => struck.Contains(key);

    public bool WentUp(Key key) => wentUp.Contains(key);

    public void Press(Vector2 position, int id = 0) => Add(id, () =>
    {
        var pointer = PointerOf(id);
        if (!touches.Contains(pointer))
            touches.Add(pointer);
        pointer.Press(position);
    });

    public void Move(Vector2 position, int id = 0) => news.Enqueue((id, false, () => PointerOf(id).Move(position)));

    public void Release(int id = 0, bool cancelled = false) => Add(id, () =>
    {
        if (PointerOf(id) is { IsDown: true } pointer)
            pointer.Release(cancelled);
    });

    /// <summary>Presses and releases in the middle of a node.</summary>
    public void Tap(Node node)
    {
        Press(node.Rect!.GetCentre());
        Release();
    }

    /// <summary>Presses a key, or repeats one that is held.</summary>
    public void Press(Key key) => Add(key, () =>
    {
        struck.Add(key);
        if (down.Add(key))
            wentDown.Add(key);
    });

    public void Release(Key key) => Add(key, () =>
    {
        if (down.Remove(key))
            wentUp.Add(key);
    });

    public void Type(string text) => news.Enqueue((news, false, () => Typed += text));

    public void TurnWheel(Vector2 turn) => news.Enqueue((news, false, () => Wheel += turn));

    /// <summary>Lets go of everything, as when the window loses the player's attention.</summary>
    public void ReleaseAll()
    {
        foreach (var touch in touches)
            Release(touch.Id, cancelled: true);
        foreach (var key in down)
            Release(key);
    }

    internal void BeginTick()
    {
        touches.RemoveAll(touch => !touch.IsDown);
        Mouse.BeginTick();
        foreach (var touch in touches)
        {
            if (touch != Mouse)
                touch.BeginTick();
        }

        (Wheel, Typed) = (Vector2.Zero, "");
        wentDown.Clear();
        struck.Clear();
        wentUp.Clear();
        changed.Clear();
        while (news.TryPeek(out var next) && !changed.Contains(next.Source))
        {
            // whoever hears Enter finds the last letter in its field
            if (next.Source is Key.Enter && Typed != "")
                break;

            news.Dequeue();
            next.Apply();
            if (next.IsEdge)
                changed.Add(next.Source);
        }
    }

    private void Add(object source, Action apply) => news.Enqueue((source, true, apply));

    private Pointer PointerOf(int id) =>
        id == 0 ? Mouse : touches.Find(touch => touch.Id == id) ?? new Pointer(id);

    private float Axis(Key less, Key alsoLess, Key more, Key alsoMore) =>
        (IsDown(more) || IsDown(alsoMore) ? 1 : 0) - (IsDown(less) || IsDown(alsoLess) ? 1 : 0);
}
