/*
 * Formats each log entry as UTC time, level, tag and message, and passes it to a RunFile that is
 * disposed with it.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;

namespace Varrowmede.Runtime;

/// <summary>Keeps the log in the data folder.</summary>
public sealed class LogFile(string folder) : IDisposable
{
    private readonly RunFile file = new(folder, "log.txt");

    public void Write(LogEntry entry) =>
        file.WriteLine($"{DateTime.UtcNow:HH:mm:ss.fff} {entry.Level} {entry.Tag}: {entry.Message}");

    public void Dispose() => file.Dispose();
}
