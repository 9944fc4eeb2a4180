using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;
using Varrowmede.Tools;
using Varrowmede.Util;

namespace Varrowmede.Battle.Entity;

/// <summary>
/// Somebody alive: the hero, a monster, a companion, or a crate that takes blows. It appears, then gets its soul and can
/// be hit; it can be pushed, and falls before it is gone.
/// </summary>
public sealed partial class Creature : BattleObject, IWalker
{
    private const float LastThrowSeconds = 0.1f;

    /// <summary>Moved so many times farther than it was pushed, it was thrown aside by a wall.</summary>
    private const int ThrownAside = 10;

    private float knockbackTimer;
    private Vector3 knockbackWay;

    public new CreatureView View => (CreatureView)base.View;

    public new CreatureAnimator Animator => View.Animator;

    /// <summary>What it leaves behind when it is beaten.</summary>
    public List<GameItem>? Drops { get; set; }

    /// <summary>Seconds until a monster can act and be hit.</summary>
    public float LaunchTime { get; set; } = BattleDefines.MONSTER_LAUNCH_TIME;

    /// <summary>Called once, a tick after it can act.</summary>
    public Action<Creature>? AfterLaunch { get; set; }

    public Vector3 BornPosition { get; private set; }

    /// <summary>Nobody aims at it from farther away.</summary>
    public float BeLockedRange { get; set; } = float.MaxValue;

    float IWalker.ModelRadius => GetRadius(RadiusType.MODEL);

    CreatureMoveType IWalker.MoveType => Property!.MoveType;

    Vector3? IWalker.MoveTarget => Soul?.MoveTarget;

    public override void Init(BattleScene battle, IBattleObjectView view, BattleProperty? property, object? extraData)
    {
        base.Init(battle, view, property, extraData);
        BattleObjectState = State.LAUNCHING;
        SetTriggerEnable(false);
        BornPosition = Position;
        AddAbility(SharesLife() ? new ShareLife() : new Life());
        DelayInvokeFrame(1, BeginLaunch);
    }

    public override void Step()
    {
        Slide();
        View.FollowHeight();
        base.Step();
    }

    public override float GetRadius(RadiusType type) => type == RadiusType.MODEL ? View.ModelSize : View.TriggerSize;

    public override float GetIdleHeadHeight() => View.Model.Model.Height;

    public override Vector3 GetAttackPoint(string action, int spawn, Vector3 otherwise) =>
        PointOf(action, spawn) is { } point ? View.Model.Node.ToWorld(point) : otherwise;

    public override Vector3? FixAttackPoint(string action, int spawn) =>
        PointOf(action, spawn) is { X: not 0 } point ? View.Model.Node.ToWorld(point with { Z = 0 }) : null;

    /// <summary>Hides it for some seconds, as while the ground opens for it.</summary>
    public void PlayDummyCreateAnim(float seconds)
    {
        UpdateVisibility(false);
        DelayInvoke(seconds, () => UpdateVisibility(true));
    }

    public override void UpdateVisibility(bool visible)
    {
        base.UpdateVisibility(visible);

        // a body that was gone has forgotten what it may pass through
        if (visible)
            Battle.SetupObstacleIgnore(View.Body, Property!.MoveType);
    }

    public override void Knockback(float time, float distance, float stiffTime, Vector3 direction, bool force = false)
    {
        var effect = "";
        if (!force)
        {
            var more = BattleEvents.TryGetMoreKnockBackDistance.Create(this);
            Send(more);
            distance += more.distance;
            effect = more.effect;
        }

        if (!IsDizzy)
            Dizzy(DizzyType.KNOCKBACK, stiffTime);
        if (!force && !MayBePushed())
            return;

        // whoever falls is thrown quickly
        StartSlide(Life is { CurrentHp: < 1 } ? LastThrowSeconds : time, distance, direction, force);
        Battle.Effect.LoadFx(effect).To(Position).Toward(-Forward).LifeTime(0.5f);
    }

    public override void BeenAttack(IWeapon weapon, Vector3 hitPoint, Vector3 direction, HPChangeProcessResult result)
    {
        if (IsGone)
            return;

        var push = weapon.GetKnockbackInfo(Property!.BeenKnockbackDistanceFactor, Property.BeenHitStiffTimeFactor);
        Knockback(push.Time, push.Distance, push.StunTime, direction);
        Battle.Effect.Damage(weapon, this, hitPoint, direction, result.IsCritical);
        Send(BattleEvents.OnCreatureBeenAttack.Create(this));
    }

    protected override void SetupCollision()
    {
        base.SetupCollision();
        Battle.SetupObstacleIgnore(View.Body, Property!.MoveType);
    }

    /// <summary>Monsters that belong together share their health: a skill of their soul says so.</summary>
    private bool SharesLife() =>
        Property is MonsterProperty monster
        && Res.LoadConfig(monster.SoulId) is ICfgMonsterSoul soul
        && soul.PassiveSkills.Contains(BattleDefines.SHARE_LIFE);

    private void BeginLaunch()
    {
        if (IsMonster && LaunchTime > GameUtils.kFloatEpsilon)
            DelayInvoke(LaunchTime, OnLaunchFinished);
        else
            OnLaunchFinished();
    }

    private void OnLaunchFinished()
    {
        if (BattleObjectState != State.LAUNCHING)
            return;

        BattleObjectState = State.NORMAL;
        UpdateVisibility(true);
        var isHarmless = IsMonster && MenuChecked.MonsterNotAttack;
        Res.LoadConfig(isHarmless ? BattleDefines.EMPTY_SOUL_ID : Property!.SoulId)?.Build(this);
        if (IsMonster && ExtraData == null)
            GetOrAddAbility<CollideAttack>().Damage = Damage.Direct(DamageType.MELEE, Property!.GetFloat(PName.Damage));
        SetTriggerEnable(true);

        // not a timer of its own: it also comes when the creature has fallen by then
        Battle.DelayInvokeFrame(1, TellLaunched, owner: 0);

        void TellLaunched()
        {
            var tell = AfterLaunch;
            AfterLaunch = null;
            tell?.Invoke(this);
        }
    }

    private Vector3? PointOf(string action, int spawn)
    {
        if (!View.Model.Model.Actions.TryGetValue(action, out var found) || found.Points.Count == 0)
            return null;

        return found.Points[Math.Max(0, spawn - 1) % found.Points.Count];
    }

    private void StartSlide(float time, float distance, Vector3 direction, bool force)
    {
        if (!force && (knockbackTimer > 0 || Property!.BeenKnockbackDistanceFactor < -GameUtils.kFloatEpsilon))
            return;

        var way = direction with { Y = 0 };
        if (time <= 0 || way == Vector3.Zero)
            return;

        knockbackTimer = time;
        knockbackWay = Vector3.Normalize(way) * (distance / time);
    }

    private void Slide()
    {
        if (knockbackTimer <= 0)
            return;

        var before = Position;
        var step = knockbackWay * Battle.DeltaTime;
        Move(step);
        // nothing stops a falling body, but it must not come to lie in a wall
        if (BattleObjectState == State.DEAD)
            Position = Battle.FindPointAvaliableInMap(View.ModelSize, Position);
        knockbackTimer -= Battle.DeltaTime;

        if (GameUtils.DistanceXZ(before, Position) > ThrownAside * step.Length())
        {
            knockbackTimer = 0;
            Position = before;
        }
    }
}
