/*
 * Finds the guild hall and the bar by building type, although the table is keyed by number. The
 * type is no column: each row derives it from its name, and the lookup compares the result.
 */
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>The two buildings without levels: the guild hall and the bar.</summary>
public sealed class KTableSpecialBuilding : KTable<int, KTableSpecialBuilding.Entry>
{
    /// <summary>
    /// A row named neither "guild" nor "bar" has the type NULL. Asking for NULL is therefore
    /// answered before the search, which could otherwise return such a row.
    /// </summary>
    public Entry? GetEntryByType(BuildingType kind) => kind == BuildingType.NULL
        ? null
        : Entries.FirstOrDefault(row => row.BuildingType == kind);

    public sealed class Entry : KTableEntry, IBuildingSpecial
    {
        public int Id { get; init; }

        /// <summary>"guild" or "bar".</summary>
        public string Name { get; init; } = "";

        /// <summary>The level of the main building from which it can be built.</summary>
        public int Grade { get; init; }
        public string Model { get; init; } = "";
        public string LockedModel { get; init; } = "";
        public string ModelUpgrading { get; init; } = "";
        public string BuildingName { get; init; } = "";
        public string FunctionName { get; init; } = "";
        public string UnlockPrompt { get; init; } = "";
        public string BuildingDesc { get; init; } = "";
        public string FunctionDesc { get; init; } = "";
        public string Tips { get; init; } = "";
        [Column("upgrade_cost_item_id{0}"), RowOf<KTableItem>(IsDemand = true)] public int[] UpgradeCostItemId { get; } = new int[1];
        /// <summary>
        /// First = 0 makes the only column upgrade_cost_item_num0; the length of the array, 1, sets
        /// how many columns are read.
        /// </summary>
        [Column("upgrade_cost_item_num{0}", First = 0)] public int[] UpgradeCostItemNum { get; } = new int[1];
        public int UpgradeTime { get; init; }

        /// <summary>
        /// Has no setter, so the schema seeks no column for it. The match is exact: "Guild" gives
        /// NULL.
        /// </summary>
        public BuildingType BuildingType => Name switch
        {
            "guild" => BuildingType.BUILDING_GUILD,
            "bar" => BuildingType.BUILDING_BAR,
            _ => BuildingType.NULL,
        };

        public string LockModel => LockedModel;

        public string PreviewIcon => "";

        public int AttachmentGroup => -1;

        public List<GameItem> UpgradeCosts =>
            GameItem.GenItems(UpgradeCostItemId, UpgradeCostItemNum, GameItem.NewStackable);
    }
}
