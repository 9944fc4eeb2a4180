using Varrowmede.Engine.Models;

namespace Varrowmede.Battle.Entity;

/// <summary>What a moment of an action means.</summary>
public enum TriggerType
{
    /// <summary>The blow lands, the shot leaves.</summary>
    ATTACK,
    CONTROLLABLE,
    CHARGE,
    SUB_ATTACK,
    AUDIO,
}

/// <param name="Time">Share of the action, 0 to 1.</param>
/// <param name="Param">For an attack the place that it comes from, counted from 1.</param>
public readonly record struct TriggerPoint(TriggerType Type, float Time, int Param);

/// <summary>Who wants to know how far an action is.</summary>
public interface IActionTimelineListener
{
    /// <param name="index">Number of the moment within the action, from 0.</param>
    void ActionTimelineTrigger(int index, TriggerType type, int param);

    void ActionTimelineFinish();
}

/// <summary>
/// The course of one action of a figure: whoever attacks steps it and is told its moments. The clip only lasts as long; it
/// is never asked.
/// </summary>
public sealed class ActionTimeline
{
    private readonly CreatureAnimator animator;
    private int currentTriggerIndex;
    private float progress;
    private bool finished = true;
    private bool paused;

    internal ActionTimeline(ModelAction action, CreatureAnimator animator)
    {
        (Action, this.animator) = (action, animator);
        Duration = action.Length;
        var hits = action.Hits.Select((time, i) => new TriggerPoint(
            TriggerType.ATTACK, time / action.Length, 1 + (i % Math.Max(1, action.Points.Count))));
        var cues = action.Cues.Select(cue => new TriggerPoint(
            Enum.Parse<TriggerType>(cue.Kind, ignoreCase: true), cue.Time / action.Length, cue.Value));
        Triggers = [.. hits.Concat(cues).OrderBy(trigger => trigger.Time)];
    }

    public ModelAction Action { get; }

    /// <summary>The moments of the action in their order.</summary>
    public IReadOnlyList<TriggerPoint> Triggers { get; }

    public IActionTimelineListener? Listener { get; set; }

    /// <summary>Seconds that the whole action takes as it runs now.</summary>
    public float Duration { get; private set; }

    public float Speed { get; private set; } = 1;

    public bool IsTriggerFinished => currentTriggerIndex >= Triggers.Count;

    /// <summary>From the beginning to the first blow.</summary>
    public float SecondsToBlow => Triggers.FirstOrDefault(static point => point.Type == TriggerType.ATTACK).Time * Duration;

    public float RemainTime => (1 - progress) * Duration;

    /// <summary>Seconds by which the last step went past the end. The next action may begin with them.</summary>
    public float Overrun { get; private set; }

    /// <summary>Number of the last moment of a kind; -1: there is none.</summary>
    public int FindLast(TriggerType type)
    {
        var i = Triggers.Count - 1;
        while (i >= 0 && Triggers[i].Type != type)
            i--;
        return i;
    }

    /// <summary>Goes on by some seconds and tells all moments that it passes, then the end.</summary>
    public void Step(float seconds)
    {
        if (paused)
            return;

        progress += seconds / Duration * Speed;
        while (currentTriggerIndex < Triggers.Count && progress >= Triggers[currentTriggerIndex].Time)
        {
            var (type, _, param) = Triggers[currentTriggerIndex];
            var index = currentTriggerIndex++;
            Listener?.ActionTimelineTrigger(index, type, param);
        }

        if (finished || progress < 1)
            return;

        (finished, Overrun) = (true, -RemainTime);
        Listener?.ActionTimelineFinish();
    }

    public void SetSpeed(float speed)
    {
        Speed = speed;
        animator.SetActionSpeed(speed);
    }

    public void Pause()
    {
        paused = true;
        animator.SetActionSpeed(0);
    }

    public void GoOn()
    {
        if (!paused)
            return;

        paused = false;
        animator.SetActionSpeed(Speed);
    }

    internal void Begin(float duration) =>
        (Duration, currentTriggerIndex, progress, finished, paused, Speed) = (duration, 0, 0, false, false, 1);
}
