/*
 * Describes a store of currency: both lists hold one capacity row built by Room, and both stay
 * empty when the configuration is not an IBuildingStorage.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>A store: the player can hold more of its currency.</summary>
public sealed class BuildingStorage(int id) : Building(id)
{
    public override IEnumerable<BuildingFigure> Figures() =>
        Config is IBuildingStorage store ? [Room(store, "")] : [];

    /// <summary>
    /// Needs a next level that stores too; capacities of 1000 now and 1500 next give a gain of 500.
    /// </summary>
    public override IEnumerable<BuildingFigure> Gains() =>
        Config is IBuildingStorage store && NextLevelConfig is IBuildingStorage next
            ? [Room(store, $"+{next.Storage - store.Storage:N0}")]
            : [];

    private static BuildingFigure Room(IBuildingStorage store, string gain) => new(
        GameUtils.Localization("TID_CODE_CAPACITY"), KTableManager.GetItemByID(store.StoredItemType)?.Icon ?? "",
        GameUtils.ToLocalizedString(store.Storage, "N0"), gain);
}
