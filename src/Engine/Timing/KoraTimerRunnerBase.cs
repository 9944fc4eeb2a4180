namespace Varrowmede.Engine.Timing;

/// <summary>Advances timer records, the last added first. Records may be added and removed from within their callbacks.</summary>
public abstract class KoraTimerRunnerBase : Component
{
    private readonly HashSet<Timer> willDel = [];
    private bool inUpdate;

    /// <summary>Whether only explicit calls of <see cref="Tick"/> advance the timers, as in a battle that can pause.</summary>
    public bool ManualUpdate { get; set; }

    public int TimerCount => Objects.Count - willDel.Count;

    protected List<Timer> Objects { get; } = [];

    public void Tick(float dt)
    {
        inUpdate = true;
        for (var i = Objects.Count - 1; i >= 0; i--)
        {
            var timer = Objects[i];
            if (!timer.IsFinished && !willDel.Contains(timer))
                Advance(timer, dt);
            if (timer.IsFinished)
                willDel.Add(timer);
        }

        inUpdate = false;
        FreeRemoved();
    }

    public void RemoveByOwner(int owner)
    {
        for (var i = Objects.Count - 1; i >= 0; i--)
        {
            if (Objects[i].Owner == owner)
                Remove(i);
        }
    }

    protected void Add(Timer timer) => Objects.Add(timer);

    protected void Remove(int index)
    {
        willDel.Add(Objects[index]);
        if (!inUpdate)
            FreeRemoved();
    }

    protected override void OnUpdate()
    {
        if (!ManualUpdate)
            Tick(Host.Time.Delta);
    }

    protected override void OnDestroy()
    {
        willDel.UnionWith(Objects);
        if (!inUpdate)
            FreeRemoved();
    }

    private void Advance(Timer timer, float dt)
    {
        try
        {
            timer.Tick(dt);
        }
        catch (Exception error)
        {
            // one failing callback must not stop the timers of everybody else
            Host.Log.Error("timer", error);
        }
    }

    private void FreeRemoved()
    {
        foreach (var timer in willDel)
        {
            Objects.Remove(timer);
            timer.Free();
        }

        willDel.Clear();
    }

    /// <summary>One piece of timed work.</summary>
    public abstract class Timer
    {
        public int Id { get; set; }

        /// <summary>The caller's tag, by which it stops all its timers.</summary>
        public int Owner { get; set; }

        public abstract bool IsFinished { get; }

        public abstract void Tick(float dt);

        /// <summary>Gives the record back.</summary>
        public abstract void Free();
    }
}
