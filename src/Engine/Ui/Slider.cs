using System.Numerics;

namespace Varrowmede.Engine.Ui;

/// <summary>A value between two ends, shown by a fill and a knob. Switched off it is a bar that only shows.</summary>
public sealed class Slider : Control, IPressHandler, IDragHandler
{
    private float value;

    public List<Action<float>> Changed { get; } = [];

    public float Min { get; set; }

    public float Max { get; set; } = 1;

    /// <summary>Only whole numbers.</summary>
    public bool IsWhole { get; set; }

    /// <summary>Shown up to the value.</summary>
    public Image? Fill
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Moved to the value.</summary>
    public Rect? Knob
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    public float Value
    {
        get => value;
        set
        {
            var next = Math.Clamp(IsWhole ? MathF.Round(value) : value, Min, Math.Max(Min, Max));
            if (next == this.value)
                return;

            this.value = next;
            Show();
            Tell(Changed, next);
        }
    }

    /// <summary>The value as a part of the way from the lower to the upper end.</summary>
    public float Share
    {
        get => Max > Min ? (value - Min) / (Max - Min) : 0;
        set => Value = Min + (Max - Min) * value;
    }

    /// <summary>A bar that only shows leaves the list around it free to move.</summary>
    bool IDragHandler.TakesDrags => CanInteract;

    void IPressHandler.OnPress(PointerEvent touch) => Follow(touch);

    void IDragHandler.OnDrag(PointerEvent touch) => Follow(touch);

    private void Follow(PointerEvent touch)
    {
        if (CanInteract)
            Share = (Rect.ToLocal(touch.Position).X - Rect.Local.Min.X) / Rect.Size.X;
    }

    private void Show()
    {
        if (Fill != null)
            Fill.Fill = Share;
        if (Knob == null)
            return;

        Knob.AnchorMin = Knob.AnchorMax = new Vector2(Share, 0.5f);
        Knob.AnchoredPosition = Vector2.Zero;
    }
}
