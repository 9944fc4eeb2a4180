using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>
/// A building at one level. Costs and time are those of reaching the level; the models are those of standing there.
/// </summary>
public interface IBuildingConfig
{
    string Name { get; }

    string Model { get; }

    string PreviewIcon { get; }

    /// <summary>The model while the building is raised to the next level.</summary>
    string ModelUpgrading { get; }

    string BuildingName { get; }

    string BuildingDesc { get; }

    /// <summary>The label over the building; "0" for none.</summary>
    string FunctionName { get; }

    /// <summary>The items that the level costs, column by column; 0 for none.</summary>
    int[] UpgradeCostItemId { get; }

    int[] UpgradeCostItemNum { get; }

    /// <summary>Seconds.</summary>
    int UpgradeTime { get; }

    BuildingType BuildingType { get; }

    List<GameItem> UpgradeCosts { get; }

    int AttachmentGroup { get; }
}

/// <summary>The cost columns one by one, -1 for one that the table lacks.</summary>
public static class BuildingConfigExtensions
{
    public static int GetUpgradeCostItemIdByIndex(this IBuildingConfig row, int index) =>
        row.UpgradeCostItemId.ByIndex(index);

    public static int GetUpgradeCostItemNumByIndex(this IBuildingConfig row, int index) =>
        row.UpgradeCostItemNum.ByIndex(index);
}

public interface IBuildingStorage : IBuildingConfig
{
    int StoredItemType { get; }

    int Storage { get; }
}

public interface IBuildingItemProducer : IBuildingConfig
{
    int CollectBubble { get; }

    int ProduceMax { get; }

    float ProduceSpeed { get; }

    int ProductItemType { get; }
}

public interface IBuildingSpecial : IBuildingConfig
{
    string LockModel { get; }

    string FunctionDesc { get; }

    string Tips { get; }
}
