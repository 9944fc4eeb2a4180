using System.Text;

namespace Varrowmede.Engine.Storage;

/// <summary>
/// The program's own files, below one folder. A file is written whole or not at all, and no trouble with the disk ends
/// the program. Without a folder everything stays in memory, as tests want it.
/// </summary>
public sealed class FileStore(string? folder, Log log)
{
    private readonly Dictionary<string, byte[]> memory = new(StringComparer.Ordinal);

    /// <summary>Null when files are only kept in memory.</summary>
    public string? Folder { get; } = folder == null ? null : Path.GetFullPath(folder);

    public bool Exists(string name) => PathOf(name) is { } path ? File.Exists(path) : memory.ContainsKey(name);

    /// <summary>The file's content, or null when there is none or it cannot be read.</summary>
    public byte[]? Read(string name)
    {
        if (PathOf(name) is not { } path)
            return memory.GetValueOrDefault(name);

        byte[]? content = null;
        Try(name, () => content = File.Exists(path) ? File.ReadAllBytes(path) : null);
        return content;
    }

    public string? ReadText(string name) => Read(name) is { } content ? Encoding.UTF8.GetString(content) : null;

    /// <summary>Reads a file through a parser. One that it cannot read is damaged: it is set aside and counts as missing.</summary>
    public T? Read<T>(string name, Func<byte[], T> parse)
        where T : class
    {
        if (Read(name) is not { } content)
            return null;

        try
        {
            return parse(content);
        }
        catch (Exception error)
        {
            log.Error("files", $"{name} is damaged and was set aside: {error.Message}");
            SetAside(name);
            return null;
        }
    }

    public bool Write(string name, string text) => Write(name, Encoding.UTF8.GetBytes(text));

    /// <summary>Replaces the file. After a failure, which is logged, the old content still stands.</summary>
    public bool Write(string name, byte[] content)
    {
        if (PathOf(name) is not { } path)
        {
            memory[name] = content;
            return true;
        }

        return Try(name, () =>
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            var beside = path + ".new";
            using (var stream = File.Create(beside))
            {
                // some files open the player's account
                if (!OperatingSystem.IsWindows())
                    File.SetUnixFileMode(beside, UnixFileMode.UserRead | UnixFileMode.UserWrite);
                stream.Write(content);
                stream.Flush(flushToDisk: true);
            }

            File.Move(beside, path, overwrite: true);
        });
    }

    public void Delete(string name)
    {
        if (PathOf(name) is { } path)
            Try(name, () => File.Delete(path));
        else
            memory.Remove(name);
    }

    private void SetAside(string name)
    {
        if (PathOf(name) is { } path)
            Try(name, () => File.Move(path, path + ".damaged", overwrite: true));
        else if (memory.Remove(name, out var content))
            memory[name + ".damaged"] = content;
    }

    private string? PathOf(string name)
    {
        if (Path.IsPathRooted(name) || name.Split('/', '\\').Contains(".."))
            throw new ArgumentException($"{name} leaves the data folder.", nameof(name));

        return Folder == null ? null : Path.Combine(Folder, name);
    }

    private bool Try(string name, Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Error("files", $"{name}: {error.Message}");
            return false;
        }
    }
}
