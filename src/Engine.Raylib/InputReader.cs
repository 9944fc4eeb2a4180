using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine.Input;

namespace Varrowmede.Engine.Raylib;

/// <summary>Tells a host what mouse, fingers and keys do in the window.</summary>
internal sealed class InputReader(PlayerInput input) : IDisposable
{
    private static readonly (Key Key, KeyboardKey Code)[] Keys =
        [.. Enum.GetValues<Key>().Select(key => (key, CodeOf(key)))];

    private readonly HashSet<int> fingers = [];
    private readonly HashSet<KeyboardKey> pressed = [];
    private readonly ClickCounter? clicks = ClickCounter.Open();
    private Vector2 mouse;
    private bool wantsScreen;

    /// <summary>Clicks that were counted but not seen at the button. What is still unseen at the next look was too quick.</summary>
    private int unseenClicks;

    /// <param name="toCanvas">Turns pixels of the window into canvas units.</param>
    public void Read(Func<Vector2, Vector2> toCanvas)
    {
        ReadMouse(toCanvas(GetMousePosition()));
        ReadFingers(toCanvas);
        ReadKeys();
        if (GetMouseWheelMoveV() is var wheel && wheel != Vector2.Zero)
            input.TurnWheel(wheel);
    }

    /// <summary>Whether F11 or Alt+Enter has been pressed since the last question: fill the screen, or no longer.</summary>
    public bool TakeScreenWish()
    {
        var wish = wantsScreen;
        wantsScreen = false;
        return wish;
    }

    public void Dispose() => clicks?.Dispose();

    private static KeyboardKey CodeOf(Key key) => key switch
    {
        Key.Back => KeyboardKey.Escape,
        >= Key.A and <= Key.Z => KeyboardKey.A + (key - Key.A),
        >= Key.Digit0 and <= Key.Digit9 => KeyboardKey.Zero + (key - Key.Digit0),
        >= Key.F1 and <= Key.F12 => KeyboardKey.F1 + (key - Key.F1),
        Key.Control => KeyboardKey.LeftControl,
        Key.Shift => KeyboardKey.LeftShift,
        _ => Enum.Parse<KeyboardKey>(key.ToString()),
    };

    private void ReadMouse(Vector2 position)
    {
        if (position != mouse)
            input.Move(position);
        mouse = position;
        var isPressed = IsMouseButtonPressed(MouseButton.Left);
        var isReleased = IsMouseButtonReleased(MouseButton.Left);
        if (unseenClicks > 0 && !isReleased && IsMouseButtonUp(MouseButton.Left))
            isPressed = isReleased = true;
        if (isPressed)
            input.Press(position);
        if (isReleased)
            input.Release();

        // clicks on other windows count as well
        unseenClicks += (clicks?.TakeCount() ?? 0) - (isReleased ? 1 : 0);
        if (!IsCursorOnScreen())
            unseenClicks = 0;
    }

    /// <summary>Fingers beyond the first, which moves the mouse.</summary>
    private void ReadFingers(Func<Vector2, Vector2> toCanvas)
    {
        var count = GetTouchPointCount();
        for (var i = 1; i < count; i++)
        {
            var position = toCanvas(GetTouchPosition(i));
            if (fingers.Add(i))
                input.Press(position, i);
            else
                input.Move(position, i);
        }

        foreach (var finger in fingers.Where(finger => finger >= Math.Max(count, 1)).ToList())
        {
            fingers.Remove(finger);
            input.Release(finger);
        }
    }

    private void ReadKeys()
    {
        // before the keys: whoever types fast has written the last letter when he presses Enter
        for (var character = GetCharPressed(); character > 0; character = GetCharPressed())
            input.Type(char.ConvertFromUtf32(character));

        // a key that went down and up since the last look stands only in this queue
        for (var code = GetKeyPressed(); code > 0; code = GetKeyPressed())
            pressed.Add((KeyboardKey)code);
        var hasAlt = IsHeld(KeyboardKey.LeftAlt) || IsHeld(KeyboardKey.RightAlt);
        wantsScreen |= pressed.Contains(KeyboardKey.F11) || (hasAlt && pressed.Remove(KeyboardKey.Enter));
        foreach (var (key, code) in Keys)
        {
            if (pressed.Contains(code) || IsKeyPressedRepeat(code))
                input.Press(key);
            if (IsKeyReleased(code) || (pressed.Contains(code) && !IsKeyDown(code)))
                input.Release(key);
        }

        pressed.Clear();

        if (IsKeyPressed(KeyboardKey.V) && (IsKeyDown(KeyboardKey.LeftControl) || IsKeyDown(KeyboardKey.LeftSuper)))
            input.Type(GetClipboardText_());

        bool IsHeld(KeyboardKey key) => pressed.Contains(key) || IsKeyDown(key);
    }
}
