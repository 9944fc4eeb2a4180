using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Storage;

namespace Varrowmede.Engine.Raylib;

/// <summary>Shows a host in a window, and moves it on in step with real time.</summary>
public sealed class GameWindow : IDisposable
{
    private const double SettleTime = 0.25;
    private const double LongestWait = 0.004;

    private const int IconSide = 128;

    /// <summary>So many pictures later all is seen that is there now: a new room takes its time, and so do stages of the interface.</summary>
    private const int PicturesToShowAll = 6;

    /// <summary>Loudness of a game that another window covers.</summary>
    private const float BehindOthers = 0.5f;

    /// <summary>Pictures a second while the player looks at another window.</summary>
    private const int PicturesBehindOthers = 10;

    /// <summary>A window that has its size already is not told of it.</summary>
    private const double LongestResize = 0.25;

    private readonly Host host;
    private readonly ScreenPainter painter;
    private readonly InputReader input;
    private readonly SoundOutput sound;
    private readonly WindowPlace place;
    private readonly Pacer pacer = new();
    private Vector2 pixels;
    private double resizedAt;
    private double lastPicture;
    private bool isMinimised;
    private bool isInFront = true;
    private TaskCompletionSource? call;

    public GameWindow(Host host, string title, int width = 540, int height = 960)
    {
        this.host = host;
        if (!HasScreen())
            throw new PlatformNotSupportedException("No window can be opened here: there is no screen.");

        SetTraceLogLevel(TraceLogLevel.Warning);
        // else the library would sleep while it is minimised, and nobody could end the game or call it back
        SetConfigFlags(
            ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow | ConfigFlags.HiddenWindow);
        // several samples a pixel are dear where the processor draws: the scene smooths its edges itself then
        if (!OperatingSystem.IsLinux() || Directory.Exists("/dev/dri"))
            SetConfigFlags(ConfigFlags.Msaa4xHint);
        InitWindow(width, height, title);
        SetWindowMinSize(300, 533);
        ShowIcon();
        place = new WindowPlace(host.Service<Preferences>());
        SetExitKey(KeyboardKey.Null);
        painter = new ScreenPainter(host);
        input = new InputReader(host.Input);
        sound = new SoundOutput(host);
        FollowSize();
        host.Display.SettleSize();
    }

    /// <summary>Draw calls of the last picture.</summary>
    public int Calls => painter.Calls;

    /// <summary>Called again and again while the window is minimised.</summary>
    public Action? Waiting { get; set; }

    /// <summary>Runs the host until it or the window ends.</summary>
    public void Run()
    {
        while (host.IsRunning)
        {
            Frame(GetFrameTime());
            WaitForNextPicture();
        }
    }

    /// <summary>Brings the window before all others, from any thread. The task ends when that has happened.</summary>
    public Task ComeToFront()
    {
        var made = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        return (Interlocked.CompareExchange(ref call, made, null) ?? made).Task;
    }

    /// <summary>Gives it the place and size in which the player left it, and keeps them at its end.</summary>
    public void Restore()
    {
        var wasFull = place.Restore();
        AwaitSize();
        if (wasFull)
        {
            ToggleBorderlessWindowed();
            AwaitSize();
        }

        FollowSize();
        host.Display.SettleSize();
    }

    /// <summary>Puts a text where other programs can paste it from.</summary>
    public void Copy(string text) => SetClipboardText(text);

    /// <summary>Moves on by some real seconds and draws.</summary>
    public void Frame(double seconds)
    {
        HearCall();
        // it is first seen where and as large as it stays
        if (IsWindowHidden())
            ClearWindowState(ConfigFlags.HiddenWindow);
        FollowState();
        if (isMinimised)
        {
            // nobody sees it and no time passes, but the system and the server are heard
            WaitTime(0.05);
            Poll();
            host.RunPosted();
            Waiting?.Invoke();
            return;
        }

        if (input.TakeScreenWish())
            ToggleBorderlessWindowed();
        place.Follow();
        FollowSize();
        for (var ticks = pacer.Advance(seconds, host.Time.Scale); ticks > 0 && host.IsRunning; ticks--)
        {
            painter.KeepPlaces();
            host.Tick();
        }

        host.Assets.Poll();
        BeginDrawing();
        painter.Draw(pixels, pacer.Between);
        EndPicture();
        input.Read(ToCanvas);
    }

    /// <summary>
    /// Draws all that is there and shows nothing of it. The first picture of a kind takes longest: nobody waits for it then.
    /// </summary>
    public void Rehearse()
    {
        painter.KeepPlaces();
        BeginDrawing();
        DrawAll();
        host.Display.CaptureAll();
        painter.Draw(pixels, 1);
        ClearBackground(Color.Black);
        EndPicture();
        if (SceneQuality.IsDrawnByProcessor())
            MemoryReserve.Take();
    }

    /// <summary>Saves what the window shows as a PNG file.</summary>
    public void Save(string file)
    {
        BeginDrawing();
        DrawAll();
        var shown = painter.Read(pixels);
        var picture = new PixelPicture((int)pixels.X, (int)pixels.Y, shown);
        File.WriteAllBytes(file, picture.Encode());
        EndPicture();
    }

    public void Dispose()
    {
        place.Keep();
        sound.Dispose();
        input.Dispose();
        painter.Dispose();
        CloseWindow();
    }

    private void DrawAll()
    {
        for (var i = 0; i < PicturesToShowAll; i++)
            painter.Draw(pixels, 1);
    }

    /// <summary>Without one the window library would crash the program.</summary>
    private static bool HasScreen() => !OperatingSystem.IsLinux()
        || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 }
        || Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 };

    private unsafe void ShowIcon()
    {
        fixed (byte* pixels = host.Service<Atlas>().Paint("ui/program", IconSide))
        {
            SetWindowIcon(new Image
            {
                Data = pixels, Width = IconSide, Height = IconSide, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
            });
        }
    }

    /// <summary>Looks at the input meanwhile: a quick click is over before the next picture.</summary>
    private void WaitForNextPicture()
    {
        while (lastPicture + 1d / FindRate() - GetTime() is > 0 and var left)
        {
            WaitTime(Math.Min(left, LongestWait));
            Poll();
            input.Read(ToCanvas);
        }

        lastPicture = GetTime();
    }

    private static int FindRate() =>
        IsWindowFocused() ? Math.Max(60, GetMonitorRefreshRate(GetCurrentMonitor())) : PicturesBehindOthers;

    private void Poll()
    {
        PollInputEvents();
        HearClose();
    }

    private void EndPicture()
    {
        EndDrawing();
        HearClose();
    }

    /// <summary>Each look at the input forgets what was wished before it, and so does the end of a picture.</summary>
    private void HearClose()
    {
        if (WindowShouldClose())
            host.Quit();
    }

    private void HearCall()
    {
        if (Interlocked.Exchange(ref call, null) is not { } heard)
            return;

        if (IsWindowMinimized())
            RestoreWindow();
        SetWindowFocused();
        heard.SetResult();
    }

    /// <summary>Tells the host when the player looks elsewhere: then no key is held, and a game may want to wait.</summary>
    private void FollowState()
    {
        isMinimised = IsWindowMinimized();
        var isSeen = !isMinimised && IsWindowFocused();
        sound.Loudness = isMinimised ? 0 : isSeen ? 1 : BehindOthers;
        if (isSeen == isInFront)
            return;

        isInFront = isSeen;
        // else it would hide the window that the player has chosen
        if (WindowPlace.IsFull && isSeen)
            SetWindowState(ConfigFlags.TopmostWindow);
        else if (WindowPlace.IsFull)
            ClearWindowState(ConfigFlags.TopmostWindow);
        if (isSeen)
        {
            host.Resume();
            return;
        }

        host.Input.ReleaseAll();
        host.Pause();
    }

    /// <summary>The system takes a moment to change it, and what is painted ahead has to fit.</summary>
    private void AwaitSize()
    {
        for (var end = GetTime() + LongestResize; !IsWindowResized() && GetTime() < end;)
        {
            WaitTime(LongestWait);
            Poll();
        }
    }

    private void FollowSize()
    {
        var now = new Vector2(GetRenderWidth(), GetRenderHeight());
        if (now != pixels && now is { X: > 0, Y: > 0 })
        {
            pixels = now;
            resizedAt = GetTime();
            host.Display.Resize(now);
        }
        else if (GetTime() - resizedAt > SettleTime)
        {
            host.Display.SettleSize();
        }
    }

    private Vector2 ToCanvas(Vector2 pixel)
    {
        var display = host.Display;
        return new Vector2(pixel.X / display.PixelsPerUnit - display.Side, display.Size.Y - pixel.Y / display.PixelsPerUnit);
    }
}
