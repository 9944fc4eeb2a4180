using System.IO.Enumeration;

namespace Varrowmede.Engine;

/// <summary>
/// Content by address. An address is a file's path below the asset folder without its ending: <c>ui/panel</c> is
/// <c>assets/ui/panel.svg</c>. <c>ui[panel]</c> means the same.
/// </summary>
public sealed class AssetStore(string folder)
{
    private const string LabelFile = "labels";
    private static readonly TimeSpan TimeBetweenScans = TimeSpan.FromSeconds(1);

    private readonly List<Loader> loaders = [new Loader(typeof(Labels), LabelFile, file => file.Json<Labels>())];
    private readonly Dictionary<(Type Type, string Address), object?> loaded = [];
    private readonly List<string> folders = [Path.GetFullPath(folder)];
    private List<Entry> files = [];
    private Dictionary<string, Entry>? index;
    private Task<List<Entry>?>? scan;
    private long state;
    private long lastScan = TimeProvider.System.GetTimestamp();

    /// <summary>A file was edited, added or removed while the program runs. What was loaded from it is forgotten.</summary>
    public event Action<string>? Changed;

    /// <summary>What was made from a file is not needed for now: nobody else should keep it either.</summary>
    public event Action<string>? Freed;

    /// <summary>A file could not be loaded. Told once for each file and type.</summary>
    public event Action<ContentError>? Failed;

    /// <summary>Where the program's own content lies.</summary>
    public string Folder => folders[0];

    public IReadOnlyCollection<string> Addresses => Index.Keys;

    private Dictionary<string, Entry> Index => index ??= BuildIndex(files = ReadFolder());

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

    /// <summary>Takes in the files of another folder too. Its addresses must be new.</summary>
    public void Add(string another)
    {
        folders.Add(Path.GetFullPath(another));
        Refresh();
    }

    /// <summary>Forgets the files of such a folder.</summary>
    public void Remove(string another)
    {
        folders.Remove(Path.GetFullPath(another));
        Refresh();
    }

    /// <summary>The addresses that begin so: those of a folder when a slash ends it.</summary>
    public IEnumerable<string> AddressesBelow(string beginning) =>
        Addresses.Where(address => address.StartsWith(beginning, StringComparison.Ordinal));

    public bool Exists(string address) => Index.ContainsKey(Plain(address));

    /// <summary>The file behind an address, or null.</summary>
    public string? FileOf(string address) => Index.GetValueOrDefault(Plain(address))?.File;

    /// <summary>
    /// Reads the file behind an address. Throws <see cref="ContentException"/> when there is none, or it cannot be read.
    /// </summary>
    public AssetFile Open(string address)
    {
        address = Plain(address);
        var file = FileOf(address)
            ?? throw new ContentException(new ContentError(address, 0, 0, "there is no such file."));
        try
        {
            return new AssetFile(address, NameOf(file), File.ReadAllBytes(file));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new ContentException(new ContentError(NameOf(file), 0, 0, error.Message));
        }
    }

    /// <summary>The text behind an address, or null when there is none.</summary>
    public string? Text(string address) => Exists(address) ? Open(address).Text : null;

    /// <summary>
    /// Says how a type is made from the files below a folder. The loader tells mistakes by throwing
    /// <see cref="ContentException"/>.
    /// </summary>
    public void AddLoader<T>(string folder, Func<AssetFile, T> load)
        where T : class => loaders.Add(new Loader(typeof(T), folder, load));

    /// <summary>
    /// What stands at an address, made once and shared by all who ask. Null, and a report, when it is missing or broken.
    /// </summary>
    public T? Load<T>(string address)
        where T : class => (T?)Load(typeof(T), Plain(address));

    /// <summary>A private copy, for callers that change it. Throws <see cref="ContentException"/>.</summary>
    public T LoadAnew<T>(string address)
        where T : class => (T)LoadAnew(typeof(T), address);

    /// <summary>Makes everything that an address can be, so that its first use takes no time.</summary>
    public void Preload(string address)
    {
        address = Plain(address);
        foreach (var loader in loaders.Where(loader => loader.Reads(address)))
            Load(loader.Type, address);
    }

    /// <summary>Forgets what an address was made into. Whoever asks next gets it made anew.</summary>
    public void Free(string address)
    {
        address = Plain(address);
        foreach (var loader in loaders.Where(loader => loader.Reads(address)))
            loaded.Remove((loader.Type, address));
        Freed?.Invoke(address);
    }

    /// <summary>Tells a mistake that shows only when the content is used.</summary>
    public void Report(ContentError mistake) => Failed?.Invoke(mistake);

    /// <summary>Makes everything that has a loader and keeps none of it, so that each mistake is told.</summary>
    public void TryAll()
    {
        foreach (var loader in loaders)
        {
            foreach (var address in AddressesBelow(loader.Folder))
            {
                try
                {
                    loader.Load(Open(address));
                }
                catch (ContentException exception)
                {
                    Report(exception.Error);
                }
            }
        }
    }

    /// <summary>
    /// The addresses under a label of <c>assets/labels.json</c>, which lists addresses and, with a slash at the end,
    /// whole folders.
    /// </summary>
    public IReadOnlyList<string> Labelled(string label)
    {
        var labels = Exists(LabelFile) ? Load<Labels>(LabelFile) : null;
        return
        [
            .. from entry in labels?.GetValueOrDefault(label) ?? []
            from address in entry.EndsWith('/') ? AddressesBelow(entry) : [entry]
            orderby address
            select address,
        ];
    }

    /// <summary>Notices edited files within about a second. Call it often: the disk is read on another thread.</summary>
    public void Poll()
    {
        if (scan == null && TimeProvider.System.GetElapsedTime(lastScan) > TimeBetweenScans)
            scan = Task.Run(ReadEdited);
        if (scan is not { IsCompleted: true } done)
            return;

        (scan, lastScan) = (null, TimeProvider.System.GetTimestamp());
        if (done is { IsCompletedSuccessfully: true, Result: { } found })
            Apply(found);
    }

    /// <summary>Notices edited files at once.</summary>
    public void Refresh() => Apply(ReadFolder());

    private object? Load(Type type, string address)
    {
        if (loaded.TryGetValue((type, address), out var known))
            return known;

        object? made = null;
        try
        {
            made = LoadAnew(type, address);
        }
        catch (ContentException exception)
        {
            Report(exception.Error);
        }

        loaded[(type, address)] = made;
        return made;
    }

    private object LoadAnew(Type type, string address)
    {
        var file = Open(address);
        var loader = loaders.Find(loader => loader.Type == type && loader.Reads(file.Address))
            ?? throw file.Mistake($"nothing reads {type.Name} from here.");
        return loader.Load(file);
    }

    private static string Plain(string address) =>
        address.EndsWith(']') ? address[..^1].Replace('[', '/') : address;

    private string NameOf(string file) =>
        Path.Combine(Path.GetFileName(Folder), Path.GetRelativePath(Folder, file)).Replace('\\', '/');

    /// <summary>All files, or null when nothing was edited since the last time. Most often that is so, and makes no garbage then.</summary>
    private List<Entry>? ReadEdited()
    {
        var now = folders.ToArray().Where(Directory.Exists).SelectMany(StatesBelow).Sum();
        if (now == state)
            return null;

        var found = ReadFolder();
        state = now;
        return found;
    }

    private static FileSystemEnumerable<long> StatesBelow(string root) => new(
        root,
        (ref entry) => HashCode.Combine(string.GetHashCode(entry.Directory), string.GetHashCode(entry.FileName), entry.LastWriteTimeUtc),
        new EnumerationOptions { RecurseSubdirectories = true });

    private List<Entry> ReadFolder() => [.. folders.ToArray().Where(Directory.Exists).SelectMany(ReadFolder)];

    private static IEnumerable<Entry> ReadFolder(string root) =>
        from file in new DirectoryInfo(root).EnumerateFiles("*", SearchOption.AllDirectories)
        let path = Path.GetRelativePath(root, file.FullName).Replace('\\', '/')
        orderby path
        select new Entry(Path.ChangeExtension(path, null), file.FullName, file.LastWriteTimeUtc);

    private Dictionary<string, Entry> BuildIndex(List<Entry> entries)
    {
        var built = new Dictionary<string, Entry>(StringComparer.Ordinal);
        foreach (var entry in entries)
        {
            if (!built.TryAdd(entry.Address, entry))
            {
                var other = NameOf(built[entry.Address].File);
                Failed?.Invoke(new ContentError(NameOf(entry.File), 0, 0, $"{other} already has this address."));
            }
        }

        return built;
    }

    private void Apply(List<Entry> found)
    {
        var before = Index;
        if (found.SequenceEqual(files))
            return;

        index = BuildIndex(files = found);
        var changed = before.Values.Except(index.Values).Concat(index.Values.Except(before.Values));
        foreach (var address in changed.Select(entry => entry.Address).Distinct().Order(StringComparer.Ordinal).ToList())
        {
            foreach (var key in loaded.Keys.Where(key => key.Address == address).ToList())
                loaded.Remove(key);
            Changed?.Invoke(address);
        }
    }

    private sealed class Labels : Dictionary<string, string[]>;

    private sealed record Entry(string Address, string File, DateTime Edited);

    private sealed record Loader(Type Type, string Folder, Func<AssetFile, object> Load)
    {
        public bool Reads(string address) => address.StartsWith(Folder, StringComparison.Ordinal);
    }
}
