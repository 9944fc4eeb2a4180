namespace Varrowmede.Runtime.Events;

/// <summary>Asks those who define the observable property T for its value: for one new listener, or for all.</summary>
public sealed class KGameListenEvent<T> : KGameEventBaseNoDefaultCreate<KGameListenEvent<T>>
    where T : class, IGameEvent
{
    public KEventListener? listener;

    public static KGameListenEvent<T> Create(KEventListener? listener) =>
        Create(listener, static (made, value) => made.listener = value);
}
