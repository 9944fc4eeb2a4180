/*
 * Shoots a projectile on a rope, then moves either the owner to it or the hook back to him. The
 * first trigger of the action stops its timeline and shoots; the launch event hands the projectile
 * to Throw. Pull and ReelIn answer the events for what was struck or for its destruction: they set
 * phase and speed and let the timeline run on to the trigger that calls Release. BattleUpdate
 * moves owner or hook by phase and redraws the rope, so these steps share attackState, bullet,
 * hook and speed.
 */
using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>A hook on a rope: a wall that it strikes pulls its owner there, from an enemy it comes back.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgCatchBulletAttack : CfgFixedCasting
{
    public CfgBullet Bullet { get; init; } = new();

    /// <summary>An effect that can be drawn out.</summary>
    public string Rope { get; init; } = "";

    /// <summary>The hook, as long as it is out.</summary>
    public string BulletAppear { get; init; } = "";

    /// <summary>An enemy pulls its owner too.</summary>
    public bool IsHitTargetMoveToTarget { get; init; }

    public override IProjectileCfg ProjectileConfig => Bullet;

    public override AbilityBase? Build(BattleObject owner)
    {
        var hook = Add(owner, new CatchBulletAttack(this));
        hook.AddProjectilePlugin(new FindAbleBullet());
        return hook;
    }
}

public sealed class CatchBulletAttack(CfgCatchBulletAttack config) : FixedCastingAttack(config)
{
    private const float LeastTime = 0.1f;
    private const float CatchDistance = 0.1f;

    private readonly CfgCatchBulletAttack config = config;
    private Phase attackState;
    private Projectile? bullet;
    private FxEffect fx;
    private FxEffect rope;
    /// <summary>
    /// Follows the projectile while it flies; after a hit on a wall it stays put as the goal of the
    /// pull.
    /// </summary>
    private Vector3 hook;
    /// <summary>
    /// Units per second, of the owner during AfterHitObstacle and of the hook during
    /// AfterHitTarget.
    /// </summary>
    private Vector3 speed;

    private enum Phase
    {
        None,
        AfterShoot,
        AfterHitObstacle,
        AfterHitTarget,
    }

    private Vector3 Hand => GetSpawnPosition(1);

    /// <summary>
    /// The trigger times are fractions of the action: triggers at 0.2 and 0.7 with a Duration of 1
    /// give 0.5 seconds, so a hook 4 units away moves at 8 units per second. The floor of 0.1 also
    /// keeps a lone trigger from causing a division by zero.
    /// </summary>
    private float MoveTime => Timeline is { } action
        ? MathF.Max(LeastTime, (action.Triggers[^1].Time - action.Triggers[0].Time) * action.Duration)
        : LeastTime;

    public override void ActionTimelineTrigger(int index, TriggerType type, int param)
    {
        if (index > 0)
        {
            Release();
            return;
        }

        // The action waits here until Pull or ReelIn sets its speed to 1, or the next trigger
        // would release the hook in mid-flight.
        Timeline?.SetSpeed(0);
        base.ActionTimelineTrigger(index, type, param);
        LetMove(false);
    }

    protected override void Awake()
    {
        base.Awake();
        Listen<BattleEvents.OnBulletLunch>(told => Throw(told.obj));
        Listen<BattleEvents.OnBulletHitObstacle>(told => Pull(told.obj));
        Listen<BattleEvents.OnBulletHitTarget>(told =>
        {
            if (config.IsHitTargetMoveToTarget)
                Pull(told.obj);
            else if (told.obj == bullet)
                ReelIn();
        });
        Listen<BattleEvents.OnBattleObjectDestroy>(gone =>
        {
            // it struck nothing at all
            if (gone.obj == bullet && attackState == Phase.AfterShoot)
                ReelIn();
        });
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        if (attackState == Phase.None)
            return;

        // When the hook comes back and the rest of the way is no longer than one step, it is set
        // on the hand and cannot fly past it.
        var step = speed * BattleDeltaTime;
        if (attackState == Phase.AfterShoot && bullet != null)
            hook = bullet.Position;
        else if (attackState == Phase.AfterHitObstacle && Vector3.Distance(hook, Hand) > CatchDistance)
            Owner.Move(step);
        else if (attackState == Phase.AfterHitTarget)
            hook = Vector3.Distance(hook, Hand) > MathF.Max(CatchDistance, step.Length()) ? hook + step : Hand;
        fx.To(hook);
        rope.To(Hand).Toward(hook - Hand).Stretch(Vector3.Distance(hook, Hand));
    }

    protected override void OnDeactive()
    {
        // An attack broken off while the hook is out would otherwise leave its action at speed 0.
        Timeline?.SetSpeed(1);
        base.OnDeactive();
        Release();
        Send(BattleEvents.OnAttackEnd.Create(Owner));
    }

    protected internal override void DestroyAbility()
    {
        Release();
        base.DestroyAbility();
    }

    private void Throw(BattleObject thrown)
    {
        // Other shooters' launches are told here too, so the owner's id decides.
        if (thrown is not Projectile projectile || projectile.SourceProperty.OwnerBattleObjectId != Owner.BattleObjectId)
            return;

        (bullet, hook, attackState) = (projectile, projectile.Position, Phase.AfterShoot);
        fx = Effect.LoadFx(config.BulletAppear).To(hook);
        rope = Effect.LoadFx(config.Rope).To(Hand);
    }

    private void Pull(BattleObject struck)
    {
        if (struck != bullet)
            return;

        // the pool may throw the same one again meanwhile
        bullet = null;
        (attackState, speed) = (Phase.AfterHitObstacle, ((hook - Hand) with { Y = 0 }) / MoveTime);
        Timeline?.SetSpeed(1);
    }

    private void ReelIn()
    {
        // Forgetting the projectile first keeps its later destruction from starting a second
        // return.
        bullet = null;
        (attackState, speed) = (Phase.AfterHitTarget, (Hand - hook) / MoveTime);
        Timeline?.SetSpeed(1);
    }

    /// <summary>
    /// Runs at the later trigger and again on deactivation, so it has to bear being repeated.
    /// </summary>
    private void Release()
    {
        (attackState, bullet) = (Phase.None, null);
        fx.Remove();
        rope.Remove();
        LetMove(true);
    }

    private void LetMove(bool canMove)
    {
        if (Owner.GetAbility<PlayerMove>() is { } move)
            move.CanMove = canMove;
    }
}
