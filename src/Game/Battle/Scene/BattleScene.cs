using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Timing;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>
/// The running battle. It owns the clock, the pause, the timers and everybody in the room, and gives each of them a turn
/// in every tick, always in the same order.
/// </summary>
public abstract partial class BattleScene : BattleField
{
    private readonly List<BattleObject> objects = [];
    private readonly Stack<Bullet> idleBullets = [];
    private KoraTimerRunner timerRunner = null!;
    private int pauses;
    private int globalID = 10;

    public BattleGameData BattleGameData { get; private set; } = null!;

    protected UserData UserData => UserData.Current;

    public BattleStatistics Statistics => BattleGameData.Statistics;

    public override BattleMap Map => BattleGameData.Map;

    public KEventManager Bus { get; private set; } = null!;

    /// <summary>Shows the battle. It stands still together with it.</summary>
    public Stage Stage { get; private set; } = null!;

    public Cameras Cameras { get; private set; } = null!;

    public BattleEffectPlayer Effect { get; private set; } = null!;

    /// <summary>The screen that shows the battle; null without one.</summary>
    public IBattleScreen? Ui { get; private set; }

    /// <summary>Holds the nodes of everybody in the room. It stands at the origin.</summary>
    public Node ObjectRoot { get; private set; } = null!;

    public GameObjPool Pool { get; private set; } = null!;

    /// <summary>Everybody and everything in the room, the oldest first.</summary>
    public IReadOnlyList<BattleObject> Objects => objects;

    /// <summary>Seconds of this battle. A pause stops them.</summary>
    public float Time => FrameCount * Clock.Step;

    public float DeltaTime => Clock.Step;

    /// <summary>Ticks of this battle.</summary>
    public int FrameCount { get; private set; }

    public bool PauseUpdate => pauses != 0;

    /// <summary>
    /// Steps around a fight go on behind "Paused" and beside a fallen hero, but what they open waits for this.
    /// </summary>
    protected Wait PauseIsClosed => Wait.Until(() => !PlayerDead && (pauses & (1 << (int)PauseType.PAUSE_DIALOG)) == 0);

    /// <summary>Seconds since lightning last jumped: the whole battle shares them.</summary>
    public float ElectricaCoolDown { get; set; } = KTableUtil.BattleConfig.LightningIntervalTime;

    public virtual void Init(BattleGameData data, IBattleScreen? ui)
    {
        (BattleGameData, Ui) = (data, ui);
        GetEventComp().Listen<BattleEvents.Pause>(wish => Pause(wish.type, wish.value));
        ListenToCreatures();
        ListenToLevels();
        WatchGates();
        Pause(PauseType.AWAY, !Host.IsInFront);
    }

    /// <summary>An id for an object, an ability or whoever else needs timers of its own.</summary>
    public int GetGlobalId() => ++globalID;

    /// <summary>Takes an object into the battle. It has its first turn in the next tick.</summary>
    public T Add<T>(T obj, IBattleObjectView view, BattleProperty? property = null, object? extraData = null)
        where T : BattleObject
    {
        obj.Init(this, view, property, extraData);
        objects.Add(obj);
        return obj;
    }

    /// <summary>A shot to be sent off: one whose life is over, if there is any.</summary>
    public Bullet FetchBullet() => idleBullets.TryPop(out var bullet) ? bullet : new Bullet();

    /// <summary>Gives an object's node back. Its life must be over.</summary>
    public void RemoveFromBattle(BattleObject obj)
    {
        if (obj.IsGone)
            return;

        obj.IsGone = true;
        Effect.RemoveFrom(obj);
        Pool.Recycle(obj.Node);
    }

    public void Pause(PauseType reason, bool value)
    {
        var before = PauseUpdate;
        pauses = value ? pauses | (1 << (int)reason) : pauses & ~(1 << (int)reason);
        if (before == PauseUpdate)
            return;

        Stage.Paused = Host.Ground.Paused = PauseUpdate;
        if (PauseUpdate)
        {
            Ui?.CancelJoystick();
            KAudio.Instance.Pause();
        }
        else
        {
            KAudio.Instance.Resume();
        }

        GetEventComp().Send(BattleEvents.OnBattlePauseStateChanged.Create(PauseUpdate));
    }

    public void PauseToggle(PauseType reason) => Pause(reason, (pauses & (1 << (int)reason)) == 0);

    /// <summary>Calls back after some seconds of the battle; at once for 0 or less.</summary>
    /// <param name="owner">With whom the timer ends.</param>
    public int DelayInvoke(float seconds, Action action, int owner) => timerRunner.DelayInvoke(seconds, action, owner);

    public int DelayInvokeFrame(int ticks, Action action, int owner) => timerRunner.DelayInvokeFrame(ticks, action, owner);

    public int Schedule(float interval, Action<KoraTimerRunner.ScheduleTimer> action, bool callOnInit, int owner) =>
        timerRunner.Schedule(interval, action, callOnInit, owner);

    /// <summary>Calls an action a number of times, and then the end; with a count below 1 the end at once.</summary>
    public int ScheduleTimes(
        float interval, int count, Action<KoraTimerRunner.ScheduleTimer> action, Action onFinish, bool callOnInit, int owner)
    {
        if (count < 1)
            onFinish();
        return timerRunner.ScheduleTimes(interval, count, action, onFinish, callOnInit, owner);
    }

    public void StopTimer(int id) => timerRunner.Unschedule(id);

    public void StopAllTimersOf(int owner) => timerRunner.RemoveByOwner(owner);

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus = Host.Service<KEventManager>();
        Stage = Node.GetOrAdd<Stage>();
        Cameras = Node.Add<Cameras>();
        timerRunner = Node.Add(new KoraTimerRunner { ManualUpdate = true });
        ObjectRoot = new Node("objects", Node);
        Pool = this.AddObjPool("unit_pool");
        Effect = new BattleEffectPlayer(this);
    }

    protected override void OnPause() => Pause(PauseType.AWAY, true);

    protected override void OnResume() => Pause(PauseType.AWAY, false);

    /// <summary>A battle can end in slow motion or while it pauses, but nothing else shall go on like that.</summary>
    protected override void OnDestroy()
    {
        Host.Time.Scale = 1;
        Host.Ground.Paused = false;

        // whoever still lives at the end, or was told of last, would keep the whole battle in memory
        Bus.RemoveListenersOf(Node);
        KEventObjectPool.Instance.Clear();
    }

    protected override void OnFixedUpdate()
    {
        if (!PauseUpdate)
            GiveTurns(inPhysics: true);
    }

    protected override void OnUpdate()
    {
        ElectricaCoolDown += DeltaTime;
        if (PauseUpdate)
            return;

        FrameCount++;
        CountTime();
        timerRunner.Tick(DeltaTime);
        GiveTurns(inPhysics: false);
        Effect.Update();
        ForgetGone();
        PartMonsters();
        NavigateMap?.RefreshOccupancy(monsters, Player);
    }

    private void CountTime()
    {
        Statistics.ChapterPlayTime += DeltaTime;
        Statistics.TotalGameTime += DeltaTime;
        if (!AllMonsterDied)
            Statistics.BattleTime += DeltaTime;
    }

    private void ForgetGone()
    {
        foreach (var obj in objects)
        {
            if (obj.IsGone && obj is Bullet bullet)
                idleBullets.Push(bullet);
        }

        objects.RemoveAll(static obj => obj.IsGone);
    }

    private void GiveTurns(bool inPhysics)
    {
        // whoever is born in this tick waits for the next one
        var count = objects.Count;
        for (var i = 0; i < count; i++)
        {
            var obj = objects[i];
            if (obj.IsGone)
                continue;

            try
            {
                if (inPhysics)
                    obj.FixedStep();
                else
                    obj.Step();
            }
            catch (Exception error)
            {
                // a broken skill must not stop everybody else
                Host.Log.Error("battle", error);
            }
        }
    }
}
