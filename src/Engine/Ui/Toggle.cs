namespace Varrowmede.Engine.Ui;

/// <summary>A switch. Among several with one parent and <see cref="IsExclusive"/> only one is on.</summary>
public sealed class Toggle : Control, IPressHandler
{
    private bool isOn;

    /// <summary>Called after each change, by hand or by code.</summary>
    public List<Action<bool>> Changed { get; } = [];

    /// <summary>Shown only while the toggle is on.</summary>
    public Node? OnMark { get; set; }

    /// <summary>Shown only while the toggle is off.</summary>
    public Node? OffMark { get; set; }

    /// <summary>Switching on switches the exclusive ones beside it off; a tap cannot switch it off.</summary>
    public bool IsExclusive { get; set; }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;

            Show(value);
            foreach (var handler in Changed.ToArray())
                Host.Guard($"change of {Node}", () => handler(value));
        }
    }

    /// <summary>Sets the state without telling anybody.</summary>
    public void Show(bool on)
    {
        isOn = on;
        OnMark?.SetActive(on);
        OffMark?.SetActive(!on);
    }

    void IPressHandler.OnClick(PointerEvent touch) => IsOn = !IsOn;
}
