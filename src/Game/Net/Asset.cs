using Varrowmede.Engine;

namespace Varrowmede.Net;

/// <summary>
/// A content pack that is open: its files are found by their addresses until the last who holds it gives it back.
/// </summary>
public sealed class Asset(string name, string folder)
{
    public string Name => name;

    public int refCount { get; internal set; }

    internal string Folder => folder;

    public IEnumerable<string> GetAllAssetNames() => Directory
        .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        .Select(file => Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'));

    public T? Load<T>(string address)
        where T : class => Host.Current.Assets.Load<T>(address);
}
