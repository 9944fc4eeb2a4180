namespace Varrowmede.Engine.Ui;

/// <summary>A value between two ends, shown by a fill and a knob. A bar that players cannot move is one, too.</summary>
public sealed class Slider : Control
{
    private float value;

    public List<Action<float>> Changed { get; } = [];

    public float Min { get; set; }

    public float Max { get; set; } = 1;

    /// <summary>Only whole numbers.</summary>
    public bool IsWhole { get; set; }

    /// <summary>Stretched over the part of the slider that the value covers.</summary>
    public Rect? Fill { get; set; }

    /// <summary>Moved to the end of that part.</summary>
    public Rect? Knob { get; set; }

    public float Value
    {
        get => value;
        set => this.value = value;
    }

    /// <summary>The value as a part of the way from the lower to the upper end.</summary>
    public float Share
    {
        get => Max > Min ? (value - Min) / (Max - Min) : 0;
        set => Value = Min + (Max - Min) * value;
    }
}
