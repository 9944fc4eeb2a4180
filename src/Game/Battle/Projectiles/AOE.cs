/*
 * Runs an area attack from launch to removal. Launch places it, adds its attack switched off and
 * either warns first or begins at once; Begin switches the attack on. Step moves the warning
 * along, applies growth and widening, and once the attack is no longer active counts down to
 * removal. Events about the gate or the owner can end it sooner.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

/// <summary>An area on the ground or around somebody. It may warn first; then its attack hurts whoever is inside.</summary>
public sealed class AOE(CfgAOE config) : Projectile
{
    private AOEAttack attack = null!;
    private FxEffect warning;
    private RayView? ray;
    private float length;
    private float widest;
    /// <summary>
    /// Radius gained per second: from 1 to 3 in half a second is 4. Step stops at widest, which is
    /// 0 until Widen is called, so without that call the size stays.
    /// </summary>
    private float widening;
    private float growTimer;
    private int growStep;
    private float removeWaiting = config.DelayRemove;
    /// <summary>
    /// The attack is inactive both before it begins and after it is over. This tells the two apart,
    /// so the countdown to removal does not start during the warning.
    /// </summary>
    private bool isRunning;

    public CfgAOE Config => config;

    public new ProjectileView View => (ProjectileView)base.View;

    private bool Grows => config.Scales.Length > 0;

    public override float GetRadius(RadiusType type) => View.Radius * Node.Scale.X;

    public override void InitDamage(Damage damage)
    {
        base.InitDamage(damage);
        damage.Scale(this, Grows ? config.Scales[0] : config.Scale);
    }

    public override void Launch(in ProjectileParam launch)
    {
        Position = launch.SpawnPosition;
        // Kept forward, it faces as its parent does and ignores the launch direction.
        if (config is { FollowType: AOEFollowType.POSITION_ROTATION, IsKeepForward: true })
            SetLocalRotation(Quaternion.Identity);
        else
            TurnTo(launch.Direction);
        // Comes after the spawn position because it overrides it; without such a point the spawn
        // position stays.
        if (PointOfOwner() is { } point)
            Node.Position = point;
        if (config.IsRay)
            RefreshRay();
        attack = new AOEAttack(config) { Active = false };
        AddAbility(attack);
        ListenForEnd();
        if (config.DelayActive > 0)
            Warn();
        else
            Begin();
        base.Launch(launch);
    }

    /// <summary>Draws it out from one place to another, as wide as it is.</summary>
    public void Span(Vector3 from, Vector3 to)
    {
        // It lies around its middle: from (0, 1, 0) to (6, 1, 8) it is placed at (3, 0, 4) with a
        // length of 10.
        Position = Vector3.Lerp(from, to, 0.5f) with { Y = 0 };
        length = GameUtils.DistanceXZ(from, to);
        View.SetSize(View.Radius, length);
    }

    /// <summary>Lets it become wider while it lies there.</summary>
    public void Widen(float radius, float seconds) => (widest, widening) = (radius, (radius - View.Radius) / seconds);

    public override void Step()
    {
        base.Step();
        if (BattleObjectState == State.DEAD)
            return;

        if (config.FollowType != AOEFollowType.NONE)
            warning.To(Position).Toward(Forward);
        // Growth and widening also go on during the warning, since isRunning is checked only after
        // them.
        Grow();
        if (View.Radius < widest)
            View.SetSize(MathF.Min(widest, View.Radius + (widening * Battle.DeltaTime)), length);
        if (!isRunning)
            return;

        if (attack.Active)
        {
            if (config.IsRay)
                RefreshRay();
            return;
        }

        removeWaiting -= Battle.DeltaTime;
        if (removeWaiting < 0)
            OnRemove();
    }

    private void ListenForEnd()
    {
        var owner = SourceProperty.OwnerBattleObjectId;
        Listen<BattleEvents.PlayerEnterGate>(_ => OnRemove());
        Listen<BattleEvents.OnBattleObjectDestroy>(gone =>
        {
            if (gone.obj.BattleObjectId != owner)
                return;

            // his node will be somebody else's
            if (config.DieWithOwner)
                OnRemove();
            else
                Node.SetParent(Battle.ObjectRoot, keepWorld: true);
        });
        // The end of the owner's attack removes it at once, even while it still warns.
        Listen<BattleEvents.OnAttackEnd>(end =>
        {
            if (end.obj.BattleObjectId == owner)
                OnRemove();
        });
    }

    private void Warn()
    {
        View.VisibilityRoot.SetActive(false);
        var (radius, seconds) = (GetRadius(RadiusType.TRIGGER), config.DelayActive);
        // A named effect takes precedence and gets no size from here. The strip is twice the
        // radius wide and takes its other measure from the refreshed ray.
        warning = config.WaringFx != "" ? Battle.Effect.LoadFx(config.WaringFx).LifeTime(seconds)
            : config.IsRay ? Battle.Effect.WarnStrip(2 * radius, RefreshRay(), seconds)
            : Battle.Effect.WarnDisc(radius, seconds);
        warning.To(Position).Toward(Forward).EndWith(this);
        DelayInvoke(seconds, Begin);
    }

    /// <summary>
    /// The ray is made on first use; callers check IsRay first, so other areas never have one.
    /// </summary>
    private float RefreshRay() =>
        (ray ??= View.AsRay(config.Obstacle)).RefreshRay(this, width: 0.1f, root: null);

    /// <summary>
    /// Null when no point is named, the owner is not found or his model lacks that point.
    /// </summary>
    private Vector3? PointOfOwner() =>
        config.FollowRootName != "" && Battle.GetCreatureById(SourceProperty.OwnerBattleObjectId) is { } owner
            && owner.View.Model.Model.Points.TryGetValue(config.FollowRootName, out var point) ? point : null;

    private void Begin()
    {
        warning.Remove();
        View.VisibilityRoot.SetActive(true);
        attack.Active = true;
        isRunning = true;
    }

    private void Grow()
    {
        // With scales 1, 1.5 and 2 and an interval of 0.5, it takes 1.5 once more than 0.5 seconds
        // have passed and 2 after more than 1. With one scale or none it stops here from the
        // start.
        if (growStep >= config.Scales.Length - 1)
            return;

        growTimer += Battle.DeltaTime;
        if (growTimer <= config.AoeAtkInterval)
            return;

        // Subtracting keeps the time left over, so the steps do not drift with the length of a
        // tick.
        growTimer -= config.AoeAtkInterval;
        Damage.Scale(this, config.Scales[++growStep]);
    }
}
