/*
 * Lays a state on its target whose ticks start a fixed set of attacks. Build lays it on the
 * skill's own owner and returns null, because the runner holds the state. OnAdd turns the skill
 * ids into attacks once, and OnSchedule begins them all at one target.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Effects;

/// <summary>Begins attacks again and again, beside whatever its owner does.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgIntervalCast : SkillConfig, IContinueEffectCfg
{
    public int[] SkillIds { get; init; } = [];

    public float Interval { get; init; }

    public bool IsDebuffWithDamage { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        CreateContinueEffect(owner, owner.Property);
        return null;
    }

    public ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<ContinueEffectCast>(target, source, this);
}

public sealed class ContinueEffectCast : ContinueEffect<CfgIntervalCast>
{
    private readonly List<Attack> atks = [];

    public override float Duration => float.MaxValue;

    public override float Interval => Config.Interval;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        foreach (var id in Config.SkillIds)
        {
            // An id that doesn't yield an Attack is passed over, so atks may be shorter than
            // SkillIds.
            if (SkillConfig.AddSubAbility<Attack>(runner.Owner, id) is not { } attack)
                continue;

            attack.Option = Attack.AnimOption.NO_ANIM;
            atks.Add(attack);
        }
    }

    protected internal override void OnSchedule(ContinueEffectRunner runner)
    {
        var battle = runner.Owner.Battle;
        var target = battle.AttackTarget(runner.Owner, null);

        // it needs nobody in reach, but between fights it rests
        if (target == null && (battle.AllMonsterDied || !battle.CanAttack))
            return;

        // The target is null here when a fight is on but nobody was found; the attacks begin all
        // the same.
        foreach (var attack in atks)
            attack.BeginAt(target);
    }
}
