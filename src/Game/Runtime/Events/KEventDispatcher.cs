using Varrowmede.Engine;

namespace Varrowmede.Runtime.Events;

/// <summary>
/// The listeners of one event class. They are called from the last to the first. Who listens for one object alone costs
/// nothing while others are spoken of.
/// </summary>
internal sealed class KEventDispatcher
{
    private static readonly List<KEventListener> Nobody = [];

    private readonly Dictionary<object, List<KEventListener>> special = [];
    private List<KEventListener> general = [];
    private int dispatchingLevel;
    private int lastNumber;

    public void AddListener(KEventListener listener)
    {
        listener.Number = ++lastNumber;
        var listeners = GetEditable(listener.About);
        var place = listeners.FindLastIndex(other => other.Priority <= listener.Priority) + 1;
        listeners.Insert(place, listener);
    }

    public void RemoveListener(KEventListener listener)
    {
        listener.IsDeleted = true;
        var listeners = GetEditable(listener.About);
        listeners.Remove(listener);
        if (listener.About != null && listeners.Count == 0)
            special.Remove(listener.About);
    }

    public void RemoveListenersOf(Node attached)
    {
        var all = special.Values.Append(general).SelectMany(listeners => listeners);
        foreach (var listener in all.Where(listener => listener.Attached == attached).ToList())
            RemoveListener(listener);
    }

    public void Clear()
    {
        foreach (var listener in special.Values.Append(general).SelectMany(listeners => listeners))
            listener.IsDeleted = true;
        general = [];
        special.Clear();
    }

    public void Dispatch(IGameEvent? sent)
    {
        var all = general;
        var own = sent is IEventAbout { About: { } about } ? special.GetValueOrDefault(about, Nobody) : Nobody;
        dispatchingLevel++;
        for (var (i, j) = (all.Count - 1, own.Count - 1); i >= 0 || j >= 0;)
        {
            var next = j < 0 || (i >= 0 && all[i].ComesBefore(own[j])) ? all[i--] : own[j--];
            if (!next.IsDeleted)
                next.Call(sent);
        }

        dispatchingLevel--;
    }

    /// <summary>A list that is being walked stays as it is: changes go into a copy, which the next dispatch walks.</summary>
    private List<KEventListener> GetEditable(object? about)
    {
        if (about == null)
            return dispatchingLevel == 0 ? general : general = [.. general];

        var known = special.GetValueOrDefault(about, Nobody);
        return dispatchingLevel == 0 && known != Nobody ? known : special[about] = [.. known];
    }
}
