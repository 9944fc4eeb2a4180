using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>The buildings that can be built, in the order in which they are offered.</summary>
public sealed class KTableBuildingTypeOrder : KTable<int, KTableBuildingTypeOrder.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public BuildingType BuildingType { get; init; }
        public int Order { get; init; }
    }
}
