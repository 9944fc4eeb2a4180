namespace Varrowmede.Engine.Tests;

/// <summary>Gives each test a host of its own.</summary>
public abstract class HostFixture : IDisposable
{
    private readonly Host.Scope scope;

    protected HostFixture()
    {
        Host = new Host();
        Host.Log.AddSink(entry => Logged.Add(entry.Message));
        scope = Host.Enter();
        Owner = new Node("owner").Add<Idler>();
    }

    protected Host Host { get; }

    /// <summary>A component for whatever needs one.</summary>
    protected Component Owner { get; }

    protected List<string> Logged { get; } = [];

    public void Dispose()
    {
        scope.Dispose();
        Host.Dispose();
    }

    protected void Tick(int count)
    {
        for (var i = 0; i < count; i++)
            Host.Tick();
    }

    private sealed class Idler : Component;
}
