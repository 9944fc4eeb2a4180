/*
 * Turns a flick of the stick into a dash, and in a second form hurts the creatures he runs into.
 * OnJoystickCancle checks the flick, works out the way and the time without harm, and only then
 * sets Active. OnActive shows the effects, BattleUpdate carries him along by the clock in elapsed,
 * and EndDash tells the caller once that it is over. The callback in ended marks the dash itself,
 * while Active may last longer for the immunity. PlayerChargeWithDamage lets the base move him,
 * then sweeps the stretch covered in that tick.
 */
using System.Numerics;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Models;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <summary>The hero's dash: a flick of the stick carries him away, and nothing hurts him for a moment.</summary>
[ClassName(ClassTag.ATTACK)]
public record CfgPlayerCharge : AttackConfigBase
{
    public CfgPlayerCharge() => AttackAnim = "Dash";

    public float Distance { get; init; } = 1;

    /// <summary>When the dash begins and ends within its clip.</summary>
    public float ChargeBeginTime { get; init; }

    public float ChargeEndTime { get; init; } = 0.2f;

    public string Effect { get; init; } = "";

    /// <summary>
    /// Seconds counted from the flick, not from ChargeBeginTime; listeners may change them for a
    /// single dash.
    /// </summary>
    public float ChargeInvincibilityTime { get; init; }

    /// <summary>A state that he gets at the end.</summary>
    public CfgAdjustProperty? ChargeEndBuff { get; init; }

    /// <summary>Lies over him while nothing hurts him.</summary>
    public Colour Color { get; init; } = new(0xFF, 0xFF, 0xFF, 0x90);

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new PlayerCharge(this));
}

public class PlayerCharge(CfgPlayerCharge config) : Attack, IJoystickCancleAbility
{
    /// <summary>What he leaves behind on his way, so that eyes can follow.</summary>
    private const int Images = 3;
    private const float ImageSeconds = 0.32f;

    private static readonly Colour ImageColour = new(0x2F, 0x7B, 0xE8, 0xB0);

    private FxEffect chargeEffect;
    private Action? ended;
    /// <summary>
    /// Direction times length of the whole dash, from which each tick takes its share.
    /// </summary>
    private Vector3 way;
    private float elapsed;
    private float immueTime;
    private int imagesLeft;

    public override AttackConfigBase Config => config;

    /// <summary>He is on his way. Nothing may hurt him a little longer.</summary>
    protected bool IsDashing => ended != null;

    private ModelView Figure => ((Creature)Owner).View.Model;

    /// <summary>
    /// Answers false before anything is changed, so a refused flick leaves a running dash and its
    /// callback as they are.
    /// </summary>
    public bool OnJoystickCancle(BattleEvents.OnJoystickCancel flick, Action ended)
    {
        var limits = KTableUtil.GameConfigRl;
        var least = flick.time > limits.SwipeTimeCombo ? limits.SwipeDistanceCombo : limits.SwipeDistance;
        var direction = new Vector3(flick.dir.X, 0, flick.dir.Y).Normalized();
        if (Active || Owner.BattleObjectState != BattleObject.State.NORMAL
            || flick.time < limits.SwipeTime || flick.distance < least || direction == Vector3.Zero)
            return false;

        this.ended = ended;
        Owner.TurnTo(direction);
        // The nearest border or stone shortens the dash: with a Distance of 4 and a wall 2.5 away,
        // the way is 2.5 long.
        way = direction * MathF.Min(config.Distance, Battle.NearestRayDistance(
            Owner.Camp, Owner.Position, direction, -1, Obstacles.BORDER | Obstacles.STONE));
        elapsed = 0;
        // Listeners may change the time and the effect during Send, so both are read from the
        // event afterwards.
        var asked = BattleEvents.TryGetChargeImmueTimeLength.Create(this, config.ChargeInvincibilityTime);
        Send(asked);
        immueTime = asked.time;
        Effect.LoadFx(asked.effect).To(Owner, EffectRootType.ANCHOR, EffectPositionType.BODY).LifeTime(immueTime);
        // Comes last, because OnActive reads way and immueTime.
        Active = true;
        return true;
    }

    protected override void Start()
    {
        base.Start();
        ListenOwn<BattleEvents.ProcessDamage>(
            hit =>
            {
                // Before the first dash both are 0, so 0 < 0 fails and the blow goes through.
                if (elapsed < immueTime)
                    hit.processes.Add(DamageProcess.ABSORT);
            },
            DamageProcessPriority.WHATEVER);
        Listen<BattleEvents.PlayerEnterGate>(_ => Active = false);
    }

    protected override void OnActive()
    {
        Owner.Animator?.Play(config.AttackAnim);
        PlayRandomSound(config.HitStartSound);
        chargeEffect = Effect.LoadFx(config.Effect).To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET).Toward(way);
        Effect.LoadFx("dash_dust").To(Owner.Position);
        imagesLeft = Images;
        Figure.Wash = config.Color;
        DelayInvoke(immueTime, ShowOwnColour);
    }

    protected override void BattleUpdate()
    {
        elapsed += BattleDeltaTime;
        if (elapsed > config.ChargeEndTime)
        {
            // Comes by again on each tick while only the immunity is left; without a callback it
            // then does no more than remove the effect.
            EndDash();
            // With an end at 0.2 and an immunity of 0.5 he stops after 0.2, but stays active until
            // 0.5 and can't dash again before.
            Active = elapsed < immueTime;
        }
        else if (elapsed > config.ChargeBeginTime)
        {
            // Greater than zero here, since elapsed is past the begin and not past the end; equal
            // times never reach the division below.
            var seconds = config.ChargeEndTime - config.ChargeBeginTime;
            // Spreads the images evenly: for a dash from 0 to 0.2 they fall due at 0, 0.067 and
            // 0.133, at most one a tick.
            if (imagesLeft > 0 && elapsed - config.ChargeBeginTime >= seconds * (Images - imagesLeft) / Images)
            {
                imagesLeft--;
                Figure.LeaveImage(ImageColour, ImageSeconds);
            }

            Owner.Move(way * (BattleDeltaTime / seconds));
        }
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        ShowOwnColour();
        EndDash();
    }

    private void EndDash()
    {
        chargeEffect.Remove();
        if (ended == null)
            return;

        Effect.LoadFx("dash_dust").To(Owner.Position);
        // Cleared before the call, so that whatever the callback sets off finds no dash left to
        // end.
        var tell = ended;
        ended = null;
        tell();
        if (config.ChargeEndBuff is not { } buff)
            return;

        // who dashes as soon as he can still has the last one, and would get no other
        ContinueEffectRunner.RemoveAll(config.Id, Owner);
        (buff with { Id = config.Id }).CreateContinueEffect(Owner, Owner.Property);
    }

    private void ShowOwnColour()
    {
        // States may tint him too, so their runner works out the colour if he has one; clearing it
        // here would wipe theirs.
        if (Owner.GetAbility<ContinueEffectRunner>() is { } states)
            states.UpdateOwnerColor();
        else
            Figure.Wash = Colour.Clear;
    }
}

/// <summary>A dash that runs down whoever stands in its way.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgPlayerChargeWithDamage : CfgPlayerCharge
{
    public float Scale { get; init; }

    public float KnockbackDistance { get; init; } = 0.5f;

    public float KnockbackTime { get; init; } = 0.1f;

    /// <summary>Width of the way that is hit.</summary>
    public float Size { get; init; } = 2;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new PlayerChargeWithDamage(this));
}

public sealed class PlayerChargeWithDamage(CfgPlayerChargeWithDamage config) : PlayerCharge(config)
{
    private readonly List<GroundHit> hits = [];
    /// <summary>
    /// Whoever was hit in this dash; emptied at the next one, so nobody is hurt twice by the same
    /// dash.
    /// </summary>
    private readonly HashSet<Creature> victims = [];
    private Vector3 before;

    protected override void Start()
    {
        base.Start();
        ListenOwn<BattleEvents.ProcessDamage>(
            hit =>
            {
                // Only blows that run against his view are warded off here, and only during the
                // dash, not in the immunity after it.
                if (IsDashing && Vector3.Dot(hit.direction, Owner.Forward) < 0)
                    hit.processes.Add(DamageProcess.INVINCIBILITY);
            },
            DamageProcessPriority.WHATEVER);
    }

    protected override void OnActive()
    {
        base.OnActive();
        victims.Clear();
        before = Owner.Position;
    }

    protected override void BattleUpdate()
    {
        // The base has to move him first, since the step is measured from where he really got to.
        base.BattleUpdate();
        var step = Owner.Position - before;
        if (IsDashing && step != Vector3.Zero)
            Sweep(step);
        // Kept up to date on ticks without a sweep too, or the next step would span all the ground
        // since the last one.
        before = Owner.Position;
    }

    private void Sweep(Vector3 step)
    {
        Battle.Host.Ground.Cast(hits, before, step.Normalized(), step.Length(), BattleField.MonsterLayerMask, config.Size / 2);
        foreach (var hit in hits)
        {
            if (BattleObject.Of(hit.Collider) is not Creature { Life: { } life } victim)
                continue;

            var toVictim = victim.Position - before;
            // Whoever is not ahead of the step is passed over before being noted, so a later step
            // of the same dash can still hit him.
            if (Vector3.Dot(toVictim, step) <= 0 || !victims.Add(victim))
                continue;

            victim.Knockback(config.KnockbackTime, config.KnockbackDistance, config.KnockbackTime, toVictim);
            var damage = Damage.Direct(DamageType.RANGED, Owner.Property!.GetFloat(PName.Damage) * config.Scale);
            life.Hurt(Owner, damage, toVictim);
        }
    }
}
