namespace Varrowmede.Engine;

/// <summary>
/// Content by address. An address is a file's path below the asset folder without its ending: <c>ui/panel</c> is
/// <c>assets/ui/panel.svg</c>.
/// </summary>
public sealed class AssetStore
{
    private readonly Dictionary<string, string> files = new(StringComparer.Ordinal);

    public AssetStore(string folder)
    {
        Folder = Path.GetFullPath(folder);
        if (!Directory.Exists(Folder))
            return;

        foreach (var file in Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories))
            files[AddressOf(file)] = file;
    }

    public string Folder { get; }

    public IEnumerable<string> Addresses => files.Keys;

    public bool Exists(string address) => files.ContainsKey(address);

    /// <summary>The file behind an address, or null.</summary>
    public string? FileOf(string address) => files.GetValueOrDefault(address);

    /// <summary>The text behind an address, or null when there is none.</summary>
    public string? Text(string address) => FileOf(address) is { } file ? File.ReadAllText(file) : null;

    /// <summary>The folder <c>assets</c> beside the program or, in a checkout, above it.</summary>
    public static string FindFolder()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            var candidate = Path.Combine(folder.FullName, "assets");
            if (Directory.Exists(candidate))
                return candidate;
        }

        return "assets";
    }

    private string AddressOf(string file) =>
        Path.ChangeExtension(Path.GetRelativePath(Folder, file), null).Replace('\\', '/');
}
