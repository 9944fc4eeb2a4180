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
        var screen = data is BattleGameDataRL ? "layouts/Game_DialogRL" : "layouts/Game_Dialog";
        addresses.AddRange(["b_bt", "b_sk", screen, data.MapResources, CreatureFactory.FigureOf(data)]);

        // the gate begins to shut in this tick, which is work enough
        yield return null;

        // the player may be home again before the end, which empties the list
        for (var i = 0; i < addresses.Count; i++)
            yield return SyncAssetLoader.Preload(addresses[i]);
        callback();
    }

    public void Free()
    {
        addresses.ForEach(SyncAssetLoader.Free);
        addresses.Clear();
    }
}
