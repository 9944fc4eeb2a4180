using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Passives;

/// <summary>Merchants ask its owner for a share of their prices only.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgBusinessmanDiscount : SkillConfig
{
    public float Discount { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.GetOrAddAbility<BusinessmanDiscountAbility>().With(this);
}

public sealed class BusinessmanDiscountAbility : Passive<CfgBusinessmanDiscount>
{
    public float GetDiscount() => Math.Clamp(Config.Discount, 0, 1);
}
