using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    public sealed class BuildingUpgradeStateChanged : KGameEventBaseNoDefaultCreate<BuildingUpgradeStateChanged>
    {
        public int buildingId;
        public BuildingUpgradeStateChangedType type;

        public static BuildingUpgradeStateChanged Create(int buildingId, BuildingUpgradeStateChangedType type) =>
            Create((buildingId, type), static (made, v) => (made.buildingId, made.type) = v);
    }

    /// <summary>Show that the hero's power changed.</summary>
    public sealed class ShowPowerTips : KGameEventBaseNoDefaultCreate<ShowPowerTips>
    {
        public int oldPower;
        public int newPower;
        public bool isWearOrTakeOffEquipment;

        public static ShowPowerTips Create(int oldPower, int newPower, bool isWearOrTakeOffEquipment = false) => Create(
            (oldPower, newPower, isWearOrTakeOffEquipment),
            static (made, v) => (made.oldPower, made.newPower, made.isWearOrTakeOffEquipment) = v);
    }

    /// <summary>Put a piece of equipment on, or take it off.</summary>
    /// <param name="AppointedPos">Which of two badges it replaces; none lets the rules choose.</param>
    public sealed record WearOrTakeOffEquipment(bool Wear, GameItem Item, EquipmentPos AppointedPos = EquipmentPos.NULL) : IGameEvent;

    /// <summary>Both badges are worn: let the player point at the one that a new one replaces.</summary>
    public sealed record OnChangeBadgeArrowVisible(bool IsShow, GameItem? NewItem) : IGameEvent;
}
