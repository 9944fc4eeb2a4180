using Varrowmede.Battle.Stats;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene;

/// <content>The weapons that the hero carries. The last of the list is the one in his hands.</content>
public partial class BattleGameDataRL
{
    private const int PocketsOfEverybody = 2;

    public int WeaponCount => state.Weapons.Count;

    public IReadOnlyList<GameItem> GetWeapons() => state.Weapons;

    public int GetWeaponSlotCount() => GetInt(PropertyAdjType.WEAPON_SLOT_COUNT) + PocketsOfEverybody;

    /// <summary>There is room for one more weapon: also for whoever has given a pocket away and carries more than he could.</summary>
    public bool HasPocket => WeaponCount != GetWeaponSlotCount();

    public override Dictionary<EquipmentPos, GameItem> GetEquipments() =>
        new(base.GetEquipments()) { [EquipmentPos.WEAPON] = state.Weapons[^1] };

    public void AddWeapon(GameItem item)
    {
        item.BagId = Enumerable.Range(1, WeaponCount + 1).First(id => state.Weapons.All(weapon => weapon.BagId != id));
        state.Weapons.Add(item);
    }

    /// <summary>Takes a weapon into the hands. Without a free pocket the one they held stays behind.</summary>
    /// <param name="overrideCurrent">The new one takes the place of the old one, which is gone.</param>
    public void PickWeapon(GameItem newWeapon, bool overrideCurrent, out GameItem? abandonWeapon)
    {
        var old = state.Weapons[^1];
        abandonWeapon = null;
        if (overrideCurrent)
        {
            newWeapon.BagId = old.BagId;
            state.Weapons[^1] = newWeapon;
        }
        else
        {
            if (!HasPocket)
            {
                abandonWeapon = old;
                state.Weapons.RemoveAt(WeaponCount - 1);
            }

            AddWeapon(newWeapon);
        }

        UpdateWeapon();
    }

    /// <summary>Takes the weapon that has waited longest into the hands.</summary>
    public GameItem ExchangeWeapon()
    {
        var next = state.Weapons[0];
        state.Weapons.RemoveAt(0);
        state.Weapons.Add(next);
        UpdateWeapon();
        return next;
    }
}
