using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;
using Varrowmede.Engine.Storage;

namespace Varrowmede.Engine.Raylib;

/// <summary>Opens the window where and as large as the player left it.</summary>
internal sealed class WindowPlace(Preferences preferences)
{
    /// <summary>Of the screen, for a window that nobody has moved so far.</summary>
    private const float ShareOfScreen = 0.85f;

    /// <summary>Without a graphics card more pixels would make it stutter.</summary>
    private const float WidestWithoutCard = 1360;

    /// <summary>How the player left it, beside its place.</summary>
    private const int Full = 1;
    private const int Maximised = 2;

    private string key = "";

    /// <summary>Corner and size while it neither fills the screen nor is minimised.</summary>
    private (Vector2 Corner, Vector2 Size) free;

    public static bool IsFull => IsWindowState(ConfigFlags.BorderlessWindowMode);

    private static int State => IsFull ? Full : IsWindowMaximized() ? Maximised : 0;

    /// <summary>A wide window, such as that of the room editor, has a place of its own.</summary>
    /// <returns>Whether it filled the screen when the player left it.</returns>
    public bool Restore()
    {
        var size = new Vector2(GetScreenWidth(), GetScreenHeight());
        key = size.X > size.Y ? "wide_window" : "window";
        var kept = preferences.GetText(key).Split(' ').Select(word => int.TryParse(word, out var number) ? number : -1).ToArray();
        if (kept is [var left, var top, > 0 and var width, > 0 and var height, _] && IsOnScreen(left + (width / 2), top, height))
            Put(new Vector2(left, top), new Vector2(width, height));
        else
            PutInMiddle(size);
        if (kept is [.., Maximised])
            MaximizeWindow();
        return kept is [.., Full];
    }

    /// <summary>Call it for each picture that is seen.</summary>
    public void Follow()
    {
        if (!IsFull && !IsWindowMaximized())
            free = (GetWindowPosition(), new Vector2(GetScreenWidth(), GetScreenHeight()));
    }

    public void Keep()
    {
        if (key != "")
            preferences.Set(key, $"{free.Corner.X:0} {free.Corner.Y:0} {free.Size.X:0} {free.Size.Y:0} {State}");
    }

    /// <summary>Whether the head of a window can be reached, and its foot seen: the screen may be another one than last time.</summary>
    private static bool IsOnScreen(int middle, int top, int height) => Enumerable.Range(0, GetMonitorCount()).Select(ScreenAt)
        .Any(screen => CheckCollisionPointRec(new Vector2(middle, top), screen) && height <= screen.Height);

    private static Rectangle ScreenAt(int monitor) =>
        new(GetMonitorPosition(monitor), GetMonitorWidth(monitor), GetMonitorHeight(monitor));

    private void PutInMiddle(Vector2 size)
    {
        var screen = ScreenAt(GetCurrentMonitor());
        if (screen.Width > screen.Height)
            size = new Vector2(16, 9);
        var room = screen.Size * ShareOfScreen;
        if (SceneQuality.IsDrawnByProcessor())
            room.X = MathF.Min(room.X, WidestWithoutCard);
        size *= MathF.Min(room.X / size.X, room.Y / size.Y);
        Put(screen.Position + ((screen.Size - size) / 2), size);
    }

    private void Put(Vector2 corner, Vector2 size)
    {
        free = (corner, size);
        // whoever waits for the size knows the corner then, too
        SetWindowPosition((int)corner.X, (int)corner.Y);
        SetWindowSize((int)size.X, (int)size.Y);
    }
}
