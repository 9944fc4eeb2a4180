using System.Diagnostics;
using Varrowmede.Engine;

namespace Varrowmede.Platform.Desktop;

/// <summary>
/// Shows planned reminders by the desktop's own service while the game runs minimised. Nothing of them outlives the program.
/// </summary>
public sealed class Reminders
{
    private readonly Host host = Host.Current;
    private readonly List<PlannedNotification> plan = [];
    private double plannedAt;

    /// <summary>Only the program with a window shows any; a test looks at what it was asked for.</summary>
    public Action<string, string> Shower { get; set; } = (_, _) => { };

    /// <summary>By the services of Linux and macOS, which take texts as they are. Elsewhere there is none to be had.</summary>
    public static void ShowInSystem(string title, string text)
    {
        ProcessStartInfo? service = OperatingSystem.IsLinux() ? new("notify-send", ["--app-name=Varrowmede", "--", title, text])
            : OperatingSystem.IsMacOS() ? new("osascript", [
                "-e", "on run words", "-e", "display notification (item 2 of words) with title (item 1 of words)", "-e", "end run",
                title, text])
            : null;
        if (service != null)
            Process.Start(service)?.Dispose();
    }

    /// <summary>Call it now and then while nobody looks at the game.</summary>
    public void ShowDue()
    {
        var due = plan.FindAll(reminder => host.Time.Real >= plannedAt + reminder.Seconds);
        plan.RemoveAll(due.Contains);
        foreach (var reminder in due)
            host.Guard("reminders", () => Shower(reminder.Title, reminder.Text));
    }

    internal void Plan(IEnumerable<PlannedNotification> reminders)
    {
        plan.Clear();
        plan.AddRange(reminders);
        plannedAt = host.Time.Real;
    }
}
