/*
 * The levels of the building that makes iron, the same currency that KTableBuildingWarehouseIron
 * names as its stored item.
 */
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

public sealed class KTableBuildingIron : KTable<int, KTableBuildingIron.Entry>
{
    public sealed class Entry : BuildingProducerRow
    {
        public override BuildingType BuildingType => BuildingType.BUILDING_IRON;

        public override int ProductItemType => Currency.IRON;
    }
}
