using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>A leap onto a place, and what happens where it lands.</summary>
public sealed record CfgJumpAttack : CfgTransfer
{
    public float Height { get; init; }

    /// <summary>Begins on landing.</summary>
    public int SkillId { get; init; }

    public bool IsShake { get; init; } = true;

    /// <summary>Lands on the target himself.</summary>
    public bool IsAdjust { get; init; }

    public string TipEffect { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner)
    {
        var landing = AddSubAbility<FixedPositionAOEAttack>(owner, SkillId);
        return owner.AddAbility(new JumpAttack(this, landing) { Active = false });
    }
}

public sealed class JumpAttack(CfgJumpAttack config, Attack? landing) : Attack
{
    private Vector3 originPosition;
    private Vector3 targetPosition;
    private FxEffect preEffect;
    private float airTime = -1;

    public override AttackConfigBase Config => config;

    public override bool HasPendingAttack => airTime >= 0;

    protected override void OnActive()
    {
        originPosition = Owner.Position;
        targetPosition = config.FindTransferTarget(this, originPosition) with { Y = originPosition.Y };
        if (config.IsAdjust && TargetObject is { } enemy)
            targetPosition = Battle.FindPointAvaliableInMap(Owner.GetRadius(BattleObject.RadiusType.TRIGGER), enemy.Position);
        base.OnActive();
    }

    protected override void HitStart()
    {
        base.HitStart();
        preEffect = Effect.LoadFx(config.TipEffect).To(targetPosition);
    }

    protected override Vector3 GetTurnDirection(int point) => targetPosition - originPosition;

    /// <summary>The first moment of the action takes it off the ground.</summary>
    protected override void Hit(int index, int point)
    {
        if (index != 0)
            return;

        airTime = 0;
        Owner.SetTriggerEnable(false);
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        if (airTime < 0)
            return;

        airTime += BattleDeltaTime;
        var t = config.Duration > 0 ? MathF.Min(1, airTime / config.Duration) : 1;
        var place = Vector3.Lerp(originPosition, targetPosition, t);
        Owner.MoveTo(place + new Vector3(0, config.Height * 4 * t * (1 - t), 0), keepOnGround: false);
        if (t >= 1)
            Land();
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        if (airTime >= 0)
            Land();
    }

    protected internal override void DestroyAbility()
    {
        preEffect.Remove();
        base.DestroyAbility();
    }

    private void Land()
    {
        airTime = -1;
        Owner.KeepOnGround();
        Owner.SetTriggerEnable(true);
        preEffect.Remove();
        if (config.IsShake)
            Battle.Stage.Camera.Shake(Battle.Stage.Time);
        if (landing == null)
            return;

        landing.TargetObject = TargetObject;
        landing.Active = true;
    }
}
