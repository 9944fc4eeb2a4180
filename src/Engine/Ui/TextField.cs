namespace Varrowmede.Engine.Ui;

/// <summary>A line that players type into.</summary>
public sealed class TextField : Control
{
    public List<Action<string>> Changed { get; } = [];

    /// <summary>Called with Enter and when the field is left.</summary>
    public List<Action<string>> Ended { get; } = [];

    public string Value { get; set; } = "";

    /// <summary>0: any length.</summary>
    public int MaxLength { get; set; }

    /// <summary>Shows what is typed.</summary>
    public Text? Label { get; set; }

    /// <summary>Shown while nothing is typed.</summary>
    public Text? Hint { get; set; }

    /// <summary>Typed text goes to this field.</summary>
    public bool HasFocus { get; private set; }

    public void Focus() => HasFocus = true;

    public void Leave() => HasFocus = false;
}
