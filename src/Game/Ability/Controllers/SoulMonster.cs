/*
 * Keeps a monster's attacks and decides when each may begin. LoadAttack fills two lists: ordinary
 * attacks, which derived minds pick with FindAvaiableAttack and begin with StartAttack, and
 * independent ones, which BattleUpdate starts by itself. Each tick counts the time, keeps a
 * target, looks for a reason for wrath and then serves the independent attacks. Wrath opens the
 * ordinary attacks and changes the way of walking, whose counters and steering are shared with the
 * moving half of the class.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;
using Varrowmede.Engine.Pools;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <summary>
/// What all monsters' minds share: attacks with their rests, where to walk, and wrath. A monster is calm until an enemy
/// comes near, somebody beside it notices one, or it is hurt; only then it attacks.
/// </summary>
public abstract partial class SoulMonster : SoulBase
{
    /// <summary>
    /// Seconds between two searches for enemies: with ticks of 0.02, every third one searches.
    /// </summary>
    private const float WrathInterval = 0.05f;

    /// <summary>
    /// The order counts: FindAvaiableAttack looks from the back, so of two that are ready the one
    /// added later wins.
    /// </summary>
    private readonly List<AttackContext> attacks = [];
    /// <summary>
    /// These wait for their own rest alone, not for wrath, Battle.CanAttack or the global rest.
    /// </summary>
    private readonly List<AttackContext> independentAttacks = [];
    private readonly Queue<Action<SoulMonster>> preactions = new();
    private CfgSoulMonster? config;
    /// <summary>
    /// Stays set after the attack has ended, so its Active tells whether one is running.
    /// </summary>
    private AttackContext? currentAtk;
    private AttackContext? currentIndependentAtk;
    private float wrathTimer;

    public bool IsInWrath { get; private set; }

    public override bool IsAttacking => currentAtk is { Attack.Active: true };

    /// <summary>From how near the attack with the shortest reach works.</summary>
    public float MinAttackRange { get; private set; } = float.MaxValue;

    /// <summary>What stops its shots.</summary>
    public Obstacles AttackObstacleMask { get; private set; }

    protected int AttackCountSinceLastMove { get; private set; }

    /// <summary>Takes the attacks of a configuration, all of them off.</summary>
    public void LoadAttack(CfgSoulMonster config)
    {
        this.config = config;
        foreach (var skill in config.Skills)
        {
            if (CreateAttack(skill) is not { } attack)
            {
                // A skill that gives no attack is logged and left out; the others still load.
                Host.Current.Log.Error("skills", $"brain {config.Id}: no attack in [{string.Join(", ", skill.Ids)}]");
                continue;
            }

            // A point in battle time, not a length: at 10, with a first gap of 1.5 and a drawn
            // rest of 0.5, it is 12.
            var start = Battle.Time + Battle.GetMonsterFirstAttackTime(config.Id, config.InitGap) + skill.InitCd.Draw();
            AddAttack(new AttackContext(attack, skill, start));
        }
    }

    public void AddAttack(AttackContext context)
    {
        (context.Strategy == AttackStrategy.INDEPENDENT ? independentAttacks : attacks).Add(context);
        // Both kinds of attack count for the range and for the obstacles, which add up over all
        // its shots.
        MinAttackRange = MathF.Min(MinAttackRange, context.Attack.Range);
        if (context.Attack is CastingAttack casting)
            AttackObstacleMask |= casting.CastingConfig.ProjectileConfig.Obstacle;
    }

    /// <summary>Lets it do something before it decides for itself again, one such thing a tick.</summary>
    public void AddPreactions(Action<SoulMonster> action) => preactions.Enqueue(action);

    public void BecomeWrath()
    {
        if (IsInWrath)
            return;

        // Has to be set before CreateSteering, which chooses the steering by it. That call also
        // halts a walk under way.
        IsInWrath = true;
        CreateSteering();
    }

    /// <summary>
    /// The last sound needs an empty list, so the dying monster must have left it by then.
    /// </summary>
    public override void OnPlayDieAnim() => KAudio.Instance.PlaySound(Battle.Monsters.Count == 0 ? "beast_last" : "beast_pop");

    protected override void Awake()
    {
        base.Awake();
        ListenOwn<BattleEvents.OnHpLoss>(_ => BecomeWrath());
        Owner.Animator?.SetMoveSpeed(Owner.Property!.GetFloat(PName.MoveSpeed));
    }

    protected override void BattleUpdate()
    {
        CountTime();
        if (!IsAttacking)
        {
            // Not during an attack, which keeps the target it began with.
            EnsureAttackTarget();
            if (!IsMoving && config?.FaceTargetWhenIdle == true && attackTarget != null && Owner.CanTurnAround)
                Owner.TurnTo(attackTarget.Position - Owner.Position, smooth: true);
        }

        CheckIsInWrath();
        HandleIndependentAttack();
    }

    /// <summary>Whether an attack may begin, its rest aside.</summary>
    protected virtual bool IsAttackValid(AttackContext context) => context.Strategy switch
    {
        AttackStrategy.NOT_MOVEING => !IsMoving,
        AttackStrategy.NO_OTHER_HITABLE =>
            !attacks.Exists(other => other.Strategy != AttackStrategy.NO_OTHER_HITABLE && IsAttackValid(other)),
        AttackStrategy.HITABLE => context.Attack.CanAttack(CanAttackChecker.START_ATTACK, attackTarget).IsOk,
        _ => true,
    };

    /// <summary>
    /// Leaves rests and wrath aside. ShouldMove relies on that: a monster whose trigger heeds its
    /// attacks stays where one would work, even while that one rests.
    /// </summary>
    protected bool HasValidAttack()
    {
        foreach (var context in attacks)
        {
            if (IsAttackValid(context))
                return true;
        }

        return false;
    }

    protected AttackContext? FindAvaiableAttack()
    {
        if (!IsInWrath || !Battle.CanAttack || !IsGlobalCdFinished())
            return null;

        for (var i = attacks.Count - 1; i >= 0; i--)
        {
            if (attacks[i].IsCdFinished(Battle.Time) && IsAttackValid(attacks[i]))
                return attacks[i];
        }

        return null;
    }

    protected void StartAttack(AttackContext context)
    {
        currentAtk = context;
        context.Active(attackTarget, Attack.AnimOption.NORMAL);
        (MoveCountSinceLastAttack, AttackCountSinceLastMove) = (0, AttackCountSinceLastMove + 1);
        // CountTime stands still during an attack, so SecondsSinceAction starts from 0 when it
        // ends.
        ResetTime();
        // Such an attack serves once. currentAtk still holds it, so IsAttacking stays right while
        // it runs.
        if (context.Strategy == AttackStrategy.BEGIN_TRIGGER)
            attacks.Remove(context);
    }

    /// <summary>
    /// Answers whether something was done, so that the caller can leave its own decision for
    /// another tick.
    /// </summary>
    protected bool RunPreaction()
    {
        if (!preactions.TryDequeue(out var action))
            return false;

        action(this);
        return true;
    }

    private Attack? CreateAttack(MonsterSkill skill)
    {
        if (skill.Combine == MonsterSkill.SkillCombine.SINGLE)
            return AddSubAbility<Attack>(skill.Ids[0]);

        if (skill.Combine == MonsterSkill.SkillCombine.SEQUENCE)
        {
            var sequence = Owner.AddAbility(new SequenceAttack { Active = false });
            foreach (var id in skill.Ids)
            {
                // An id without an attack is skipped, and the sequence goes on with the rest.
                if (AddSubAbility<Attack>(id) is { } attack)
                    sequence.PushAttack(attack);
            }

            return sequence;
        }

        // Zip below stops at the shorter list: three ids with two chances would quietly lose the
        // third, so this counts as no attack.
        if (skill.Probability.Length != skill.Ids.Length)
            return null;

        var choice = Owner.AddAbility(new AlternativeAttack { Active = false });
        foreach (var (id, chance) in skill.Ids.Zip(skill.Probability))
            choice.AddAttack(AddSubAbility<Attack>(id), chance);
        return choice;
    }

    private T? AddSubAbility<T>(int id)
        where T : AbilityBase => SkillConfig.AddSubAbility<T>(Owner, id);

    private bool IsGlobalCdFinished()
    {
        var rest = config?.GlobalSkillCd ?? 0;
        if (rest <= 0.01f)
            return true;

        foreach (var context in attacks)
        {
            // A finish time of 0 or less does not count. With a rest of 2 and an end at 10, time
            // 11 is still too early and 12 is not.
            if (context.Attack.LastFinishTime > 0 && rest > Battle.Time - context.Attack.LastFinishTime)
                return false;
        }

        return true;
    }

    private void HandleIndependentAttack()
    {
        if (currentIndependentAtk is { Attack.Active: true })
            return;

        for (var i = independentAttacks.Count - 1; i >= 0; i--)
        {
            var context = independentAttacks[i];
            if (!context.IsCdFinished(Battle.Time))
                continue;

            // During an ordinary attack it goes without animation, so as not to disturb the one
            // that is playing.
            context.Active(attackTarget, IsAttacking ? Attack.AnimOption.NO_ANIM : Attack.AnimOption.CAN_ABORT);
            currentIndependentAtk = context;
        }
    }

    private void CheckIsInWrath()
    {
        wrathTimer += BattleDeltaTime;
        // Only a monster's own property has the row with the threat ranges; without it, enemies
        // coming near wake nothing.
        if (IsInWrath || wrathTimer < WrathInterval || Owner.Property is not MonsterProperty { ConfigEntry: var row })
            return;

        wrathTimer = 0;
        using var lists = AutoReleaseListPool<BattleObject>.Create();
        var near = lists.GetList();
        Battle.FindNearbyEnemies(Owner.Camp, Owner.Position, row.ThreatRange, near);
        if (near.Count == 0)
            return;

        // Neighbours are woken through BecomeWrath, not through this search, so they don't wake
        // theirs in turn. Should the call reach this monster too, it does nothing, since it is in
        // wrath already.
        BecomeWrath();
        Battle.ApplyToNearbyEnemies(
            Owner.EnemyCamp, Owner.Position, row.ThreatLinkRange, static ally => (ally.Soul as SoulMonster)?.BecomeWrath());
    }
}
