using Varrowmede.Engine;

namespace Varrowmede.Game.Tests;

/// <summary>Base of tests that need a host but no running game.</summary>
public abstract class HostTest : IDisposable
{
    private readonly Host.Scope scope;

    protected HostTest()
    {
        Host = new Host();
        scope = Host.Enter();
        Host.Log.AddSink(entry => Log.Add(entry.Message));
    }

    protected Host Host { get; }

    protected List<string> Log { get; } = [];

    public virtual void Dispose()
    {
        Host.Dispose();
        scope.Dispose();
        GC.SuppressFinalize(this);
    }
}
