using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>
/// What the rows of all building tables have in common but for the main building's. The id is the level.
/// </summary>
public abstract class BuildingRow : KTableEntry, IBuildingConfig
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public string Model { get; init; } = "";
    public string ModelUpgrading { get; init; } = "";
    [Column("upgrade_cost_item_id{0}"), RowOf<KTableItem>(IsDemand = true)] public int[] UpgradeCostItemId { get; } = new int[1];
    [Column("upgrade_cost_item_num{0}")] public int[] UpgradeCostItemNum { get; } = new int[1];
    public int UpgradeTime { get; init; }
    [TextId] public string BuildingName { get; init; } = "";
    [TextId] public string BuildingDesc { get; init; } = "";
    public string FunctionName { get; init; } = "";
    public string PreviewIcon { get; init; } = "";
    public int AttachmentGroup { get; init; }

    public abstract BuildingType BuildingType { get; }

    public virtual List<GameItem> UpgradeCosts =>
        GameItem.GenItems(UpgradeCostItemId, UpgradeCostItemNum, GameItem.NewStackable);
}

/// <summary>A building that fills up with a currency until somebody collects it.</summary>
public abstract class BuildingProducerRow : BuildingRow, IBuildingItemProducer
{
    /// <summary>Units an hour.</summary>
    public float ProduceSpeed { get; init; }

    /// <summary>The most that it holds.</summary>
    public int ProduceMax { get; init; }

    /// <summary>From how many units on it asks to be collected.</summary>
    public int CollectBubble { get; init; }

    public abstract int ProductItemType { get; }
}

/// <summary>A building that lets the player hold more of a currency.</summary>
public abstract class BuildingStorageRow : BuildingRow, IBuildingStorage
{
    public int Storage { get; init; }

    public abstract int StoredItemType { get; }
}
