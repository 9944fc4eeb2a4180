/*
 * Gives an object a share of prices to pay; building it again replaces the config on the same
 * ability, so shares do not add up.
 */
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability;

/// <summary>Merchants ask its owner for a share of their prices only.</summary>
public sealed record CfgBusinessmanDiscount : SkillConfig
{
    public float Discount { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner)
    {
        var ability = owner.GetOrAddAbility<BusinessmanDiscountAbility>();
        ability.Config = this;
        return ability;
    }
}

public sealed class BusinessmanDiscountAbility : AbilityBase
{
    public CfgBusinessmanDiscount? Config { get; set; }

    /// <summary>
    /// No config means 1, the full price.
    /// </summary>
    public float GetDiscount() => Math.Clamp(Config?.Discount ?? 1, 0, 1);
}
