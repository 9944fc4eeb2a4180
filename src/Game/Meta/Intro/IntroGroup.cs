using Varrowmede.Engine;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Meta.Intro;

/// <summary>A lesson: steps that come one after the other. Files of <c>assets/lessons</c> describe them.</summary>
public sealed class IntroGroup
{
    public required int Id { get; init; }

    /// <summary>For those who edit the file.</summary>
    public string Note { get; init; } = "";

    public required Step[] Steps { get; init; }
}

/// <summary>One step of a lesson.</summary>
public sealed class Step
{
    private StepPart[]? wired;

    public required int Id { get; init; }

    public string Note { get; init; } = "";

    public required IntroStep Kind { get; init; }

    /// <summary>From the end of this step on, the lesson counts as taken.</summary>
    public bool SaveStep { get; init; }

    /// <summary>What statistics are told at the beginning and at the end.</summary>
    public TutorialType BiBegin { get; init; }

    public TutorialType BiEnd { get; init; }

    /// <summary>In any order: the kind knows theirs.</summary>
    public required StepPart[] Parts { get; init; }

    /// <summary>The lesson that it belongs to.</summary>
    public int Group { get; internal set; }

    /// <summary>The parts that are in force, in the order of the kind.</summary>
    internal StepPart[] Wired => wired ??= [.. StepCatalogue.Wire(Kind, Parts).Where(part => part.Active)];

    /// <summary>Only a touch of what it points at ends it, so there must be something.</summary>
    internal bool NeedsTarget => Wired.OfType<DoTalk>().Any(talk => talk.NeedHighlightTarget)
        || (Wired.OfType<OnClickTarget>().Any() && !Wired.Any(part => part is OnClickMask or OnForgeFinished));

    /// <summary>Begins the actions, until one of them keeps the others back.</summary>
    public void Execute()
    {
        IntroManager.Log($"exec {Id}");
        Report(BiBegin);
        foreach (var action in Wired.OfType<StepAction>())
        {
            action.Step = this;
            if (!action.Start())
                return;
        }
    }

    public void End()
    {
        IntroManager.Log($"end {Id}");
        foreach (var action in Wired.OfType<StepAction>())
            Host.Current.Guard($"end of lesson {Id}", action.End);
        Report(BiEnd);
    }

    private static void Report(TutorialType name)
    {
        if (name != TutorialType.empty)
            Tutorial(name);
    }
}
