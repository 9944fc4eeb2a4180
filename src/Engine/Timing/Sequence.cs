namespace Varrowmede.Engine.Timing;

/// <summary>Tweens, pauses and callbacks on one line of time.</summary>
public sealed class Sequence() : Tween(0)
{
    private readonly List<(float Start, Tween Tween)> steps = [];
    private float lastStart;

    /// <summary>Adds a tween behind everything so far.</summary>
    public Sequence Append(Tween tween)
    {
        lastStart = Duration;
        return Join(tween);
    }

    /// <summary>Adds a tween that starts together with the one appended last.</summary>
    public Sequence Join(Tween tween)
    {
        steps.Add((lastStart, tween));
        Duration = Math.Max(Duration, lastStart + tween.Duration);
        return this;
    }

    public Sequence Wait(float seconds)
    {
        Duration += seconds;
        lastStart = Duration;
        return this;
    }

    public Sequence Call(Action action) => Append(new Sequence().Then(action));

    protected override void Show(float elapsed)
    {
        for (var i = 0; i < steps.Count && !IsDone; i++)
        {
            if (elapsed >= steps[i].Start - Tolerance)
                steps[i].Tween.Advance(elapsed - steps[i].Start);
        }
    }
}
