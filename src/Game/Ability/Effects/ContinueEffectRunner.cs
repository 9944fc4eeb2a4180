using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Ability.Effects;

/// <summary>All states that lie on one battle object. It has this as soon as it has the first of them.</summary>
public sealed class ContinueEffectRunner : AbilityBase
{
    /// <summary>When the owner takes the state of a skill again, which may be over by then.</summary>
    private readonly Dictionary<int, float> refusedUntil = [];
    private readonly List<ContinueEffect> effects = [];
    private bool isStepping;

    /// <summary>What its harmful states looked like at its last turn.</summary>
    public DebuffType Debuffs { get; private set; }

    /// <summary>Lays a state on somebody, or the one that he has once more. Null when he refuses it.</summary>
    public static T? CreateAndAdd<T>(BattleObject target, BattleProperty? source, IContinueEffectCfg config)
        where T : ContinueEffect, new()
    {
        if (config.IsDebuffWithDamage && target.Life?.CanAddDebuff(source) == false)
            return null;

        var runner = target.GetOrAddAbility<ContinueEffectRunner>();
        if (runner.Find(config.Id) is T known)
        {
            runner.Add(known);
            return known;
        }

        var made = new T();
        made.Init(config, source);
        runner.Add(made);
        return made;
    }

    /// <summary>Lays the state of a skill on somebody; nothing when there is no such state.</summary>
    public static ContinueEffect? Add(int skillId, BattleObject target, BattleProperty? source) =>
        (Res.LoadConfig(skillId) as IContinueEffectCfg)?.CreateContinueEffect(target, source);

    /// <summary>Takes a skill's state off somebody at once.</summary>
    public static void RemoveAll(int skillId, BattleObject target)
    {
        if (target.GetAbility<ContinueEffectRunner>() is not { } runner || runner.Find(skillId) is not { } effect)
            return;

        // a tick of another state may ask for it: nothing must shift then
        effect.End();
        if (!runner.isStepping)
            runner.RemoveEffect(effect);
    }

    /// <summary>How many times a skill's state lies on the owner.</summary>
    public int GetAddCount(int skillId) => Find(skillId)?.Count ?? 0;

    /// <summary>Shows the colour of the oldest state that has one.</summary>
    public void UpdateOwnerColor()
    {
        Colour? colour = null;
        foreach (var effect in effects)
            colour ??= effect.OwnerChangeColor;
        if (Owner is Creature creature)
            creature.View.Model.Wash = colour ?? Colour.Clear;
    }

    protected override void Awake()
    {
        Listen<BattleEvents.CleanDebuff>(wish =>
        {
            if (wish.id == Owner.BattleObjectId)
                CleanDebuffs();
        });
        Listen<BattleEvents.PlayerEnterGate>(_ =>
        {
            foreach (var effect in effects.ToArray())
                effect.OnPlayerEnterGate(this);
        });
    }

    protected override void BattleUpdate()
    {
        var current = DebuffType.NULL;
        isStepping = true;
        for (var i = effects.Count - 1; i >= 0; i--)
            current |= Step(effects[i]);
        isStepping = false;
        if (current == Debuffs)
            return;

        Debuffs = current;
        Send(BattleEvents.OnDebuffChanged.Create(Owner, current));
    }

    protected internal override void DestroyAbility()
    {
        while (effects.Count > 0)
            RemoveEffect(effects[^1]);
        base.DestroyAbility();
    }

    private ContinueEffect? Find(int skillId)
    {
        foreach (var effect in effects)
        {
            if (effect.SkillId == skillId)
                return effect;
        }

        return null;
    }

    private void Add(ContinueEffect effect)
    {
        if (Owner.BattleObjectState != BattleObject.State.NORMAL || Battle.Time < refusedUntil.GetValueOrDefault(effect.SkillId))
            return;

        Take(effect);
        refusedUntil[effect.SkillId] = Battle.Time + effect.Cooldown;
    }

    private void Take(ContinueEffect effect)
    {
        if (effect.MaxCount < 1)
        {
            Battle.Host.Log.Error("skills", $"continue effect {effect.SkillId} max count <= 0");
        }
        else if (effect.Count == effect.MaxCount)
        {
            effect.OnReachMaxCount(this);
            return;
        }
        else
        {
            effect.OnAdd(this, effect.Count++);
        }

        effect.Timer = 0;
        if (!effects.Contains(effect))
            effects.Add(effect);
        UpdateOwnerColor();
    }

    /// <summary>Lets a state go on for a tick, and answers what it looks like to others.</summary>
    private DebuffType Step(ContinueEffect effect)
    {
        if (effect.WillEnd)
        {
            RemoveEffect(effect);
            return DebuffType.NULL;
        }

        effect.Timer += BattleDeltaTime;
        effect.IntervalTimer += BattleDeltaTime;
        if (effect.IntervalTimer >= effect.Interval)
        {
            effect.IntervalTimer -= effect.Interval;
            effect.OnSchedule(this);
        }

        if (effect.Timer >= effect.Duration || effect.WillEnd)
            RemoveEffect(effect);
        return effect.DebuffType;
    }

    private void RemoveEffect(ContinueEffect effect)
    {
        if (!effects.Remove(effect))
            return;

        effect.OnRemove(this, effect.Count);
        UpdateOwnerColor();
    }

    private void CleanDebuffs()
    {
        foreach (var effect in effects)
        {
            if (effect.IsDebuffWithDamage)
                effect.End();
        }
    }
}
