/*
 * Gathers small attacks that need little code of their own, each a config whose Build adds the
 * matching Attack to the owner. They do their work in the hooks of Attack: OnActive and HitStart
 * for what shows early, Hit for a blow, BattleUpdate for what goes on over time, and
 * ActionTimelineFinish for the end. They do not call each other. AddBuff also writes to the
 * battle, so that a state can be restored later.
 */
using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Lays a state on its owner or his target.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgAddBuff : AttackConfigBase
{
    public bool IsAddToSelf { get; init; }

    public int BuffId { get; init; }

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new AddBuff(this));
}

public sealed class AddBuff(CfgAddBuff config) : Attack, IDoubleClickAbility
{
    public override AttackConfigBase Config => config;

    /// <summary>The hero was made anew: he gets the state back for the time that is left.</summary>
    public void Init(float time)
    {
        // CreateEffect stands last because it already lays the state: it must not run when no
        // double tap is on record or no time has passed since.
        if (!Battle.DoubleTapTimes.TryGetValue(config.BuffId, out var since) || time <= since || CreateEffect() is not { } effect)
            return;

        // Tapped at 10 and made anew at 13, a state of 8 seconds has its timer moved on by 3 and
        // runs for 5 more. From 18 on it has used up its time and ends at once.
        effect.Timer += time - since;
        if (effect.Timer >= effect.Duration)
            effect.End();
    }

    public bool OnDoubleClick(float time)
    {
        CreateEffect();
        // The time is kept in the battle under the state's id, not in this ability, so that it is
        // still there for Init when the hero is made anew.
        Battle.DoubleTapTimes[config.BuffId] = time;
        return true;
    }

    protected override void Hit(int index, int point) => CreateEffect();

    /// <summary>
    /// Null when there is nobody to lay it on, which happens when the state is meant for a target
    /// and the attack has none.
    /// </summary>
    private ContinueEffect? CreateEffect() => (config.IsAddToSelf ? Owner : TargetObject) is { } target
        ? ContinueEffectRunner.Add(config.BuffId, target, Owner.Property)
        : null;
}

/// <summary>Lays a state on all monsters around.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgAddBuffInRange : AttackConfigBase
{
    public float BuffRange { get; init; }

    public int BuffId { get; init; }

    public string Effect { get; init; } = "";

    public float EffectTime { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new AddBuffInRange(this));
}

public sealed class AddBuffInRange(CfgAddBuffInRange config) : Attack
{
    public override AttackConfigBase Config => config;

    protected override void HitStart()
    {
        base.HitStart();
        Effect.LoadFx(config.Effect).To(Owner, EffectRootType.SKIN, EffectPositionType.FEET).LifeTime(config.EffectTime);
    }

    /// <summary>
    /// The camp given is the player's, not the owner's, so the enemies found are those of the
    /// player: the owner's own side.
    /// </summary>
    protected override void Hit(int index, int point) => Battle.ApplyToNearbyEnemies(
        Camp.PLAYER, Owner.Position, config.BuffRange,
        friend => ContinueEffectRunner.Add(config.BuffId, friend, Owner.Property), Owner.BattleObjectId);
}

/// <summary>Ends its owner when its action is over.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgKillSelf : AttackConfigBase
{
    public string Effect { get; init; } = "";

    public float EffectTime { get; init; } = 2;

    /// <summary>Marks the ground around it until then, for those who burst; 0: nothing.</summary>
    public float WarnRadius { get; init; }

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new KillSelf(this));
}

public sealed class KillSelf(CfgKillSelf config) : Attack
{
    /// <summary>
    /// Kept so that DestroyAbility can remove the effect if the owner goes before the action is
    /// over.
    /// </summary>
    private FxEffect fx;

    public override AttackConfigBase Config => config;

    public override void ActionTimelineFinish()
    {
        base.ActionTimelineFinish();

        // only who is killed before takes it along
        fx = default;
        // This must follow the clearing of fx. Destroying the owner takes his abilities with him,
        // and DestroyAbility would otherwise remove the effect that is meant to outlast him.
        Battle.DestroyBattleObject(Owner, DestroyBattleObjectReason.SUICIDE);
    }

    protected override void OnActive()
    {
        fx = Effect.LoadFx(config.Effect).To(Owner, EffectRootType.SKIN, EffectPositionType.FEET).LifeTime(config.EffectTime);
        base.OnActive();
        // The disc lasts as long as the action, so without a timeline there is no length to give
        // it. It is laid where the owner stands now and does not move with him.
        if (config.WarnRadius > 0 && Timeline != null)
            Warn(Effect.WarnDisc(config.WarnRadius, Timeline.Duration).To(Owner.Position));
    }

    protected internal override void DestroyAbility()
    {
        fx.Remove();
        base.DestroyAbility();
    }
}

/// <summary>Shows an effect with every blow.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgPlayEffect : AttackConfigBase
{
    public string Effect { get; init; } = "";

    public float Time { get; init; }

    /// <summary>The point of the model where it shows; empty: at its feet.</summary>
    public string Root { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new PlayEffect(this));
}

public sealed class PlayEffect(CfgPlayEffect config) : Attack
{
    public override AttackConfigBase Config => config;

    /// <summary>
    /// Worked out afresh at each blow, so it keeps up with a model that moves. The owner's position
    /// serves when the view is no CreatureView or the model has no point of that name.
    /// </summary>
    private Vector3 Place => Owner.View is CreatureView { Model: var figure }
        && figure.Model.Points.TryGetValue(config.Root, out var point) ? figure.Node.ToWorld(point) : Owner.Position;

    protected override void Hit(int index, int point) =>
        Effect.LoadFx(config.Effect).To(Place).Toward(Owner.Forward).LifeTime(config.Time);
}

/// <summary>Only shows off.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgEmptyAttack : AttackConfigBase
{
    public string Effect { get; init; } = "";

    public float EffectTime { get; init; } = 2;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new EmptyAttack(this));
}

public sealed class EmptyAttack(CfgEmptyAttack config) : Attack
{
    public override AttackConfigBase Config => config;

    /// <summary>
    /// The effect belongs to the start of the attack and not to its blows, so it shows once however
    /// many blows the action has.
    /// </summary>
    protected override void OnActive()
    {
        base.OnActive();
        Effect.LoadFx(config.Effect).To(Owner, EffectRootType.SKIN, EffectPositionType.FEET).LifeTime(config.EffectTime);
    }
}

/// <summary>Turns steadily, with whatever goes out from it.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgTurningAttack : AttackConfigBase
{
    /// <summary>Degrees a second.</summary>
    public float TurnSpeed { get; init; }

    public float TurnAngle { get; init; } = 30;

    /// <summary>Where beams go out that turn with it, in degrees from its front: the ground shows how far each will come.</summary>
    public float[] Beams { get; init; } = [];

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new TurningAttack(this));
}

public sealed class TurningAttack(CfgTurningAttack config) : Attack
{
    /// <summary>
    /// Angles are measured from this direction and not from the last one reached, so small errors
    /// do not add up over the turn.
    /// </summary>
    private Vector3 forwardBegin;
    private float elapsed;
    private bool isTurning;

    public override AttackConfigBase Config => config;

    /// <summary>
    /// The turn goes on after the blow that began it, and the attack is pending until it is
    /// complete.
    /// </summary>
    public override bool HasPendingAttack => isTurning;

    protected override void HitStart()
    {
        base.HitStart();
        if (Timeline == null)
            return;

        // The mark is centred halfway along the turn: with a TurnAngle of 30, a beam at 90 is
        // marked around 105 with 15 to either side, which covers its way from 90 to 120.
        var half = config.TurnAngle / 2;
        foreach (var beam in config.Beams)
            Warn(Effect.WarnSweep(half, Timeline.SecondsToBlow)
                .To(Owner.Position).Toward(GameUtils.RotateDirection(Owner.Forward, beam + half)));
    }

    /// <summary>
    /// Another blow during a turn starts a new one from wherever the owner faces by then. A speed
    /// of zero or less starts none, since it would never reach the full angle.
    /// </summary>
    protected override void Hit(int index, int point) =>
        (forwardBegin, elapsed, isTurning) = (Owner.Forward, 0, config.TurnSpeed > 0);

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        if (!isTurning)
            return;

        elapsed += BattleDeltaTime;
        // At 60 degrees a second and a TurnAngle of 30, the owner has turned 15 after 0.25 seconds
        // and is done after 0.5. The minimum keeps a long frame from carrying him too far.
        var angle = MathF.Min(config.TurnAngle, elapsed * config.TurnSpeed);
        Owner.TurnTo(GameUtils.RotateDirection(forwardBegin, angle));
        // Decided after the turn has been applied, so the last update still brings him to the full
        // angle.
        isTurning = angle < config.TurnAngle;
    }
}

/// <summary>Never begins: it keeps a place in a list.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgUnableAttack : AttackConfigBase
{
    public override AbilityBase? Build(BattleObject owner) => Add(owner, new UnableAttack(this));
}

public sealed class UnableAttack(CfgUnableAttack config) : Attack
{
    public override AttackConfigBase Config => config;

    /// <summary>
    /// The answer is the same error for any checker and enemy, and the base class is not asked.
    /// </summary>
    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy) =>
        new(CanAttackDetail.Result.GENERAL_ERR);
}
