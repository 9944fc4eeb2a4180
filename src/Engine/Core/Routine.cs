using System.Collections;

namespace Varrowmede.Engine;

/// <summary>What a routine can wait for, besides null (the next tick), another enumerator and another <see cref="Routine"/>.</summary>
public abstract class Wait
{
    internal abstract bool IsOver(Clock time);

    /// <summary>Waits in game time.</summary>
    public static Wait Seconds(double seconds) => new GameTime(seconds);

    /// <summary>Waits in real time, whatever the game's speed.</summary>
    public static Wait RealSeconds(double seconds) => new RealTime(seconds);

    /// <summary>Waits until the condition holds, tested once a tick.</summary>
    public static Wait Until(Func<bool> condition) => new Condition(condition);

    private sealed class GameTime(double seconds) : Wait
    {
        // sums of ticks are not exact; a wait must not take a tick more for that
        private readonly double end = Host.Current.Time.Now + seconds - 1e-6;

        internal override bool IsOver(Clock time) => time.Now >= end;
    }

    private sealed class RealTime(double seconds) : Wait
    {
        private readonly double end = Host.Current.Time.Real + seconds - 1e-6;

        internal override bool IsOver(Clock time) => time.Real >= end;
    }

    private sealed class Condition(Func<bool> condition) : Wait
    {
        internal override bool IsOver(Clock time) => condition();
    }
}

/// <summary>A piece of work in steps, owned by a component and ended with it.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> steps = new();
    private object? waitsFor;
    private long notBefore;

    internal Routine(Component owner, IEnumerator steps)
    {
        Owner = owner;
        this.steps.Push(steps);
    }

    public Component Owner { get; }

    public bool IsDone { get; private set; }

    /// <summary>What ended it early, if it failed. It is in the log already.</summary>
    public Exception? Error { get; private set; }

    public void Stop() => IsDone = true;

    internal void Advance(Host host)
    {
        try
        {
            while (!IsDone && !IsWaiting(host.Time))
                RunStep(host.Time);
        }
        catch (Exception error)
        {
            IsDone = true;
            Error = error;
            host.Log.Error($"routine of {Owner.GetType().Name}", error);
        }
    }

    private bool IsWaiting(Clock time) => time.Tick < notBefore || waitsFor switch
    {
        Wait wait => !wait.IsOver(time),
        Routine other => !other.IsDone,
        _ => false,
    };

    private void RunStep(Clock time)
    {
        waitsFor = null;
        var current = steps.Peek();
        if (!current.MoveNext())
        {
            steps.Pop();
            IsDone = steps.Count == 0;
            return;
        }

        if (current.Current is IEnumerator nested)
        {
            steps.Push(nested);
            return;
        }

        waitsFor = current.Current;
        notBefore = time.Tick + 1;
    }
}

/// <summary>Resumes the routines of all components once a tick.</summary>
internal sealed class RoutineRunner(Host host)
{
    private readonly List<Routine> routines = [];

    public Routine? Start(Component owner, IEnumerator steps)
    {
        if (!owner.IsActive)
            return null;

        var routine = new Routine(owner, steps);
        using (host.Enter())
            routine.Advance(host);
        if (!routine.IsDone)
            routines.Add(routine);
        return routine;
    }

    public void StopAll(Component owner)
    {
        foreach (var routine in routines)
        {
            if (routine.Owner == owner)
                routine.Stop();
        }
    }

    public void Advance()
    {
        var count = routines.Count;
        for (var i = 0; i < count; i++)
        {
            if (!routines[i].Owner.IsActive)
                routines[i].Stop();
            routines[i].Advance(host);
        }

        routines.RemoveAll(routine => routine.IsDone);
    }
}
