using System.Numerics;

namespace Varrowmede.Engine.Ui;

/// <summary>Shows a part of something larger, moved by finger, mouse wheel or code.</summary>
public sealed class ScrollView : Control
{
    public List<Action<Vector2>> Scrolled { get; } = [];

    /// <summary>What is moved. The view is the scroll view's own rectangle.</summary>
    public Rect Content { get; set; } = null!;

    public bool IsHorizontal { get; set; }

    public bool IsVertical { get; set; } = true;

    /// <summary>Glides on after the finger has left.</summary>
    public bool HasInertia { get; set; } = true;

    /// <summary>Gives way beyond its ends and springs back.</summary>
    public bool IsElastic { get; set; } = true;

    /// <summary>Canvas units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>0 is the left and the lower end, 1 the right and the upper one.</summary>
    public Vector2 NormalisedPosition { get; set; }

    /// <summary>Moves a node inside the content into view: to the middle, or as far as the ends allow.</summary>
    public void ScrollTo(Node child, float seconds = 0) { }
}
