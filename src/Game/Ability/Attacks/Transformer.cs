/*
 * Replaces a monster by another one through an attack. TransformAttack plays the effect on Hit and
 * makes the exchange when the action timeline finishes, while the two classes derived from it
 * decide only when the attack may begin. They do so by changing the answer of the base CanAttack,
 * so its other refusals stay in force unless a config says otherwise.
 */
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>Becomes another monster, with the same share of health.</summary>
public abstract record CfgTransformBase : AttackConfigBase, IGetRelatedMonsterId
{
    public int TargetId { get; init; }

    public string Effect { get; init; } = "";

    public float EffectTime { get; init; } = 2;

    public IEnumerable<int> GetRelatedMonsterId() => [TargetId];
}

/// <summary>It does so when its health is low.</summary>
public sealed record CfgTransform : CfgTransformBase
{
    public float HpPct { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new Transformer(this));
}

/// <summary>It does so on an occasion of its kind.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgTransformV2 : CfgTransformBase
{
    public enum Occasion
    {
        NULL,

        /// <summary>Its share of health is at most <see cref="Param"/>.</summary>
        LIFE_PCT,

        /// <summary>It is the last of its side.</summary>
        BUDDY_DIED,
    }

    public Occasion Trigger { get; init; }

    /// <summary>
    /// Read for LIFE_PCT alone; the other occasions ignore it.
    /// </summary>
    [EnumConditionDisplay(nameof(Trigger), Occasion.LIFE_PCT)]
    public float Param { get; init; }

    /// <summary>Then it matters no more how far away the target is.</summary>
    public bool TiggerIgnoreCastRange { get; init; }

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new TransformV2(this));
}

public abstract class TransformAttack(CfgTransformBase config) : Attack
{
    private FxEffect fx;

    public override AttackConfigBase Config => config;

    protected float Health => Owner.Life!.CurrentHpPercentage;

    public override void ActionTimelineFinish()
    {
        // Taken before the exchange, while the owner is still the monster in play. It is a share
        // and not an amount: one that had 0.4 of its health left hands on 0.4 of the new
        // monster's.
        var health = Health;
        fx.Drop();
        // The owner has to be a Creature, or the cast throws. When no new monster comes back, the
        // health is not set, but the attack still finishes below.
        Battle.ReplaceMonster((Creature)Owner, config.TargetId)?.Life!.SetCurrentHpImmediatelyByPercent(health);
        base.ActionTimelineFinish();
    }

    protected override void Hit(int index, int point) =>
        fx = Effect.LoadFx(config.Effect).To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET).LifeTime(config.EffectTime);
}

public sealed class Transformer(CfgTransform config) : TransformAttack(config)
{
    private const float RangeWhileHealthy = 1;

    /// <summary>
    /// With an HpPct of 0.3, a health of 0.5 gives a range of 1, and 0.3 or less gives the usual
    /// range.
    /// </summary>
    public override float Range => Health <= config.HpPct ? base.Range : RangeWhileHealthy;

    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy)
    {
        var result = base.CanAttack(checker, enemy);
        // Only an OK is turned down here, so a caller still sees the base's own reason for a
        // refusal.
        return result.IsOk && Health > config.HpPct ? result with { Err = CanAttackDetail.Result.GENERAL_ERR } : result;
    }
}

public sealed class TransformV2(CfgTransformV2 config) : TransformAttack(config)
{
    /// <summary>
    /// The owner counts as one of its camp, hence 1 and not 0. NULL sets no condition at all.
    /// </summary>
    private bool Triggered => config.Trigger switch
    {
        CfgTransformV2.Occasion.LIFE_PCT => Health <= config.Param,
        CfgTransformV2.Occasion.BUDDY_DIED => Battle.CreatureCount(Owner.Camp) == 1,
        _ => true,
    };

    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy)
    {
        var result = base.CanAttack(checker, enemy);
        // An OK needs the occasion too. Too great a distance is forgiven only if the config allows
        // it and the occasion has come; every other error passes through unchanged.
        return result.Err switch
        {
            CanAttackDetail.Result.OK when !Triggered => new CanAttackDetail(CanAttackDetail.Result.GENERAL_ERR),
            CanAttackDetail.Result.OUT_OF_RANGE when config.TiggerIgnoreCastRange && Triggered =>
                new CanAttackDetail(CanAttackDetail.Result.OK),
            _ => result,
        };
    }
}
