namespace Varrowmede.Runtime.Events;

/// <summary>The listeners of one event class. They are called from the last to the first.</summary>
internal sealed class KEventDispatcher
{
    private List<KEventListener> listeners = [];
    private int dispatchingLevel;

    public void AddListener(KEventListener listener)
    {
        var place = listeners.FindLastIndex(other => other.Priority <= listener.Priority) + 1;
        GetEditable().Insert(place, listener);
    }

    public void RemoveListener(KEventListener listener)
    {
        listener.IsDeleted = true;
        GetEditable().Remove(listener);
    }

    public void Clear()
    {
        foreach (var listener in listeners)
            listener.IsDeleted = true;
        listeners = [];
    }

    public void Dispatch(KGameEvent? sent)
    {
        var walked = listeners;
        dispatchingLevel++;
        for (var i = walked.Count - 1; i >= 0; i--)
        {
            if (!walked[i].IsDeleted)
                walked[i].Call(sent);
        }

        dispatchingLevel--;
    }

    /// <summary>A list that is being walked stays as it is: changes go into a copy, which the next dispatch walks.</summary>
    private List<KEventListener> GetEditable() => dispatchingLevel == 0 ? listeners : listeners = [.. listeners];
}
