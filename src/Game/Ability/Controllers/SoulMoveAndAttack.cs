/*
 * Builds the souls of monsters that walk and attack, of monsters that only attack, and of the
 * hero's companion. Each update of a walking monster runs the base update first and ends there
 * while an attack, an uninterruptible walk or a preaction holds it. Otherwise an attack goes
 * before a walk, and only without one does it start to walk or renew its way. The limits in the
 * config act through IsAttackValid and ShouldMove, which compare them with counts kept by the base
 * class.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <summary>Walks about and attacks when it can.</summary>
[ClassName(ClassTag.BEHAVIOUR)]
public sealed record CfgSoulMoveAndAttack : CfgSoulMonster
{
    public MoveTrigger MoveTrigger { get; init; }

    /// <summary>Seconds from one walk to the next at least.</summary>
    public float Interval { get; init; }

    /// <summary>Attacks between two walks, and walks between two attacks; below 1: any number.</summary>
    public int AttackLimitAfterMove { get; init; } = -1;

    /// <summary>
    /// With 2, ShouldMove lets a walk begin at a count of 0 or 1 and refuses it at 2.
    /// </summary>
    public int MoveLimitAfterAttack { get; init; } = -1;

    /// <summary>How it walks while it is calm: by default it stands.</summary>
    public MoveStrategy MoveStrategy { get; init; }

    public float[] MoveParam { get; init; } = [];

    public MoveStrategy MoveStrategyInWrath { get; init; }

    public float[] MoveParamInWrath { get; init; } = [];

    [Sound]
    public string MoveAudio { get; init; } = "";

    /// <summary>
    /// The moves in wrath are checked only if the calm ones have no flaw, so one flaw is reported
    /// at a time.
    /// </summary>
    internal override string? Flaw =>
        SoulMonster.FlawOfMove(MoveStrategy, MoveParam) ?? SoulMonster.FlawOfMove(MoveStrategyInWrath, MoveParamInWrath);

    public override AbilityBase Build(BattleObject owner)
    {
        // Setup has to follow at once: config is null until then, and both overridden checks read
        // it without asking.
        var soul = Install<SoulMoveAndAttack>(owner);
        soul.Setup(this);
        return soul;
    }
}

public sealed class SoulMoveAndAttack : SoulMonster
{
    /// <summary>Seconds until it looks again for the way to somebody who walks too.</summary>
    private const float SecondsOfWay = 5;
    private const float SecondsOfFlight = 0.5f;

    private CfgSoulMoveAndAttack config = null!;
    /// <summary>
    /// Grows only in updates that reach FollowTarget, and returns to 0 only when the way is renewed
    /// there.
    /// </summary>
    private float refreshTimer;

    internal void Setup(CfgSoulMoveAndAttack config)
    {
        this.config = config;
        LoadMove(
            config.MoveTrigger,
            (config.MoveStrategy, config.MoveParam),
            (config.MoveStrategyInWrath, config.MoveParamInWrath));
    }

    protected override bool IsAttackValid(AttackContext context) =>
        (config.AttackLimitAfterMove < 1 || AttackCountSinceLastMove < config.AttackLimitAfterMove)
        && base.IsAttackValid(context);

    protected override bool ShouldMove() =>
        (config.MoveLimitAfterAttack < 1 || MoveCountSinceLastAttack < config.MoveLimitAfterAttack)
        && SecondsSinceAction >= config.Interval
        && base.ShouldMove();

    protected override void OnMove()
    {
        base.OnMove();
        if (config.MoveAudio != "")
            KAudio.Instance.PlaySound(config.MoveAudio);
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        // The order counts: RunPreaction is not even called during an attack or a walk that can't
        // be interrupted.
        if (IsAttacking || (IsMoving && !MoveInterruptable) || RunPreaction())
            return;

        if (FindAvaiableAttack() is { } attack)
        {
            // A walk still under way here is interruptible, or the check above would have
            // returned. It ends before the attack begins.
            StopMove(canNotMove: false);
            StartAttack(attack);
        }
        else if (!IsMoving)
        {
            if (ShouldMove())
                Move();
        }
        else
        {
            FollowTarget();
        }
    }

    private void FollowTarget()
    {
        refreshTimer += BattleDeltaTime;
        // A flyer looks again after more than 0.5 seconds, all others after more than 5, and only
        // when walking to a target.
        var most = Owner.Property!.MoveType == CreatureMoveType.FLY ? SecondsOfFlight : SecondsOfWay;
        if (CurStrategy != MoveStrategy.TO_TARGET || refreshTimer <= most)
            return;

        refreshTimer = 0;
        Move();
    }
}

/// <summary>Stands where it is and attacks when it can.</summary>
[ClassName(ClassTag.BEHAVIOUR)]
public sealed record CfgSoulStandAndCast : CfgSoulMonster
{
    public override AbilityBase Build(BattleObject owner) => Install<SoulStandAndCast>(owner);
}

public sealed class SoulStandAndCast : SoulMonster
{
    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        if (!IsAttacking && !RunPreaction() && FindAvaiableAttack() is { } attack)
            StartAttack(attack);
    }
}

/// <summary>A companion of the hero. What it does comes from its other skills.</summary>
[ClassName(ClassTag.BEHAVIOUR)]
public sealed record CfgSoulBuddy : SkillConfig
{
    public override AbilityBase Build(BattleObject owner) => AddUniqueAbility<SoulBuddy>(owner);
}

public sealed class SoulBuddy : SoulBase
{
    protected override void Start()
    {
        base.Start();
        Owner.Animator?.SetMoveSpeed(Owner.Property!.GetFloat(PName.MoveSpeed));
        Owner.Animator?.Idle();
    }
}
