/*
 * Lends a jacket to whoever strikes with a melee weapon and takes it back when the state ends.
 * StrikeJacket hangs itself as a plugin on the weapon's close attack; each strike calls OnStrike,
 * which has the config create a StrikeJacketBuff, and that buff lends and removes the jacket.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;

namespace Varrowmede.Ability.Passives;

/// <summary>A leap with a blade gives its owner a jacket for a while.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgStrikeJacket : SkillConfig, IContinueEffectCfg
{
    /// <summary>The share of his health that the jacket takes before he is hurt.</summary>
    public float Jacket { get; init; }

    public float Duration { get; init; }

    public string Fx { get; init; } = "";

    public float FxLife { get; init; } = 2;

    bool IContinueEffectCfg.IsDebuffWithDamage => false;

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<StrikeJacket>(owner).With(this);

    public ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<StrikeJacketBuff>(target, source, this);
}

public sealed class StrikeJacket : Passive<CfgStrikeJacket>, ICloseAttackPlugin
{
    /// <summary>
    /// The state goes to the striker and the target is not looked at, so a strike without a target
    /// gives the jacket too.
    /// </summary>
    public void OnStrike(BattleObject source, BattleObject? target)
    {
        Effect.LoadFx(Config.Fx).To(Owner, EffectRootType.ANCHOR, EffectPositionType.BODY).LifeTime(Config.FxLife);
        Config.CreateContinueEffect(source, source.Property);
    }

    protected override void Start() => FollowWeapon(AddPlugin);

    private void AddPlugin(AbilityBase ability)
    {
        // The plugin check keeps a blade that is handed over again from carrying two plugins,
        // which would run OnStrike twice per strike.
        if (ability is CloseAttackBase { SourceWeapon.Type: WeaponType.MELEE } blade && blade.GetPlugin<StrikeJacket>() == null)
            blade.AddPlugin(this);
    }
}

/// <summary>The jacket: while it lies on somebody, no other one fits over it.</summary>
public sealed class StrikeJacketBuff : ContinueEffect<CfgStrikeJacket>
{
    public override float Duration => Config.Duration;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time) =>
        runner.Owner.Life?.LendJacketByMaxHp(Config.Jacket);

    /// <summary>
    /// Takes back the same share that OnAdd lent; change both together.
    /// </summary>
    protected internal override void OnRemove(ContinueEffectRunner runner, int times) =>
        runner.Owner.Life?.RemoveJacketByMaxHp(Config.Jacket);
}
