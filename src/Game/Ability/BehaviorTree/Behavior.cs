using Varrowmede.Ability.Controllers;
using Varrowmede.Util;

namespace Varrowmede.Ability.BehaviorTree;

public enum Status
{
    /// <summary>Not begun: the next tick begins it.</summary>
    INVALID,
    SUSCCESS,
    RUNNING,
    FAILURE,

    /// <summary>Something more important took its place.</summary>
    ABORTED,
}

/// <summary>A node of a monster's decision tree, made once and asked again in every tick.</summary>
public abstract class Behavior
{
    /// <summary>Whose tree it is.</summary>
    public SoulBehaviorTree Soul { get; private set; } = null!;

    public Status NowStatus { get; private set; }

    public bool IsTerminated => NowStatus is Status.SUSCCESS or Status.FAILURE;

    public bool IsRunning => NowStatus == Status.RUNNING;

    /// <summary>Belongs to a mind from now on, with everything below.</summary>
    public virtual void Adopt(SoulBehaviorTree soul) => Soul = soul;

    public Status Tick()
    {
        if (!IsRunning)
            OnInitialize();
        NowStatus = Update();
        if (!IsRunning)
            OnTerminate(NowStatus);
        return NowStatus;
    }

    public void Reset() => NowStatus = Status.INVALID;

    public void Abort()
    {
        OnTerminate(Status.ABORTED);
        NowStatus = Status.ABORTED;
    }

    protected virtual void OnInitialize() { }

    protected abstract Status Update();

    /// <summary>It is over for now, however that came.</summary>
    protected virtual void OnTerminate(Status status) { }
}

/// <summary>Asks its children in some order.</summary>
public abstract class Composite(params Behavior[] children) : Behavior
{
    private readonly List<Behavior> children = [.. children];

    protected IReadOnlyList<Behavior> Children => children;

    /// <summary>Takes one more in, which is asked last.</summary>
    public Composite AddChild(Behavior child)
    {
        children.Add(child);
        if (Soul != null)
            child.Adopt(Soul);
        return this;
    }

    public void RemoveChild(Behavior child) => children.Remove(child);

    public void ClearChild() => children.Clear();

    public override void Adopt(SoulBehaviorTree soul)
    {
        base.Adopt(soul);
        foreach (var child in children)
            child.Adopt(soul);
    }

    protected override void OnTerminate(Status status)
    {
        if (status != Status.ABORTED)
            return;

        foreach (var child in children)
        {
            if (child.IsRunning)
                child.Abort();
        }
    }
}

/// <summary>Does the first thing that works, and stays with it.</summary>
public class Selector(params Behavior[] children) : Composite(children)
{
    protected int CurrentIndex { get; set; }

    protected override void OnInitialize() => CurrentIndex = 0;

    protected override Status Update()
    {
        for (; CurrentIndex < Children.Count; CurrentIndex++)
        {
            var result = Children[CurrentIndex].Tick();
            if (result != Status.FAILURE)
                return result;
        }

        return Status.FAILURE;
    }
}

/// <summary>As a selector, but an earlier child that works again takes over.</summary>
public sealed class ActiveSelector(params Behavior[] children) : Selector(children)
{
    protected override Status Update()
    {
        var previous = CurrentIndex;
        CurrentIndex = 0;
        var result = base.Update();
        if (previous != CurrentIndex && previous < Children.Count)
            Children[previous].Abort();
        return result;
    }
}

/// <summary>Does one thing after another, until something does not work.</summary>
public sealed class Sequence(params Behavior[] children) : Composite(children)
{
    private int currentIndex;

    protected override void OnInitialize() => currentIndex = 0;

    protected override Status Update()
    {
        for (; currentIndex < Children.Count; currentIndex++)
        {
            var result = Children[currentIndex].Tick();
            if (result != Status.SUSCCESS)
                return result;
        }

        return Status.SUSCCESS;
    }
}

/// <summary>Does everything at once.</summary>
public sealed class Parallel(Parallel.Policy successPlicy, Parallel.Policy failurePlicy, params Behavior[] children)
    : Composite(children)
{
    public enum Policy
    {
        REQUIRE_ONE,
        REQUIRE_ALL,
    }

    protected override Status Update()
    {
        var (succeeded, failed) = (0, 0);
        foreach (var child in Children)
        {
            if (!child.IsTerminated)
                child.Tick();
            failed += child.NowStatus == Status.FAILURE ? 1 : 0;
            succeeded += child.NowStatus == Status.SUSCCESS ? 1 : 0;
            if (failed > 0 && failurePlicy == Policy.REQUIRE_ONE)
                return Status.FAILURE;
            if (succeeded > 0 && successPlicy == Policy.REQUIRE_ONE)
                return Status.SUSCCESS;
        }

        if (failed == Children.Count)
            return Status.FAILURE;

        return succeeded == Children.Count ? Status.SUSCCESS : Status.RUNNING;
    }
}

/// <summary>Does one of several things by chance, drawn anew in every tick.</summary>
public sealed class WeightSelector(int[] weights, params Behavior[] children) : Composite(children)
{
    protected override Status Update()
    {
        if (weights.Length != Children.Count)
            return Status.FAILURE;

        return Children[GameUtils.RandomIndexByWeight(weights)].Tick();
    }
}

/// <summary>Begins a thing again whenever it is over, a number of times.</summary>
public sealed class Repeat(Behavior child, int limit = int.MaxValue) : Behavior
{
    /// <summary>What is over at once cannot hold up the tick for ever.</summary>
    private const int MostInTick = 1000;

    public override void Adopt(SoulBehaviorTree soul)
    {
        base.Adopt(soul);
        child.Adopt(soul);
    }

    protected override Status Update()
    {
        for (var counter = 1; counter <= MostInTick; counter++)
        {
            var result = child.Tick();
            if (result == Status.RUNNING)
                return Status.INVALID;
            if (result == Status.FAILURE)
                return Status.FAILURE;
            if (counter == limit)
                return Status.SUSCCESS;

            child.Reset();
        }

        return Status.INVALID;
    }
}
