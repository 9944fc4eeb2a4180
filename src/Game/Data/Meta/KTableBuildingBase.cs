using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>The levels of the main building and what each of them allows.</summary>
public sealed class KTableBuildingBase : KTable<int, KTableBuildingBase.Entry>
{
    private readonly Dictionary<int, int> areaUnlockMap = [];

    public int GetMaxUnlockArea(int mainLevel) => areaUnlockMap.GetValueOrDefault(mainLevel);

    /// <summary>The first main level at which a building may reach a level; <see cref="int.MaxValue"/> for never.</summary>
    public int GetUnlockMainLevel(BuildingType kind, int targetLevel)
    {
        if (kind == BuildingType.BUILDING_BASE)
            return 1;

        var wanted = Math.Max(targetLevel, 1);
        return Entries.FirstOrDefault(row => row.GetGradeByBuildingType(kind) >= wanted)?.Id ?? int.MaxValue;
    }

    /// <summary>How high a building may rise; 0 for an unknown main level.</summary>
    public int GetMaxBuildingLevel(BuildingType kind, int mainLevel) => kind == BuildingType.BUILDING_BASE
        ? Entries.LastOrDefault()?.Id ?? 0
        : GetEntryByID(mainLevel)?.GetGradeByBuildingType(kind) ?? 0;

    /// <summary>How many buildings of a kind may stand; 0 for an unknown main level.</summary>
    public int GetMaxBuildingNum(BuildingType kind, int mainLevel) => kind == BuildingType.BUILDING_BASE
        ? 1
        : GetEntryByID(mainLevel)?.GetNumByBuildingType(kind) ?? 0;

    public override void AfterTablesLoaded()
    {
        // a level counts its own area and that of the level before it, so areas must never fall in the file
        var previous = 0;
        foreach (var row in Entries)
        {
            areaUnlockMap[row.Id] = Math.Max(previous, row.UnlockArea);
            previous = row.UnlockArea;
        }
    }

    public sealed class Entry : KTableEntry, IBuildingConfig
    {
        /// <summary>The level of the main building.</summary>
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public string Model { get; init; } = "";
        public string ModelUpgrading { get; init; } = "";
        [Column("upgrade_cost_item_id{0}"), RowOf<KTableItem>(IsDemand = true)] public int[] UpgradeCostItemId { get; } = new int[2];
        [Column("upgrade_cost_item_num{0}")] public int[] UpgradeCostItemNum { get; } = new int[2];
        public int UpgradeTime { get; init; }
        public string BuildingName { get; init; } = "";
        public string BuildingDesc { get; init; } = "";
        public string FunctionName { get; init; } = "";

        /// <summary>The part of the map that this level opens.</summary>
        public int UnlockArea { get; init; }
        public int UnlockWall { get; init; }
        public int PedestrainNum { get; init; }

        /// <summary>How high each kind may rise.</summary>
        public int BuildingPartGrade { get; init; }
        public int BuildingIronGrade { get; init; }
        public int BuildingWorkshopGrade { get; init; }
        public int BuildingWarehousePartGrade { get; init; }
        public int BuildingWarehouseIronGrade { get; init; }
        public int BuildingForgeGrade { get; init; }
        public int BuildingGuildGrade { get; init; }
        public int BuildingCoinGrade { get; init; }

        /// <summary>How many of each kind may stand.</summary>
        public int BuildingPartNum { get; init; }
        public int BuildingIronNum { get; init; }
        public int BuildingWorkshopNum { get; init; }
        public int BuildingWarehousePartNum { get; init; }
        public int BuildingWarehouseIronNum { get; init; }
        public int BuildingForgeNum { get; init; }
        public int BuildingGuildNum { get; init; }
        public int BuildingCoinNum { get; init; }

        /// <summary>How high the player may raise his equipment.</summary>
        public int EquipmentLevelLimit { get; init; }

        public int AttachmentGroup => -1;

        public BuildingType BuildingType => BuildingType.BUILDING_BASE;

        public string PreviewIcon => "";

        public List<GameItem> UpgradeCosts =>
            GameItem.GenItems(UpgradeCostItemId, UpgradeCostItemNum, GameItem.NewStackable);

        public int GetGradeByBuildingType(BuildingType kind) => kind switch
        {
            BuildingType.BUILDING_IRON => BuildingIronGrade,
            BuildingType.BUILDING_FORGE => BuildingForgeGrade,
            BuildingType.BUILDING_PART => BuildingPartGrade,
            BuildingType.BUILDING_WAREHOUSE_IRON => BuildingWarehouseIronGrade,
            BuildingType.BUILDING_WAREHOUSE_PART => BuildingWarehousePartGrade,
            BuildingType.BUILDING_WORKSHOP => BuildingWorkshopGrade,
            BuildingType.BUILDING_GUILD => BuildingGuildGrade,
            BuildingType.BUILDING_COIN or BuildingType.BUILDING_BAR or BuildingType.PLACE_GATE => BuildingCoinGrade,
            _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, "It has no column."),
        };

        public int GetNumByBuildingType(BuildingType kind) => kind switch
        {
            BuildingType.BUILDING_IRON => BuildingIronNum,
            BuildingType.BUILDING_FORGE => BuildingForgeNum,
            BuildingType.BUILDING_PART => BuildingPartNum,
            BuildingType.BUILDING_WAREHOUSE_IRON => BuildingWarehouseIronNum,
            BuildingType.BUILDING_WAREHOUSE_PART => BuildingWarehousePartNum,
            BuildingType.BUILDING_WORKSHOP => BuildingWorkshopNum,
            BuildingType.BUILDING_GUILD => BuildingGuildNum,
            BuildingType.BUILDING_COIN or BuildingType.BUILDING_BAR or BuildingType.PLACE_GATE => BuildingCoinNum,
            _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, "It has no column."),
        };
    }
}
