namespace Varrowmede.Protocol;

public sealed partial class CitadelData
{
    private BuildingData? mainBuilding;

    /// <summary>The building whose level opens everything else. Never taken down, so looked for once.</summary>
    public BuildingData? MainBuilding =>
        mainBuilding ??= Buildings.Values.FirstOrDefault(one => one.BuildingType == BuildingType.BUILDING_BASE);

    partial void OnConstruction() => Daily = new CitadelDaily();
}

public sealed partial class BuildingData
{
    public BuildingType BuildingType
    {
        get => (BuildingType)Type;
        set => Type = (int)value;
    }
}
