using System.Collections;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>
/// Reads what a battle shows before its screen opens, so that its first seconds don't stutter, and lets go of it when the
/// player is at home again.
/// </summary>
public sealed class BattleResHolder
{
    private readonly List<string> addresses = [];

    /// <summary>Reads everything, and then calls back, whatever was missing.</summary>
    public IEnumerator Preload(BattleGameData data, Action callback)
    {
        addresses.Clear();
        addresses.AddRange(["b_bt", "b_sk", "layouts/Game_DialogRL", data.MapResources, CreatureFactory.FigureOf(data)]);
        foreach (var address in addresses)
            yield return SyncAssetLoader.Preload(address);
        callback();
    }

    public void Free()
    {
        addresses.ForEach(SyncAssetLoader.Free);
        addresses.Clear();
    }
}
