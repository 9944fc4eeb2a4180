using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Ability.Passives;

/// <summary>What a triggered effect waits for.</summary>
public enum EffectTrigger
{
    NONE,

    /// <summary>Its owner lost or gained health.</summary>
    LIEF_CHANGED,

    /// <summary>The hero may shoot in a new room.</summary>
    ENTER_BATTLE,

    /// <summary>Its owner lost health.</summary>
    HURT,

    /// <summary>Its owner dodged a hit.</summary>
    DODGE,

    LV_UP,

    /// <summary>Its owner landed a critical hit.</summary>
    CRITICAL,

    /// <summary>The hero came to the next floor.</summary>
    NEXT_MAP_LAYER,

    /// <summary>Its owner carries other harmful states than before.</summary>
    DEBUFF,

    /// <summary>The same of an enemy.</summary>
    ENEMY_DEBUFF,
}

/// <summary>
/// Something that happens to its owner again and again, each time that its trigger is pulled. It is added for good and may
/// remember things.
/// </summary>
public abstract class TriggeredEffect
{
    public BattleObject Owner { get; internal set; } = null!;

    public abstract EffectTrigger Trigger { get; }

    /// <param name="happened">The event that fired it; null when nothing did.</param>
    protected internal abstract void OnTrigger(KGameEvent? happened);

    /// <summary>Its owner has it from now on.</summary>
    protected internal virtual void OnAdd() { }
}

/// <summary>A skill that consists of a triggered effect. Gained twice, it happens twice.</summary>
public abstract record TriggeredConfig : SkillConfig
{
    public sealed override AbilityBase? Build(BattleObject owner)
    {
        owner.GetOrAddAbility<TriggeredEffectRunner>().Add(CreateEffect());
        return null;
    }

    protected abstract TriggeredEffect CreateEffect();
}

/// <summary>All triggered effects of one battle object. It hears only what one of them waits for.</summary>
public sealed class TriggeredEffectRunner : AbilityBase
{
    private readonly List<TriggeredEffect> modifiers = [];
    private readonly HashSet<EffectTrigger> heard = [];

    public void Add(TriggeredEffect effect)
    {
        // a blow tells first that it hurt, then that the health is another: both need the same listeners
        if (heard.Add(effect.Trigger == EffectTrigger.HURT ? EffectTrigger.LIEF_CHANGED : effect.Trigger))
            ListenFor(effect.Trigger);

        effect.Owner = Owner;
        effect.OnAdd();
        modifiers.Add(effect);
    }

    private void ListenFor(EffectTrigger trigger)
    {
        switch (trigger)
        {
            case EffectTrigger.LIEF_CHANGED or EffectTrigger.HURT:
                ListenOwn<BattleEvents.OnHpLoss>(loss =>
                {
                    Run(EffectTrigger.HURT, loss);
                    Run(EffectTrigger.LIEF_CHANGED, loss);
                });
                ListenOwn<BattleEvents.OnHpGain>(gain => Run(EffectTrigger.LIEF_CHANGED, gain));
                break;
            case EffectTrigger.ENTER_BATTLE:
                Listen<BattleEvents.OnPlayerCanShoot>(start => Run(trigger, start));
                break;
            case EffectTrigger.DODGE:
                ListenOwn<BattleEvents.Dodge>(dodge => Run(trigger, dodge));
                break;
            case EffectTrigger.LV_UP:
                Listen<BattleEvents.LevelUp>(level => Run(trigger, level));
                break;
            case EffectTrigger.CRITICAL:
                Listen<BattleEvents.Critical>(hit => RunIf(hit.bp.OwnerBattleObjectId == Owner.BattleObjectId, trigger, hit));
                break;
            case EffectTrigger.NEXT_MAP_LAYER:
                Listen<BattleEvents.OnToNextMapLayer>(floor => Run(trigger, floor));
                break;
            case EffectTrigger.DEBUFF:
                ListenOwn<BattleEvents.OnDebuffChanged>(change => Run(trigger, change));
                break;
            case EffectTrigger.ENEMY_DEBUFF:
                Listen<BattleEvents.OnDebuffChanged>(change => RunIf(change.owner.Camp != Owner.Camp, trigger, change));
                break;
        }
    }

    private void RunIf(bool isMeant, EffectTrigger trigger, KGameEvent happened)
    {
        if (isMeant)
            Run(trigger, happened);
    }

    private void Run(EffectTrigger trigger, KGameEvent happened)
    {
        for (var i = 0; i < modifiers.Count; i++)
        {
            if (modifiers[i].Trigger == trigger)
                modifiers[i].OnTrigger(happened);
        }
    }
}
