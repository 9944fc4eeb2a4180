namespace Varrowmede.Meta.Intro;

/// <summary>
/// What a step consists of: triggers that start and end it, conditions and actions. A file names the class as its kind and
/// fills its members.
/// </summary>
public abstract class StepPart
{
    /// <summary>False: as if it were not written.</summary>
    public bool Active { get; init; } = true;
}

/// <summary>Something that can happen. Which events it hears is told by its <see cref="IHears{TEvent}"/>.</summary>
public abstract class Trigger : StepPart;

/// <summary>A trigger that waits for an event of the bus.</summary>
public interface IHears<in TEvent>
{
    /// <summary>Whether this is the event that it waits for. One without data comes as null.</summary>
    bool Matches(TEvent heard) => true;
}

/// <summary>What must be so for a step to begin.</summary>
public abstract class Condition : StepPart
{
    /// <summary>Where this is not so, the whole lesson counts as taken.</summary>
    public bool FinishGroup { get; init; }

    public abstract bool Check();
}

/// <summary>What a step does while it runs.</summary>
public abstract class StepAction : StepPart
{
    /// <summary>The step that runs it.</summary>
    protected internal Step Step { get; internal set; } = null!;

    protected static IntroManager Lessons => IntroManager.Instance;

    /// <summary>Begins, and answers whether the actions behind it have their turn too.</summary>
    public abstract bool Start();

    /// <summary>The step is over, whether this action began or not.</summary>
    public virtual void End() { }
}
