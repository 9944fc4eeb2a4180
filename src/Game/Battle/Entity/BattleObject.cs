using System.Numerics;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Battle.Entity;

/// <summary>Why an object leaves the battle. Only who was killed counts as beaten.</summary>
public enum DestroyBattleObjectReason
{
    KILLED,
    SUICIDE,
    REPLACE,
    DISAPPEAR,
}

/// <summary>
/// Whatever takes part in a battle: a creature, a shot, a trap, a gate. It lives once, and its abilities make it act. What
/// is seen and touched of it stands on its node, which may come from a pool and goes back there.
/// </summary>
public partial class BattleObject
{
    private readonly int[] infosInt = new int[TempInfoKeys];
    private readonly float[] infosFloat = new float[TempInfoKeys];
    private readonly List<KEventListener> listeners = [];
    private BattleProperty? property;
    private DizzyType dizzyType;
    private float dizzinessTimer;
    private bool visible = true;

    public enum State
    {
        /// <summary>It is there but does not act yet.</summary>
        LAUNCHING,
        NORMAL,
        HIDING,
        DEAD,
        WAITING_REVIVE,
    }

    public enum DizzyType
    {
        /// <summary>The stiffness after a hit, in which the figure still moves.</summary>
        KNOCKBACK,
        NORMAL,
        FROZEN,
    }

    public enum RadiusType
    {
        /// <summary>What it needs to stand.</summary>
        MODEL,

        /// <summary>Where it can be hit.</summary>
        TRIGGER,
    }

    private static int TempInfoKeys { get; } = Enum.GetValues<TempInfoKey>().Length;

    /// <summary>Unique in the battle, also among abilities. Timers with this owner end with the object.</summary>
    public int BattleObjectId { get; private set; }

    public BattleScene Battle { get; private set; } = null!;

    public IBattleObjectView View { get; private set; } = null!;

    public Node Node { get; private set; } = null!;

    /// <summary>What its maker gave it along: a row, a gate's number.</summary>
    public object? ExtraData { get; private set; }

    public State BattleObjectState { get; protected set; }

    /// <summary>Plays the model's clips; null for what has no figure.</summary>
    public CreatureAnimator? Animator => (View as CreatureView)?.Animator;

    public virtual BattleProperty? Property => property;

    public virtual Camp Camp => property?.Camp ?? Camp.NEUTRAL;

    public Camp EnemyCamp => Camp == Camp.PLAYER ? Camp.MONSTER : Camp.PLAYER;

    public bool IsMonster => Camp == Camp.MONSTER;

    public virtual bool IsPlayer => property?.CreatureType == KTableUtil.CREATUR_TYPE_PLAYER;

    public bool IsBoss => Property?.CreatureType is KTableUtil.CREATUR_TYPE_BOSS or KTableUtil.CREATUR_TYPE_MASTER_BOSS;

    public bool InAttacking => Soul?.IsAttacking ?? false;

    /// <summary>The share of damage that standing still saves.</summary>
    public float StaticDamageReduce => Soul?.IsStationary ?? 0;

    public bool CanTurnAround => property?.GetInt(PName.TurnSpeed) > 0;

    public bool CanBeAttacked => visible && BattleObjectState is not (State.HIDING or State.DEAD);

    public bool IsDizzy => dizzinessTimer > 0;

    /// <summary>Its node is given back and may be somebody else's by now.</summary>
    public bool IsGone { get; internal set; }

    /// <summary>Whether it gets its turn now.</summary>
    public bool CanUpdate => !Battle.PauseUpdate;

    /// <summary>Begins its life. The scene calls this when it takes the object in.</summary>
    public virtual void Init(BattleScene battle, IBattleObjectView view, BattleProperty? property, object? extraData)
    {
        (Battle, View, Node, this.property, ExtraData) = (battle, view, view.Root, property, extraData);
        (IsGone, visible, dizzinessTimer) = (false, true, 0);
        BattleObjectId = battle.GetGlobalId();
        if (property != null)
            property.OwnerBattleObjectId = BattleObjectId;

        safePos = Position;
        BattleObjectState = State.NORMAL;
        if (view.Body != null)
            view.Body.Enabled = true;
        SetTriggerEnable(true);
        SetupCollision();
    }

    /// <summary>Its turn in a tick.</summary>
    public virtual void Step()
    {
        Animator?.Update();
        if (BattleObjectState is State.DEAD or State.WAITING_REVIVE)
        {
            Animator?.SetEnabled(true);
            return;
        }

        Animator?.SetEnabled(!IsDizzy || dizzyType == DizzyType.KNOCKBACK);
        if (IsDizzy)
            dizzinessTimer -= Battle.DeltaTime;
        UpdateAbilities();
    }

    /// <summary>Its turn in a physics step.</summary>
    public virtual void FixedStep() => FixedUpdateAbilities();

    /// <summary>Holds everything that it does for some seconds. A running stun ends with that.</summary>
    public void Dizzy(DizzyType type, float seconds) => (dizzyType, dizzinessTimer) = (type, seconds);

    /// <summary>Pushes it away and stuns it. Only creatures move.</summary>
    /// <param name="force">Nothing may resist.</param>
    public virtual void Knockback(float time, float distance, float stiffTime, Vector3 direction, bool force = false) { }

    /// <summary>A weapon hit it: it shows that.</summary>
    public virtual void BeenAttack(IWeapon weapon, Vector3 hitPoint, Vector3 direction, HPChangeProcessResult result) { }

    public virtual float GetRadius(RadiusType type) => 0;

    /// <summary>From the feet to the top of the head.</summary>
    public virtual float GetIdleHeadHeight() => 0;

    /// <summary>Where a blow or shot of an action starts in the world.</summary>
    /// <param name="spawn">Which of the action's places, from 1.</param>
    public virtual Vector3 GetAttackPoint(string action, int spawn, Vector3 otherwise) => otherwise;

    /// <summary>The place beside the body from which an action strikes; null when it strikes from its middle.</summary>
    public virtual Vector3? FixAttackPoint(string action, int spawn) => null;

    public void SetInfoInt(TempInfoKey key, int value) => infosInt[(int)key] = value;

    public int GetInfoInt(TempInfoKey key) => infosInt[(int)key];

    public void SetInfoFloat(TempInfoKey key, float value) => infosFloat[(int)key] = value;

    public float GetInfoFloat(TempInfoKey key) => infosFloat[(int)key];

    /// <summary>Whether an effect of this kind showed a moment ago. When it did not, the wait begins.</summary>
    public bool FxInCd(TempInfoKey key)
    {
        var wait = BattleDefines.GetFxCd(key);
        if (wait <= 0)
            return false;
        if (Battle.Time < GetInfoFloat(key))
            return true;

        SetInfoFloat(key, Battle.Time + wait);
        return false;
    }

    public void Send(KGameEvent sent) => Battle.Bus.Send(sent);

    /// <summary>Hears every event of a class until the object's life ends.</summary>
    public KEventListener Listen<T>(Action<T> callback)
        where T : KGameEventWithoutPriority
    {
        var listener = Battle.Bus.Listen(callback, Battle.Node);
        listeners.Add(listener);
        return listener;
    }

    public int DelayInvoke(float seconds, Action action) => Battle.DelayInvoke(seconds, action, BattleObjectId);

    public int DelayInvokeFrame(int ticks, Action action) => Battle.DelayInvokeFrame(ticks, action, BattleObjectId);

    public void StopAllTimers() => Battle.StopAllTimersOf(BattleObjectId);

    /// <summary>Hides it, so that nothing can hit it, or shows it. The figure may follow later.</summary>
    public void SetVisible(bool visible, float delay = 0)
    {
        if (BattleObjectState == State.DEAD || visible == (BattleObjectState == State.NORMAL))
            return;

        BattleObjectState = visible ? State.NORMAL : State.HIDING;
        Send(BattleEvents.OnBattleObjectVisibleChanged.Create(this));
        if (delay <= 0)
            UpdateVisibility(visible);
        else
            DelayInvoke(delay, FollowState);

        // it may have been hidden or shown again by then
        void FollowState()
        {
            if (visible == (BattleObjectState == State.NORMAL))
                UpdateVisibility(visible);
        }
    }

    /// <summary>Shows or hides what is seen, with everything that can be touched.</summary>
    public virtual void UpdateVisibility(bool visible)
    {
        this.visible = visible;
        View.VisibilityRoot.SetActive(visible);
        Life?.SetHpBarVisibility(visible);
    }

    /// <summary>Ends its life.</summary>
    /// <param name="withAnimation">A creature falls first, and its body stays for a while.</param>
    public virtual void Kill(bool withAnimation)
    {
        if (BattleObjectState == State.DEAD)
            return;

        WillKill();
        Battle.RemoveFromBattle(this);
        StopAllTimers();
    }

    /// <summary>Ends everything that it does, but leaves its node and its timers.</summary>
    protected void WillKill()
    {
        Array.Clear(infosInt);
        Array.Clear(infosFloat);
        StopListeningToContacts();
        SetTriggerEnable(false);
        foreach (var listener in listeners)
            Battle.Bus.RemoveListener(listener);
        listeners.Clear();
        BattleObjectState = State.DEAD;
        if (!inUpdate)
            DestroyAllAbility();
    }
}
