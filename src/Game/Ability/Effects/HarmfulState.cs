using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Ability.Effects;

/// <summary>A skill that does nothing by itself: others lay it on somebody.</summary>
public abstract record StateConfig : SkillConfig, IContinueEffectCfg
{
    /// <summary>Shown as long as it lasts.</summary>
    public string Fx { get; init; } = "";

    /// <summary>Sounds as it begins.</summary>
    public string Audio { get; init; } = "";

    public bool IsDebuff { get; init; } = true;

    /// <summary>Colours whom it lies on.</summary>
    public Colour? ChangeColor { get; init; }

    bool IContinueEffectCfg.IsDebuffWithDamage => IsDebuff;

    public sealed override AbilityBase? Build(BattleObject owner) => null;

    public abstract ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source);
}

/// <summary>Damage that comes again and again.</summary>
public sealed record CfgIntervalDamage : CfgDamage
{
    /// <summary>Seconds that it goes on; 0 or less: the whole battle.</summary>
    public float Time { get; init; }

    public float Interval { get; init; }
}

/// <summary>A state that is seen on its owner and hurts him in the name of whoever laid it on.</summary>
public abstract class HarmfulState<TConfig> : ContinueEffect<TConfig>
    where TConfig : StateConfig
{
    private FxEffect fx;

    public override Colour? OwnerChangeColor => Config.ChangeColor;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time) => Show(runner.Owner);

    protected internal override void OnRemove(ContinueEffectRunner runner, int times) => fx.Remove();

    /// <summary>Lets it be seen, unless it still is.</summary>
    protected void Show(BattleObject owner)
    {
        if (fx.IsAlive)
            return;

        KAudio.Instance.PlaySound(Config.Audio);
        fx = owner.Battle.Effect.LoadFx(Config.Fx).To(owner, EffectRootType.SKIN, EffectPositionType.FEET)
            .Scale(2 * owner.GetRadius(BattleObject.RadiusType.MODEL));
    }

    /// <summary>Hurts by the strength of whoever laid it on.</summary>
    protected void Hurt(BattleObject victim, CfgDamage damage, float scale = 1)
    {
        if (SourceProperty != null)
            Hurt(victim, damage.Create(SourceProperty).Scale(scale));
    }

    protected void Hurt(BattleObject victim, Damage damage)
    {
        damage.Tag |= DamageTag.FROM_DEBUFF;
        victim.Life?.Hurt(SourceProperty, damage, Vector3.Zero);
    }
}
