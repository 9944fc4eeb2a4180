/*
 * Holds the running tweens and advances each by the time since its own start, so ticks add up no
 * error. Start shows the first value at once, and Advance moves the rest. Killing only marks a
 * tween as done; the entry leaves the list at the end of Advance, which keeps indices valid while
 * callbacks start or kill others.
 */
namespace Varrowmede.Engine.Timing;

/// <summary>Moves all running tweens once a tick.</summary>
internal sealed class TweenRunner(Host host)
{
    private readonly List<Running> running = [];

    public void Start(Tween tween, Component owner, float delay, object? target)
    {
        var entry = new Running(tween, owner, target, host.Time.Now + delay);
        running.Add(entry);
        using (host.Enter())
            Advance(entry);
    }

    public void Kill(object target, bool complete)
    {
        // completing may start more
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i].Owner == target || Equals(running[i].Target, target))
                running[i].Tween.Kill(complete);
        }
    }

    /// <summary>Ends the tweens of a tree that goes back to its pool.</summary>
    public void KillTree(Node root)
    {
        // Killing without completing runs no callbacks, so the list cannot change during this
        // loop.
        foreach (var entry in running)
        {
            for (var node = entry.Owner.Node; node != null; node = node.Parent)
            {
                if (node == root)
                    entry.Tween.Kill();
            }
        }
    }

    public void Advance()
    {
        // Tweens started by callbacks in this pass were already advanced by Start.
        var count = running.Count;
        for (var i = 0; i < count; i++)
            Advance(running[i]);
        running.RemoveAll(entry => entry.Tween.IsDone);
    }

    private void Advance(Running entry)
    {
        if (!entry.Owner.IsAlive)
            entry.Tween.Kill();

        var elapsed = (float)(host.Time.Now - entry.Start);
        // Still within its delay.
        if (elapsed < -1e-4f)
            return;

        try
        {
            entry.Tween.Advance(elapsed);
        }
        catch (Exception error)
        {
            entry.Tween.Kill();
            host.Log.Error($"tween of {entry.Owner.GetType().Name}", error);
        }
    }

    private sealed record Running(Tween Tween, Component Owner, object? Target, double Start);
}
