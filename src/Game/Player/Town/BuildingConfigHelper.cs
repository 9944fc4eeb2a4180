using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Player.Town;

/// <summary>What the tables say of a building, whatever its kind.</summary>
public static class BuildingConfigHelper
{
    /// <summary>A building at a level, or null for a level that it does not have.</summary>
    public static IBuildingConfig? GetConfig(BuildingType kind, int level) => kind switch
    {
        BuildingType.BUILDING_BASE => KTableManager.GetBuildingBaseByID(level),
        BuildingType.BUILDING_IRON => KTableManager.GetBuildingIronByID(level),
        BuildingType.BUILDING_FORGE => KTableManager.GetBuildingForgeByID(level),
        BuildingType.BUILDING_PART => KTableManager.GetBuildingPartByID(level),
        BuildingType.BUILDING_WAREHOUSE_IRON => KTableManager.GetBuildingWarehouseIronByID(level),
        BuildingType.BUILDING_WAREHOUSE_PART => KTableManager.GetBuildingWarehousePartByID(level),
        BuildingType.BUILDING_WORKSHOP => KTableManager.GetBuildingWorkshopByID(level),
        BuildingType.BUILDING_COIN => KTableManager.GetBuildingCoinByID(level),
        _ => KTableManager.GetSpecialBuilding().GetEntryByType(kind),
    };

    public static int GetMaxLevelByBuildingType(BuildingType kind)
    {
        if (kind is BuildingType.BUILDING_GUILD or BuildingType.BUILDING_BAR)
            return 1;

        var level = 0;
        while (GetConfig(kind, level + 1) != null)
            level++;
        return level;
    }

    public static KTableBuildingBase.Entry MainBuildingConfigMaxLevel() => KTableManager.GetBuildingBase().Entries[^1];

    /// <summary>Whether it can be moved, or make way for one that moves.</summary>
    public static bool IsSwapableBuilding(BuildingType kind) =>
        kind is >= BuildingType.NULL and < BuildingType.COUNT
            and not (BuildingType.BUILDING_BASE or BuildingType.BUILDING_GUILD or BuildingType.BUILDING_BAR
                or BuildingType.PLACE_GATE);

    /// <summary>The text id of the building that stores an item, or null.</summary>
    public static string? GetStorageName(int itemId) => itemId switch
    {
        Currency.IRON => "TID_CODE_BUILDING_NAME_IRON_WAREHOUSE",
        Currency.PART => "TID_CODE_BUILDING_NAME_PART_WAREHOUSE",
        _ => null,
    };

    /// <summary>Whether it makes something.</summary>
    public static bool IsSupportCreatingInfo(BuildingType kind) =>
        kind is BuildingType.BUILDING_IRON or BuildingType.BUILDING_FORGE or BuildingType.BUILDING_PART
            or BuildingType.BUILDING_WORKSHOP or BuildingType.BUILDING_COIN;

    /// <summary>Whether an order may be so large.</summary>
    public static bool CanProducerChangeTargetCount(BuildingType kind, int target) =>
        kind != BuildingType.BUILDING_FORGE || target <= KTableUtil.GameConfig.MaxForgeStorage;

    /// <summary>What it costs to make something.</summary>
    /// <param name="productId">A recipe of the forge, a technology of the workshop.</param>
    /// <param name="changeOrLevel">Units of the forge, also when they are given back; the level to study.</param>
    public static List<GameItem> GetProduceCosts(BuildingData building, int productId, int changeOrLevel)
    {
        switch (building.BuildingType)
        {
            case BuildingType.BUILDING_WORKSHOP:
                var level = KTableManager.GetTechnologyLevelByID(changeOrLevel);
                return [new GameItem(Currency.PART, level?.GetCostPartByTechType((TechType)productId) ?? 0)];
            case BuildingType.BUILDING_FORGE when KTableManager.GetRecipeByID(productId) is { } recipe:
                var units = Math.Abs(changeOrLevel);
                return GameItem.GenItems(
                    recipe.CostItemId, recipe.CostItemNum, (id, count) => new GameItem(id, count * units));
            default:
                return [];
        }
    }
}
