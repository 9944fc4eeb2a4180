namespace Varrowmede.Engine.Storage;

/// <summary>A text that grows while the program runs. That of the run before stays beside it.</summary>
public static class RunFile
{
    /// <param name="folder">Null: nothing is kept.</param>
    public static TextWriter Open(string? folder, string name)
    {
        if (folder == null)
            return TextWriter.Null;

        try
        {
            Directory.CreateDirectory(folder);
            var path = Path.Combine(folder, name);
            var before = $"{Path.GetFileNameWithoutExtension(name)}-before{Path.GetExtension(name)}";
            if (File.Exists(path))
                File.Move(path, Path.Combine(folder, before), overwrite: true);
            return TextWriter.Synchronized(new StreamWriter(path) { AutoFlush = true });
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // a game without its notes is better than none
            return TextWriter.Null;
        }
    }
}
