using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>What a weapon does, compared with the one that every hero begins with.</summary>
public sealed class WeaponNumbers : View
{
    /// <summary>In parts of the hero's attack, of all shots together.</summary>
    public required ComparedNumber hit;

    /// <summary>Shots or blows a second.</summary>
    public required ComparedNumber rate;
    public required ComparedNumber reach;
    public ComparedNumber? push;

    public void Show(KTableWeaponType.Entry weapon)
    {
        var first = KTableManager.GetWeaponType().Entries[0];
        hit.Show(HitOf(weapon), HitOf(first), asShare: true);
        rate.Show(weapon.AttackSpeed, first.AttackSpeed, asShare: true);
        reach.Show(AttackOf(weapon)?.Reach ?? 0, AttackOf(first)?.Reach ?? 0, asShare: true);
        push?.Show(weapon.KnockbackDistance, first.KnockbackDistance, asShare: true);
    }

    private static AttackConfigBase? AttackOf(KTableWeaponType.Entry weapon) =>
        Res.LoadConfig(weapon.AttackSkill) as AttackConfigBase;

    private static float HitOf(KTableWeaponType.Entry weapon) =>
        weapon.SkillAttackScale * (AttackOf(weapon) is CfgFixedCasting shots ? shots.Emitters.Length : 1);
}
