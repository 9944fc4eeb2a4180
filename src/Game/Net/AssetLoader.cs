using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Net;

/// <param name="Hash">SHA-256 of the pack: the version that is wanted.</param>
/// <param name="Size">Of the pack, in bytes.</param>
/// <param name="Priority">The lowest comes first.</param>
/// <param name="OnFinish">Hears of the open pack, or null when it could not be had.</param>
public sealed record AssetRequest(string Name, string Url, string Hash, long Size, int Priority, Action<Asset?> OnFinish);

/// <summary>Fetches and opens any content packs, one after the other. Those of chapters are the matter of <see cref="OtaManager"/>.</summary>
public sealed class AssetLoader : Singleton<AssetLoader>
{
    private readonly PriorityQueue<AssetRequest> pending =
        new(Comparer<AssetRequest>.Create((a, b) => a.Priority.CompareTo(b.Priority)));

    private readonly Dictionary<string, Asset> loadedAssets = [];
    private bool isDownloading;

    /// <summary>An open pack, held once more; null when it is not open.</summary>
    public Asset? LoadFromLoadedAssets(string name)
    {
        if (loadedAssets.GetValueOrDefault(name) is not { } asset)
            return null;

        asset.refCount++;
        return asset;
    }

    public void Download(AssetRequest request) => pending.Push(request);

    /// <summary>Gives a pack back. Its files stay on the disk for the next time.</summary>
    public void Unload(Asset asset)
    {
        if (--asset.refCount > 0)
            return;

        loadedAssets.Remove(asset.Name);
        Host.Assets.Remove(asset.Folder);
    }

    protected override void OnUpdate()
    {
        if (!isDownloading && pending.Pop() is { } request)
            Start(request);
    }

    private async void Start(AssetRequest request)
    {
        isDownloading = true;
        var pack = new ContentPack(request.Name, request.Hash, request.Size, OtaManager.FolderOf(request.Name, request.Hash));
        var client = Host.Service<Connection>().Client;
        var isThere = pack.IsThere
            || (Connection.IsSafe(request.Url) && await Host.Await(Task.Run(() => pack.Fetch(client, request.Url))) == null);
        isDownloading = false;
        request.OnFinish(isThere ? Open(pack) : null);
    }

    /// <summary>Two may have asked for the same pack.</summary>
    private Asset Open(ContentPack pack)
    {
        if (LoadFromLoadedAssets(pack.Label) is { } open)
            return open;

        Host.Assets.Add(pack.Folder);
        return loadedAssets[pack.Label] = new Asset(pack.Label, pack.Folder) { refCount = 1 };
    }
}
