using System.Collections;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>
/// Reads content ahead of its use. That is never needed: <c>Host.Assets</c> loads what is missing at once, but then a
/// picture of the game has to wait for it.
/// </summary>
public static class SyncAssetLoader
{
    private const int AssetsPerTick = 20;

    /// <summary>Reads an address or everything under a label, and then calls back, whatever was missing.</summary>
    public static IEnumerator Preload(string address, Action? onCompleted = null)
    {
        var assets = Host.Current.Assets;
        var addresses = AddressesOf(address);
        if (addresses.Count == 0)
            Host.Current.Log.Error("assets", $"[SyncAssetLoader] Preload failed {address}");

        for (var i = 0; i < addresses.Count; i++)
        {
            assets.Preload(addresses[i]);
            if (i % AssetsPerTick == AssetsPerTick - 1)
                yield return null;
        }

        onCompleted?.Invoke();
    }

    /// <summary>Lets go of what an address or everything under a label was read into.</summary>
    public static void Free(string address)
    {
        foreach (var one in AddressesOf(address))
            Host.Current.Assets.Free(one);
    }

    private static IReadOnlyList<string> AddressesOf(string address)
    {
        var assets = Host.Current.Assets;
        return assets.Exists(address) ? [address] : assets.Labelled(address);
    }
}
