/*
 * Runs a jump as a chain of states: PreJump until the first blow, Jump up, Stay while the hidden
 * owner moves after the target, Drop, then AfterHitted. Hit starts the chain, BattleUpdate moves
 * it on by the time spent in the current state, and Land ends it and begins the landing attack. A
 * deactivation in mid-air also goes through Land, so that the owner does not stay hidden and
 * untouchable.
 */
using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Up out of sight, after the target, and down.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgJumpAndFollowAttack : CfgTransfer
{
    public float Height { get; init; }

    /// <summary>Seconds at the top.</summary>
    public float FollowTime { get; init; }

    /// <summary>So many of them it stands still.</summary>
    public float FollBeginTime { get; init; }

    public float Speed { get; init; }

    public int SkillId { get; init; }

    public string TipEffect { get; init; } = "";

    public string FollowAudio { get; init; } = "";

    public string EndAudio { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner)
    {
        // May yield null; Land then skips the landing attack and does the rest.
        var landing = AddSubAbility<FixedPositionAOEAttack>(owner, SkillId);
        return Add(owner, new JumpAndFollowAttack(this, landing));
    }
}

public enum JumpState
{
    PreJump,
    Jump,
    Stay,
    Drop,
    AfterHitted,
}

public sealed class JumpAndFollowAttack(CfgJumpAndFollowAttack config, Attack? landing) : Attack
{
    private const float HideDelay = 0.5f;

    private FxEffect tipEffect;
    private JumpState state;
    private float elapsed;

    public override AttackConfigBase Config => config;

    public override bool HasPendingAttack => state is JumpState.Jump or JumpState.Stay or JumpState.Drop;

    /// <summary>
    /// Jump and Drop take half of Duration each; the time at the top comes on top of that.
    /// </summary>
    private float HalfFlight => config.Duration / 2;

    protected override void OnActive()
    {
        state = JumpState.PreJump;
        base.OnActive();
    }

    protected override void HitStart()
    {
        base.HitStart();
        tipEffect = Warn(Effect.LoadFx(config.TipEffect).To(Owner.Position));
    }

    protected override void Hit(int index, int point)
    {
        // Later blows of the same action must not restart the jump.
        if (state != JumpState.PreJump)
            return;

        Go(JumpState.Jump);
        Leap.SetTouchable(Owner, false);
        Owner.SetVisible(false, HideDelay);
        KAudio.Instance.PlaySound(config.FollowAudio);
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        elapsed += BattleDeltaTime;
        switch (state)
        {
            case JumpState.Jump:
                // Runs the share from 0 to 0.5, the rising half of the arc. With a Duration of 1,
                // 0.25 seconds give 0.25 and so three quarters of Height.
                Rise(elapsed / HalfFlight / 2);
                if (elapsed >= HalfFlight)
                    Go(JumpState.Stay);
                break;
            case JumpState.Stay:
                // Without a target it waits where it is, and the time at the top still runs out.
                if (elapsed >= config.FollBeginTime && TargetObject is { } enemy)
                    Owner.MoveTo(
                        Owner.Position + ((enemy.Position - Owner.Position).Normalized() * (config.Speed * BattleDeltaTime)));
                tipEffect.To(Owner.Position);
                if (elapsed >= config.FollowTime)
                    Go(JumpState.Drop);
                break;
            case JumpState.Drop:
                // Goes on from 0.5, where Jump stopped, so the figure comes down from full height.
                Rise(0.5f + (elapsed / HalfFlight / 2));
                if (elapsed >= HalfFlight)
                    Land();
                break;
        }
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        // Land leaves the pending states, so a jump that has already landed is not landed twice.
        if (HasPendingAttack)
            Land();
    }

    /// <summary>
    /// The clock starts at 0 in each state; what a tick ran over the limit is dropped.
    /// </summary>
    private void Go(JumpState next) => (state, elapsed) = (next, 0);

    /// <summary>Only the figure leaves the ground; its owner stays below it.</summary>
    private void Rise(float share)
    {
        // The parabola 4t(1 - t) is 0 at both ends and 1 at t = 0.5; the clamp keeps a late tick
        // from pushing the figure below the ground.
        var t = Math.Clamp(share, 0, 1);
        Owner.View.RotateRoot.Position = new Vector3(0, config.Height * 4 * t * (1 - t), 0);
    }

    private void Land()
    {
        Go(JumpState.AfterHitted);
        Rise(0);
        Leap.SetTouchable(Owner, true);
        Owner.SetVisible(true);
        tipEffect.Remove();
        Battle.Cameras.Shake();
        KAudio.Instance.PlaySound(config.EndAudio);
        landing?.BeginAt(TargetObject);
    }
}
