using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>What a weapon does, compared with the one that every hero begins with.</summary>
public sealed class WeaponNumbers : View
{
    /// <summary>Names the other weapon.</summary>
    public Node? against;

    /// <summary>By the present hero, of all its blows together.</summary>
    public required ComparedNumber hit;

    /// <summary>Shots or blows a second, by the same hero.</summary>
    public required ComparedNumber rate;
    public required ComparedNumber reach;
    public ComparedNumber? push;

    /// <summary>Shots until it must be loaded again.</summary>
    public required ComparedNumber magazine;

    public void Show(KTableWeaponType.Entry weapon)
    {
        var first = KTableManager.GetWeaponType().Entries[0];
        var hero = UserData.Current.PlayerProperty;
        var (attack, haste) = (hero.GetFloat(PName.Damage), 1 + hero.GetFloat(PName.AttackSpeedPct));
        against?.SetActive(weapon != first);
        hit.Show(WeaponStrength.HitOf(weapon) * attack, WeaponStrength.HitOf(first) * attack, asShare: true);
        rate.Show(weapon.AttackSpeed * haste, first.AttackSpeed * haste, asShare: true);
        reach.Show(WeaponStrength.AttackOf(weapon)?.Reach ?? 0, WeaponStrength.AttackOf(first)?.Reach ?? 0, asShare: true);
        magazine.txtValue.Value = weapon.BulletCapacity > 0 ? GameUtils.ToLocalizedString(weapon.BulletCapacity) : "–";
        push?.Show(weapon.KnockbackDistance, first.KnockbackDistance, asShare: true);
    }
}
