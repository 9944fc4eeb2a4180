using Varrowmede.Engine.Pools;

namespace Varrowmede.Engine.Timing;

/// <summary>Timers of one node: after seconds or ticks, or again and again. They end with the node.</summary>
public sealed class KoraTimerRunner : KoraTimerRunnerBase
{
    private int gid;

    public int GetId() => ++gid;

    /// <summary>Calls back once; inside this call when the time is 0 or less.</summary>
    public int DelayInvoke(float duration, Action callback, int owner = 0)
    {
        var id = GetId();
        if (duration <= 0)
            callback();
        else
            Add(SimpleTimer.Create(duration, id, callback, owner));
        return id;
    }

    /// <summary>Calls back once, in the given tick from now; inside this call when that is below 1.</summary>
    public int DelayInvokeFrame(int frame, Action callback, int owner = 0)
    {
        var id = GetId();
        if (frame < 1)
            callback();
        else
            Add(SimpleFrameTimer.Create(frame, id, callback, owner));
        return id;
    }

    /// <summary>Calls again and again until it is stopped, which the callback can do through the timer it gets.</summary>
    public int Schedule(float interval, Action<ScheduleTimer>? act, bool callOnInit = false, int owner = 0)
    {
        var timer = ScheduleTimer.Create(interval, GetId(), act, owner);
        var id = timer.Id;
        if (callOnInit)
            timer.Fire();
        if (timer.IsFinished)
            timer.Free();
        else
            Add(timer);
        return id;
    }

    /// <summary>Calls <paramref name="act"/> a number of times and, one interval later, <paramref name="onStop"/>.</summary>
    /// <returns>The timer's id, or 0 when there is nothing to call.</returns>
    public int ScheduleTimes(
        float interval, int count, Action<ScheduleTimer> act, Action onStop, bool callOnInit = false, int owner = 0)
    {
        return count < 1 ? 0 : Schedule(interval, CallOrStop, callOnInit, owner);

        void CallOrStop(ScheduleTimer timer)
        {
            if (timer.FireIndex < count)
            {
                act(timer);
                return;
            }

            timer.Stop();
            onStop();
        }
    }

    /// <summary>Calls a repeating timer's action now; its next regular call comes when it would have come anyway.</summary>
    public void UpdateAction(Action<ScheduleTimer> act) =>
        Objects.OfType<ScheduleTimer>().FirstOrDefault(timer => timer.IsFor(act))?.Fire();

    public void Unschedule(int id) => Unschedule(timer => timer.Id == id);

    public void Unschedule(Action<ScheduleTimer> act) => Unschedule(timer => timer.IsFor(act));

    private void Unschedule(Predicate<ScheduleTimer> match)
    {
        var index = Objects.FindLastIndex(timer => timer is ScheduleTimer repeating && match(repeating));
        if (index >= 0)
            Remove(index);
    }

    public abstract class HandilyTimerBase : Timer, IPooledObject
    {
        private bool finished;

        public override bool IsFinished => finished;

        public void Stop() => finished = true;

        public override void Free() => SharedObjectPool.Return(this);

        /// <summary>An idle timer must not keep alive whom it called.</summary>
        public void WillReturn() => WillReuse();

        public virtual void WillReuse()
        {
            finished = false;
            Id = 0;
            Owner = 0;
        }
    }

    public sealed class SimpleTimer : HandilyTimerBase
    {
        private float duration;
        private float elapsed;
        private Action? action;

        public static SimpleTimer Create(float duration, int id, Action action, int owner)
        {
            var timer = SharedObjectPool.Get<SimpleTimer>();
            (timer.duration, timer.Id, timer.action, timer.Owner) = (duration, id, action, owner);
            return timer;
        }

        public override void Tick(float dt)
        {
            if (duration > elapsed)
            {
                elapsed += dt;
                return;
            }

            Stop();
            action?.Invoke();
        }

        public override void WillReuse()
        {
            base.WillReuse();
            (action, duration, elapsed) = (null, 0, 0);
        }
    }

    public sealed class SimpleFrameTimer : HandilyTimerBase
    {
        private int count;
        private int elapsed;
        private Action? action;

        public static SimpleFrameTimer Create(int count, int id, Action action, int owner)
        {
            var timer = SharedObjectPool.Get<SimpleFrameTimer>();
            (timer.count, timer.elapsed, timer.Id, timer.action, timer.Owner) = (count, 1, id, action, owner);
            return timer;
        }

        public override void Tick(float dt)
        {
            if (elapsed < count)
            {
                elapsed++;
                return;
            }

            Stop();
            action?.Invoke();
        }

        public override void WillReuse()
        {
            base.WillReuse();
            (action, count, elapsed) = (null, 0, 0);
        }
    }

    public sealed class ScheduleTimer : HandilyTimerBase
    {
        private Action<ScheduleTimer>? action;

        public float Elapsed { get; private set; }

        /// <summary>Calls made so far.</summary>
        public int FireIndex { get; private set; }

        public float Interval { get; private set; }

        public static ScheduleTimer Create(float interval, int id, Action<ScheduleTimer>? action, int owner)
        {
            var timer = SharedObjectPool.Get<ScheduleTimer>();
            (timer.Interval, timer.Id, timer.action, timer.Owner) = (interval, id, action, owner);
            return timer;
        }

        public void UpdateInterval(float interval) => Interval = interval;

        public void Fire()
        {
            action?.Invoke(this);
            FireIndex++;
        }

        public bool IsFor(Action<ScheduleTimer> act) => action == act;

        public override void Tick(float dt)
        {
            if (Elapsed < Interval)
            {
                Elapsed += dt;
                return;
            }

            try
            {
                Fire();
            }
            finally
            {
                Elapsed = 0;
            }
        }

        public override void WillReuse()
        {
            base.WillReuse();
            (action, Elapsed, FireIndex, Interval) = (null, 0, 0, 1_000_000);
        }
    }
}
