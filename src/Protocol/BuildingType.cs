namespace Varrowmede.Protocol;

/// <summary>What stands on a place of the home base. Records keep the numbers, tables the names.</summary>
public enum BuildingType
{
    NULL = 0,
    BUILDING_BASE = 1,
    BUILDING_IRON = 2,
    BUILDING_FORGE = 3,
    BUILDING_PART = 4,
    BUILDING_WAREHOUSE_IRON = 5,
    BUILDING_WAREHOUSE_PART = 6,
    BUILDING_WORKSHOP = 7,
    BUILDING_GUILD = 8,
    BUILDING_BAR = 9,
    PLACE_GATE = 10,
    BUILDING_COIN = 11,
    COUNT = 12,
}
