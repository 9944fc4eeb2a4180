using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Stats;

/// <summary>How far a talent group is learned: its row is the first one until it is unlocked.</summary>
public readonly record struct TalentState(int GroupId, int TalentId, bool Unlocked);

/// <summary>
/// Whoever can say which hero fights and with what: the player's record, or a battle that began with it.
/// </summary>
public interface IHeroDataSource
{
    int HeroId { get; }

    int SelectedTalentGroupId { get; }

    Dictionary<EquipmentPos, GameItem> GetEquipments();

    /// <summary>Hands out the weapon that waits in the workshop, once; null when none does.</summary>
    GameItem? ConsumeCraftedWeapon();

    List<TalentState> GetTalents();

    /// <summary>What is added to the hero's numbers besides his equipment; null for nothing.</summary>
    IEnumerable<(HeroPropertyType Property, float Value, string Source)>? GetExPropertiesEnhance();
}
