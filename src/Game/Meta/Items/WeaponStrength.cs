using System.Globalization;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>What a weapon does to whoever stands in its way, whatever it shoots with.</summary>
public static class WeaponStrength
{
    public static AttackConfigBase? AttackOf(KTableWeaponType.Entry weapon) => Res.LoadConfig(weapon.AttackSkill) as AttackConfigBase;

    /// <summary>In parts of the hero's attack, of all blows of one attack together.</summary>
    public static float HitOf(KTableWeaponType.Entry weapon) => AttackOf(weapon) switch
    {
        CfgFixedAOEAttack beam => weapon.SkillAttackScale * MathF.Ceiling(beam.Aoe.AoeDuration / beam.Aoe.AoeAtkInterval),
        CfgFixedBulletAttack shots => shots.Emitters.Length
            * ((weapon.SkillAttackScale * (PluginsOf<CfgBoomerang>(shots).Any() ? 2 : 1))
                + PluginsOf<CfgElectricOnHitFirstTarget>(shots).Sum(bolt => bolt.CfgExploreElectric.Scale)),
        _ => weapon.SkillAttackScale,
    };

    /// <summary>
    /// Tells whether a weapon is better than the one in the hand: over a while first, then why. Empty for the same one and for
    /// what is none.
    /// </summary>
    public static string Compare(KTableItem.Entry thing, KTableItem.Entry? held)
    {
        if (thing.Type != ItemType.WEAPON || held == null || thing.Id == held.Id
            || KTableManager.GetWeaponTypeByID(thing.SubId) is not { } weapon
            || KTableManager.GetWeaponTypeByID(held.SubId) is not { } other)
            return "";

        var (hit, otherHit) = (HitOf(weapon), HitOf(other));
        return GameUtils.Localization(
            "TID_UI_WEAPON_AGAINST", GameUtils.Localization(held.Title),
            Change(hit, otherHit), Change(weapon.AttackSpeed, other.AttackSpeed),
            Change(hit * weapon.AttackSpeed, otherHit * other.AttackSpeed));
    }

    private static IEnumerable<TPlugin> PluginsOf<TPlugin>(CfgFixedBulletAttack shots) =>
        shots.Bullet.Processors.Select(Res.LoadConfig).OfType<TPlugin>();

    private static string Change(float now, float before)
    {
        var percent = MathF.Round(100 * ((now / before) - 1));
        return GameUtils.ColorText(
            percent.ToString("+0 '%';-0 '%';'='", CultureInfo.InvariantCulture),
            percent < 0 ? ComparedNumber.Worse : ComparedNumber.Better);
    }
}
