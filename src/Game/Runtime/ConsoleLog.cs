using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>Shows the log to whoever started the program from a terminal.</summary>
public static class ConsoleLog
{
    public static void Write(LogEntry entry) =>
        (entry.Level == LogLevel.Error ? Console.Error : Console.Out).WriteLine($"{entry.Tag}: {entry.Message}");
}
