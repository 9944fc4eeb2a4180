/*
 * Keeps a list of active components for each per-tick hook, so a pass visits only components whose
 * type overrides that hook. State changes arrive at Refresh, which creates a component on its
 * first activation and then puts it on the lists or takes it off. In each tick the host runs the
 * fixed, normal and late passes in that order, then RemoveDestroyed; until then, removed
 * components and destroyed nodes only wait in queues. Hooks can call back into this class while it
 * works, so the state flags are set before the hooks run.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Varrowmede.Engine;

/// <summary>Calls the hooks of all active components in their fixed order.</summary>
internal sealed class ComponentScheduler(Host host)
{
    /// <summary>
    /// Depends on the type alone, so all hosts share it; concurrent because hosts may run on
    /// different threads.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Hooks> HooksOfType = new();

    private readonly HookList starting = new(Start);
    private readonly HookList startingNow = new(Start);
    private readonly HookList fixedUpdates = new(component => component.CallFixedUpdate());
    private readonly HookList updates = new(component => component.CallUpdate());
    private readonly HookList lateUpdates = new(component => component.CallLateUpdate());
    private readonly List<Component> removed = [];
    private readonly List<Node> destroyed = [];

    [Flags]
    private enum Hooks
    {
        None = 0,
        FixedUpdate = 1,
        Update = 2,
        LateUpdate = 4,
        Start = 8,
    }

    public void RunFixedUpdates()
    {
        RunStarts();
        fixedUpdates.Run(host);
    }

    public void RunUpdates()
    {
        // Starts run here as well, so a component activated during the fixed updates is started
        // before its first update in the same tick.
        RunStarts();
        updates.Run(host);
    }

    public void RunLateUpdates() => lateUpdates.Run(host);

    /// <summary>Creates, lists or unlists a component after its own or its node's state has changed.</summary>
    public void Refresh(Component component)
    {
        var active = component.IsActive;
        if (active && !component.IsCreated)
        {
            component.IsCreated = true;
            Call(host, component, static component => component.CallCreate());
            // The create hook may have switched the component off or destroyed it, so the state is
            // read again.
            active = component.IsActive;
        }

        // Also ends here when a nested Refresh from the create hook has already listed the
        // component.
        if (active == component.IsListed)
            return;

        component.IsListed = active;
        if (active)
            List(component);
        else
            Unlist(component);
    }

    public void Remove(Component component)
    {
        // The flag makes IsActive false at once, so the passes skip the component, while its
        // disable and destroy hooks wait for RemoveDestroyed.
        component.IsRemoved = true;
        removed.Add(component);
    }

    public void Remove(Node node) => destroyed.Add(node);

    public void RemoveDestroyed()
    {
        // hooks may destroy more, so both lists can grow meanwhile
        for (var i = 0; i < removed.Count; i++)
        {
            Finish(removed[i]);
            removed[i].Node.Forget(removed[i]);
        }

        for (var i = 0; i < destroyed.Count; i++)
        {
            FinishTree(destroyed[i]);
            destroyed[i].Detach();
        }

        removed.Clear();
        destroyed.Clear();
    }

    /// <summary>
    /// FindAll returns a finished list, so hooks may change the tree meanwhile. Inactive components
    /// are called too, provided they were created.
    /// </summary>
    public void Broadcast(Action<Component> call)
    {
        using var scope = host.Enter();
        foreach (var component in host.Root.FindAll<Component>(includeInactive: true))
        {
            if (component.IsCreated)
                Call(host, component, call);
        }
    }

    /// <summary>
    /// An override anywhere between the type and Component counts, since DeclaringType then
    /// differs. Overriding OnUpdate and OnStart gives 2 | 8 = 10.
    /// </summary>
    private static Hooks FindHooks(Type type)
    {
        var hooks = Hooks.None;
        if (Overrides("OnFixedUpdate"))
            hooks |= Hooks.FixedUpdate;
        if (Overrides("OnUpdate"))
            hooks |= Hooks.Update;
        if (Overrides("OnLateUpdate"))
            hooks |= Hooks.LateUpdate;
        if (Overrides("OnStart"))
            hooks |= Hooks.Start;
        return hooks;

        bool Overrides(string hook) =>
            type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)!
                .DeclaringType != typeof(Component);
    }

    /// <summary>Runs one hook; its failure is logged and never stops the tick.</summary>
    private static void Call(Host host, Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception error)
        {
            host.Log.Error(component.GetType().Name, error);
        }
    }

    private static void Start(Component component)
    {
        // Set before the call, so a start hook that throws is not run again.
        component.IsStarted = true;
        component.CallStart();
    }

    private void RunStarts()
    {
        // what a start adds is started in the next round
        starting.TakeAll(startingNow);
        startingNow.Run(host);
        startingNow.Clear();
    }

    private void List(Component component)
    {
        var hooks = HooksOfType.GetOrAdd(component.GetType(), FindHooks);
        if (!component.IsStarted && hooks.HasFlag(Hooks.Start))
            starting.Add(component);
        if (hooks.HasFlag(Hooks.FixedUpdate))
            fixedUpdates.Add(component);
        if (hooks.HasFlag(Hooks.Update))
            updates.Add(component);
        if (hooks.HasFlag(Hooks.LateUpdate))
            lateUpdates.Add(component);
        // Comes last, so that if the enable hook switches the component off, Unlist finds its
        // entries and removes them.
        Call(host, component, static component => component.CallEnable());
    }

    private void Unlist(Component component)
    {
        // A start still pending is dropped; IsStarted stays false, so the next activation queues
        // it again.
        if (!component.IsStarted)
        {
            starting.Remove(component);
            startingNow.Remove(component);
        }

        fixedUpdates.Remove(component);
        updates.Remove(component);
        lateUpdates.Remove(component);
        host.Routines.StopAll(component);
        Call(host, component, static component => component.CallDisable());
    }

    /// <summary>
    /// Children finish before their parent's components, so a child's destroy hook runs while those
    /// above it are not yet destroyed.
    /// </summary>
    private void FinishTree(Node node)
    {
        for (var i = node.Children.Count - 1; i >= 0; i--)
            FinishTree(node.Children[i]);
        for (var i = node.Components.Count - 1; i >= 0; i--)
            Finish(node.Components[i]);
    }

    private void Finish(Component component)
    {
        // The component is no longer alive here, so this unlists it and its disable hook comes
        // before its destroy hook. One never created, or already finished through the other queue,
        // gets no destroy hook.
        Refresh(component);
        if (!component.IsCreated)
            return;

        component.IsCreated = false;
        Call(host, component, static component => component.CallDestroy());
    }

    /// <summary>Components of one hook in the order of their activation; may change while it runs.</summary>
    private sealed class HookList(Action<Component> call)
    {
        private readonly List<Component?> components = [];
        private bool hasGaps;

        public void Add(Component component) => components.Add(component);

        public void Clear() => components.Clear();

        public void TakeAll(HookList target)
        {
            target.components.AddRange(components);
            components.Clear();
        }

        public void Remove(Component component)
        {
            var index = components.IndexOf(component);
            if (index < 0)
                return;

            // Leaves a gap because Run may be walking the list by index. With A, B, C, taking A
            // out during its own call would move B to 0, and index 1 would then reach C, skipping
            // B.
            components[index] = null;
            hasGaps = true;
        }

        public void Run(Host host)
        {
            // what is added meanwhile has its first turn in the next tick
            var count = components.Count;
            for (var i = 0; i < count; i++)
            {
                // Gaps fail this test, and so do components removed or destroyed earlier in the
                // tick that are still listed.
                if (components[i] is { IsActive: true } component)
                    Call(host, component, call);
            }

            if (hasGaps)
                components.RemoveAll(component => component == null);
            hasGaps = false;
        }
    }
}
