using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Passives;

/// <summary>Lets the hero's map show more of the rooms around him.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgRadar : SkillConfig
{
    public int Count { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner)
    {
        var radar = owner.GetOrAddAbility<RadarAbility>();
        radar.AddDetectCount(Count);
        return radar;
    }
}

public sealed class RadarAbility : AbilityBase
{
    private int detectCount;

    /// <summary>How many rooms away the map still shows.</summary>
    public int GetDetectCount() => Math.Max(1, detectCount);

    public void AddDetectCount(int count) => detectCount += count;
}
