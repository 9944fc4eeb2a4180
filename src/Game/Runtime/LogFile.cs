using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>Keeps the log of this run and that of the one before in the data folder.</summary>
public sealed class LogFile : IDisposable
{
    private const string Name = "log.txt";
    private const string NameBefore = "log-before.txt";

    private readonly TextWriter file;

    public LogFile(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var path = Path.Combine(folder, Name);
            if (File.Exists(path))
                File.Move(path, Path.Combine(folder, NameBefore), overwrite: true);
            file = TextWriter.Synchronized(new StreamWriter(path) { AutoFlush = true });
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // a game without a log is better than none
            file = TextWriter.Null;
        }
    }

    public void Write(LogEntry entry) =>
        file.WriteLine($"{DateTime.UtcNow:HH:mm:ss.fff} {entry.Level} {entry.Tag}: {entry.Message}");

    public void Dispose() => file.Dispose();
}
