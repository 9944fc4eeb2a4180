using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>A component of which a game has one, made on first use on a node of its own.</summary>
public abstract class Singleton<T> : KComponentBase
    where T : Singleton<T>, new()
{
    protected Singleton()
    {
        if (Now is { IsAlive: true })
            Host.Current.Log.Error("runtime", $"Singleton {typeof(T).FullName} duplicated");
        Now = (T)this;
    }

    /// <summary>Null after its end, which only code that runs while the game closes can meet.</summary>
    public static T Instance
    {
        get
        {
            if (Now == null)
                new Node(typeof(T).FullName!).Add<T>();
            return Now is { Node: not null, IsAlive: false } ? null! : Now!;
        }
    }

    private static T? Now
    {
        get => Host.Current.Service<Slot>().Instance;
        set => Host.Current.Service<Slot>().Instance = value;
    }

    private sealed class Slot
    {
        public T? Instance { get; set; }
    }
}
