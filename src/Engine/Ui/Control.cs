namespace Varrowmede.Engine.Ui;

/// <summary>Something that answers to touches.</summary>
public abstract class Control : Component
{
    public Rect Rect => Node.Rect ?? Node.Add<Rect>();

    /// <summary>The control's own switch; groups and locks above may hold it back all the same.</summary>
    public bool Interactable
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            if (Node != null)
                OnInteractable();
        }
    } = true;

    /// <summary>Whether the control works, all groups and locks considered.</summary>
    public bool CanInteract
    {
        get
        {
            if (!Interactable || !IsActive || !Host.Display.IsOpen(Node))
                return false;

            for (var node = Node; node != null; node = node.Parent)
            {
                if (node.Get<Group>() is { Interactable: false })
                    return false;
            }

            return true;
        }
    }

    /// <summary>The control's own switch has changed.</summary>
    protected virtual void OnInteractable() { }

    /// <summary>Tells all listeners of a change; each may take itself off the list.</summary>
    protected void Tell<T>(List<Action<T>> listeners, T value)
    {
        foreach (var listener in listeners.ToArray())
            Host.Guard($"change of {Node}", () => listener(value));
    }
}
