using System.Numerics;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Ui;

/// <summary>Keeps an interface node over something in a stage: a name over a figure, a mark over a gate.</summary>
public sealed class Follow : Component
{
    /// <summary>Room at the edge of the screen for what sticks out of its corners, as the sign of a key.</summary>
    private const float Margin = 32;

    /// <summary>What is followed. Once it is gone, the node stays where it was.</summary>
    public Node? Target { get; set; }

    /// <summary>Way from the target to the place that is followed, in units of the stage.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Moves aside rather than leave the screen.</summary>
    public bool StaysInside { get; set; }

    /// <summary>Places the node now instead of at the end of the tick.</summary>
    public void Place()
    {
        if (Target is not { IsAlive: true } || PlaceOf(Target, Offset) is not { } place)
            return;

        if (StaysInside)
        {
            // a wide window shows more on both sides
            var (box, margin) = (Node.Rect!.Local, new Vector2(Margin - Host.Display.Side, Margin));
            place = Vector2.Clamp(place, margin - box.Min, Host.Display.Size - margin - box.Max);
        }

        Node.WorldPosition = new Vector3(place, 0);
    }

    /// <summary>Where on the canvas something in a stage is seen; null where there is no stage.</summary>
    /// <param name="offset">From the target to the point that is meant, in units of the stage.</param>
    public static Vector2? PlaceOf(Node target, Vector3 offset)
    {
        if (target.FindUp<Stage>() is not { } stage)
            return null;

        var display = target.Host.Display.Size;
        var canvasPerUnit = display.X * stage.Camera.Zoom / stage.Camera.Width;
        return display / 2 + stage.Camera.ToView(target.WorldPosition + offset) * canvasPerUnit;
    }

    protected override void OnLateUpdate() => Place();
}
