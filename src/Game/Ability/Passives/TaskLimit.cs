/*
 * Applies one limit to its owner for the length of a task. Init stores the limit and carries out
 * those that work at once, while the listeners from Awake compare the stored limit at each heal or
 * hit. OnTaskOver ends it.
 */
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;

namespace Varrowmede.Ability.Passives;

/// <summary>The handicap that a task lays on the hero while it runs.</summary>
public sealed class TaskLimit : AbilityBase
{
    /// <summary>
    /// Applied and removed through the same array, so that both sides match.
    /// </summary>
    private static readonly OneProperty[] HalfAttack = [new(PropertyAdjType.BUFF_DAMAGE, -0.5f)];

    private BattleTaskExtraLimit limit;

    /// <summary>
    /// Half health is taken from what he has now, not from the maximum: a hero at 80 percent goes
    /// to 40.
    /// </summary>
    public void Init(BattleTaskExtraLimit limit)
    {
        this.limit = limit;
        Active = true;
        if (limit == BattleTaskExtraLimit.HALF_ATTACK)
            PropertyAdjHelper.ApplyAdjustmentTo(HalfAttack, Owner);
        else if (limit == BattleTaskExtraLimit.HALF_HP && Owner.Life is { } life)
            life.SetCurrentHpImmediatelyByPercent(life.CurrentHpPercentage * 0.5f);
    }

    public void OnTaskOver()
    {
        // Lost health is not given back here; the attack adjustment is the one thing undone.
        if (limit == BattleTaskExtraLimit.HALF_ATTACK)
            PropertyAdjHelper.RemoveAdjustmentFrom(HalfAttack, Owner);
        Active = false;
    }

    protected override void Awake()
    {
        ListenOwn<BattleEvents.ProcessHeal>(
            heal =>
            {
                if (limit == BattleTaskExtraLimit.FORBID_HEAL)
                    heal.processResult.HpChange = 0;
            },
            DamageProcessPriority.WHATEVER);
        ListenOwn<BattleEvents.ProcessDamage>(
            hit =>
            {
                if (limit == BattleTaskExtraLimit.DIE_ON_HERT)
                    hit.processes.Add(DamageProcess.HEAD_SHOT);
            },
            DamageProcessPriority.BATTLE_TASK);
    }
}
