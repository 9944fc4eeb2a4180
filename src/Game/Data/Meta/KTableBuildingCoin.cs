/*
 * The levels of the building that makes coins; a row adds just its kind and product to
 * BuildingProducerRow.
 */
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

public sealed class KTableBuildingCoin : KTable<int, KTableBuildingCoin.Entry>
{
    public sealed class Entry : BuildingProducerRow
    {
        public override BuildingType BuildingType => BuildingType.BUILDING_COIN;

        public override int ProductItemType => Currency.COIN;
    }
}
