using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Plays the clips that most things have: how they come, wait, open and go.</summary>
public sealed class AnimationHelper : Component
{
    public string appear { get; set; } = "appear";

    public string disappear { get; set; } = "disappear";

    public string idel { get; set; } = "idle";

    public string unlock { get; set; } = "unlock";

    public void PlayAppear() => Play(appear);

    public void PlayDisappear() => Play(disappear);

    public void PlayIdle() => Play(idel);

    public void PlayUnlock() => Play(unlock);

    private void Play(string clip)
    {
        if (Node.Get<ClipPlayer>() is { } clips && clips.Has(clip))
            clips.Play(clip);
    }
}

/// <summary>
/// Lets the clips of its node call code: <c>&lt;cue time="0.4" call="event" value="0"/&gt;</c> calls the first event.
/// </summary>
public class KAnimCallDeliver : Component
{
    private const string Call = "event";

    public List<Action> events { get; } = [];

    public void CallByIndex(int index) => events.ElementAtOrDefault(index)?.Invoke();

    protected override void OnCreate() => Node.GetOrAdd<ClipPlayer>().Cued.Add((call, value) =>
    {
        if (call == Call && int.TryParse(value, out var index))
            CallByIndex(index);
    });
}

/// <summary>The same for callbacks that come and go.</summary>
public sealed class KAnimationEvent : KAnimCallDeliver
{
    public void AddEvent(Action callback) => events.Add(callback);

    public void ClearEvent() => events.Clear();

    public void LinkEvent(int index) => CallByIndex(index);
}

/// <summary>Tells the log when a clip of its node begins and ends, and how long it took.</summary>
public sealed class AnimatorStateListener : Component
{
    private string state = "";
    private float timer;

    protected override void OnUpdate()
    {
        timer += Clock.Step;
        var now = Node.Get<ClipPlayer>() is { IsPlaying: true } clips ? clips.Current : "";
        if (now == state)
            return;

        if (state != "")
            Host.Log.Info("ui", $"<AnimatorStateListener>退出入场动画{Node.Name} Timer :{timer:F2}");
        if (now != "")
            Host.Log.Info("ui", $"<AnimatorStateListener>播放进入动画：{Node.Name}");
        (state, timer) = (now, Clock.Step);
    }
}

/// <summary>Plays clips of a button while it is touched. One that is switched off stands still unless told otherwise.</summary>
public sealed class ButtonAnimation : Component, IPressHandler, IHoverHandler
{
    /// <summary>Seconds in which a clip takes over from the one before.</summary>
    public float normalizedTransitionDuration { get; set; } = 0.1f;

    public string enterClipName { get; set; } = "Pressed";

    public string exitClipName { get; set; } = "Normal";

    public string clickClipName { get; set; } = "Selected";

    public bool forceShow { get; set; }

    public bool ignoreClick { get; set; }

    /// <summary>Plays a clip; instead of one that is not there, that which starts by itself.</summary>
    public void Play(string clip)
    {
        if ((!forceShow && Node.Get<Control>() is not { IsActive: true, Interactable: true })
            || Node.Get<ClipPlayer>() is not { } clips)
            return;

        var known = clips.Has(clip) ? clip : clips.AutoPlay;
        if (clips.Has(known))
            clips.Play(known, fade: normalizedTransitionDuration);
    }

    public bool IsInside(Vector2 place) => Node.Rect!.Contains(place);

    void IPressHandler.OnPress(PointerEvent touch) => Play(enterClipName);

    void IPressHandler.OnRelease(PointerEvent touch)
    {
        if (!ignoreClick && IsInside(touch.Position))
            Play(clickClipName);
    }

    void IHoverHandler.OnExit(PointerEvent touch) => Play(exitClipName);
}
