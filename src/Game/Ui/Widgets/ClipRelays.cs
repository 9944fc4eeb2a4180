using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;

namespace Varrowmede.Ui.Widgets;

/// <summary>Plays the clips that most things have: how they come, wait, open and go.</summary>
public sealed class AnimationHelper : KComponentBase
{
    public void PlayAppear() => PlayAnimation("appear");

    public void PlayIdle() => PlayAnimation("idle");

    public void PlayUnlock() => PlayAnimation("unlock");

    public void PlayDisappear() => PlayAnimation("disappear");
}

/// <summary>
/// Lets the clips of its node call code: <c>&lt;cue time="0.4" call="event" value="0"/&gt;</c> calls the first callback.
/// </summary>
public sealed class KAnimationEvent : KComponentBase
{
    private const string Call = "event";

    private readonly List<Action> callbackList = [];

    public void AddEvent(Action callback) => callbackList.Add(callback);

    public void ClearEvent() => callbackList.Clear();

    public void LinkEvent(int index) => callbackList.ElementAtOrDefault(index)?.Invoke();

    protected override void OnCreate() => Node.GetOrAdd<ClipPlayer>().Cued.Add((call, value) =>
    {
        if (call == Call && int.TryParse(value, out var index))
            LinkEvent(index);
    });
}

/// <summary>Plays clips of a button while it is touched. One that is switched off stands still unless told otherwise.</summary>
public sealed class ButtonAnimation : KComponentBase, IPressHandler
{
    public string enterClipName { get; set; } = "Pressed";

    public string exitClipName { get; set; } = "Normal";

    public string clickClipName { get; set; } = "Selected";

    public bool forceShow { get; set; }

    public bool ignoreClick { get; set; }

    public void Play(string clip)
    {
        if (forceShow || Node.Get<Control>() is { CanInteract: true })
            PlayAnimation(clip);
    }

    void IPressHandler.OnPress(PointerEvent touch) => Play(enterClipName);

    void IPressHandler.OnRelease(PointerEvent touch)
    {
        if (!Node.Rect!.Contains(touch.Position))
            Play(exitClipName);
        else if (!ignoreClick)
            Play(clickClipName);
    }

    void IPressHandler.OnClick(PointerEvent touch) { }
}
