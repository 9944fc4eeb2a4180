namespace Varrowmede.Engine.Ui;

/// <summary>A switch, or one of several choices.</summary>
public sealed class Toggle : Control, IPressHandler
{
    private bool isOn;

    /// <summary>Called after each change, by hand or by code.</summary>
    public List<Action<bool>> Changed { get; } = [];

    /// <summary>Shown only while the toggle is on.</summary>
    public Node? OnMark { get; set; }

    /// <summary>Shown only while the toggle is off.</summary>
    public Node? OffMark { get; set; }

    /// <summary>
    /// One choice among those beside it: a tap switches it on and the others off, but never off itself.
    /// </summary>
    public bool IsChoice { get; set; }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;

            Show(value);
            if (value && IsChoice)
                SwitchOthersOff();
            Tell(Changed, value);
        }
    }

    /// <summary>Sets the state without telling anybody.</summary>
    public void Show(bool on)
    {
        isOn = on;
        OnMark?.SetActive(on);
        OffMark?.SetActive(!on);
    }

    void IPressHandler.OnClick(PointerEvent touch)
    {
        if (CanInteract)
            IsOn = IsChoice || !IsOn;
    }

    private void SwitchOthersOff()
    {
        foreach (var sibling in Node.Parent?.Children.ToArray() ?? [])
        {
            if (sibling != Node && sibling.Get<Toggle>() is { IsChoice: true } other)
                other.IsOn = false;
        }
    }
}
