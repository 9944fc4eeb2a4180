/*
 * Starts the game against a server of its own and opens dialogs in it, saving a PNG of each into
 * the given folder. Run reads the wishes, sets up server, host and window, and then hands each
 * dialog to Show, which ticks the host until the dialog stands. Errors in the host's log are what
 * decides the result: they gather in one list, which is emptied before each dialog and printed
 * after it.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib;
using Varrowmede.Server;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede;

/// <summary>The command <c>dialogs</c>: opens every dialog of the game, one by one, and keeps a picture of each.</summary>
internal static class DialogsCommand
{
    /// <summary>Until its clip is over and its rows stand.</summary>
    private const double TimeToOpen = 1.2;

    /// <summary>
    /// Counted on the host's clock, which moves only with its ticks, not in real time.
    /// </summary>
    private const double LongestWait = 30;

    /// <summary>Answers whether all of them open without a mistake.</summary>
    /// <param name="wishes">The window's size, such as 1600x900, and the only dialogs that are wanted; none: all.</param>
    public static bool Run(string folder, string[] wishes, TextWriter output)
    {
        var (width, height) = (540, 960);
        var wanted = new List<Dialog>();
        foreach (var wish in wishes)
        {
            // Names are tried before sizes, and both may be mixed: "1600x900" is no dialog, so it
            // splits into 1600 and 900. A later size replaces an earlier one.
            if (Enum.TryParse<Dialog>(wish, out var name))
            {
                wanted.Add(name);
            }
            else if (wish.Split('x') is not [var across, var down] || !int.TryParse(across, out width) || !int.TryParse(down, out height))
            {
                output.WriteLine($"There is no dialog {wish}.");
                return false;
            }
        }

        Directory.CreateDirectory(folder);
        // These are disposed in reverse order, so the server still answers while the host ends.
        using var server = new GameServer(new ServerOptions { Report = output.WriteLine });
        using var host = new Host(new HostOptions { Seed = 1 });
        using var scope = host.Enter();
        var mistakes = new List<string>();
        host.Log.OnError(entry => mistakes.Add(entry.Message));
        host.SetService(new BuildSettings
        {
            GameServer = server.Address, StatisticsServer = server.Address, Lessons = false, Open = OpenParts.All,
        });
        using var window = Launcher.OpenWindow(host, width, height);
        if (window == null)
            return false;

        if (!Launcher.StartAlone(host))
            throw new TimeoutException("the game does not start");

        var isFine = true;
        // Dialogs without a place have a null key and so come first; the others are grouped by
        // place.
        foreach (var name in (wanted.Count > 0 ? wanted : DialogOpener.All).OrderBy(name => DialogOpener.PlaceOf(name)?.Name))
        {
            mistakes.Clear();
            Show(host, window, name);
            window.Save(Path.Combine(folder, $"{name}.png"));
            KUIManager.Instance.ClearDialogsTillLevel(1);
            // Lets the closing happen before the list is read, so its errors still count for this
            // dialog.
            Wait(host, Clock.Step);
            output.WriteLine($"{name}{string.Concat(mistakes.Distinct().Select(mistake => $"\n  {mistake}"))}");
            isFine &= mistakes.Count == 0;
        }

        return isFine;
    }

    private static void Show(Host host, GameWindow window, Dialog name)
    {
        // one before it may have led elsewhere
        if (DialogOpener.PlaceOf(name) == null && MenuDialog.GetCurrent() == null)
            KUIManager.Instance.StartRoutine(DialogOpener.Go(null));
        var opening = KUIManager.Instance.StartRoutine(DialogOpener.Open(name));
        for (var end = host.Time.Now + LongestWait; opening is { IsDone: false } && host.Time.Now < end;)
            host.Tick();
        // This error reaches the list in Run through the log, and so makes the whole command fail.
        if (opening is { IsDone: false })
            host.Log.Error("dialogs", $"{name} does not open: {KUIManager.Instance.GetTop()?.DialogName}");
        Wait(host, TimeToOpen);
        window.Frame(Clock.Step);
    }

    private static void Wait(Host host, double seconds)
    {
        for (var end = host.Time.Now + seconds; host.Time.Now < end;)
            host.Tick();
    }
}
