/*
 * Lets its owner alternate between protection and rest by marking the hits that arrive during
 * protection. Activation starts it; BattleUpdate moves one timer on and switches the state, which
 * OnProcessDamage reads at each hit. InvincibilityOnce uses the same cycle but switches itself off
 * as soon as the rest begins.
 */
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Protocol;

namespace Varrowmede.Ability;

/// <summary>Nothing hurts its owner for a while, then everything does again, and so on. A new room starts with the rest.</summary>
public class Invincibility : AbilityBase
{
    private InvincibilityState invincibilityState = InvincibilityState.END;
    private FxEffect effect;
    /// <summary>
    /// Runs on from protection into rest without a reset. With Duration 3 and Interval 5,
    /// protection ends past 3 and starts anew past 8; a gate sets it to 3, which leaves the full 5
    /// of rest.
    /// </summary>
    private float timer;

    public enum InvincibilityState
    {
        START,
        END,
    }

    /// <summary>Seconds without harm.</summary>
    public float Duration { get; set; }

    /// <summary>Seconds of rest between two of them.</summary>
    public float Interval { get; set; }

    protected bool IsResting => invincibilityState == InvincibilityState.END;

    protected override void Awake()
    {
        ListenOwn<BattleEvents.ProcessDamage>(OnProcessDamage, DamageProcessPriority.INVINCIBILITY);
        // the first lesson spares its hero also between rooms
        if (Battle.BattleGameData.GameMode != GameMode.Beginner)
            Listen<BattleEvents.PlayerEnterGate>(_ => (invincibilityState, timer) = (InvincibilityState.END, Duration));
    }

    protected override void OnActive() => StartInvincibility();

    protected override void OnDeactive()
    {
        invincibilityState = InvincibilityState.END;
        effect.Remove();
    }

    protected override void BattleUpdate()
    {
        timer += BattleDeltaTime;
        if (IsResting)
        {
            effect.Remove();
            if (timer > Duration + Interval)
                StartInvincibility();
            return;
        }

        if (!effect.IsAlive)
            effect = Effect.LoadFx("shield").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET);
        if (timer > Duration)
            invincibilityState = InvincibilityState.END;
    }

    private void StartInvincibility()
    {
        (invincibilityState, timer) = (InvincibilityState.START, 0);
        Send(BattleEvents.CleanDebuff.Create(Owner.BattleObjectId));
    }

    /// <summary>
    /// Only marks the hit; Life.Hurt passes the marks on when the loss is worked out.
    /// </summary>
    private void OnProcessDamage(BattleEvents.ProcessDamage hit)
    {
        if (!IsResting)
            hit.processes.Add(DamageProcess.INVINCIBILITY);
    }
}

/// <summary>One such while, as after getting up again.</summary>
public sealed class InvincibilityOnce : Invincibility
{
    public void Run(float seconds)
    {
        Duration = seconds;
        Active = true;
    }

    protected override void Start()
    {
        base.Start();
        // So large that the timer can't get past the rest, and no second while follows by itself.
        Interval = float.MaxValue;
    }

    protected override void BattleUpdate()
    {
        // Has to come first, as it may bring on the rest in this very update. A gate can bring it
        // on earlier and so cut the while short.
        base.BattleUpdate();
        if (IsResting)
            Active = false;
    }
}
