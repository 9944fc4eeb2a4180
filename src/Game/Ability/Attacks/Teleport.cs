/*
 * Moves its owner away in three steps. Hit pauses the timeline, hides the owner and sets it down
 * at the goal at once; BattleUpdate then counts the hidden time and gives the warning; Appear
 * turns the owner to its target, shows it and lets the timeline go on. The flag isHidden ties
 * these together, and OnDeactive uses it to bring back an owner whose attack ends early.
 */
using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Gone here, and after a while there.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgTeleport : CfgTransfer
{
    public string PreMoveEft { get; init; } = "";

    /// <summary>Shows where it will come up, so many seconds before.</summary>
    public string AppearEft { get; init; } = "";

    public float AppearAlterTime { get; init; }

    public string AfterMoveAudio { get; init; } = "";

    public string AfterMoveEft { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new Teleport(this));
}

public sealed class Teleport(CfgTeleport config) : Attack
{
    private Vector3? customTransferTarget;
    private float elapsed;
    private bool isHidden;
    private bool alerted;

    public override AttackConfigBase Config => config;

    public override bool HasPendingAttack => isHidden;

    /// <summary>From now on it goes there, whatever its kind says.</summary>
    public void SetTransferTarget(Vector3 place) => customTransferTarget = place;

    protected override void OnActive()
    {
        Effect.LoadFx(config.PreMoveEft).To(Owner.Position).LifeTime(1);
        base.OnActive();
    }

    protected override void Hit(int index, int point)
    {
        // Must be matched by the GoOn in Appear, or the timeline would stay paused.
        Timeline?.Pause();
        (isHidden, alerted, elapsed) = (true, false, 0);
        Owner.SetVisible(false);
        // The owner stands at the goal while still unseen, so the warning and the arrival effect
        // can simply use Owner.Position.
        Owner.MoveTo(customTransferTarget ?? config.FindTransferTarget(this, Owner.Position));
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        if (!isHidden)
            return;

        elapsed += BattleDeltaTime;
        // With a Duration of 2 and an AppearAlterTime of 0.5, this holds once elapsed is past 1.5;
        // alerted keeps it to one warning for each hit.
        if (!alerted && config.AppearAlterTime > config.Duration - elapsed)
        {
            alerted = true;
            Effect.LoadFx(config.AppearEft).To(Owner.Position).LifeTime(config.AppearAlterTime);
            KAudio.Instance.PlaySound(config.AfterMoveAudio);
        }

        if (elapsed >= config.Duration)
            Appear();
    }

    // a hidden monster could never be beaten
    protected override void OnDeactive()
    {
        base.OnDeactive();
        if (isHidden)
            Appear();
    }

    private void Appear()
    {
        isHidden = false;
        // Without a target it keeps the direction it had.
        if (TargetObject is { } enemy)
            Owner.TurnTo(enemy.Position - Owner.Position);
        Timeline?.GoOn();
        Owner.SetVisible(true);
        Effect.LoadFx(config.AfterMoveEft).To(Owner.Position).LifeTime(1);
    }
}
