using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Effects;

/// <summary>A shield that takes a number of hits.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgAbsorbShield : SkillConfig, IContinueEffectCfg
{
    public SkillOrEffect Soe { get; init; }

    /// <summary>Hits that it takes.</summary>
    public int Endurance { get; init; }

    /// <summary>How it looks when one hit is left, two, and so on; more look like the last.</summary>
    public string[] AbsorbEffects { get; init; } = ["shield"];

    /// <summary>Shows that it took a hit.</summary>
    public string ChangeEffect { get; init; } = "sparkle";

    /// <summary>Seconds that it lasts where another skill lays it on somebody.</summary>
    public float Time { get; init; } = float.MaxValue;

    bool IContinueEffectCfg.IsDebuffWithDamage => false;

    public override AbilityBase? Build(BattleObject owner)
    {
        if (Soe == SkillOrEffect.EFFECT)
            return null;

        var shield = owner.GetOrAddAbility<AbsorbShield>();
        shield.Add(this, owner.Battle.LoadSkillRunningData(owner, Id));
        return shield;
    }

    public ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<AbsorbShieldEffect>(target, source, this);
}

/// <summary>A shield for a while.</summary>
public sealed class AbsorbShieldEffect : ContinueEffect<CfgAbsorbShield>
{
    public override float Duration => Config.Time;

    /// <summary>Hits that it still takes.</summary>
    internal int Charges { get; set; }

    internal CfgAbsorbShield Shield => Config;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        Charges = Config.Endurance;
        runner.Owner.GetOrAddAbility<AbsorbShield>().AddTempShield(this);
    }

    protected internal override void OnRemove(ContinueEffectRunner runner, int times) =>
        runner.Owner.GetAbility<AbsorbShield>()?.Remove(this);
}
