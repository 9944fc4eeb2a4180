using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;

namespace Varrowmede.Ability.Effects;

/// <summary>Whether a skill works by itself, or only where another skill lays it on somebody.</summary>
public enum SkillOrEffect
{
    SKILL,
    EFFECT,
}

/// <summary>Changes numbers of its owner: for good as a skill, for a while as a state.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgAdjustProperty : SkillConfig, IContinueEffectCfg
{
    public SkillOrEffect Soe { get; init; }

    public OneProperty[] Properties { get; init; } = [];

    /// <summary>Seconds that the state lasts; 0 or less: the whole battle.</summary>
    [EnumConditionHide(nameof(Soe), SkillOrEffect.SKILL)]
    public float ContinueTime { get; init; }

    /// <summary>How many times the state can lie on somebody; below 1 there is no limit.</summary>
    [EnumConditionHide(nameof(Soe), SkillOrEffect.SKILL)]
    public int BuffCount { get; init; } = 1;

    [EnumConditionHide(nameof(Soe), SkillOrEffect.SKILL)]
    public float Cd { get; init; }

    public string Fx { get; init; } = "";

    public bool IsDebuff { get; init; }

    public Colour? ChangeColor { get; init; }

    bool IContinueEffectCfg.IsDebuffWithDamage => IsDebuff;

    public override AbilityBase? Build(BattleObject owner)
    {
        if (Soe == SkillOrEffect.EFFECT)
            return null;

        ShowOn(owner, owner.IsPlayer ? 1 : 2 * owner.GetRadius(BattleObject.RadiusType.MODEL));
        PropertyAdjHelper.ApplyAdjustmentTo(Properties, owner);
        return null;
    }

    public ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<ContinueEffectProperty>(target, source, this);

    internal FxEffect ShowOn(BattleObject owner, float scale) =>
        owner.Battle.Effect.LoadFx(Fx).To(owner, EffectRootType.SKIN, EffectPositionType.FEET).Scale(scale);
}

/// <summary>Other numbers for a while. Lying there more than once it counts more than once.</summary>
public sealed class ContinueEffectProperty : ContinueEffect<CfgAdjustProperty>
{
    private FxEffect fx;

    public override float Duration => Lasting(Config.ContinueTime);

    public override int MaxCount => AtMost(Config.BuffCount);

    public override float Cooldown => Config.Cd;

    public override Colour? OwnerChangeColor => Config.ChangeColor;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        PropertyAdjHelper.ApplyAdjustmentTo(Config.Properties, runner.Owner);
        if (!fx.IsAlive)
            fx = Config.ShowOn(runner.Owner, 2 * runner.Owner.GetRadius(BattleObject.RadiusType.MODEL));
    }

    protected internal override void OnRemove(ContinueEffectRunner runner, int times)
    {
        for (var i = 0; i < times; i++)
            PropertyAdjHelper.RemoveAdjustmentFrom(Config.Properties, runner.Owner);
        fx.Remove();
    }
}
