namespace Varrowmede.Engine.Storage;

/// <summary>
/// A text that grows while the program runs. That of the run before stays beside it. What the disk does not take is lost:
/// a game without its notes is better than none.
/// </summary>
public sealed class RunFile : IDisposable
{
    private readonly Lock gate = new();
    private StreamWriter? writer;

    /// <param name="folder">Null: nothing is kept.</param>
    public RunFile(string? folder, string name)
    {
        if (folder != null)
            Try(() => writer = Open(folder, name));
    }

    /// <summary>Adds a line. May be called from any thread.</summary>
    public void WriteLine(string line) => Try(() => writer?.WriteLine(line));

    public void Dispose() => Try(() => writer?.Dispose());

    private static StreamWriter Open(string folder, string name)
    {
        Directory.CreateDirectory(folder);
        var path = Path.Combine(folder, name);
        var before = $"{Path.GetFileNameWithoutExtension(name)}-before{Path.GetExtension(name)}";
        if (File.Exists(path))
            File.Move(path, Path.Combine(folder, before), overwrite: true);
        return new StreamWriter(path) { AutoFlush = true };
    }

    private void Try(Action action)
    {
        lock (gate)
        {
            try
            {
                action();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // nobody is left to tell
            }
        }
    }
}
