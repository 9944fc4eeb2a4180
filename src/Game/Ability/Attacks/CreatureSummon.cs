/*
 * Brings monsters into the battle when an attack strikes. Hit draws one kind by weight, limits the
 * number to the room left for that kind, picks tiles around the owner and hands each to Summon,
 * which creates the monster, shows the effect and sets its launch time. Summon ends with the
 * OnSummon hook, through which the capsule variant hangs a first walk on the monster's
 * AfterLaunch. No counts are kept here: they come from the battle whenever they are needed.
 */
using System.Numerics;
using Varrowmede.Ability.BehaviorTree;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Tells which monsters a skill can bring into the battle.</summary>
public interface IGetRelatedMonsterId
{
    IEnumerable<int> GetRelatedMonsterId();
}

/// <summary>Calls others to help.</summary>
[ClassName(ClassTag.ATTACK)]
public record CfgCreatureSummon : AttackConfigBase, IGetRelatedMonsterId
{
    public SingleSummom[] Summomlist { get; init; } = [];

    /// <summary>How far away they appear, in cells.</summary>
    public int SummonScope { get; init; } = 9999;

    public IEnumerable<int> GetRelatedMonsterId() => Summomlist.Select(kind => kind.TargetId);

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new CreatureSummon(this));

    /// <param name="SummonProbability">A weight among the others.</param>
    /// <param name="SummonMaxNum">No more than so many of this kind at a time, whoever called them.</param>
    /// <param name="DelayTime">Seconds until each can be seen.</param>
    public sealed record SingleSummom(
        int TargetId, int SummonProbability = 1, int SummonNum = 1, int SummonMaxNum = 1, string Effect = "spawn",
        float EffectContinueTime = 0, float DelayTime = 0,
        Obstacles Obstacle = Obstacles.BORDER | Obstacles.STONE | Obstacles.WATER);
}

/// <summary>Those who are called step out of their owner first, and only then begin to fight.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgCapsuleSummon : CfgCreatureSummon
{
    public float MoveOutRange { get; init; } = 1.5f;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new CapsuleSummon(this));
}

public sealed class CapsuleSummon(CfgCapsuleSummon config) : CreatureSummon(config)
{
    protected override void OnSummon(Creature monster) => monster.AfterLaunch = StepOut;

    private void StepOut(Creature monster)
    {
        // The launch comes later than the summon, and the owner may have left in between; then the
        // monster begins with its usual behaviour.
        if (Owner.IsGone)
            return;

        // Read at the launch, so it follows an owner who has moved: with him at Z 8 and a range of
        // 1.5 the monster walks to Z 6.5.
        var place = Owner.Position - new Vector3(0, 0, config.MoveOutRange);
        if (monster.Soul is SoulMoveAndAttack fighter)
            fighter.AddPreactions(soul => soul.MoveToAssured(place));
        else if (monster.Soul is SoulBehaviorTree { Root: { } plan } thinker)
            thinker.SetRoot(new Sequence(
                new MoveAction(new CfgMove { Target = MoveStrategy.FIXED_POSITION, Param = [place.X, place.Y, place.Z] }),
                new CallFunc(() => thinker.SetRoot(plan))));
    }
}

public class CreatureSummon(CfgCreatureSummon config) : Attack
{
    private const float PlainLaunchTime = 0.2f;

    public override AttackConfigBase Config => config;

    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy) =>
        new(CanSummon() ? CanAttackDetail.Result.OK : CanAttackDetail.Result.GENERAL_ERR);

    protected override void Hit(int index, int point)
    {
        // Asked again at the blow, since the counts may have changed after CanAttack. Past this
        // point the list is not empty and each kind has room for at least one more.
        if (!CanSummon())
            return;

        var weights = config.Summomlist.Select(kind => kind.SummonProbability).ToArray();
        var chosen = config.Summomlist[GameUtils.RandomIndexByWeight(weights, GameUtils.Rng)];
        // With a maximum of 5, 3 alive and a SummonNum of 4, free is 2, so 2 are called.
        var free = chosen.SummonMaxNum - Battle.CountOfMonster(chosen.TargetId);
        foreach (var place in Battle.PickRandomTileInBox(
            Owner.Position, config.SummonScope, Math.Min(free, chosen.SummonNum), chosen.Obstacle))
            Summon(chosen, place);
    }

    protected virtual void OnSummon(Creature monster) { }

    /// <summary>None of its kinds is complete.</summary>
    private bool CanSummon() => config.Summomlist.Length > 0 && Owner.BattleObjectState != BattleObject.State.DEAD
        && config.Summomlist.All(kind => Battle.CountOfMonster(kind.TargetId) < kind.SummonMaxNum);

    private void Summon(CfgCreatureSummon.SingleSummom kind, Vector3 place)
    {
        // If no monster comes of it, no effect is shown and the hook is not called.
        if (Battle.CreateMonster(place, kind.TargetId) is not { } monster)
            return;

        Effect.LoadFx(kind.Effect).To(place).LifeTime(MathF.Max(1, kind.EffectContinueTime));
        monster.LaunchTime = kind.DelayTime > 0 ? kind.EffectContinueTime : PlainLaunchTime;
        if (kind.DelayTime > 0)
            monster.PlayDummyCreateAnim(kind.DelayTime);
        OnSummon(monster);
    }
}
