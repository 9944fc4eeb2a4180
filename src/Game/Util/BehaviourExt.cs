/*
 * Runs timed callbacks and clips as routines of a component. The timing methods start one of the
 * Do iterators on the owner; the animation methods find the node's ClipPlayer, play through
 * PlayAlone and wait for the length of the clip. When the player or the clip is missing,
 * PlayAnimation and PlayObjectAnimation still call back, so that a chain of steps goes on; when
 * the owner or the node is dead, they don't.
 */
using System.Collections;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Util;

/// <summary>Small timed work of a component. It ends, without calling back, when its owner is destroyed or switched off.</summary>
public static class BehaviourExt
{
    /// <summary>Calls back after some game time; in the next tick for 0 or less.</summary>
    public static Routine? Delay(this Component owner, float time, Action? callback)
    {
        if (callback == null)
            return null;

        // float.Epsilon is the smallest positive float, so this asks for 0 or less.
        return owner.StartRoutine(time < float.Epsilon ? DoDelay0(callback) : DoDelay(time, callback));
    }

    /// <summary>Repeats an action, first after delay and interval, until it answers false.</summary>
    public static Routine? IntervalDo(this Component owner, Func<bool> action, float interval, Action? finish, float delay) =>
        owner.StartRoutine(Do(action, interval, finish, delay));

    /// <summary>
    /// Without a callback nothing is started and the condition is never asked.
    /// </summary>
    public static void WaitUntil(this Component owner, Func<bool> condition, Action? callback)
    {
        if (callback != null)
            owner.StartRoutine(DoWaitUntil(condition, callback));
    }

    public static void DelaySetChildVisibleByName(
        this Component owner, float delay, Node node, string childName, bool visible) =>
        owner.Delay(delay, () =>
        {
            // Asked only when the delay is over, since the node need not be the owner's and may
            // have been destroyed meanwhile.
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

        // The wait stands before each call: with delay 1 and interval 0.5 the action runs after
        // about 1.5, 2 and 2.5 seconds.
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

    /// <summary>Plays a clip from its start. Without such a clip it calls back at once and answers false.</summary>
    public static bool PlayAnimation(this Component owner, ClipPlayer clips, string name, Action? callback = null)
    {
        if (!owner.IsAlive)
            return false;

        if (!clips.Has(name))
        {
            owner.Host.Log.Warn("animation", $"anim not found {name}");
            callback?.Invoke();
            return false;
        }

        PlayAlone(clips, name);
        // The wait counts the clip's length from now and doesn't watch the player, so the callback
        // comes even when another clip was begun meanwhile.
        if (callback != null)
            owner.StartRoutine(DoDelay(clips.LengthOf(name), callback));
        return true;
    }

    public static bool PlayObjectAnimation(this Component owner, Node node, string name, Action? callback = null)
    {
        if (!owner.IsAlive || !node.IsAlive)
            return false;

        if (FindClips(owner, node) is not { } clips)
        {
            callback?.Invoke();
            return false;
        }

        // PlayAnimation and PlayObjectAnimationCo leave Enabled as it is; here the player is
        // switched on before the clip begins.
        clips.Enabled = true;
        return owner.PlayAnimation(clips, name, callback);
    }

    /// <summary>
    /// Nothing happens until a routine runs it, for the checks are part of the iterator too. It
    /// ends without a wait when the player or the clip is missing.
    /// </summary>
    public static IEnumerator PlayObjectAnimationCo(this Component owner, Node node, string name)
    {
        if (!owner.IsAlive || !node.IsAlive || FindClips(owner, node) is not { } clips)
            yield break;

        if (!clips.Has(name))
        {
            owner.Host.Log.Warn("animation", $"anim not found {name}");
            yield break;
        }

        PlayAlone(clips, name);
        yield return Wait.Seconds(clips.LengthOf(name));
    }

    public static bool ToAnimationFirstFrame(this Component owner, Node node, string name) =>
        Pose(owner, node, clips => GameUtils.ToFirstFrame(clips, name));

    public static bool ToAnimationLastFrame(this Component owner, Node node, string name) =>
        Pose(owner, node, clips => GameUtils.ToLastFrame(clips, name));

    private static ClipPlayer? FindClips(Component owner, Node node)
    {
        var clips = node.Get<ClipPlayer>();
        if (clips == null)
            owner.Host.Log.Warn("animation", "animation com not found");
        return clips;
    }

    private static void PlayAlone(ClipPlayer clips, string name)
    {
        // Callers wait for LengthOf in seconds, so a speed left from before would part the wait
        // from the playing.
        clips.Speed = 1;
        clips.Play(name);
    }

    /// <summary>
    /// Answers true once the pose was asked for, whether or not the clip exists. Unlike FindClips
    /// it logs nothing when there is no player.
    /// </summary>
    private static bool Pose(Component owner, Node node, Action<ClipPlayer> pose)
    {
        if (!owner.IsAlive || !node.IsAlive || node.Get<ClipPlayer>() is not { } clips)
            return false;

        pose(clips);
        return true;
    }
}
