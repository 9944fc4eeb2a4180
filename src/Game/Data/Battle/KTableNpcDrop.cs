/*
 * Draws one character from a weighted pool. RollDrop finds the pool and hands it to DropImpl with
 * the caller's random source or the shared one, and the pool turns indexes into rows of the
 * character table.
 */
using Varrowmede.Data.Loot;
using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

/// <summary>Pools of characters, each of which gives one.</summary>
public sealed class KTableNpcDrop : KTable<int, KTableNpcDrop.Entry>
{
    /// <summary>One character of a pool, or null.</summary>
    public KTableNpc.Entry? RollDrop(
        int dropid, SeededRandom? alone = null, DropAdjuster<int, KTableNpc.Entry?>? adj = null) =>
        GetEntryByID(dropid) is { } pool ? DropImpl.Drop(pool, alone ?? GameUtils.Rng, null, adj) : null;

    public sealed class Entry : KTableEntry, IDrop<int, KTableNpc.Entry?, KTableNpc.Entry>
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [RowOf<KTableNpc>] public int[] Npc { get; private set; } = new int[10];
        public int[] Weight { get; private set; } = new int[10];

        public RandomType RandomType => RandomType.WEIGHT;

        public int RandomParam => 1;

        /// <summary>
        /// Needs an index within the array, whereas ProvideResult accepts one outside it.
        /// </summary>
        public KTableNpc.Entry? ProvideDataForAdjuster(int idx) => KTableManager.GetNpcByID(Npc[idx]);

        /// <summary>
        /// True means only that the index lies in the pool: an id without a row gives true with a
        /// null result.
        /// </summary>
        public bool ProvideResult(int idx, out KTableNpc.Entry? result)
        {
            result = KTableManager.GetNpcByID(Npc.ByIndex(idx));
            return idx >= 0 && idx < Npc.Length;
        }
    }
}
