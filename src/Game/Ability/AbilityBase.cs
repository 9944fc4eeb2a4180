using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Timing;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ability;

/// <summary>
/// One thing that a battle object can do: its health, its controller, an attack, a skill. It hears, ticks and feels only
/// while it is active; its timers end when it is switched off, and everything ends with its owner.
/// </summary>
public abstract class AbilityBase
{
    private List<KEventListener>? listeners;
    private bool initActiveValue = true;
    private bool active;

    public BattleObject Owner { get; private set; } = null!;

    /// <summary>Unique in the battle, also among battle objects.</summary>
    public int InstancesId { get; private set; }

    /// <summary>The weapon that brought the ability along, if one did.</summary>
    public IWeapon? SourceWeapon { get; set; }

    /// <summary>Switches it on and off. What is set before its start holds from then on.</summary>
    public bool Active
    {
        get => active;
        set
        {
            initActiveValue = value;
            if (active == value)
                return;

            active = value;
            if (value)
            {
                OnActive();
                return;
            }

            StopAllTimers();
            OnDeactive();
        }
    }

    /// <summary>False keeps the owner from being pushed while this is active.</summary>
    public virtual bool CanKnockback => true;

    protected BattleScene Battle => Owner.Battle;

    protected BattleEffectPlayer Effect => Battle.Effect;

    protected float BattleDeltaTime => Battle.DeltaTime;

    internal void Bind(BattleObject owner)
    {
        Owner = owner;
        InstancesId = owner.Battle.GetGlobalId();
        Awake();
    }

    internal void Begin() => Start();

    internal void StartFinished() => Active = initActiveValue;

    internal void Update()
    {
        if (active)
            BattleUpdate();
    }

    internal void FixedUpdate()
    {
        if (active)
            BattleFixedUpdate();
    }

    internal void HearEnter(ColliderBridge bridge, Collider other)
    {
        if (active)
            TriggerEnter(bridge, other);
    }

    internal void HearStay(ColliderBridge bridge, Collider other)
    {
        if (active)
            TriggerStay(bridge, other);
    }

    internal void HearExit(ColliderBridge bridge, Collider other)
    {
        if (active)
            TriggerExit(bridge, other);
    }

    internal void HearBlocked(GroundHit hit)
    {
        if (active)
            OnBlocked(hit);
    }

    /// <summary>Lets go of everything. The owner's end calls it; <see cref="OnDeactive"/> does not run then.</summary>
    protected internal virtual void DestroyAbility()
    {
        StopAllTimers();
        (active, initActiveValue) = (false, true);
        if (listeners == null)
            return;

        foreach (var listener in listeners)
            Battle.Bus.RemoveListener(listener);
        listeners.Clear();
    }

    /// <summary>Runs as soon as the owner has it: the place to listen and to look for other abilities.</summary>
    protected virtual void Awake() { }

    /// <summary>Runs in the owner's next turn, before any of the new abilities is active.</summary>
    protected virtual void Start() { }

    protected virtual void OnActive() { }

    protected virtual void OnDeactive() { }

    /// <summary>Its turn in a tick.</summary>
    protected virtual void BattleUpdate() { }

    /// <summary>Its turn in a physics step, before contacts are told.</summary>
    protected virtual void BattleFixedUpdate() { }

    /// <summary>Something touches a collider that this ability listens to, see <see cref="BattleObject.AddColliderListener"/>.</summary>
    protected virtual void TriggerEnter(ColliderBridge bridge, Collider other) { }

    protected virtual void TriggerStay(ColliderBridge bridge, Collider other) { }

    protected virtual void TriggerExit(ColliderBridge bridge, Collider other) { }

    /// <summary>The owner ran into something solid.</summary>
    protected virtual void OnBlocked(GroundHit hit) { }

    protected void Send(KGameEvent sent) => Battle.Bus.Send(sent);

    /// <summary>Hears every event of a class while active.</summary>
    protected KEventListener Listen<T>(Action<T> callback)
        where T : KGameEventWithoutPriority => Keep(Battle.Bus.Listen(WhileActive(callback), Battle.Node));

    protected KEventListener Listen<T>(Action<T> callback, int priority)
        where T : KGameEventWithPriority => Keep(Battle.Bus.Listen(WhileActive(callback), priority, Battle.Node));

    /// <summary>Hears only what is about its owner. Prefer it: others' events then cost nothing.</summary>
    protected KEventListener ListenOwn<T>(Action<T> callback, int priority = 0)
        where T : KGameEvent, IEventAbout =>
        Keep(Battle.Bus.ListenAbout(Owner, WhileActive(callback), Battle.Node, priority));

    protected internal int DelayInvoke(float seconds, Action action) => Battle.DelayInvoke(seconds, action, InstancesId);

    protected internal int DelayInvokeFrame(int ticks, Action action) => Battle.DelayInvokeFrame(ticks, action, InstancesId);

    protected internal int Schedule(float interval, Action<KoraTimerRunner.ScheduleTimer> action, bool callOnInit = false) =>
        Battle.Schedule(interval, action, callOnInit, InstancesId);

    /// <summary>Calls an action a number of times; with a count below 1 only the end.</summary>
    protected internal int ScheduleTimes(
        float interval, int count, Action<KoraTimerRunner.ScheduleTimer> action, Action onFinish, bool callOnInit = false) =>
        Battle.ScheduleTimes(interval, count, action, onFinish, callOnInit, InstancesId);

    protected void StopAllTimers() => Battle.StopAllTimersOf(InstancesId);

    protected void PlayRandomSound(IReadOnlyList<string>? names) => KAudio.Instance.PlayRandomSound(names);

    private Action<T> WhileActive<T>(Action<T> callback) => sent =>
    {
        if (active)
            callback(sent);
    };

    private KEventListener Keep(KEventListener listener)
    {
        (listeners ??= []).Add(listener);
        return listener;
    }
}
