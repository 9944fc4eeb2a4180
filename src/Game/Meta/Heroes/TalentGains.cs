/*
 * Reads the skill that a talent level names and turns it into lines for a card or a share for the
 * hero's numbers. Describe lays the first, present, next and last levels side by side, each
 * flattened by the two Of methods into numbers under their text keys. ShareOf looks only at a
 * skill that adjusts properties directly and gives 0 for the others, even where Of would follow
 * them to a buff. Nothing is kept between calls.
 */
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Ability.Effects;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Meta.Heroes;

/// <summary>What the levels of a talent are worth. It is read from their skills, so that a card can't promise anything else.</summary>
public static class TalentGains
{
    private static readonly Colour Better = new(0x9B, 0xE0, 0x70);

    /// <summary>
    /// A kind of change that is missing here gets no line on a card, though ShareOf can still count
    /// it. The texts serve as keys in Of, so no two kinds may share one.
    /// </summary>
    private static readonly Dictionary<PropertyAdjType, string> Texts = new()
    {
        [PropertyAdjType.BUFF_DAMAGE] = "TID_TALENT_GAIN_DAMAGE",
        [PropertyAdjType.BUFF_MAX_HP] = "TID_TALENT_GAIN_HEALTH",
        [PropertyAdjType.BUFF_DAMAGE_REDUCE] = "TID_TALENT_GAIN_GUARD",
        [PropertyAdjType.BUFF_ATTACK_INTERVAL] = "TID_TALENT_GAIN_SPEED",
    };

    public static string Title(KTableTalent.Entry? level) => level == null ? "" :
        $"{GameUtils.Localization(level.TalentName)}  {GameUtils.Localization("TID_CODE_TALENT_LEVEL_TITLE", level.TalentLevel)}";

    /// <summary>A line for all that grows with the level: how much it is now, and at the next one.</summary>
    public static IEnumerable<string> Describe(KTableTalent.Entry level, bool withNext)
    {
        // The levels must run from lowest to highest, as the first, the last and the following one
        // are taken by place.
        var levels = level.GetTalentsWithSameGroupId();
        var (first, now, last) = (Of(levels[0]), Of(level), Of(levels[^1]));
        // At the highest level, or without a preview, next is the same as now, and so no arrow is
        // drawn.
        var next = withNext && !level.IsMaxLevel() ? Of(levels[levels.IndexOf(level) + 1]) : now;
        // The last level decides which gains are listed and in what order. What is equal at the
        // first and last levels doesn't grow and is dropped, as is whatever comes to zero or less.
        // With 10, 15, 20 and 30 at the first, present, next and last levels, the line reads 15 →
        // 20.
        return from gain in last
               let present = now.GetValueOrDefault(gain.Key)
               let coming = next.GetValueOrDefault(gain.Key)
               where gain.Value != first.GetValueOrDefault(gain.Key) && coming > 0
               select GameUtils.Localization(
                   gain.Key, $"{present:0.#}" + (coming == present ? "" : GameUtils.ColorText($" → {coming:0.#}", Better)));
    }

    /// <summary>What a talent adds for good, as a share of the hero's own number.</summary>
    public static float ShareOf(KTableTalent.Entry level, PropertyAdjType kind) =>
        Res.LoadConfig(level.TalentSkill) is CfgAdjustProperty always
            ? always.Properties.Where(change => change.Type == kind).Sum(change => change.Value)
            : 0;

    private static Dictionary<string, float> Of(KTableTalent.Entry level)
    {
        // ToDictionary throws on a repeated key, so a skill may name each listed kind of change
        // only once.
        var gains = Of(Res.LoadConfig(level.TalentSkill)).ToDictionary();
        gains["TID_TALENT_GAIN_REST"] = level.Cd;
        return gains;
    }

    /// <summary>
    /// Follows a charge, a buff or an extra attack to the skill behind it. Shares and scales become
    /// percentages, 0.15 giving 15, while endurance stays a plain number. A missing or unlisted
    /// skill yields nothing.
    /// </summary>
    private static IEnumerable<(string Text, float Value)> Of(SkillConfig? skill) => skill switch
    {
        CfgAdjustProperty state => state.Properties
            .Where(change => Texts.ContainsKey(change.Type)).Select(change => (Texts[change.Type], 100 * change.Value)),
        CfgPlayerCharge dash => Of(dash.ChargeEndBuff),
        CfgAddBuff state => Of(Res.LoadConfig(state.BuffId)),
        CfgAbsorbShield shield => [("TID_TALENT_GAIN_HITS", shield.Endurance)],
        CfgFlySword letters => [("TID_TALENT_GAIN_LETTER", 100 * letters.Bullet.Scale)],
        CfgTriggerExtraAttack doves => Of(Res.LoadConfig(doves.AttackId)),
        CfgFixedBulletAttack doves => [("TID_TALENT_GAIN_DOVE", 100 * doves.Bullet.Scale)],
        _ => [],
    };
}
