using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <summary>Where the speech bubble is.</summary>
public enum Anchor
{
    UPPER_CENTER,
    MIDDLE_CENTER,
    LOWER_CENTER,

    /// <summary>Beside what the step points at.</summary>
    HIGHLIGHT,
}

/// <summary>Somebody says a line, and perhaps points at something. All else waits in the dark until the step ends.</summary>
public class DoTalk : StepAction
{
    private const float PageSwitchDelay = 0.4f;

    private float? pageDelay;

    /// <summary>The line.</summary>
    public string Content { get; init; } = "";

    /// <summary>Layout of who says it.</summary>
    public string Talk { get; init; } = "layouts/guide/nib";

    public Anchor Anchor { get; init; } = Anchor.HIGHLIGHT;

    /// <summary>Moves the bubble from its place, in canvas units.</summary>
    public float[] Pos { get; init; } = [0, 0];

    /// <summary>Turns the hand, in degrees: 180 lets it come from above.</summary>
    public float ArrowRotation { get; init; }

    public float[] ArrowPos { get; init; } = [0, 0];

    /// <summary>Seconds before he speaks.</summary>
    public float Delay { get; init; }

    /// <summary>Nothing gets dark.</summary>
    public bool IsTransparentMask { get; init; }

    /// <summary>He waits until a page that slides in stands.</summary>
    public bool WaitPage { get; init; }

    /// <summary>Without something to point at, the whole lesson is over.</summary>
    public bool NeedHighlightTarget { get; init; }

    public virtual float TalkDelay => pageDelay ?? Delay;

    public override bool Start()
    {
        if (WaitPage && MenuDialog.GetCurrent() is { PageSwitching: true })
            pageDelay = PageSwitchDelay;
        new MainIntroDialog(this).Open(overlay: true);
        LetPeopleWalk(false);
        return true;
    }

    public override void End()
    {
        KUIManager.Instance.PopDialog(KUIManager.Instance.FindDialog<MainIntroDialog>());
        LetPeopleWalk(true);
    }

    /// <summary>What the step shows in the light.</summary>
    public virtual List<IntroTargetObject> GetHighlights() => IntroTargetObject.Find(Step.Id);

    /// <summary>Nobody in town walks through the light.</summary>
    private static void LetPeopleWalk(bool value) => Lessons.GetEventComp().Send(new GameEvents.PedestrianActive(IsStop: !value));
}
