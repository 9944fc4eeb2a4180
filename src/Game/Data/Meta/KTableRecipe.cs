using Varrowmede.Data.Battle;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>What the forge makes.</summary>
public sealed class KTableRecipe : KTable<int, KTableRecipe.Entry>
{
    private readonly Dictionary<int, int> fragmentsCosts = [];

    /// <summary>The recipes of each slot, in the order of the file.</summary>
    public ILookup<EquipmentPos, Entry> GroupByPos { get; private set; } =
        Enumerable.Empty<Entry>().ToLookup(recipe => recipe.Pos);

    /// <summary>How many of a fragment its recipe needs; 0 for what no recipe needs.</summary>
    public int GetFragmentCostByFragmentId(int itemId) => fragmentsCosts.GetValueOrDefault(itemId);

    public override void AfterTablesLoaded()
    {
        GroupByPos = Entries.ToLookup(recipe => recipe.Pos);
        fragmentsCosts.Clear();
        foreach (var (item, count) in Entries.SelectMany(recipe => recipe.CostItemId.Zip(recipe.CostItemNum)))
        {
            if (KTableManager.GetItemByID(item) is { Type: ItemType.FRAGMENT })
                fragmentsCosts[item] = count;
        }
    }

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [Asset] public string Icon { get; init; } = "";
        [TextId] public string Title { get; init; } = "";
        [TextId] public string Desc { get; init; } = "";
        [RowOf<KTableEquipmentQualityUp>] public int Quality { get; init; }
        public EquipmentPos Pos { get; init; }

        /// <summary>Rolled once for each unit.</summary>
        [RowOf<KTableDropMenu>] public int Result { get; init; }
        [Column("cost_item_id{0}"), RowOf<KTableItem>(IsDemand = true)] public int[] CostItemId { get; } = new int[3];
        [Column("cost_item_num{0}")] public int[] CostItemNum { get; } = new int[3];

        /// <summary>Seconds for one unit, before the forge's own level.</summary>
        public int CostTime { get; init; }

        /// <summary>What one unit costs.</summary>
        public IEnumerable<GameItem> Costs =>
            GameItem.GenItems(CostItemId, CostItemNum, GameItem.NewStackable).Where(cost => cost.Count > 0);

        public int AjustCostTimeByBuilding(int forgeLevel)
        {
            var saved = 0;
            KTableManager.GetBuildingForgeByID(forgeLevel)?.GetReduceTime(total: true, out saved);
            return Math.Max(KTableUtil.GameConfig.ForgeBasicTime, CostTime - saved);
        }
    }
}
