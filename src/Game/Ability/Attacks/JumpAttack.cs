/*
 * Leaps to a place chosen when the attack starts, and begins another attack there. OnActive fixes
 * both ends, HitStart marks the ground, and the first Hit hands the flight to Leap, which
 * BattleUpdate then steps until it reports the landing. OnJumpHit follows only a landing reached
 * that way: a deactivation in mid-air brings the owner down without it.
 */
using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>A leap onto a place, and what happens where it lands.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgJumpAttack : CfgTransfer
{
    public float Height { get; init; }

    /// <summary>Begins on landing.</summary>
    public int SkillId { get; init; }

    public bool IsShake { get; init; } = true;

    /// <summary>Lands on the target himself.</summary>
    public bool IsAdjust { get; init; }

    public string TipEffect { get; init; } = "";

    /// <summary>Marks the ground that the landing hits; 0: nothing.</summary>
    public float TipRadius { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        var landing = AddSubAbility<FixedPositionAOEAttack>(owner, SkillId);
        return Add(owner, new JumpAttack(this, landing));
    }
}

public sealed class JumpAttack : Attack
{
    private readonly CfgJumpAttack config;
    private readonly Attack? landing;
    private readonly Leap leap;
    private Vector3 originPosition;
    private Vector3 targetPosition;
    private FxEffect preEffect;
    private bool isJumped;

    public JumpAttack(CfgJumpAttack config, Attack? landing)
    {
        (this.config, this.landing) = (config, landing);
        leap = new Leap(this, config.Height, config.Duration);
    }

    public override AttackConfigBase Config => config;

    public override bool HasPendingAttack => leap.IsInAir;

    protected override void OnActive()
    {
        isJumped = false;
        originPosition = Owner.Position;
        // Set before the base starts, as GetTurnDirection reads both ends. The target does not
        // move with the enemy afterwards.
        targetPosition = config.FindTransferTarget(this, originPosition) with { Y = originPosition.Y };
        // Replaces the place found above when there is a target: a point of the map for the
        // enemy's position, with room for the owner's radius.
        if (config.IsAdjust && TargetObject is { } enemy)
            targetPosition = Battle.FindPointAvaliableInMap(Owner.GetRadius(BattleObject.RadiusType.TRIGGER), enemy.Position);
        base.OnActive();
    }

    protected override void HitStart()
    {
        base.HitStart();
        var ground = targetPosition with { Y = 0 };
        preEffect = Warn(Effect.LoadFx(config.TipEffect).To(ground));
        // The disc lasts through the wait and the flight: 0.4 seconds to the blow and a Duration
        // of 0.6 make 1.
        if (config.TipRadius > 0)
            Warn(Effect.WarnDisc(config.TipRadius, config.Duration + (Timeline?.SecondsToBlow ?? 0)).To(ground));
    }

    protected override Vector3 GetTurnDirection(int point) => targetPosition - originPosition;

    /// <summary>The first blow of the action takes it off the ground, the last one is the landing.</summary>
    protected override void Hit(int index, int point)
    {
        if (isJumped)
            return;

        isJumped = true;
        // With a single blow, start and end are the same and Leap arrives in its next step.
        // Without a timeline it flies for the full Duration.
        leap.Begin(Timeline, index, Timeline?.FindLast(TriggerType.ATTACK) ?? index, targetPosition);
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        // True in the landing tick only, so the landing attack begins once for each leap.
        if (leap.Step(BattleDeltaTime))
            OnJumpHit();
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        // Does nothing after a normal landing. In mid-air it restores the action's speed and makes
        // the owner touchable again.
        leap.Land();
    }

    private void OnJumpHit()
    {
        preEffect.Remove();
        if (config.IsShake)
            Battle.Cameras.Shake();
        landing?.BeginAt(TargetObject);
    }
}
