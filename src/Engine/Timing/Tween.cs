using System.Numerics;

namespace Varrowmede.Engine.Timing;

/// <summary>
/// A change over time: <c>Tween.Of(0f, 1f, 0.3f, value => panel.Alpha = value).Run(this)</c>. Several make a
/// <see cref="Sequence"/>.
/// </summary>
public abstract class Tween(float seconds)
{
    // sums of ticks are not exact; a tween must not take a tick more for that
    private protected const float Tolerance = 1e-4f;

    private Action? then;

    /// <summary>Length in seconds of game time, without the delay.</summary>
    public float Duration { get; protected set; } = seconds;

    /// <summary>Ended, by itself or by <see cref="Kill(bool)"/>.</summary>
    public bool IsDone { get; private set; }

    public bool IsComplete { get; private set; }

    public static Tween Of(
        float from, float to, float seconds, Action<float> set, EaseType ease = EaseType.QuadOut, Curve? curve = null) =>
        new ValueTween(seconds, ease, curve, part => set(part == 1 ? to : from + (to - from) * part));

    public static Tween Of(
        Vector2 from, Vector2 to, float seconds, Action<Vector2> set, EaseType ease = EaseType.QuadOut, Curve? curve = null) =>
        new ValueTween(seconds, ease, curve, part => set(part == 1 ? to : from + (to - from) * part));

    public static Tween Of(
        Vector3 from, Vector3 to, float seconds, Action<Vector3> set, EaseType ease = EaseType.QuadOut, Curve? curve = null) =>
        new ValueTween(seconds, ease, curve, part => set(part == 1 ? to : from + (to - from) * part));

    public static Tween Of(
        Colour from, Colour to, float seconds, Action<Colour> set, EaseType ease = EaseType.QuadOut, Curve? curve = null) =>
        new ValueTween(seconds, ease, curve, part => set(Colour.Lerp(from, to, part)));

    /// <summary>Ends every running tween with this owner or target.</summary>
    /// <param name="complete">Jump to the end, callbacks included, instead of stopping where it is.</param>
    public static void Kill(object target, bool complete = false) => Host.Current.Tweens.Kill(target, complete);

    /// <summary>
    /// Starts it. The first value is set at once, unless there is a delay. It ends without a callback when its owner is
    /// destroyed, but not when that is only switched off.
    /// </summary>
    /// <param name="target">What <see cref="Kill(object, bool)"/> may name besides the owner.</param>
    public Tween Run(Component owner, float delay = 0, object? target = null)
    {
        owner.Host.Tweens.Start(this, owner, delay, target);
        return this;
    }

    /// <summary>Calls back after the last value is set; at once when that has happened already.</summary>
    public Tween Then(Action action)
    {
        if (IsComplete)
            action();
        else
            then += action;
        return this;
    }

    public void Kill(bool complete = false)
    {
        if (complete)
            Advance(Duration);
        IsDone = true;
    }

    internal void Advance(float elapsed)
    {
        if (IsDone)
            return;

        var isLast = elapsed >= Duration - Tolerance;
        Show(isLast ? Duration : elapsed);
        if (!isLast || IsDone)
            return;

        IsDone = IsComplete = true;
        then?.Invoke();
    }

    /// <summary>Sets what belongs to a moment, which is <see cref="Duration"/> exactly for the last.</summary>
    protected abstract void Show(float elapsed);

    private sealed class ValueTween(float seconds, EaseType ease, Curve? curve, Action<float> apply) : Tween(seconds)
    {
        protected override void Show(float elapsed)
        {
            var time = elapsed < Duration ? elapsed / Duration : 1;
            if (curve != null)
                apply(curve.Evaluate(time));
            else
                apply(time < 1 ? EaseUtils.EaseFloat(ease, 0, 1, time) : 1);
        }
    }
}
