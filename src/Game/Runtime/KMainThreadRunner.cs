using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>Brings callbacks of other threads to the game's own. Fetch <see cref="Instance"/> there, before they start.</summary>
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
