/*
 * The levels of the iron warehouse; its kind has limits in KTableBuildingBase separate from those
 * of the iron producer.
 */
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

public sealed class KTableBuildingWarehouseIron : KTable<int, KTableBuildingWarehouseIron.Entry>
{
    public sealed class Entry : BuildingStorageRow
    {
        public override BuildingType BuildingType => BuildingType.BUILDING_WAREHOUSE_IRON;

        public override int StoredItemType => Currency.IRON;
    }
}
