/*
 * Turns a finished HPChangeProcessResult into a short text over the figure. Show plays the healing
 * sound, drops ordinary messages that come too fast, lets Write choose words, colour and size, and
 * hands them to the stage. It keeps no state of its own; the pause between messages is asked of
 * the figure.
 */
using System.Globalization;
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Entity;

/// <summary>The number that leaves a figure when its health changes.</summary>
public static class HpChangeText
{
    /// <summary>Flames and poison bite many times: they only tell that they still do.</summary>
    private const float Small = 0.32f;
    private const float Plain = 0.4f;
    /// <summary>
    /// For ordinary losses of the hero, which so stand out from those of his allies (Small) and his
    /// enemies (Plain).
    /// </summary>
    private const float Own = 0.52f;
    private const float Large = 0.62f;

    /// <summary>Over the hero are his health and the coins that he finds, over others the mark of who is aimed at.</summary>
    private const float ClearOverHero = 1.1f;
    private const float ClearOverOthers = 0.35f;

    private static readonly Colour Bone = new(0xFF, 0xF6, 0xE3);
    private static readonly Colour Amber = new(0xFF, 0xC2, 0x3D);
    private static readonly Colour Ruby = new(0xC4, 0x1E, 0x3E);
    private static readonly Colour Sky = new(0x6E, 0xC6, 0xE8);
    private static readonly Colour Leaf = new(0x8A, 0xD8, 0x5C);
    private static readonly Colour Flame = new(0xFF, 0x7A, 0x2E);
    private static readonly Colour Acid = new(0xB6, 0xE0, 0x5C);

    public static void Show(BattleObject owner, HPChangeProcessResult result)
    {
        // Stands before the early returns, so the sound does not depend on the text being shown.
        if (result.HpChange > 0 && !result.IsMaxHpChange)
            KAudio.Instance.PlaySound("battle_recover");

        // so many blows that their numbers would cover each other
        if (IsUsual(result) && owner.FxInCd(TempInfoKey.FX_CD_DMG_TXT))
            return;

        var (text, colour, size) = Write(owner, result);
        if (text == "")
            return;

        // The rim follows from the colour alone: a new text in Ruby gets a Bone rim without
        // further code, and one in Bone gets a Ruby rim over the hero only.
        Colour? rim = colour == Ruby ? Bone : owner.IsPlayer && colour == Bone ? Ruby : null;
        var place = owner.Position + new Vector3(0, owner.GetIdleHeadHeight(), 1);
        owner.Battle.Stage.Say(text, place, colour, size, owner.IsPlayer ? ClearOverHero : ClearOverOthers, rim);
    }

    /// <summary>
    /// Heals, critical blows, head shots, flames and poison are not usual, so the pause never
    /// swallows them. A dodge is, and may go unseen.
    /// </summary>
    private static bool IsUsual(HPChangeProcessResult result) =>
        !result.IsHeadshot && (result.IsHitBlocked || result.HpChange == 0
            || result is { HpChange: < 0, IsCritical: false, DamageTextType: DamageTextType.REGULARTEXT });

    /// <summary>
    /// The first match wins, so the order matters. A head shot must come before the numbers, or its
    /// huge HpChange could be printed; a dodge must come before 0, or it would stay silent. Flames
    /// and poison precede the critical blow: -37 reads "37!" when critical and regular, but "37"
    /// when it burns.
    /// </summary>
    private static (string Text, Colour, float Size) Write(BattleObject owner, HPChangeProcessResult result) => result switch
    {
        { IsHeadshot: true } => (GameUtils.Localization("TID_CODE_HEAD_SHOT"), Amber, Large),
        { IsDodge: true } => (GameUtils.Localization("TID_CODE_DODGE"), Sky, Plain),
        { HpChange: 0 } => ("", Sky, Plain),
        { IsMaxHpChange: true, HpChange: < 0 } =>
            (GameUtils.Localization("TID_CODE_NPCTALK_LOSE_LIFE", -result.HpChange), Ruby, Large),
        { IsMaxHpChange: true } => (GameUtils.Localization("TID_CODE_HP_INCREASE", result.HpChange), Leaf, Large),
        { HpChange: > 0 } => ("+" + NumberOf(result), Leaf, Plain),
        { DamageTextType: DamageTextType.FIRETEXT } => (NumberOf(result), Flame, Small),
        { DamageTextType: DamageTextType.POISONTEXT } => (NumberOf(result), Acid, Small),
        { IsCritical: true } => (NumberOf(result) + "!", Amber, Large),
        _ => (NumberOf(result), Bone, owner.IsPlayer ? Own : owner.Camp == Camp.PLAYER ? Small : Plain),
    };

    /// <summary>
    /// Drops the sign; Write adds the plus for heals. The cast to long matters because Math.Abs
    /// throws for int.MinValue as an int.
    /// </summary>
    private static string NumberOf(HPChangeProcessResult result) =>
        Math.Abs((long)result.HpChange).ToString(CultureInfo.InvariantCulture);
}
