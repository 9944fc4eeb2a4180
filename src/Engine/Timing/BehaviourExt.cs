using System.Collections;

namespace Varrowmede.Engine.Timing;

/// <summary>Small timed work of a component. It ends, without calling back, when its owner is destroyed or switched off.</summary>
public static class BehaviourExt
{
    /// <summary>Calls back after some game time; in the next tick for 0 or less.</summary>
    public static Routine? Delay(this Component owner, float time, Action? callback)
    {
        if (callback == null)
            return null;

        return owner.StartRoutine(time < float.Epsilon ? DoDelay0(callback) : DoDelay(time, callback));
    }

    /// <summary>Repeats an action, first after delay and interval, until it answers false.</summary>
    public static Routine? IntervalDo(this Component owner, Func<bool> action, float interval, Action? finish, float delay) =>
        owner.StartRoutine(Do(action, interval, finish, delay));

    public static void WaitUntil(this Component owner, Func<bool> condition, Action? callback)
    {
        if (callback != null)
            owner.StartRoutine(DoWaitUntil(condition, callback));
    }

    public static void DelaySetChildVisibleByName(
        this Component owner, float delay, Node node, string childName, bool visible) =>
        owner.Delay(delay, () =>
        {
            if (node.IsAlive)
                node.Children.FirstOrDefault(child => child.Name == childName)?.SetActive(visible);
        });

    public static IEnumerator DoDelay(float time, Action? callback)
    {
        yield return Wait.Seconds(time);
        callback?.Invoke();
    }

    public static IEnumerator DoDelay0(Action? callback)
    {
        yield return null;
        callback?.Invoke();
    }

    public static IEnumerator Do(Func<bool> action, float interval, Action? finish, float delay)
    {
        if (delay > float.Epsilon)
            yield return Wait.Seconds(delay);

        do
        {
            yield return Wait.Seconds(interval);
        }
        while (action());

        finish?.Invoke();
    }

    public static IEnumerator DoWaitUntil(Func<bool> condition, Action? callback)
    {
        yield return Wait.Until(condition);
        callback?.Invoke();
    }
}
