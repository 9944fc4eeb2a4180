/*
 * Runs a list of attacks one after another behind a single attack. Build fills the list in the
 * order of the skill ids, activation starts the first entry, and BattleUpdate moves on when the
 * current one is no longer active. Entries with a SubAction of zero or more are not started in
 * turn: they begin when TriggerSubAction is called with their number while an earlier entry runs.
 */
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>Several attacks as one: each begins when the one before is over.</summary>
[ClassName(ClassTag.OTHERS)]
public sealed record CfgSequenceSkillAttack : SkillConfig
{
    public int[] Skills { get; init; } = [];

    public override AbilityBase Build(BattleObject owner)
    {
        var sequence = owner.AddAbility(new SequenceAttack { Active = false });
        foreach (var id in Skills)
        {
            // An id that yields no attack leaves no gap, so places in the sequence need not match
            // those in Skills.
            if (AddSubAbility<Attack>(owner, id) is { } attack)
                sequence.PushAttack(attack);
        }

        return sequence;
    }
}

public sealed class SequenceAttack : Attack
{
    private readonly List<Attack> attackSkill = [];
    private int running;

    public override AttackConfigBase? Config => null;

    public override float Range => Running?.Range ?? float.MaxValue;

    public override bool HasPendingAttack => Running != null;

    /// <summary>
    /// Null once the index has passed the end, which is how the sequence knows that it is over.
    /// </summary>
    private Attack? Running => attackSkill.ElementAtOrDefault(running);

    public void PushAttack(Attack attack) => attackSkill.Add(attack);

    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy) =>
        Running?.CanAttack(checker, enemy) ?? base.CanAttack(checker, enemy);

    /// <summary>The running attack's action has come to a moment at which others join in.</summary>
    internal void TriggerSubAction(int number, Attack parent, int point)
    {
        // only those before the next attack with an action of its own
        foreach (var attack in attackSkill.Skip(running + 1).TakeWhile(attack => attack.SubAction >= 0))
        {
            if (attack.SubAction != number)
                continue;

            if (attack is CastingAttack casting)
                casting.DefaultSpawnPos = Owner.GetAttackPoint(parent.Config!.AttackAnim, point, Owner.Position);
            attack.BeginAt(TargetObject);
        }
    }

    protected override void OnActive()
    {
        running = 0;
        State = AttackState.HIT_FINISHED;
        StartRunning();
    }

    protected override void OnDeactive()
    {
        foreach (var attack in attackSkill)
            attack.Active = false;
        running = 0;
        base.OnDeactive();
    }

    protected override void BattleUpdate()
    {
        // A loop, since several entries may be passed in one update. With SubActions of -1, 0 and
        // -1 and the second idle, the end of the first starts the third at once; were the second
        // still active, the sequence would wait for it.
        while (Running is { Active: false })
        {
            running++;
            StartRunning();
        }

        if (Running == null)
            Active = false;
    }

    private void StartRunning()
    {
        if (Running is not { SubAction: < 0 } next)
            return;

        // Set before the start, so that the attack has its listener from its first moment.
        next.SubActionListener = this;
        next.BeginAt(TargetObject);
    }
}
