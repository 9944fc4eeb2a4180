namespace Varrowmede.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

public readonly record struct LogEntry(LogLevel Level, string Tag, string Message);

/// <summary>The program's log. Where entries go is decided by its sinks.</summary>
public sealed class Log : IDisposable
{
    private readonly List<Action<LogEntry>> sinks = [];

    public void AddSink(Action<LogEntry> sink) => sinks.Add(sink);

    /// <summary>Adds a sink that only hears of errors.</summary>
    public void OnError(Action<LogEntry> report) => AddSink(entry =>
    {
        if (entry.Level == LogLevel.Error)
            report(entry);
    });

    public void RemoveSink(Action<LogEntry> sink) => sinks.Remove(sink);

    public void Info(string tag, string message) => Write(new LogEntry(LogLevel.Info, tag, message));

    public void Warn(string tag, string message) => Write(new LogEntry(LogLevel.Warning, tag, message));

    public void Error(string tag, string message) => Write(new LogEntry(LogLevel.Error, tag, message));

    public void Error(string tag, Exception error) => Error(tag, error.ToString());

    public void Dispose() => sinks.Clear();

    private void Write(LogEntry entry)
    {
        // by index: a sink may be added or removed by another one
        for (var i = 0; i < sinks.Count; i++)
            sinks[i](entry);
    }
}
