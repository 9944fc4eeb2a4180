/*
 * Makes the yes-or-no leaves of the decision trees. Each factory wraps a function that is asked
 * anew in every tick that reaches it, so targets, times and distances are current, while drawn
 * times are kept between the questions. In a Sequence a no stops everything behind it.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Ability.BehaviorTree;

/// <summary>A question that is answered at once.</summary>
public sealed class Condition(Func<bool> ask) : Behavior
{
    protected override Status Update() => ask() ? Status.SUSCCESS : Status.FAILURE;
}

/// <summary>The questions that monsters ask themselves.</summary>
public static class Conditions
{
    public static Condition CanAttack(SoulBehaviorTree soul, Attack attack) =>
        new(() => attack.CanAttack(CanAttackChecker.START_ATTACK, soul.GetAttackTarget()).IsOk);

    /// <summary>The attack is rested. Its next rest is drawn as soon as this one is over.</summary>
    public static Condition AttackNotInCd(SoulBehaviorTree soul, Attack attack, Span rest) => Rested(
        soul,
        () => attack.LastFinishTime,
        () => rest.Draw(1 - soul.Owner.Property!.GetFloat(PropertyAdjType.MONSTER_ATTACK_INTERVAL)));

    /// <summary>
    /// Taken as written, while the rest of an attack is scaled by the owner's
    /// MONSTER_ATTACK_INTERVAL: 0.2 there gives a factor of 0.8.
    /// </summary>
    public static Condition IdleNotInCd(SoulBehaviorTree soul, Span rest) =>
        Rested(soul, () => soul.IdleFinishTime, () => rest.Draw());

    public static Condition TimePassedAfterLaunch(SoulBehaviorTree soul, Span delay)
    {
        // Drawn once, when the tree is made, and kept for good.
        var time = delay.Draw();
        return new Condition(() => soul.Owner.Battle.Time - soul.LaunchTime > time);
    }

    public static Condition DistanceToTarget(SoulBehaviorTree soul, float distance, bool lessThan) => new(() =>
    {
        // Without a target the answer is no, whichever way lessThan points.
        if (soul.GetAttackTarget() is not { } target)
            return false;

        var now = BattleField.BGDistance(target.Position, soul.Owner.Position);
        return lessThan ? now < distance : now > distance;
    });

    public static Condition IsMoving(SoulBehaviorTree soul, bool need) => new(() => soul.MoveAbility.Moving == need);

    public static Condition Roll(float chance) => new(() => GameUtils.Posibility(chance));

    private static Condition Rested(SoulBehaviorTree soul, Func<float> end, Func<float> draw)
    {
        var time = draw();
        return new Condition(() =>
        {
            // After an end at 10 and a draw of 3, the answer is no up to and including 13.
            if (time >= soul.Owner.Battle.Time - end())
                return false;

            // A yes uses up the draw even if a later condition in the same Sequence fails, so
            // asking has an effect.
            time = draw();
            return true;
        });
    }
}
