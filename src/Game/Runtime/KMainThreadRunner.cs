using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>Brings callbacks of other threads to the game's own, where <see cref="Instance"/> has to be fetched.</summary>
public sealed class KMainThreadRunner
{
    private readonly Host host = Host.Current;
    private int mainThread;

    public static KMainThreadRunner Instance => Host.Current.Service<KMainThreadRunner>();

    public void Init() => mainThread = Environment.CurrentManagedThreadId;

    /// <summary>Runs an action at once on the game's thread; from any other it runs at the start of the next tick.</summary>
    public void CallInMainThread(Action? action)
    {
        if (action == null)
            return;

        if (Environment.CurrentManagedThreadId == mainThread)
            action();
        else
            host.Post(action);
    }
}
