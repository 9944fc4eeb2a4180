using System.Globalization;
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Entity;

/// <summary>The number that leaves a figure when its health changes.</summary>
public static class HpChangeText
{
    private const float Plain = 0.44f;
    private const float Large = 0.62f;

    private static readonly Colour Bone = new(0xFF, 0xF6, 0xE3);
    private static readonly Colour Amber = new(0xFF, 0xC2, 0x3D);
    private static readonly Colour Ruby = new(0xE2, 0x44, 0x5C);
    private static readonly Colour Sky = new(0x6E, 0xC6, 0xE8);
    private static readonly Colour Leaf = new(0x8A, 0xD8, 0x5C);
    private static readonly Colour Flame = new(0xFF, 0x7A, 0x2E);
    private static readonly Colour Acid = new(0xB6, 0xE0, 0x5C);

    public static void Show(BattleObject owner, HPChangeProcessResult result)
    {
        if (result.HpChange > 0 && !result.IsMaxHpChange)
            KAudio.Instance.PlaySound("battle_recover");

        // blocked without a word, or so many blows that their numbers would cover each other
        var (text, colour, size, isUsual) = Write(owner, result);
        if (text == "" || (isUsual && owner.FxInCd(TempInfoKey.FX_CD_DMG_TXT)))
            return;

        var above = owner.Position + new Vector3(0, owner.GetIdleHeadHeight(), 0.7f);
        owner.Battle.Stage.Say(text, above, colour, size);
    }

    private static (string Text, Colour Colour, float Size, bool IsUsual) Write(BattleObject owner, HPChangeProcessResult result)
    {
        var number = Math.Abs((long)result.HpChange).ToString(CultureInfo.InvariantCulture);
        return result switch
        {
            { IsHeadshot: true } => (GameUtils.Localization("TID_CODE_HEAD_SHOT"), Amber, Large, false),
            { IsDodge: true } => (GameUtils.Localization("TID_CODE_DODGE"), Sky, Plain, true),
            { HpChange: 0 } => ("", Sky, Plain, true),
            { IsMaxHpChange: true } => (GameUtils.Localization("TID_CODE_HP_INCREASE", result.HpChange), Leaf, Large, false),
            { HpChange: > 0 } => ("+" + number, Leaf, Plain, false),
            { DamageTextType: DamageTextType.FIRETEXT } => (number, Flame, Plain, false),
            { DamageTextType: DamageTextType.POISONTEXT } => (number, Acid, Plain, false),
            { IsCritical: true } => (number + "!", Amber, Large, false),
            _ when owner.Camp == Camp.PLAYER => ("-" + number, Ruby, Plain, true),
            _ => (number, Bone, Plain, true),
        };
    }
}
