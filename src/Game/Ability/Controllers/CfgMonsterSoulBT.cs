/*
 * Builds monsters' wits as behaviour trees. Build applies the passive skills, adds the
 * SoulBehaviorTree and hands it the root that the derived record makes. In both trees a Repeat
 * keeps an ActiveSelector going, which asks its children from the first one in every tick, so an
 * attack that becomes possible breaks off a walk or an idle.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.BehaviorTree;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <summary>Wits that are a tree.</summary>
public abstract record CfgMonsterSoulBT : SkillConfig, ICfgMonsterSoul
{
    public int[] PassiveSkills { get; init; } = [];

    public override AbilityBase Build(BattleObject owner)
    {
        // Comes before the tree, so what these skills set on the owner while being built is in
        // place when the conditions draw their first rests.
        CfgSoulMonster.ApplyPassiveSkills(owner, PassiveSkills);
        var soul = AddUniqueAbility<SoulBehaviorTree>(owner);
        // The nodes hold on to the soul, so it has to exist before them.
        if (CreateBehaviorTree(soul) is { } root)
            soul.SetRoot(root);
        return soul;
    }

    /// <summary>Null when something that it needs is missing: the monster stands still then.</summary>
    protected abstract Behavior? CreateBehaviorTree(SoulBehaviorTree soul);
}

/// <summary>Chases, and rushes at its target whenever it is rested.</summary>
[ClassName(ClassTag.BEHAVIOUR)]
public sealed record CfgBTSoulBat : CfgMonsterSoulBT
{
    public int ChargeId { get; init; }

    /// <summary>
    /// The rest between charges; ChargeInitCd counts from the launch of the soul instead.
    /// </summary>
    public Span ChargeCd { get; init; }

    public Span ChargeInitCd { get; init; }

    /// <summary>How often it aims beside the target.</summary>
    public float RandomChargeChance { get; init; }

    public float[] MoveParam { get; init; } = [];

    protected override Behavior? CreateBehaviorTree(SoulBehaviorTree soul)
    {
        if (AddSubAbility<ChargeAttack>(soul.Owner, ChargeId) is not { } charge)
            return null;

        // The order in the first Sequence matters. AttackNotInCd draws a new rest whenever it says
        // yes, so it comes after the launch delay, and the aim is chosen before AttackAction
        // begins the charge. CanAttack is not asked: time alone decides.
        return new Repeat(new ActiveSelector(
            new Sequence(
                Conditions.TimePassedAfterLaunch(soul, ChargeInitCd),
                Conditions.AttackNotInCd(soul, charge, ChargeCd),
                new CallFunc(() => charge.IsRandomAboutTarget = GameUtils.Posibility(RandomChargeChance)),
                new AttackAction(charge)),
            new MoveAction(MoveStrategy.TO_TARGET, charge, MoveParam),
            new IdleAction()));
    }
}

/// <summary>Shambles along, stops to gape or strays, and attacks when it can.</summary>
[ClassName(ClassTag.BEHAVIOUR)]
public sealed record CfgBTSoulGhoul : CfgMonsterSoulBT
{
    public int AtkId { get; init; }

    public Span AtkInitCd { get; init; }

    public float ChanceOfIdle { get; init; }

    public Span IdleTime { get; init; }

    public Span IdleCd { get; init; }

    /// <summary>It never stops nearer than this.</summary>
    public float IdleDistance { get; init; }

    public float ChanceOfRandomMove { get; init; }

    /// <summary>The numbers of <see cref="MoveStrategy.RANDOM_RANGE"/>.</summary>
    public float[] StrayParam { get; init; } = [3, 1, 3, 1];

    /// <summary>
    /// Only the stray numbers are checked, by the rules of RANDOM_RANGE; the walk to the target
    /// takes none.
    /// </summary>
    internal override string? Flaw => SoulMonster.FlawOfMove(MoveStrategy.RANDOM_RANGE, StrayParam);

    protected override Behavior? CreateBehaviorTree(SoulBehaviorTree soul)
    {
        if (AddSubAbility<Attack>(soul.Owner, AtkId) is not { } attack)
            return null;

        // The goal given here is only a start: ChooseWay sets it anew before each walk, on this
        // same node.
        var walk = new MoveAction(MoveStrategy.TO_TARGET, attack, []);
        // IsMoving keeps the idle branch shut during a walk, so stopping is considered only
        // between walks. Once IdleAction runs, its Sequence stays there and does not ask the
        // conditions again. In the third branch the same holds for the walk, so ChooseWay is
        // called once for each walk and not in every tick.
        return new Repeat(new ActiveSelector(
            new Sequence(
                Conditions.TimePassedAfterLaunch(soul, AtkInitCd),
                Conditions.CanAttack(soul, attack),
                new AttackAction(attack)),
            new Sequence(
                Conditions.IsMoving(soul, need: false),
                Conditions.IdleNotInCd(soul, IdleCd),
                Conditions.Roll(ChanceOfIdle),
                Conditions.DistanceToTarget(soul, IdleDistance, lessThan: false),
                new IdleAction(IdleTime)),
            new Sequence(new CallFunc(ChooseWay), walk),
            new IdleAction()));

        // Goal and numbers change together, since each strategy reads Param in its own way. A
        // chance of 0.25 makes about one walk in four stray.
        void ChooseWay() => (walk.Config.Target, walk.Config.Param) = GameUtils.Posibility(ChanceOfRandomMove)
            ? (MoveStrategy.RANDOM_RANGE, StrayParam)
            : (MoveStrategy.TO_TARGET, []);
    }
}
