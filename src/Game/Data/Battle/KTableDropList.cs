using Varrowmede.Data.Loot;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

/// <summary>Lists of items that all loot is rolled from.</summary>
public sealed class KTableDropList : KTable<int, KTableDropList.Entry>
{
    /// <summary>Rolls a list and adds its items; an unknown id adds none.</summary>
    public void RollDrop(int id, List<GameItem> dropItem, SeededRandom? rnd = null, DropAdjuster<float, int>? adj = null)
    {
        if (GetEntryByID(id) is { } list)
            DropImpl.Drop(list, rnd ?? GameUtils.Rng, dropItem, adj);
    }

    public override void AfterTablesLoaded()
    {
        foreach (var list in Entries)
            list.Init();
    }

    public sealed class Entry : KTableEntry, IDrop<float, int, GameItem>
    {
        private float[] weightBackup = [];

        public int Id { get; init; }
        public string Name { get; init; } = "";
        public RandomType RandomType { get; init; }

        /// <summary>How many different items a weighted list gives.</summary>
        public int RandomParam { get; init; }
        [RowOf<KTableItem>] public int[] ItemId { get; private set; } = new int[21];
        public int[] Num { get; private set; } = new int[21];

        /// <summary>A weight, or a chance from 0 to 1 where each item falls by itself.</summary>
        public float[] Weight { get; private set; } = new float[21];

        /// <summary>Changes a weight for every roll until <see cref="ResetWeight"/>.</summary>
        public void ChangeWeight(int idx, float newValue)
        {
            if (idx >= 0 && idx < Weight.Length)
                Weight[idx] = newValue;
        }

        public void ResetWeight() => weightBackup.CopyTo(Weight, 0);

        public int ProvideDataForAdjuster(int idx) => ItemId[idx];

        public bool ProvideResult(int idx, out GameItem? result)
        {
            var item = KTableManager.GetItem().ConvertRandomWeapon(ItemId[idx]);
            result = item == null ? null : new GameItem(item.Id, Num[idx]);
            return result != null;
        }

        internal void Init() => weightBackup = [.. Weight];
    }
}
