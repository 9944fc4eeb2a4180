/*
 * Builds the record of a production that starts at a given time. Create picks the factory method
 * by the building's type; iron, part and coin buildings make items and ignore the id, while forge
 * and workshop need it to name the recipe or tech.
 */
namespace Varrowmede.Protocol;

public sealed partial class CreatingInfo
{
    /// <summary>What a building of this kind starts to make; null when it makes nothing.</summary>
    public static CreatingInfo? Create(BuildingData building, long now, int id) => building.BuildingType switch
    {
        BuildingType.BUILDING_IRON => NewItemCreatingInfo(now),
        BuildingType.BUILDING_PART => NewItemCreatingInfo(now),
        BuildingType.BUILDING_COIN => NewItemCreatingInfo(now),
        BuildingType.BUILDING_FORGE => NewForgeCreatingCreatingInfo(id, now),
        BuildingType.BUILDING_WORKSHOP => NewTechCreatingInfo(id, now),
        _ => null,
    };

    /// <summary>
    /// Sets neither Id nor TargetCount, unlike the other two, which aim at exactly one piece.
    /// </summary>
    public static CreatingInfo NewItemCreatingInfo(long time) => new() { Type = CreatingType.Item, Time = time };

    public static CreatingInfo NewForgeCreatingCreatingInfo(int id, long time) =>
        new() { Type = CreatingType.Recipe, Id = id, TargetCount = 1, Time = time };

    public static CreatingInfo NewTechCreatingInfo(int id, long time) =>
        new() { Type = CreatingType.Tech, Id = id, TargetCount = 1, Time = time };
}
