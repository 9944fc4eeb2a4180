using System.Collections;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>Reads what a battle shows before its screen opens, so that its first seconds don't stutter.</summary>
public static class BattleResHolder
{
    /// <summary>Reads everything, and then calls back, whatever was missing.</summary>
    public static IEnumerator Preload(BattleGameData data, Action callback)
    {
        string[] addresses = ["b_bt", "b_sk", "layouts/Game_DialogRL", data.MapResources];
        foreach (var address in addresses)
            yield return SyncAssetLoader.Preload(address);
        callback();
    }
}
