using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;

namespace Varrowmede.Ability.Effects;

/// <summary>A skill that can be laid on somebody as a state.</summary>
public interface IContinueEffectCfg
{
    int Id { get; }

    /// <summary>It harms: shields refuse it, and it can be taken off again.</summary>
    bool IsDebuffWithDamage { get; }

    /// <summary>Lays it on a target, or once more if it is there already. Null when the target refuses it.</summary>
    /// <param name="source">The numbers of whoever does it.</param>
    ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source);
}

/// <summary>
/// A state that lasts for a while on one battle object: a fire, a boost, a shield. Its runner decides when it begins,
/// stacks, ticks and ends; this says what happens then.
/// </summary>
public abstract class ContinueEffect
{
    private const float WholeBattle = 1e7f;

    public abstract int SkillId { get; }

    public virtual DebuffType DebuffType => DebuffType.NULL;

    public abstract bool IsDebuffWithDamage { get; }

    /// <summary>Seconds from the last time that it was laid on.</summary>
    public abstract float Duration { get; }

    /// <summary>Seconds between two ticks; without this it never ticks.</summary>
    public virtual float Interval => float.MaxValue;

    /// <summary>How many times it can lie on the same object.</summary>
    public virtual int MaxCount => 1;

    /// <summary>So many seconds the same object doesn't take it again, also when it is over before.</summary>
    public virtual float Cooldown => 0;

    /// <summary>Colours its owner; null leaves him as he is.</summary>
    public virtual Colour? OwnerChangeColor => null;

    /// <summary>How many times it lies on its owner now.</summary>
    public int Count { get; internal set; }

    /// <summary>Seconds since it was laid on last.</summary>
    public float Timer { get; internal set; }

    /// <summary>Whoever laid it on.</summary>
    protected BattleProperty? SourceProperty { get; private set; }

    internal float IntervalTimer { get; set; }

    /// <summary>It leaves at its owner's next turn.</summary>
    internal bool WillEnd { get; private set; }

    /// <summary>Ends it early, without another tick.</summary>
    public void End() => WillEnd = true;

    internal virtual void Init(IContinueEffectCfg config, BattleProperty? source) => SourceProperty = source;

    /// <summary>It lies on its owner once more.</summary>
    /// <param name="time">How often it did before.</param>
    protected internal abstract void OnAdd(ContinueEffectRunner runner, int time);

    /// <summary>It is over, with all times that it lay on its owner.</summary>
    protected internal virtual void OnRemove(ContinueEffectRunner runner, int times) { }

    protected internal virtual void OnSchedule(ContinueEffectRunner runner) { }

    protected internal virtual void OnReachMaxCount(ContinueEffectRunner runner) { }

    protected internal virtual void OnPlayerEnterGate(ContinueEffectRunner runner) { }

    /// <summary>Seconds as files write them: 0 or less is the whole battle.</summary>
    protected static float Lasting(float seconds) => seconds > 0 ? seconds : WholeBattle;

    /// <summary>A count as files write it: below 1 there is no limit.</summary>
    protected static int AtMost(int count) => count >= 1 ? count : int.MaxValue;
}

/// <summary>A state with the skill that describes it.</summary>
public abstract class ContinueEffect<TConfig> : ContinueEffect
    where TConfig : SkillConfig, IContinueEffectCfg
{
    public override int SkillId => Config.Id;

    public override bool IsDebuffWithDamage => Config.IsDebuffWithDamage;

    protected TConfig Config { get; private set; } = null!;

    internal sealed override void Init(IContinueEffectCfg config, BattleProperty? source)
    {
        base.Init(config, source);
        Config = (TConfig)config;
    }
}
