using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Ability.Passives;

/// <summary>Makes its owner stronger with every step of the run.</summary>
public abstract record CfgEnhanceBaseProperty : TriggeredConfig
{
    public float DamagePercent { get; init; }

    public float AttackIntervalPercent { get; init; }
}

/// <summary>A step is a level of the hero,</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgLevelUpEnhanceBaseProperty : CfgEnhanceBaseProperty
{
    protected override TriggeredEffect CreateEffect() => new LevelUpEnhanceProperty(this);
}

/// <summary>or a floor.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgToNextMapLayerEnhanceBaseProperty : CfgEnhanceBaseProperty
{
    protected override TriggeredEffect CreateEffect() => new ToNextMapLayerEnhanceProperty(this);
}

public sealed class LevelUpEnhanceProperty(CfgEnhanceBaseProperty config) : EnhanceBaseProperty(config)
{
    public override EffectTrigger Trigger => EffectTrigger.LV_UP;

    protected override int? CurrentStep => Owner.Battle.BattleGameData.PlayerLevel;
}

public sealed class ToNextMapLayerEnhanceProperty(CfgEnhanceBaseProperty config) : EnhanceBaseProperty(config)
{
    public override EffectTrigger Trigger => EffectTrigger.NEXT_MAP_LAYER;

    protected override int? CurrentStep => (Owner.Battle.BattleGameData as BattleGameDataRL)?.CurrentLayerIndex + 1;
}

/// <summary>Remembers at which step it was gained, so that a hero who is made anew gets back what he had grown by.</summary>
public abstract class EnhanceBaseProperty(CfgEnhanceBaseProperty config) : TriggeredEffect
{
    /// <summary>Counted from 1; null where there are no such steps.</summary>
    protected abstract int? CurrentStep { get; }

    protected internal override void OnTrigger(KGameEvent? happened) => Grow(1);

    protected internal override void OnAdd()
    {
        if (CurrentStep is not { } step)
            return;

        var data = Owner.Battle.LoadSkillRunningData(Owner, config.Id);
        if (data.IntParam1 == 0)
            data.IntParam1 = step;
        Grow(step - data.IntParam1);
    }

    private void Grow(int steps)
    {
        Owner.Property!.AdjustByValue(PName.AttackSpeedPct, config.AttackIntervalPercent * steps);
        Owner.Property.AdjustByPencentage(PName.Damage, config.DamagePercent * steps);
    }
}
