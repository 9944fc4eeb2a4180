/*
 * Keeps coin costs in one column per equipment position; a row turns a position into the matching
 * column, so callers need not choose one.
 */
namespace Varrowmede.Data.Meta;

/// <summary>What it costs to raise equipment to each level.</summary>
public sealed class KTableEquipmentLevelUp : KTable<int, KTableEquipmentLevelUp.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public int WeaponCostCoin { get; init; }
        public int ArmorCostCoin { get; init; }
        public int GloveCostCoin { get; init; }
        public int BeltCostCoin { get; init; }
        public int BadgeCostCoin { get; init; }
        public int CharmCostCoin { get; init; }

        /// <summary>
        /// Five positions are matched by name and all other values fall through to the charm cost
        /// instead of throwing, so a position added to the enum is priced as a charm until it has
        /// its own arm here.
        /// </summary>
        public int GetCostCoinByEquipmentPos(EquipmentPos pos) => pos switch
        {
            EquipmentPos.WEAPON => WeaponCostCoin,
            EquipmentPos.ARMOR => ArmorCostCoin,
            EquipmentPos.GLOVE => GloveCostCoin,
            EquipmentPos.BELT => BeltCostCoin,
            EquipmentPos.BADGE => BadgeCostCoin,
            _ => CharmCostCoin,
        };
    }
}
