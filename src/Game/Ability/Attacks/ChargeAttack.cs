/*
 * Rushes the owner along a straight way planned in advance and hurts by lending its own damage to
 * his CollideAttack. HitStart calls PlanWay, which fills Sub and duration, and may show a warning;
 * a trigger of the action then calls ChargeStart. Rush moves one step in each tick until the time
 * is up, something hinders the step or Touch meets an enemy. ChargeEnd undoes what ChargeStart
 * changed, so the two must stay paired through IsCharging.
 */
using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>A rush in a straight line that hurts by touch.</summary>
[ClassName(ClassTag.ATTACK)]
public record CfgChargeAttack : CfgAttackWithDamage
{
    public enum Way
    {
        /// <summary>Through the target and on.</summary>
        TO_TARGET,
        FIXED_DISTANCE,
    }

    public CfgChargeAttack() => (DamageType, DamageCalc) = (DamageType.MELEE, DamageCalType.DIRECT);

    public float Speed { get; init; } = 9;

    public float Scale { get; init; } = 1;

    public Way ChargeWay { get; init; }

    /// <summary>Rushes past the target, so many degrees and units away from him at most.</summary>
    public bool IsRandomAboutTarget { get; init; }

    /// <summary>
    /// PlanWay passes half of this to the sector search: 60 arrives there as 30.
    /// </summary>
    public float RandomAngel { get; init; }

    public float MinScope { get; init; }

    /// <summary>
    /// PlanWay caps it at FarthestScope, so the default of 9999 works as 20.
    /// </summary>
    public float MaxScope { get; init; } = 9999;

    public bool StopChargeWhenHitTarget { get; init; } = true;

    /// <summary>How long the rush is, or how far it goes beyond the target.</summary>
    public float ChargeDistance { get; init; }

    /// <summary>Walls throw it back.</summary>
    [EnumConditionDisplay(nameof(ChargeWay), Way.FIXED_DISTANCE)]
    public bool IsRebound { get; init; }

    /// <summary>
    /// Decides just whether the body turns after a bounce; the way itself is reflected in either
    /// case.
    /// </summary>
    [EnumConditionDisplay(nameof(ChargeWay), Way.FIXED_DISTANCE)]
    public bool IsRedirect { get; init; } = true;

    public string ChargeBeginFx { get; init; } = "";

    public string ChargeFx { get; init; } = "";

    public string HitFx { get; init; } = "";

    /// <summary>Aims at the nearest place where it could stand, not at the target himself.</summary>
    public bool IsAdjust { get; init; }

    /// <summary>An effect around the rushing body, which hurts by touch as far as this radius.</summary>
    public string ExtraTrigger { get; init; } = "";

    public float ExtraRadius { get; init; } = 1;

    /// <summary>Seconds for which a line on the ground shows the way before; 0: no line.</summary>
    public float WarnTime { get; init; }

    /// <summary>
    /// The same kinds block the start of the attack, end the free way and throw a rebounding rush
    /// back.
    /// </summary>
    public Obstacles NotPass { get; init; } = Obstacles.BORDER | Obstacles.STONE;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new ChargeAttack(this));
}

public class ChargeAttack(CfgChargeAttack config) : Attack
{
    private const float FarthestScope = 20;
    private const float MostRadius = 0.5f;

    /// <summary>Feels for the wall with less than its width, or it would start inside it.</summary>
    private const float Slimmer = 0.8f;

    private readonly List<GroundHit> hits = [];
    private CollideAttack collideAttack = null!;
    /// <summary>
    /// What the CollideAttack did before the rush, which may be null; ChargeEnd puts it back.
    /// </summary>
    private Damage? touchDamage;
    /// <summary>
    /// The wall of the last bounce. It is passed over until another one is hit, or a body still
    /// close to it could be reflected straight back into it.
    /// </summary>
    private Collider? lastHitCollider;
    private FxEffect chargeEffect;
    private ExtraArea? extraArea;
    /// <summary>
    /// Seconds for the whole way. ChargeStart slows an action that has less time left: 0.5 seconds
    /// left for a rush of 2 give a speed of 0.25. A longer action is not sped up.
    /// </summary>
    private float duration;
    private float elapsed;

    public override AttackConfigBase Config => config;

    public bool IsCharging { get; private set; }

    /// <summary>Whether the next rush aims beside the target.</summary>
    public bool IsRandomAboutTarget { get; set; } = config.IsRandomAboutTarget;

    public override bool HasPendingAttack => IsCharging;

    // it may begin on any ground
    protected override Obstacles NotAttack => Obstacles.NONE;

    /// <summary>The whole way of the rush.</summary>
    protected Vector3 Sub { get; private set; }

    /// <summary>
    /// The enemy is read only after the base check has passed, which is relied on to refuse a
    /// missing one. Creatures in between do not block.
    /// </summary>
    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy)
    {
        var result = base.CanAttack(checker, enemy);
        var width = Owner.GetRadius(BattleObject.RadiusType.MODEL);
        return result.IsOk
            && Battle.HasBarrierOnLine(Owner.Position, enemy!.Position, config.NotPass, width, includeCreatures: false)
            ? result with { Err = CanAttackDetail.Result.BLOCK_BY_OBSTACLE }
            : result;
    }

    public override void ActionTimelineFinish()
    {
        // the rush goes on until its way is over
        if (!IsCharging)
            base.ActionTimelineFinish();
    }

    protected override void Start()
    {
        base.Start();
        collideAttack = Owner.GetOrAddAbility<CollideAttack>();
        Owner.AddColliderListener(this);
    }

    protected override void HitStart()
    {
        base.HitStart();
        PlanWay();
        elapsed = 0;
        lastHitCollider = null;
        Effect.LoadFx(config.ChargeBeginFx).To(Owner.Position).LifeTime(2);
        if (config.WarnTime <= 0)
            return;

        // whom walls throw back is only announced as far as the first one
        var toWall = Battle.NearestRayDistance(Owner.Camp, Owner.Position, Sub.Normalized(), 0, config.NotPass);
        // The strip is as wide as the body and ends at the nearer of way and wall: a way of 12
        // with a wall at 7 is drawn 7 long.
        var width = 2 * Owner.GetRadius(BattleObject.RadiusType.TRIGGER);
        Warn(Effect.WarnStrip(width, MathF.Min(Sub.Length(), toWall), config.WarnTime).To(Owner.Position).Toward(Sub));
    }

    protected override void Event(int index, TriggerType type, int param) => ChargeStart();

    protected override void Hit(int index, int point) => ChargeStart();

    protected virtual void ChargeStart()
    {
        // A second trigger during the rush would save the rush damage as touchDamage, and the
        // owner would keep it afterwards.
        if (IsCharging)
            return;

        IsCharging = true;

        // its action lasts as long as the way
        if (Timeline is { } action && duration > action.RemainTime)
            action.SetSpeed(action.RemainTime / duration);
        touchDamage = collideAttack.Damage;
        collideAttack.Damage = config.CreateDamage(Owner.Property!).Scale(config.Scale);
        Battle.IgnoreMoveBlock(Owner, true);
        chargeEffect = Effect.LoadFx(config.ChargeFx).To(Owner, EffectRootType.SKIN, EffectPositionType.FEET);
        if (config.ExtraTrigger == "")
            return;

        // Made at the first rush that needs it and opened anew for later ones.
        extraArea ??= new ExtraArea(Owner.GetOrAddAbility<NearbyEnemyProbe>());
        extraArea.Open(config.ExtraTrigger, config.ExtraRadius, Owner.Position);
    }

    protected virtual void ChargeEnd()
    {
        // Deactivation comes here even if no rush took place; without this check it would
        // overwrite the touch damage with null or an old value.
        if (!IsCharging)
            return;

        IsCharging = false;
        collideAttack.Damage = touchDamage;
        Battle.IgnoreMoveBlock(Owner, false);
        chargeEffect.Remove();
        extraArea?.Close();
        // ActionTimelineFinish is held back during a rush, so the attack has to be marked as
        // finished here.
        State = AttackState.HIT_FINISHED;
        Timeline = null;
        Owner.Animator?.Idle();
    }

    protected override void BattleUpdate()
    {
        // Rushing first lets the base update see in the same tick that the attack has finished.
        if (IsCharging)
            Rush();
        base.BattleUpdate();
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        ChargeEnd();
    }

    protected internal override void DestroyAbility()
    {
        extraArea?.Close();
        base.DestroyAbility();
    }

    protected override void TriggerEnter(ColliderBridge bridge, Collider other) => Touch(other);

    /// <summary>
    /// Staying counts like entering, so an enemy who already touched the owner when the rush began
    /// still stops it.
    /// </summary>
    protected override void TriggerStay(ColliderBridge bridge, Collider other) => Touch(other);

    private void Touch(Collider other)
    {
        if (IsCharging && config.StopChargeWhenHitTarget
            && BattleObject.Of(other) is Creature creature && creature.Camp != Owner.Camp)
            ChargeEnd();
    }

    private void PlanWay()
    {
        var origin = Owner.Position;
        if (config.ChargeWay == CfgChargeAttack.Way.TO_TARGET && TargetObject is { } enemy)
        {
            var target = config.IsAdjust
                ? Battle.FindPointAvaliableInMap(Owner.GetRadius(BattleObject.RadiusType.TRIGGER), enemy.Position)
                : enemy.Position;
            var way = (target - origin) with { Y = 0 };
            // The body stops short of the target's centre by its radius, at most 0.5, and the free
            // way beyond is added. With a target 5 away, a radius of 0.8 and a ChargeDistance of 3
            // that makes 4.5 + 3 = 7.5, or 5.5 if a wall stands 1 beyond that point.
            var toTarget = MathF.Max(0, way.Length() - MathF.Min(Owner.GetRadius(BattleObject.RadiusType.MODEL), MostRadius));
            // Standing exactly on the target leaves no direction, and normalizing a zero vector
            // gives NaN.
            var direction = way == Vector3.Zero ? Owner.Forward : Vector3.Normalize(way);
            SetWay(direction, toTarget + FreeWay(origin + (direction * toTarget), direction));
            return;
        }

        var forward = Owner.Forward;
        if (IsRandomAboutTarget && TargetObject is { } near)
        {
            var farthest = MathF.Min(FarthestScope, config.MaxScope);
            var point = Battle.FindCastTargetRandomInSector(
                near.Position, forward, config.MinScope, farthest, config.RandomAngel / 2, Obstacles.NONE);
            forward = ((point - origin) with { Y = 0 }).Normalized();
            Owner.TurnTo(forward);
        }

        // A rebounding rush gets its full distance, as BounceOff deals with the walls; others end
        // at the first one.
        SetWay(forward, config.IsRebound ? config.ChargeDistance : FreeWay(origin, forward));
    }

    private float FreeWay(Vector3 from, Vector3 direction) =>
        MathF.Min(config.ChargeDistance, Battle.NearestRayDistance(Owner.Camp, from, direction, 0, config.NotPass));

    /// <summary>
    /// A way of 4.5 at a speed of 9 takes 0.5 seconds. A blocked way of 0 gives a duration of 0,
    /// which ends the rush at its first tick.
    /// </summary>
    private void SetWay(Vector3 direction, float length) => (Sub, duration) = (direction * length, length / config.Speed);

    private void Rush()
    {
        elapsed += BattleDeltaTime;
        // The tick that passes the end moves no more, so the rush does not overshoot, and a
        // duration of 0 never reaches the division below.
        if (duration <= 0 || elapsed > duration)
        {
            ChargeEnd();
            return;
        }

        var before = Owner.Position;
        var step = Sub * (BattleDeltaTime / duration);
        Owner.Move(step);
        // Move may stop the body early. Landing where the step should lead, seen from above, means
        // that nothing was in the way.
        if (GameUtils.DistanceXZ(Owner.Position, before + step) < GameUtils.kFloatApproximateEpsilon)
            return;

        if (config.IsRebound)
            BounceOff(before);
        else
            ChargeEnd();
    }

    /// <summary>
    /// Looks from the place before the step for the first fitting wall and mirrors the way there:
    /// (3, 0, 4) against a normal of (-1, 0, 0) becomes (-3, 0, 4). The elapsed time runs on, so
    /// bounces do not prolong the rush. If no wall fits, the direction stays.
    /// </summary>
    private void BounceOff(Vector3 from)
    {
        var radius = Owner.GetRadius(BattleObject.RadiusType.TRIGGER);
        Battle.Host.Ground.Cast(hits, from, Sub.Normalized(), radius, BattleField.ObstacleLayerMask, radius * Slimmer);
        foreach (var hit in hits)
        {
            var kind = ObstacleTools.AsObstacle(BattleField.GetBattleObjectCategory(hit.Collider, Owner.Camp));
            // A zero normal would leave the way unchanged and still mark the wall as used.
            if ((kind & config.NotPass) == 0 || hit.Collider == lastHitCollider || hit.Normal == Vector3.Zero)
                continue;

            lastHitCollider = hit.Collider;
            Sub = Vector3.Reflect(Sub, hit.Normal) with { Y = 0 };
            if (config.IsRedirect)
                Owner.TurnTo(Sub);
            Effect.LoadFx(config.HitFx).To(hit.Point).LifeTime(3);
            return;
        }
    }
}
