/*
 * Builds a host for a test, gathers its log messages in Logged and keeps it entered until Dispose.
 * The scope must be open before the owner node is created, since nodes are made without being
 * handed a host. Dispose leaves the scope before it ends the host.
 */
namespace Varrowmede.Engine.Tests;

/// <summary>Gives each test a host of its own.</summary>
public abstract class HostFixture : IDisposable
{
    private readonly Host.Scope scope;

    protected HostFixture(HostOptions? options = null)
    {
        Host = new Host(options);
        Host.Log.AddSink(entry => Logged.Add(entry.Message));
        scope = Host.Enter();
        Owner = new Node("owner").Add<Idler>();
    }

    protected Host Host { get; }

    /// <summary>A component for whatever needs one.</summary>
    protected Component Owner { get; }

    protected List<string> Logged { get; } = [];

    public virtual void Dispose()
    {
        scope.Dispose();
        Host.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Tick(int count)
    {
        for (var i = 0; i < count; i++)
            Host.Tick();
    }

    private sealed class Idler : Component;
}
