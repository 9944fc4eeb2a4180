using Varrowmede.Protocol;

namespace Varrowmede.Player.Town;

/// <summary>A building in short; all 0 where there is none.</summary>
public readonly record struct TinyBuildingInfo(int Level, int Id, BuildingType Type, BuildingStatus Status)
{
    public static TinyBuildingInfo Of(BuildingData? building) => building == null
        ? default
        : new TinyBuildingInfo(building.Level, building.Id, building.BuildingType, building.Status);
}
