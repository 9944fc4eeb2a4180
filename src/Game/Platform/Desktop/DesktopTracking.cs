/*
 * Writes each event as a line of JSON, whether it comes through Answer or straight through Write.
 * Events meant to count once leave a mark in Preferences and are skipped while it stands.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;

namespace Varrowmede.Platform.Desktop;

/// <summary>Keeps the statistics in the data folder, a JSON object a line. Nothing sends them anywhere.</summary>
internal sealed class DesktopTracking : IDisposable
{
    private const string OnceKey = "k.once.";

    private readonly RunFile file = new(Host.Current.Files.Folder, "statistics.jsonl");

    public object? Answer(string method, object?[] arguments)
    {
        // IsFirst sets the mark as it asks, so it must run only for once-only events.
        if (method == "trackEvent" || (method == "trackOnlyOnceEvent" && IsFirst($"{arguments[0]}")))
            Write($"{arguments[0]}", arguments[1] as string);
        return null;
    }

    /// <summary>
    /// The values go in unquoted and must be JSON already; null becomes {}.
    /// </summary>
    public void Write(string name, string? values) => file.WriteLine($$"""{"event":"{{name}}","values":{{values ?? "{}"}}}""");

    public void Dispose() => file.Dispose();

    private static bool IsFirst(string name)
    {
        var stored = Host.Current.Service<Preferences>();
        if (stored.Has(OnceKey + name))
            return false;

        stored.Set(OnceKey + name, 1);
        stored.Save();
        return true;
    }
}
