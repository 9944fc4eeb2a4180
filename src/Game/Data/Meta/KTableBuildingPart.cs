/*
 * The levels of the building that makes parts; its kind selects the part limits in
 * KTableBuildingBase's rows.
 */
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

public sealed class KTableBuildingPart : KTable<int, KTableBuildingPart.Entry>
{
    public sealed class Entry : BuildingProducerRow
    {
        public override BuildingType BuildingType => BuildingType.BUILDING_PART;

        public override int ProductItemType => Currency.PART;
    }
}
