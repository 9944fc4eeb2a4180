/*
 * Shoots at a place and then leaps there, all within one action whose blows are counted. The first
 * blow fires and stores the landing place, the second begins the leap, and further blows only
 * raise the count. BattleUpdate moves the leap along, and the step that reports the landing starts
 * the follow-up attack. Count and place are cleared at each activation, before the base class
 * begins.
 */
using System.Numerics;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>
/// Shoots with the first blow of its action, leaves the ground with the second and lands where it aimed with the third.
/// </summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgShootAndJumpAttack : CfgFixedBulletAttack
{
    public float Height { get; init; }

    /// <summary>Seconds in the air.</summary>
    public float Duration { get; init; }

    /// <summary>Begins on landing.</summary>
    public int SkillId { get; init; }

    public bool IsShake { get; init; } = true;

    /// <summary>Marks the ground that the landing hits; 0: nothing.</summary>
    public float TipRadius { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        var landing = AddSubAbility<FixedPositionAOEAttack>(owner, SkillId);
        return Add(owner, new ShootAndJumpAttack(this, landing));
    }
}

public sealed class ShootAndJumpAttack : FixedCastingAttack
{
    private readonly CfgShootAndJumpAttack cfg;
    private readonly Attack? attackSkill;
    private readonly Leap leap;
    private Vector3? targetPosition;
    private int blows;

    public ShootAndJumpAttack(CfgShootAndJumpAttack cfg, Attack? attackSkill)
        : base(cfg)
    {
        (this.cfg, this.attackSkill) = (cfg, attackSkill);
        leap = new Leap(this, cfg.Height, cfg.Duration);
    }

    /// <summary>
    /// The leap may outlast the last blow, so the attack stays pending until the owner is down.
    /// </summary>
    public override bool HasPendingAttack => base.HasPendingAttack || leap.IsInAir;

    protected override void OnActive()
    {
        (blows, targetPosition) = (0, null);
        base.OnActive();
    }

    protected override void Hit(int index, int point)
    {
        if (blows == 0)
        {
            base.Hit(index, point);
            GetCastForward(point, out var aim);
            targetPosition = aim with { Y = 0 };
            // The mark is to last until the landing: the wait for the second blow plus the time in
            // the air.
            if (cfg.TipRadius > 0)
                Warn(Effect.WarnDisc(cfg.TipRadius, SecondsToTakeOff(index) + cfg.Duration).To(targetPosition.Value));
        }
        else if (blows == 1)
        {
            // The first blow has set the place, so it cannot be null here.
            leap.Begin(Timeline, index, Timeline!.FindLast(TriggerType.ATTACK), targetPosition!.Value);
        }

        blows++;
    }

    // it looks where it will land, wherever the target runs meanwhile
    protected override Vector3 GetTurnDirection(int point) =>
        targetPosition is { } place ? (place - Owner.Position) with { Y = 0 } : base.GetTurnDirection(point);

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        if (leap.Step(BattleDeltaTime))
            OnJumpHit();
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        // Ends a leap that is cut short. This path does not go through OnJumpHit, so it neither
        // shakes the camera nor starts the follow-up attack.
        leap.Land();
    }

    private float SecondsToTakeOff(int shot)
    {
        var moments = Timeline!.Triggers;
        // Trigger times are fractions of the timeline: moments of 0.2 and 0.5 in an action of 2
        // seconds lie 0.6 seconds apart. If no trigger follows, the index stays on the last one
        // and the result is 0.
        return (moments[Math.Min(shot + 1, moments.Count - 1)].Time - moments[shot].Time) * Timeline.Duration;
    }

    private void OnJumpHit()
    {
        if (cfg.IsShake)
            Battle.Cameras.Shake();
        attackSkill?.BeginAt(TargetObject);
    }
}
