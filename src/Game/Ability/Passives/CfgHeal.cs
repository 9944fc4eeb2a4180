using Varrowmede.Battle.Entity;
using Varrowmede.Data.Meta;
using Varrowmede.Player;

namespace Varrowmede.Ability.Passives;

/// <summary>Heals its owner once.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgHeal : SkillConfig
{
    /// <summary>The share of his health.</summary>
    public float Value { get; init; }

    /// <summary>What the workshop has learned about it counts.</summary>
    public bool AffectByTech { get; init; }

    /// <summary>It counts as help from a character of the road.</summary>
    public bool EffectBattlePass { get; init; } = true;

    public override bool IsOneOff => true;

    public override AbilityBase? Build(BattleObject owner)
    {
        var share = Value;
        if (AffectByTech)
            share *= 1 + UserData.Current.GetTechParam(TechType.PUB_HP_RAISE);
        if (EffectBattlePass)
            owner.Battle.Statistics.NpcRecoverTimes++;
        owner.Life?.HealByPercentage(share);
        return null;
    }
}
