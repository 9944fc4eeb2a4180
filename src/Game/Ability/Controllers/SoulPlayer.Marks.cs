using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <content>What shows the player whom his hero aims at, how far he reaches, and what happened to him.</content>
public sealed partial class SoulPlayer
{
    private const float LeastRing = 0.6f;
    private const float BeforeOthers = 5;

    /// <summary>The reach comes and goes so slowly that short steps don't let it blink.</summary>
    private const float ReachFadeSeconds = 0.6f;

    /// <summary>Whoever walks needs only a hint of his reach.</summary>
    private const float ReachOpacity = 0.4f;

    /// <summary>Whoever was hit so many seconds ago can be hit, wherever he stands now.</summary>
    private const float HitCounts = 1.5f;

    private static readonly Colour Bone = new(0xFF, 0xF6, 0xE3);

    private FxEffect targetMark;
    private FxEffect smoke;
    private ReachView? reach;
    private float shownReach;
    private CanAttackDetail.Result aim;
    private float lastHit = -HitCounts;

    /// <summary>The enemy that he aims at; the screen points at it.</summary>
    public BattleObject? MarkedTarget { get; private set; }

    /// <summary>The one who is nearest where he can aim at nobody.</summary>
    public BattleObject? OutOfReach =>
        MarkedTarget == null && Battle.CanAttack && Battle.Time >= lastHit + HitCounts
        ? Battle.FindNearestMonster(Owner.Position, ignore: null, float.MaxValue)
        : null;

    /// <summary>A stone stands between them, or he is too far off.</summary>
    public bool IsTargetSafe => aim != CanAttackDetail.Result.OK;

    /// <summary>He is near enough. What keeps a blade from him may also be a puddle: beyond that he is just out of reach.</summary>
    public bool IsTargetBehindStone => aim == CanAttackDetail.Result.BLOCK_BY_OBSTACLE && Battle.HasBarrierOnLine(
        Owner.Position, MarkedTarget!.Position, Obstacles.STONE, Owner.GetRadius(BattleObject.RadiusType.MODEL), includeCreatures: false);

    /// <summary>He stands on marked ground, and a monster stands so near that their bodies hide the mark.</summary>
    public bool IsHiddenBlowComing
    {
        get
        {
            const float Gap = 0.5f;
            var radius = Owner.GetRadius(BattleObject.RadiusType.MODEL);
            return Owner.Life is { CurrentHp: > 0 } && Effect.IsMarked(Owner.Position, radius) && Battle.Monsters.Any(monster =>
                GameUtils.DistanceXZ(monster.Position, Owner.Position) < radius + monster.GetRadius(BattleObject.RadiusType.MODEL) + Gap);
        }
    }

    public void UpdateAttackRange()
    {
        if (CurrentWeapon?.Main is { } main)
            reach?.Radius = main.Range + Owner.GetRadius(BattleObject.RadiusType.TRIGGER);
    }

    /// <summary>He has gained a level.</summary>
    public void LvUp()
    {
        Effect.LoadFx("level_up").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET).LifeTime(2);
        Send(BattleEvents.LevelUp.Create());
    }

    /// <summary>He holds another weapon.</summary>
    public void UpdateWeapon() =>
        Effect.LoadFx("pick_up").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET).LifeTime(2);

    private void ShowRings()
    {
        Effect.LoadFx("hero_ring").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET);
        reach = new Node("reach", Owner.View.Root).Add(new ReachView { Opacity = 0 });
        Battle.Stage.Star = ((Creature)Owner).View.Model;
        Battle.Stage.Star.Halo = Bone;
        UpdateAttackRange();
    }

    /// <summary>Dust round his feet, new wherever he is put, so that none hangs where he was.</summary>
    private void ShowSmoke()
    {
        smoke.Remove();
        smoke = Effect.LoadFx("hero_smoke").To(Owner, EffectRootType.SKIN, EffectPositionType.FEET);
    }

    private void ShowAttackRange(bool isWalking) =>
        shownReach = isWalking && CurrentWeapon?.Main != null && !Battle.IsDoorOpen ? ReachOpacity : 0;

    private void FadeAttackRange()
    {
        reach!.Room = Battle.Map.SizeInUnit;
        var step = BattleDeltaTime / ReachFadeSeconds;
        reach.Opacity += Math.Clamp(shownReach - reach.Opacity, -step, step);
    }

    /// <summary>Nobody loses sight of himself in a crowd: the hero is drawn before whoever would cover him.</summary>
    private void StayInSight()
    {
        var isCovered = false;
        foreach (var monster in Battle.Monsters)
        {
            var radius = monster.GetRadius(BattleObject.RadiusType.MODEL);
            isCovered |= monster.View.Hides(Owner.Position, across: 2 * radius, around: radius);
        }

        ((Creature)Owner).View.Model.Nearer = isCovered ? BeforeOthers : 0;
    }

    /// <summary>Whom he can't hit from here has a pale, broken ring, so that the player sees why no shot arrives.</summary>
    private void MarkTarget(BattleObject? target)
    {
        var wasSafe = IsTargetSafe;
        if (target != null && target != MarkedTarget)
            lastHit = -HitCounts;
        aim = target == null ? CanAttackDetail.Result.OK : AimAt(target);
        if (target == MarkedTarget && IsTargetSafe == wasSafe)
            return;

        targetMark.Remove();
        MarkedTarget = target;
        if (target != null)
            targetMark = Effect.LoadFx(IsTargetSafe ? "aim_ring_safe" : "aim_ring").To(target, EffectRootType.SKIN, EffectPositionType.FEET)
                .Scale(2 * MathF.Max(target.GetRadius(BattleObject.RadiusType.TRIGGER), LeastRing));
    }

    private CanAttackDetail.Result AimAt(BattleObject target)
    {
        if (Battle.Time < lastHit + HitCounts || CurrentWeapon?.Main is not { } attack)
            return CanAttackDetail.Result.OK;

        var result = attack.CanAttack(CanAttackChecker.FIND_TARGET, target).Err;
        var isRoundCorners = result == CanAttackDetail.Result.BLOCK_BY_OBSTACLE
            && attack is CastingAttack shots && shots.ProjectilePlugins.OfType<BulletRebound>().Any();
        return isRoundCorners ? CanAttackDetail.Result.OK : result;
    }
}
