/*
 * The levels of the part warehouse; its stored item must stay the currency that KTableBuildingPart
 * names as product.
 */
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

public sealed class KTableBuildingWarehousePart : KTable<int, KTableBuildingWarehousePart.Entry>
{
    public sealed class Entry : BuildingStorageRow
    {
        public override BuildingType BuildingType => BuildingType.BUILDING_WAREHOUSE_PART;

        public override int StoredItemType => Currency.PART;
    }
}
