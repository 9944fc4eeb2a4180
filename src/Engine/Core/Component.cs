using System.Collections;

namespace Varrowmede.Engine;

/// <summary>A piece of behaviour on a <see cref="Node"/>. Override only the hooks that are needed: others cost nothing.</summary>
public abstract class Component
{
    private bool enabled = true;

    public Node Node { get; internal set; } = null!;

    public Host Host => Node.Host;

    /// <summary>False as soon as the component or its node is destroyed.</summary>
    public bool IsAlive => !IsRemoved && Node is { IsAlive: true };

    /// <summary>Alive, switched on, and on a node that is active with all its parents.</summary>
    public bool IsActive => enabled && IsAlive && Node.IsActive;

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;

            enabled = value;
            Node?.Host.Components.Refresh(this);
        }
    }

    internal bool IsRemoved { get; set; }

    internal bool IsCreated { get; set; }

    internal bool IsListed { get; set; }

    internal bool IsStarted { get; set; }

    /// <summary>Starts a routine that ends with this component. None starts on an inactive one.</summary>
    public Routine? StartRoutine(IEnumerator steps) => Host.Routines.Start(this, steps);

    public void StopRoutines() => Host.Routines.StopAll(this);

    /// <summary>Takes this component off its node at the end of the tick.</summary>
    public void Remove()
    {
        if (!IsRemoved)
            Host.Components.Remove(this);
    }

    internal void CallCreate() => OnCreate();

    internal void CallEnable() => OnEnable();

    internal void CallStart() => OnStart();

    internal void CallFixedUpdate() => OnFixedUpdate();

    internal void CallUpdate() => OnUpdate();

    internal void CallLateUpdate() => OnLateUpdate();

    internal void CallDisable() => OnDisable();

    internal void CallDestroy() => OnDestroy();

    internal void CallPause() => OnPause();

    internal void CallResume() => OnResume();

    internal void CallQuit() => OnQuit();

    /// <summary>Runs inside <see cref="Node.Add{T}()"/>, or when an inactive node becomes active for the first time.</summary>
    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }

    /// <summary>Runs once, before the first update.</summary>
    protected virtual void OnStart() { }

    /// <summary>Runs with the physics step, before all updates.</summary>
    protected virtual void OnFixedUpdate() { }

    protected virtual void OnUpdate() { }

    /// <summary>Runs after updates, routines, tweens and clips.</summary>
    protected virtual void OnLateUpdate() { }

    protected virtual void OnDisable() { }

    protected virtual void OnDestroy() { }

    /// <summary>The window was minimised, or the player has turned to another one.</summary>
    protected virtual void OnPause() { }

    protected virtual void OnResume() { }

    protected virtual void OnQuit() { }
}
