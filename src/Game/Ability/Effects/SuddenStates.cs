using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Effects;

/// <summary>Lightning strikes somebody and jumps on.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgThunder : StateConfig
{
    public CfgExploreElectric Electric { get; init; } = new();

    public override ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<Thunder>(target, source, this);
}

/// <summary>It is over at once. Until then it keeps a second one of the same blow away.</summary>
public sealed class Thunder : ContinueEffect<CfgThunder>
{
    public override float Duration => 0;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        if (SourceProperty != null)
            Bomb.Electric(runner.Owner.Battle, SourceProperty, runner.Owner, Config.Electric);
    }
}

/// <summary>Stuns somebody.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgDizzy : StateConfig
{
    public CfgDizzy() => IsDebuff = false;

    public float Duration { get; init; }

    public float FxLife { get; init; } = 2;

    public override ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<ContinueEffectDizzy>(target, source, this);
}

/// <summary>Its own time runs only after the stun, so nobody is stunned again at once.</summary>
public sealed class ContinueEffectDizzy : ContinueEffect<CfgDizzy>
{
    public override DebuffType DebuffType => DebuffType.DIZZY;

    public override float Duration => Config.Duration;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        var owner = runner.Owner;
        owner.Battle.Effect.LoadFx(Config.Fx).To(owner, EffectRootType.ANCHOR, EffectPositionType.BODY).LifeTime(Config.FxLife);
        owner.Dizzy(BattleObject.DizzyType.NORMAL, Config.Duration);
    }
}
