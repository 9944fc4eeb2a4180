using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>The levels of the workshop, where technologies are studied.</summary>
public sealed class KTableBuildingWorkshop : KTable<int, KTableBuildingWorkshop.Entry>
{
    /// <summary>
    /// The first workshop level at which a technology level can be studied; <see cref="int.MaxValue"/> for never.
    /// </summary>
    public int GetUnlockTechLevel(int techLevel) =>
        Entries.FirstOrDefault(row => row.TechMaxLevel >= techLevel)?.Id ?? int.MaxValue;

    public sealed class Entry : BuildingRow
    {
        public string ModelProducing { get; init; } = "";
        public int TechMaxLevel { get; init; }

        public override BuildingType BuildingType => BuildingType.BUILDING_WORKSHOP;
    }
}
