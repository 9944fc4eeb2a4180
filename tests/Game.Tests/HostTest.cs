using Varrowmede.Engine;

namespace Varrowmede.Game.Tests;

/// <summary>
/// Base of tests that need a host but no running game. An error in the log fails the test, unless the test has looked at
/// the <see cref="Log"/>.
/// </summary>
public abstract class HostTest : IDisposable
{
    private readonly Host.Scope scope;
    private readonly List<string> log = [];
    private readonly UnseenErrors unseen;

    protected HostTest()
    {
        Host = new Host();
        scope = Host.Enter();
        Host.Log.AddSink(entry => log.Add(entry.Message));
        unseen = new UnseenErrors(Host);
    }

    protected Host Host { get; }

    protected List<string> Log
    {
        get
        {
            unseen.Clear();
            return log;
        }
    }

    public virtual void Dispose()
    {
        Host.Dispose();
        scope.Dispose();
        unseen.FailIfAny();
        GC.SuppressFinalize(this);
    }
}
